/*
 * Wraps each long table scene in the same frame: set a flag, announce the start, await the scene,
 * clear the flag, announce the end, run the caller's callback. The two public methods pick the
 * scene and its flag and supply a tidy-up that puts the table into its end state should the scene
 * throw. Both return at once, while the scene goes on as a routine.
 */
#include "game/table/rounds/TableAnimationsController.h"
#include "engine/draw/Rehearsal.h"
#include "engine/motion/Tween.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/moves/CardMover.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/rounds/KnockGinController.h"
#include "game/table/rounds/SummaryCardStacks.h"
#include "game/table/rounds/SummaryPointsController.h"

namespace kivo {

KIVO_COMPONENT(TableAnimationsController)

void TableAnimationsController::Inject(Container& c) {
    c(cardFactory, hand, stock, discard, mover, summaryStacks, knockGin, summaryPoints);
    c(audio, frameRateControl, ambience);
    // Several of these share a type, such as Transform, so only the id tells them apart.
    c.WithId(camera, "MainCamera").WithId(shuffling, "CardShufflingAnimation").WithId(centralStack, "CardCentralStack");
    c.WithId(dealingCurve, "CardDealingCurvePoint").WithId(knockCurve, "KnockGinCurvePoint");
    c.WithId(summaryTarget, "RoundSummaryCameraTarget").WithId(opponentTarget, "OpponentCardTarget");
    c.WithId(lamp, "SceneDirectionalLight").WithId(shadowOrigin, "CardShadowOriginPoint");
}

void TableAnimationsController::BurstToHighFPS(float seconds) const {
    frameRateControl->BurstToHighFPS(seconds);
}

void TableAnimationsController::PlaySound(const AssetRef<AudioUnit>& (IInGameAudioPlayer::*unit)() const) const {
    (audio->*unit)()->Play();
}

// Whoever asked for the scene waits for its end, with the server's events held back: it comes even where a scene fails.
Routine TableAnimationsController::Play(Routine scene, bool& playing, Callback<> tidyUp, Callback<> onComplete) {
    // The flag is set before the start event and cleared before the end event, so listeners that
    // ask IsPlayingAnimation get the matching answer.
    playing = true;
    // Lives until the routine's body ends, and so spans the tidy-up and onComplete as well.
    const RehearsalBreak smooth;
    OnAnimationStarted.RaiseGuarded("table animation");
    try {
        co_await std::move(scene);
    } catch (const std::exception& problem) {
        Log::Error(std::string("A table animation failed: ") + problem.what());
        // Runs only after a failure; a scene that succeeds has to leave the table in order by
        // itself.
        tidyUp.Run("tidying the table up");
    }
    playing = false;
    OnAnimationEnded.RaiseGuarded("table animation");
    onComplete.Run("end of a table animation");
}

void TableAnimationsController::PlayRoundStartAnimation(const GameCards& handCards, const GameCards& stockCards,
                                                        const GameCardRef& discardCard, bool sortCards,
                                                        Callback<> onComplete) {
    // Replaces the rest of a failed deal: every hand card is made visible and the positions are
    // updated without waiting for a movement.
    const auto layAtOnce = [this] {
        for (const GameCardRef& card : hand->GetAllCards())
            card->cardSceneObject->SetActive(true);
        hand->UpdateCardsPositions(nullptr, true);
    };
    StartRoutine(Play(Deal(handCards, stockCards, discardCard, sortCards), IsPlayingInitialCardDealAnimation,
                      Callback<>(this, layAtOnce), std::move(onComplete)));
}

void TableAnimationsController::PlayRoundSummaryAnimation(const RoundSummaryParameters& parameters,
                                                          Callback<> onComplete) {
    // The camera's and lamp's poses are copied before the routine starts, because the scene may
    // turn both and the tidy-up needs the values from before.
    Transform &view = camera->GetTransform(), &light = lamp->GetTransform();
    const auto tidyUp = [this, position = view.Position(), rotation = view.Rotation(), shining = light.Rotation()] {
        // Running tweens are stopped first; otherwise they would go on writing over the poses
        // restored below.
        for (Transform* turned : {&camera->GetTransform(), &lamp->GetTransform()})
            Tween::Kill(*turned);
        camera->GetTransform().SetPosition(position);
        camera->GetTransform().SetRotation(rotation);
        lamp->GetTransform().SetRotation(shining);
        discard->ClearCards();
        stock->ClearCards();
        summaryStacks->HideDeadwoodAreas();
        ClearTable();
    };
    StartRoutine(
        Play(Summarise(parameters), IsPlayingRoundSummaryAnimation, Callback<>(this, tidyUp), std::move(onComplete)));
}

}
