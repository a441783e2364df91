/*
 * Leads one card through a small cycle: origin lit and hand dragging, target lit while the card is
 * held, back to the start if it is returned, until a drop sets the flag that ends the step. Begin
 * shows the first state and then attaches the table's events; from there on the three Trigger
 * methods switch between the states.
 */
#include "game/tutorial/stages/MoveCardWithAreaHighlight.h"
#include "game/tutorial/effects/TutorialBackgroundAreaFade.h"
#include "game/ui/guidance/TutorialHandController.h"

namespace kivo {

static constexpr float darkness = 0.5f;

void TutorialStage_MoveCardWithAreaHighlight::Highlight(const Provider<Vec2>& place, int size) {
    // The callback holds copies and the scene instead of this, and asks for the place anew each
    // time it runs.
    fade->ShowAgain(Callback<>(scene, [fade = fade, scene = scene, place, size] {
        fade->Show(place(*scene), static_cast<float>(size), darkness);
    }));
}

void TutorialStage_MoveCardWithAreaHighlight::PlayDragDrop() {
    pointing.Show(Callback<>(scene, [this] {
        hand->PlayDragDrop({{Vec3(originScreenPosFunc(*scene), 0), Vec3(targetScreenPosFunc(*scene), 0)}}, nullptr);
    }));
}

void TutorialStage_MoveCardWithAreaHighlight::StopHand() {
    // Comes first because pointing holds the callback that starts the hand.
    pointing.Stop();
    hand->Stop();
}

void TutorialStage_MoveCardWithAreaHighlight::Begin() {
    (*scene)(fade, hand);
    ShowOriginHighlight();
    PlayDragDrop();
    using Self = TutorialStage_MoveCardWithAreaHighlight;
    // The order has to match Handlers: picked, returned, dropped. The triggers don't receive the
    // card, so telling the right card from others is up to attachEventsDelegate.
    listening = attachEventsDelegate(*scene,
                                     {Callback<GameCardRef>(this, &Self::TriggerPick),
                                      Callback<GameCardRef>(this, &Self::TriggerReturn),
                                      Callback<GameCardRef>(this, &Self::TriggerDrop)});
}

void TutorialStage_MoveCardWithAreaHighlight::TriggerPick() {
    ShowTargetHighlight();
    StopHand();
}

void TutorialStage_MoveCardWithAreaHighlight::TriggerReturn() {
    if (dropped)
        return; // it has arrived; the end of the touch doesn't take that back
    ShowOriginHighlight();
    PlayDragDrop();
}

void TutorialStage_MoveCardWithAreaHighlight::TriggerDrop() {
    dropped = true;
    ShowTargetHighlight();
    StopHand();
}

void TutorialStage_MoveCardWithAreaHighlight::End() {
    StopHand();
    listening.clear();
}

void TutorialStage_MoveCardWithAreaHighlight::Cancel() {
    pointing.Stop();
    listening.clear();
}

}
