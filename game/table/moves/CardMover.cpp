/*
 * Sends cards flying to the hand, a pile, the stock, the opponent or a free position. Each public
 * move works out a target position and rotation and passes them to Fly, which stops the card's
 * running tween, looks up the animation for the requested kind and starts it with a landing step.
 * The duration the animation reports is what the caller gets back. Moves to and from the opponent
 * add delayed sounds or layer changes around the same flight.
 */
#include "game/table/moves/CardMover.h"
#include "engine/motion/Tween.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"

namespace kivo {

KIVO_COMPONENT(CardMover)

void CardMover::Inject(Container& c) {
    c(gameAnimData, hand, discardPile, stockPile, frameRateControl, audio);
    c.WithId(opponentCardTarget, "OpponentCardTarget");
}

// The enum value is the index into the table, so the entries have to stay in the enum's order.
// Value 0 finds nullptr and gets the shared instant animation, value 1 gets the Revert asset, and
// 11 or more throws because the table has 11 entries.
const IGameCardAnimation& CardMover::GetAnimDataToUse(PlaceCardAnimation anim) const {
    static const GameCardAnimationInstant instant;
    static constexpr AssetRef<GameCardAnimationAsset> GameCardAnimationSet::*presets[] = {
        nullptr, // INSTANT
        &GameCardAnimationSet::Revert,
        &GameCardAnimationSet::PlayerDropToBoard,
        &GameCardAnimationSet::CheckerMove,
        &GameCardAnimationSet::CardFade,
        &GameCardAnimationSet::CardAppear,
        &GameCardAnimationSet::CardFadeDealing,
        &GameCardAnimationSet::CardCenterToStock,
        &GameCardAnimationSet::CardStockToDiscard,
        &GameCardAnimationSet::CardSummaryMove,
        &GameCardAnimationSet::CardSummarySlide,
    };
    const auto kind = static_cast<std::size_t>(anim);
    if (kind >= std::size(presets))
        throw std::invalid_argument("there is no card movement " + EnumName(anim));
    return presets[kind] ? static_cast<const IGameCardAnimation&>(*(gameAnimData->*presets[kind])) : instant;
}

// A null sound means a silent move, which is how callers switch the landing sound off.
void CardMover::Play(Sound sound, Vec3 position) const {
    if (sound)
        (audio->*sound)(position);
}

float CardMover::Fly(const GameCardRef& card, Vec3 position, const Quat& rotation, PlaceCardAnimation anim,
                     float animDelay, Sound landing, Callback<> onDone) {
    // The old tween has to go first, or two of them would write to the same transform.
    Tween::Kill(card->transform);
    // The target position is captured by value, so the sound comes from where the card was sent
    // even if onDone has already moved it on. PostDrop runs before onDone, so the callback finds
    // the card's drop finished.
    const auto landed = [this, card, position, landing, onDone = std::move(onDone)] {
        card->PostDrop();
        onDone();
        Play(landing, position);
    };
    const float seconds = GetAnimDataToUse(anim).Animate(card, position, rotation, animDelay, Callback<>(this, landed));
    frameRateControl->BurstToHighFPS(seconds);
    return seconds;
}

float CardMover::RevertCardToHand(const GameCardRef& card, PlaceCardAnimation anim, float animDelay,
                                  Callback<> onDone) {
    // The slot is the one the card was last picked from, so it goes back into its gap and not to
    // the end of the hand.
    const int slot = hand->LastPickedCardIndex();
    return Fly(card, hand->GetPosForCard(slot), hand->GetRotationForCard(slot), anim, animDelay,
               &IInGameAudioPlayer::CardPlacedToHand, std::move(onDone));
}

float CardMover::MoveCardToDiscardPile(const GameCardRef& card, PlaceCardAnimation anim, float animDelay,
                                       Callback<> onDone, bool playAudio) {
    // This is the top place: with 5 cards in the pile it is 4. The moved card therefore has to be
    // counted in the pile already, or it would land on the place of the card below; an empty pile
    // would give -1.
    const int place = discardPile->Count() - 1;
    return Fly(card, discardPile->GetPosForCard(place), discardPile->GetRotationForCard(place), anim, animDelay,
               playAudio ? &IInGameAudioPlayer::CardPlacedToHand : nullptr, std::move(onDone));
}

float CardMover::MoveCardToOpponent(const GameCardRef& card, PlaceCardAnimation anim, float animDelay,
                                    Callback<> onDone) {
    const float seconds = Fly(card, opponentCardTarget->Position(), opponentCardTarget->Rotation(), anim, animDelay,
                              nullptr, std::move(onDone));
    card->CardView->SetLayer(CardLayer::RAISED);
    // The sound waits for the delay so that it matches the take-off. The card may be gone by then,
    // hence the check of its transform here and in the next step.
    RunAfter(animDelay, Callback<>(this, [this, card] {
                 if (!card->transform)
                     return;
                 Play(&IInGameAudioPlayer::CardPickedFromPile, card->transform->Position());
                 card->CardView->ClearCardHighlight(false, 0);
             }));
    // The card stays above the others for the first half of its flight. With a delay of 0.2 and a
    // flight of 0.6 seconds it drops to the default layer 0.5 seconds after the call.
    RunAfter(animDelay + seconds / 2, Callback<>(this, [card] {
                 if (card->transform)
                     card->CardView->SetLayer(CardLayer::DEFAULT);
             }));
    return seconds;
}

float CardMover::MoveCardFromOpponentToDiscardPile(const GameCardRef& card, PlaceCardAnimation anim, float animDelay,
                                                   Callback<> onDone) {
    // Stopped before the card is placed, since a tween still running could pull it away from the
    // opponent's position while the delay passes.
    Tween::Kill(card->transform);
    PlaceAt(*card, opponentCardTarget->Position(), opponentCardTarget->Rotation());
    const int place = discardPile->Count() - 1;
    const Vec3 target = discardPile->GetPosForCard(place);
    RunAfter(animDelay, Callback<>(this, [this, target] { Play(&IInGameAudioPlayer::CardPickedFromHand, target); }));
    return Fly(card, target, discardPile->GetRotationForCard(place), anim, animDelay,
               &IInGameAudioPlayer::CardThrownToPile, std::move(onDone));
}

float CardMover::MoveCardToStock(const GameCardRef& card, int positionOnStock, PlaceCardAnimation anim, float animDelay,
                                 Callback<> onDone, bool playAudio) {
    return Fly(card, stockPile->GetPosForCard(positionOnStock), stockPile->GetRotationForCard(positionOnStock), anim,
               animDelay, playAudio ? &IInGameAudioPlayer::CardPlacedToHand : nullptr, std::move(onDone));
}

float CardMover::MoveCardToPosition(const GameCardRef& card, Vec3 position, const Quat& rotation,
                                    PlaceCardAnimation anim, float animDelay, Callback<> onDone) {
    return Fly(card, position, rotation, anim, animDelay, &IInGameAudioPlayer::CardPlacedToHand, std::move(onDone));
}

}
