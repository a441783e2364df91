#pragma once
#include "game/table/cards/ICardView.h"
#include "game/tutorial/effects/InEveryWindow.h"
#include "game/tutorial/stages/Places.h"

namespace kivo {

class TutorialBackgroundAreaFade;
class TutorialHandController;

// Guides one card: its place is bright and the hand drags from there, until the player holds it; then the place where
// it belongs is bright. Done when the card has arrived.
class TutorialStage_MoveCardWithAreaHighlight : public TutorialStage {
public:
    struct Handlers {
        Callback<GameCardRef> picked, returned, dropped;
    };
    // Listens to the table for the three; the subscriptions end with the step.
    using Attach = std::function<std::vector<Subscription>(Container&, const Handlers&)>;

    // Radii as those of the area fade.
    TutorialStage_MoveCardWithAreaHighlight(Provider<Vec2> originScreenPosFunc, int originSize,
                                            Provider<Vec2> targetScreenPosFunc, int targetSize,
                                            Attach attachEventsDelegate)
        : originScreenPosFunc(std::move(originScreenPosFunc))
        , targetScreenPosFunc(std::move(targetScreenPosFunc))
        , originSize(originSize)
        , targetSize(targetSize)
        , attachEventsDelegate(std::move(attachEventsDelegate)) {}
    void Begin() override;
    Result Tick(float) override { return DoneWhen(dropped); }
    void End() override;
    void Cancel() override;

private:
    void Highlight(const Provider<Vec2>& place, int size);
    void ShowOriginHighlight() { Highlight(originScreenPosFunc, originSize); }
    void ShowTargetHighlight() { Highlight(targetScreenPosFunc, targetSize); }
    void PlayDragDrop();
    void StopHand();
    void TriggerPick();
    void TriggerReturn();
    void TriggerDrop();

    Provider<Vec2> originScreenPosFunc, targetScreenPosFunc;
    int originSize, targetSize;
    Attach attachEventsDelegate;
    std::vector<Subscription> listening;
    InEveryWindow pointing;
    bool dropped = false;
    Ref<TutorialBackgroundAreaFade> fade;
    Ref<TutorialHandController> hand;
};

}
