#include "game/tutorial/stages/MoveCardWithAreaHighlight.h"
#include "game/tutorial/effects/TutorialBackgroundAreaFade.h"
#include "game/ui/guidance/TutorialHandController.h"

namespace kivo {

static constexpr float darkness = 0.5f;

void TutorialStage_MoveCardWithAreaHighlight::Inject(Container& c) {
    c(fade, hand);
    container = &c;
}

void TutorialStage_MoveCardWithAreaHighlight::ShowOriginHighlight() {
    fade->Show(originScreenPosFunc(*container), static_cast<float>(originSize), darkness);
}

void TutorialStage_MoveCardWithAreaHighlight::ShowTargetHighlight() {
    fade->Show(targetScreenPosFunc(*container), static_cast<float>(targetSize), darkness);
}

void TutorialStage_MoveCardWithAreaHighlight::PlayDragDrop() {
    hand->PlayDragDrop({{Vec3(originScreenPosFunc(*container), 0), Vec3(targetScreenPosFunc(*container), 0)}}, nullptr);
}

void TutorialStage_MoveCardWithAreaHighlight::Begin() {
    ShowOriginHighlight();
    PlayDragDrop();
    using Self = TutorialStage_MoveCardWithAreaHighlight;
    listening = attachEventsDelegate(*container,
                                     {Callback<GameCardRef>(this, &Self::TriggerPick),
                                      Callback<GameCardRef>(this, &Self::TriggerReturn),
                                      Callback<GameCardRef>(this, &Self::TriggerDrop)});
}

void TutorialStage_MoveCardWithAreaHighlight::TriggerPick() {
    ShowTargetHighlight();
    hand->Stop();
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
    hand->Stop();
}

void TutorialStage_MoveCardWithAreaHighlight::End() {
    hand->Stop();
    listening.clear();
}

}
