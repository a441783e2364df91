/*
 * Declares the player of the deal and the round summary, together with the steps and collaborators
 * that they need. Callers start a scene through one of two public methods and learn of its end
 * through onComplete, the events or the flags. Inside, Play runs a scene routine, Deal or
 * Summarise, and the remaining private methods are the pieces of those two.
 */
#pragma once
#include "engine/draw/Light.h"
#include "engine/motion/SimpleAnimationController.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/table/cards/CardFactories.h"
#include "game/table/rounds/RoundSummaryParameters.h"

namespace kivo {

// The class holds mere pointers to these types, so forward declarations do and the header stays
// light to include.
class CardMover;
class DiscardPile;
class HandCardsController;
class KnockGinController;
class StockPile;
class SummaryCardStacks;
class SummaryPointsController;
class VisualCardStack;

// The two long scenes of a round: the deal and the summary. The cards belong to hand and piles from the start; only
// their views move. However a scene ends, the game goes on.
class TableAnimationsController : public KivoBehaviour {
public:
    using RoundSummaryParameters = kivo::RoundSummaryParameters;

    void Inject(Container& c) override;

    // Returns before the deal is over. Code that needs the finished table belongs in onComplete,
    // which also runs after a scene that threw a standard exception.
    void PlayRoundStartAnimation(const GameCards& handCards, const GameCards& stockCards,
                                 const GameCardRef& discardCard, bool sortCards, Callback<> onComplete);
    void PlayRoundSummaryAnimation(const RoundSummaryParameters& parameters, Callback<> onComplete);

    // True as long as at least one of the three flags is set, so a caller need not know which
    // scene is running.
    bool IsPlayingAnimation() const {
        return IsPlayingRoundSummaryAnimation || IsPlayingGinKnockAnimation || IsPlayingInitialCardDealAnimation;
    }
    bool IsPlayingRoundSummaryAnimation = false, IsPlayingGinKnockAnimation = false,
         IsPlayingInitialCardDealAnimation = false;
    // Raised around a scene by Play; the end event comes before the caller's onComplete.
    Event<> OnAnimationStarted, OnAnimationEnded;

    // Where the stock's shadow falls for a card on its way to the stock.
    Vec3 GetClosestPointBetweenStockAndTableCenter(Vec3 cardPoint, Vec3 stockTarget) const;

private:
    // Takes the scene and callbacks by value because the routine outlives the call. The flag is a
    // reference that is written again at the end, so it has to be a member or something else that
    // lives as long as the routine.
    Routine Play(Routine scene, bool& playing, Callback<> tidyUp, Callback<> onComplete);
    void BurstToHighFPS(float seconds) const;
    // The argument names a getter of the audio player, not a sound, so the unit is looked up at
    // the moment of playing.
    void PlaySound(const AssetRef<AudioUnit>& (IInGameAudioPlayer::*unit)() const) const;

    // --- the deal
    Routine Deal(GameCards handCards, GameCards stockCards, GameCardRef discardCard, bool sortCards);
    void MakePictures(const GameCards& handCards) const;
    void ExecuteMovingCardsToStock(const GameCards& cards, Callback<> onComplete);
    float ExecuteCardDealingAnimation(const GameCards& playerCards, const GameCards& opponentCards);
    void DealToPlayer(const GameCardRef& card, int index, float delay);
    void MoveStockShadow(const GameCard& lowest, Vec3 target);

    // --- the summary
    Routine Summarise(RoundSummaryParameters round);
    void PlayKnockGinAnimation(const GameCardRef& knockCard, bool playerWins, bool isGin, Callback<> onKnockShown);
    void FlyKnockCard(const GameCardRef& card, Callback<> onDone);
    GameCards CreateOpponentCards(const CardList& cards);
    void TurnToSummary(Vec3 position, Vec3 euler, float lampDegrees) const;
    float AnimateFadingCards(const GameCards& allCards) const;
    void ClearTable();
    // Both overloads are static and so depend on their arguments alone; they differ in taking one
    // list of cards or several.
    static GameCards FindCards(const GameCards& allCards, const CardList& toSelect);
    static std::vector<GameCards> FindCards(const GameCards& allCards, const std::vector<CardList>& toSelect);

    GameCards opponentCards; // of the summary, until the table is cleared

    // Everything from here down is filled by Inject and null before it, so no scene may be started
    // earlier. The class deletes none of these.
    IGameCardFactory* cardFactory = nullptr;
    HandCardsController* hand = nullptr;
    StockPile* stock = nullptr;
    DiscardPile* discard = nullptr;
    CardMover* mover = nullptr;
    SummaryCardStacks* summaryStacks = nullptr;
    KnockGinController* knockGin = nullptr;
    SummaryPointsController* summaryPoints = nullptr;
    Camera* camera = nullptr;
    SimpleAnimationController* shuffling = nullptr;
    VisualCardStack* centralStack = nullptr;
    // All of one type, so Inject resolves each by its own id; a new one needs an id as well.
    Transform *dealingCurve = nullptr, *knockCurve = nullptr, *summaryTarget = nullptr, *opponentTarget = nullptr,
              *shadowOrigin = nullptr;
    DirectionalLight* lamp = nullptr;
    IInGameAudioPlayer* audio = nullptr;
    IFrameRateControl* frameRateControl = nullptr;
    GameAmbientSoundPlayer* ambience = nullptr;
};

}
