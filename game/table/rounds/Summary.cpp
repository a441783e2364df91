// A round ended by knock or gin: the knock card is shown off, both hands are laid open, cards are laid off, the points
// are counted and the table is swept.
#include "engine/motion/Tween.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/moves/CardMover.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/rounds/KnockGinController.h"
#include "game/table/rounds/Signal.h"
#include "game/table/rounds/SummaryCardStacks.h"
#include "game/table/rounds/SummaryPointsController.h"
#include "game/table/rounds/TableAnimationsController.h"

namespace kivo {

static constexpr float turnSeconds = 1, lampTurn = 13;

static void Append(GameCards& all, const GameCards& more) {
    all.insert(all.end(), more.begin(), more.end());
}

// The round is taken by value because the routine goes on after the caller has returned. The
// player's cards are the hand's own objects, while the opponent's are created here. If the game
// ends, the sweep is left out: the cards stay on the table and the camera stays above it.
Routine TableAnimationsController::Summarise(RoundSummaryParameters round) {
    if (!round.KnockCard || !round.KnockCard->cardSceneObject)
        throw std::invalid_argument("the round has no knock card");
    BurstToHighFPS(20);
    ambience->StopAmbient();
    stock->ToggleCardCount(false, false);
    const GameCardRef knockCard = round.KnockCard;
    knockCard->CardView->SetLayer(CardLayer::RAISED);
    discard->HideCardHighlight();
    stock->HideCardHighlight();
    GameCards allCards = hand->GetAllCards();
    // Who knocked is read from where the card object lies, not from PlayerWins, which differs when
    // the knocker is undercut. It must be settled before the knock card is erased from allCards,
    // and it decides the clip, the order of laying out and whose melds grow.
    const bool playerKnocked = std::find(allCards.begin(), allCards.end(), knockCard) != allCards.end();
    if (playerKnocked) {
        Signal atTheSide;
        hand->MoveCardToKnockToLeft(atTheSide.Setter());
        co_await atTheSide.Wait();
    }

    // The knock card is shown off and flies to the discard pile.
    knockCard->CardView->ClearCardHighlight(false, 0);
    {
        // Copies of a Signal share one flag, so the setter made inside the lambda still ends the
        // wait below. The block bounds the life of both subscriptions.
        Signal knocked, flown;
        const Subscription move = knockGin->CardMoveRequested.Watch(
            Callback<>(this, [this, knockCard, flown] { FlyKnockCard(knockCard, flown.Setter()); }));
        const Subscription lower = knockGin->CardChangeLayerToDefaultRequested.Watch(
            Callback<>(this, [knockCard] { knockCard->CardView->SetLayer(CardLayer::DEFAULT); }));
        knockCard->CardView->SetLayer(CardLayer::RAISED);
        PlayKnockGinAnimation(knockCard, playerKnocked, round.GinPoints != 0, knocked.Setter());
        co_await knocked.Wait();
        // The clip and the flight end independently, so both are awaited. The flight starts only
        // from CardMoveRequested, so a clip that never calls CardMove would hold the routine here.
        co_await flown.Wait();
    }
    co_await Seconds(0.2f);

    // The camera rises over the table.
    discard->ClearCards();
    stock->ClearCards();
    discard->ToggleShadow(false, true);
    stock->ToggleShadow(false, true);
    const std::vector<GameCards> playerGroups = FindCards(allCards, round.BeforePlayerGroups);
    const GameCards playerDeadwood = FindCards(allCards, round.BeforePlayerDeadwood);
    cardFactory->Despawn(knockCard);
    // When the opponent knocked, the card is not among the hand's cards and nothing is erased.
    std::erase(allCards, knockCard);
    // The pose is noted before the camera turns, as the way back at the end of the round needs it.
    const Vec3 cameraPosition = camera->GetTransform().Position();
    const Vec3 cameraEuler = ToEuler(camera->GetTransform().Rotation());
    TurnToSummary(summaryTarget->Position(), ToEuler(summaryTarget->Rotation()), lampTurn);
    for (const GameCardRef& card : allCards) {
        card->CardView->ClearCardHighlight(false, 0);
        Tween::Move(card->transform, Vec3(0, 0, 0.2f), turnSeconds).Relative();
    }
    co_await Seconds(turnSeconds);

    // Both hands are laid open, the knocker's first.
    const GameCards opponentDeadwood = CreateOpponentCards(round.BeforeOpponentDeadwood);
    std::vector<GameCards> opponentGroups;
    for (const CardList& group : round.BeforeOpponentGroups)
        opponentGroups.push_back(CreateOpponentCards(group));
    // CreateOpponentCards has gathered the deadwood and the groups in opponentCards, so one append
    // brings in the whole hand. The lay-offs need both hands in allCards, because a defender's
    // card is looked up there as part of the knocker's meld.
    Append(allCards, opponentCards);
    for (const bool player : {playerKnocked, !playerKnocked}) {
        const float seconds = player
            ? summaryStacks->AnimateMovingCards(playerGroups, playerDeadwood, SummaryStackPlayer::PLAYER)
            : summaryStacks->AnimateMovingCards(opponentGroups, opponentDeadwood, SummaryStackPlayer::OPPONENT);
        co_await Seconds(seconds);
    }
    co_await Seconds(0.5f);

    // What fits is laid off onto the knocker's melds.
    const float meldSeconds = playerKnocked
        ? summaryStacks->AnimateMeldingCards(playerGroups, FindCards(allCards, round.AfterPlayerGroups),
                                             SummaryStackPlayer::PLAYER)
        : summaryStacks->AnimateMeldingCards(opponentGroups, FindCards(allCards, round.AfterOpponentGroups),
                                             SummaryStackPlayer::OPPONENT);
    // If nothing was laid off, meldSeconds is 0 and only the short pause remains.
    co_await Seconds(meldSeconds + 0.3f);

    Signal counted;
    if (round.PlayerWins)
        summaryPoints->PlayPlayerRoundEndAnimation(round.PlayerPoints, round.OpponentPoints, round.GinPoints,
                                                   round.UnderknockPoints, counted.Setter());
    else
        summaryPoints->PlayOpponentRoundEndAnimation(round.PlayerPoints, round.OpponentPoints, round.GinPoints,
                                                     round.UnderknockPoints, counted.Setter());
    co_await counted.Wait();

    if (!round.GameEnds) {
        // The ghosts left in the deadwood belong to the summary stacks and are not in allCards, so
        // they are added for the sweep.
        Append(allCards, summaryStacks->GetTemporaryCards());
        const float sweepSeconds = AnimateFadingCards(allCards);
        if (audio)
            SoundManager2D::playOneShotSound(audio->CollectCardsFromTable());
        summaryStacks->HideDeadwoodAreas();
        co_await Seconds(0.7f);
        TurnToSummary(cameraPosition, cameraEuler, -lampTurn);
        // The 0.7 seconds already waited are taken off the sweep, but the camera's turn, which has
        // just begun, must end too. A sweep of 2.8 seconds leaves 2.1 + 0.3 = 2.4 to wait, one of
        // 0.8 leaves 1 + 0.3 = 1.3. Clearing earlier would remove cards that are still moving.
        co_await Seconds(std::max(sweepSeconds - 0.7f, turnSeconds) + 0.3f);
        ClearTable();
    }
    ambience->StartAmbient();
}

// The camera goes to a fixed pose, but the lamp turns by a difference. Each turn therefore needs
// its opposite later, or the lamp's angle would drift from round to round.
void TableAnimationsController::TurnToSummary(Vec3 position, Vec3 euler, float lampDegrees) const {
    Tween::Move(camera->GetTransform(), position, turnSeconds);
    Tween::Rotate(camera->GetTransform(), euler, turnSeconds);
    Tween::RotateBy(lamp->GetTransform(), {lampDegrees, 0, 0}, turnSeconds);
}

void TableAnimationsController::PlayKnockGinAnimation(const GameCardRef& knockCard, bool playerWins, bool isGin,
                                                      Callback<> onKnockShown) {
    using Scene = void (KnockGinController::*)(Camera&, const GameCardRef&, Callback<>);
    // The first index is the player's side, the second is gin. Summarise passes who knocked as
    // playerWins, so an opponent's gin picks scenes[0][1].
    static constexpr Scene scenes[2][2] = {
        {&KnockGinController::PlayOpponentKnockAnimation, &KnockGinController::PlayOpponentGinAnimation},
        {&KnockGinController::PlayPlayerKnockAnimation, &KnockGinController::PlayPlayerGinAnimation}};
    // The flag changes before each event, so listeners see the state they are told of.
    // onKnockShown runs while it is still true.
    IsPlayingGinKnockAnimation = true;
    OnAnimationStarted.RaiseGuarded("table animation");
    const auto shown = [this, onKnockShown = std::move(onKnockShown)] {
        onKnockShown();
        IsPlayingGinKnockAnimation = false;
        OnAnimationEnded.RaiseGuarded("table animation");
    };
    (knockGin->*scenes[playerWins][isGin])(*camera, knockCard, Callback<>(this, shown));
}

void TableAnimationsController::FlyKnockCard(const GameCardRef& card, Callback<> onDone) {
    constexpr float seconds = 0.3f;
    // With 12 cards on the pile the card flies to place 13. It is not added to the pile here;
    // Summarise despawns it after the flight.
    const int place = discard->Count() + 1;
    Tween::Path(card->transform, {knockCurve->Position(), discard->GetPosForCard(place)}, seconds)
        .OnComplete(std::move(onDone));
    Tween::Rotate(card->transform, ToEuler(discard->GetRotationForCard(place)), seconds);
}

GameCards TableAnimationsController::CreateOpponentCards(const CardList& cards) {
    GameCards created;
    for (const Card& card : cards) {
        created.push_back(cardFactory->Create(card));
        PlaceAt(*created.back(), opponentTarget->Position(), opponentTarget->Rotation());
        // The cards start at no size and grow to the stack's scale while SummaryCardStacks moves
        // them to their places.
        created.back()->transform->SetLocalScale(Vec3(0));
    }
    // ClearTable despawns the opponent's cards from this list, so a card missing here would stay
    // on the table.
    Append(opponentCards, created);
    return created;
}

// The rightmost leaves first. Answers the seconds until the last one is gone.
float TableAnimationsController::AnimateFadingCards(const GameCards& allCards) const {
    // The start is delayed by a second for every 2.2 units to the left of the rightmost card.
    // Cards spread over 4.4 units start up to 2 seconds apart, and the last is gone after 2.8.
    constexpr float seconds = 0.8f, cardsPath = 2.2f;
    float right = std::numeric_limits<float>::lowest(), left = std::numeric_limits<float>::max();
    for (const GameCardRef& card : allCards)
        if (card->transform) {
            right = std::max(right, card->transform->Position().x);
            left = std::min(left, card->transform->Position().x);
        }
    for (const GameCardRef& card : allCards)
        if (card->transform)
            Tween::Move(card->transform, Vec3(0, 2, 0.5f), seconds)
                .Relative()
                .Ease(Ease::InQuint)
                .Delay((right - card->transform->Position().x) / cardsPath);
    // Without cards, right is far below left. The maximum turns that into 0, and the answer is the
    // 0.8 seconds of a single move.
    return std::max(right - left, 0.0f) / cardsPath + seconds;
}

void TableAnimationsController::ClearTable() {
    hand->DespawnCards();
    // The member is emptied before the loop runs over the old list, so no despawned card stays in
    // it.
    for (const GameCardRef& card : std::exchange(opponentCards, {}))
        cardFactory->Despawn(card);
    summaryStacks->DestroyTemporaryCards();
}

// Turns the round's card values into the objects on the table. They are compared by SameCardAs,
// since the lists in the round hold no objects.
GameCards TableAnimationsController::FindCards(const GameCards& allCards, const CardList& toSelect) {
    GameCards found;
    AppendInOrderOf(
        toSelect, allCards, [](const Card& a, const Card& b) { return a.SameCardAs(b); }, found);
    return found;
}

std::vector<GameCards> TableAnimationsController::FindCards(const GameCards& allCards,
                                                            const std::vector<CardList>& toSelect) {
    std::vector<GameCards> found;
    // A group without matches still adds an empty entry, so indexes stay in step.
    // AnimateMeldingCards pairs the groups before and after the lay-offs by index.
    for (const CardList& cards : toSelect)
        found.push_back(FindCards(allCards, cards));
    return found;
}

}
