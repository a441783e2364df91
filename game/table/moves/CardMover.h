/*
 * Gives the table one place to ask for card flights: public moves that choose a target, on top of
 * a private Fly that animates it and handles the landing. A caller passes the kind of animation, a
 * start delay in seconds and a callback for the landing. With a delay of 0.2 and an answer of 0.5
 * the card lands 0.7 seconds after the call, so chained moves have to add the delay themselves.
 * Inject has to run before any move.
 */
#pragma once
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/table/cards/IGameCardStack.h"
#include "game/table/moves/CardAnimations.h"

namespace kivo {

class DiscardPile;
class HandCardsController;
class StockPile;

// Flies cards to where they belong. Every move answers its seconds without the delay; a newer move of the same card
// replaces the older one, whose callback then never runs.
class CardMover : public KivoBehaviour {
public:
    using PlaceCardAnimation = kivo::PlaceCardAnimation;

    void Inject(Container& c) override;

    float RevertCardToHand(const GameCardRef& card, PlaceCardAnimation anim, float animDelay, Callback<> onDone = {});
    // The card has to be in the pile's count before the call, because it flies to the last counted
    // place. playAudio mutes only the landing sound.
    float MoveCardToDiscardPile(const GameCardRef& card, PlaceCardAnimation anim, float animDelay, Callback<> onDone,
                                bool playAudio);
    float MoveCardToOpponent(const GameCardRef& card, PlaceCardAnimation anim, float animDelay, Callback<> onDone = {});
    // The card jumps to the opponent's position at once, wherever it was, and waits there for the
    // delay.
    float MoveCardFromOpponentToDiscardPile(const GameCardRef& card, PlaceCardAnimation anim, float animDelay,
                                            Callback<> onDone = {});
    float MoveCardToStock(const GameCardRef& card, int positionOnStock, PlaceCardAnimation anim, float animDelay,
                          Callback<> onDone, bool playAudio);
    float MoveCardToPosition(const GameCardRef& card, Vec3 position, const Quat& rotation, PlaceCardAnimation anim,
                             float animDelay, Callback<> onDone = {});

    const IGameCardAnimation& GetAnimDataToUse(PlaceCardAnimation anim) const; // throws where none is for it

private:
    using Sound = void (IInGameAudioPlayer::*)(Vec3 worldPosition);
    // A null landing makes the arrival silent.
    float Fly(const GameCardRef& card, Vec3 position, const Quat& rotation, PlaceCardAnimation anim, float animDelay,
              Sound landing, Callback<> onDone);
    void Play(Sound sound, Vec3 position) const;

    GameCardAnimationSet* gameAnimData = nullptr;
    HandCardsController* hand = nullptr;
    DiscardPile* discardPile = nullptr;
    StockPile* stockPile = nullptr;
    // Serves both as the target of cards given to the opponent and as the start of cards the
    // opponent throws.
    Transform* opponentCardTarget = nullptr;
    IFrameRateControl* frameRateControl = nullptr;
    IInGameAudioPlayer* audio = nullptr;
};

}
