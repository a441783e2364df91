// The deal: a deck drops onto the table, is shuffled, slides to the stock's place, and both players get their cards.
#include "engine/motion/Tween.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/moves/CardMover.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/piles/VisualCardStack.h"
#include "game/table/rounds/Signal.h"
#include "game/table/rounds/TableAnimationsController.h"

namespace kivo {

// A card leaves every 0.4 seconds and flies for 1.2, so flights to the hand overlap.
static constexpr float dropSeconds = 0.8f, dealSeconds = 1.2f, dealEvery = 0.4f;

// Runs as a coroutine: tweens and movers report through Signals, and the next stage starts when
// its signal is set or its time is up. The real cards are hidden while the show deck drops and is
// shuffled, then take its place and travel to the stock. The opponent's cards are backs made here,
// despawned after their flight.
Routine TableAnimationsController::Deal(GameCards handCards, GameCards stockCards, GameCardRef discardCard,
                                        bool sortCards) {
    BurstToHighFPS(15);
    stock->ToggleCardCount(false, true);

    GameCards opponentCards;
    for (std::size_t i = 0; i < handCards.size(); ++i)
        opponentCards.push_back(cardFactory->CreateBack());
    // Index 0 lies lowest. The stock's cards come first, then the discard, then the hands in
    // reverse: for two cards each, the end of the deck is hand 1, opponent 1, hand 0, opponent 0.
    // The pair dealt first thus lies on top, and the discard is uncovered once the hands are gone.
    // As the discard is always in it, deck.front() exists even with an empty stock.
    GameCards deck = stockCards;
    deck.push_back(discardCard);
    for (std::size_t i = handCards.size(); i-- > 0;) {
        deck.push_back(handCards[i]);
        deck.push_back(opponentCards[i]);
    }
    // Has to run before the loop below, which switches the cards off and sets the shadows that
    // MakePictures leaves behind back to SLIGHT.
    MakePictures(handCards);
    centralStack->ArrangeCards(deck);
    for (const GameCardRef& card : deck) {
        card->ToggleShadow(CardViewShadow::SLIGHT);
        card->cardSceneObject->SetActive(false);
    }

    // What drops and is shuffled is a deck for show.
    SceneObject& showDeck = shuffling->Owner();
    Signal landed, shuffled, atStock, onDiscardPile;
    // Read before the deck is lifted, because the drop has to end here.
    const Vec3 place = showDeck.GetTransform().Position();
    showDeck.SetActive(true);
    showDeck.GetTransform().SetPosition(place + Vec3(0, 2, 0.5f));
    Tween::Move(showDeck, place, dropSeconds).Ease(Ease::InSine).OnComplete(landed.Setter());
    co_await Seconds(0.5f);
    // Comes 0.5 seconds into a drop of 0.8, so the shadow is there before the deck lands.
    // MoveShadow is given an offset from the shadow's final position, not a point.
    stock->MoveShadow(shadowOrigin->Position() - stock->CalculateFinalShadowPosition(),
                      deck.front()->transform->Rotation());
    stock->ToggleShadow(true, false);
    PlaySound(&IInGameAudioPlayer::RoundStartStackDrop);
    co_await landed.Wait();
    co_await Seconds(0.1f);

    PlaySound(&IInGameAudioPlayer::RoundStartStackShuffle);
    stock->ToggleShadow(false, true);
    shuffling->PlayAnimation(shuffled.Setter());
    co_await shuffled.Wait();
    showDeck.SetActive(false);
    for (const GameCardRef& card : deck) {
        card->cardSceneObject->SetActive(true);
        card->CardView->SetLayer(CardLayer::RAISED);
    }

    stock->ToggleShadow(true, true);
    PlaySound(&IInGameAudioPlayer::RoundStartStackMoveToStock);
    ExecuteMovingCardsToStock(deck, atStock.Setter());
    const Vec3 shadowTarget = stock->CalculateFinalShadowPosition();
    // Polled rather than awaited, because the shadow has to be moved in each frame until the
    // lowest card arrives.
    while (!atStock.IsSet()) {
        MoveStockShadow(*deck.front(), shadowTarget);
        co_await NextFrame();
    }
    // A zero offset puts the shadow exactly in its final place, wherever the last frame left it.
    stock->MoveShadow(Vec3(0), stock->GetTransform().Rotation());
    for (const GameCardRef& card : deck)
        card->CardView->SetLayer(CardLayer::DEFAULT);
    co_await Seconds(0.3f);

    const float seconds = ExecuteCardDealingAnimation(handCards, opponentCards);
    co_await Seconds(seconds);
    for (const GameCardRef& card : handCards)
        card->CardView->SetLayer(CardLayer::DEFAULT); // the sort takes the last one over just before it lands
    if (sortCards)
        hand->SortCards(false, true, true);

    if (audio)
        audio->CardPickedFromPile(discardCard->transform->Position());
    discardCard->ToggleShadow(CardViewShadow::SLIGHT);
    mover->MoveCardToDiscardPile(discardCard, PlaceCardAnimation::CARD_STOCK_TO_DISCARD, 0, onDiscardPile.Setter(),
                                 true);
    co_await onDiscardPile.Wait();
    discard->ToggleShadow(true, false);
    stock->ToggleCardCount(true, false);
    discard->UpdateHighlightStatus();
    stock->UpdateHighlightStatus();
}

// While nothing moves yet and the cards lie in the hand, as large as they will be seen. Otherwise the whole deck would
// ask for its pictures in the frame in which it appears.
void TableAnimationsController::MakePictures(const GameCards& handCards) const {
    constexpr CardHighlightType marks[] = {CardHighlightType::EDGE, CardHighlightType::SOLID};
    // Between them the two cards wear both highlights and both kinds of shadow that the deal uses.
    // With fewer cards the min keeps the index in range.
    const std::size_t marked = std::min(std::size(marks), handCards.size());
    for (std::size_t i = 0; i < marked; ++i) {
        handCards[i]->CardView->SetCardHighlight(Color(), marks[i], true);
        handCards[i]->ToggleShadow(i == 0 ? CardViewShadow::FULL : CardViewShadow::SLIGHT);
    }
    camera->MakePictures();
    for (std::size_t i = 0; i < marked; ++i)
        handCards[i]->CardView->ClearCardHighlight(true, 0);
}

// Sends all cards off without delay. Only the arrival of card 0 calls onComplete, so an empty list
// would never report and Deal would wait forever.
void TableAnimationsController::ExecuteMovingCardsToStock(const GameCards& cards, Callback<> onComplete) {
    for (std::size_t k = 0; k < cards.size(); ++k) {
        const GameCardRef& card = cards[k];
        const auto arrived = [card, lowest = k == 0, onComplete] {
            if (!card->card.IsFakeCard()) // faces lie down
                card->transform->SetLocalRotation(card->transform->LocalRotation() * FromEuler({0, 0, 180}));
            if (lowest)
                onComplete();
        };
        mover->MoveCardToStock(card, static_cast<int>(k), PlaceCardAnimation::CARD_CENTER_TO_STOCK, 0,
                               Callback<>(this, arrived), false);
    }
}

Vec3 TableAnimationsController::GetClosestPointBetweenStockAndTableCenter(Vec3 cardPoint, Vec3 stockTarget) const {
    const Vec3 way = shadowOrigin->Position() - stockTarget;
    const float squared = glm::dot(way, way);
    // With no way between the two points the division below would be by zero, so the target itself
    // is the answer.
    if (squared < std::numeric_limits<float>::min())
        return stockTarget;
    // Projects the card onto the line from stock to centre. With the stock at (0,0,0), the centre
    // at (4,0,0) and the card at (1,2,0), the share is 4 / 16 = 0.25 and the point (1,0,0). The
    // clamp keeps it between the two ends.
    return stockTarget + way * std::clamp(glm::dot(way, cardPoint - stockTarget) / squared, 0.0f, 1.0f);
}

// It runs along with the deck, and lies in its place before the deck does.
void TableAnimationsController::MoveStockShadow(const GameCard& lowest, Vec3 target) {
    constexpr float near = 0.15f, drawsIn = 0.05f;
    const Vec3 at = lowest.transform->Position();
    // From 0.2 away the shadow keeps its full offset, at 0.175 half of it, and from 0.15 inwards
    // none.
    const float away = std::clamp((glm::distance(at, target) - near) / drawsIn, 0.0f, 1.0f);
    const Vec3 offset = GetClosestPointBetweenStockAndTableCenter(at, target) - target;
    stock->MoveShadow(offset * away, lowest.transform->Rotation());
}

// Answers the seconds after which all have left and the player's cards lie in the hand.
float TableAnimationsController::ExecuteCardDealingAnimation(const GameCards& playerCards,
                                                             const GameCards& opponentCards) {
    // Needs at least as many opponent cards as player cards. The two sides alternate: the player's
    // leave at 0, 0.4 and 0.8 seconds, the opponent's at 0.2, 0.6 and 1.0.
    for (std::size_t i = 0; i < playerCards.size(); ++i) {
        const float delay = dealEvery * static_cast<float>(i);
        DealToPlayer(playerCards[i], static_cast<int>(i), delay);
        const GameCardRef& theirs = opponentCards[i];
        mover->MoveCardToOpponent(theirs, PlaceCardAnimation::CARD_FADE_DEALING, delay + dealEvery / 2,
                                  Callback<>(this, [this, theirs] { cardFactory->Despawn(theirs); }));
    }
    // For ten cards 0.4 * 9 + 1.2 = 4.8 seconds, when the player's last card lands. The opponent's
    // last card leaves 0.2 seconds after that one sets off, and its arrival is not part of the
    // sum.
    const float total = dealEvery * (static_cast<float>(playerCards.size()) - 1) + dealSeconds;
    BurstToHighFPS(total);
    return total;
}

void TableAnimationsController::DealToPlayer(const GameCardRef& card, int index, float delay) {
    const float i = static_cast<float>(index);
    card->CardView->SetLayer(CardLayer::RAISED);
    // The middle point shifts with the index, by (0.2, 0, 0.1) for the third card, so the paths
    // differ. The full shadow waits for the start of the flight; until then the card lies in the
    // stock with its slight one.
    Tween::Path(card->transform, {dealingCurve->Position() + Vec3(0.1f * i, 0, 0.05f * i), hand->GetPosForCard(index)},
                dealSeconds)
        .Delay(delay)
        .OnStart(this,
                 [this, card] {
                     if (audio)
                         audio->CardPickedFromHand(card->transform->Position());
                     card->ToggleShadow(CardViewShadow::FULL);
                 })
        .OnComplete(this, [card] { card->CardView->SetLayer(CardLayer::DEFAULT); });
    // Shares delay and duration with the path, so turn and flight end together.
    Tween::Rotate(card->transform, hand->GetRotationForCard(index), dealSeconds).Delay(delay); // its face comes up
}

}
