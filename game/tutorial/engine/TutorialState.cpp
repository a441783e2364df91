/*
 * Works through a queue of steps with at most one current. The runner of the open scene calls
 * ProcessStages on each tick, which ticks the present step and then begins new ones until one
 * keeps running. A step may change the queue or break the tutorial off from inside its own calls,
 * so currentStage is compared again after them.
 */
#include "game/tutorial/engine/TutorialState.h"
#include "engine/core/Time.h"
#include "engine/core/TypeText.h"
#include "game/foundation/content/Resources.h"

namespace kivo {

void TutorialState::SetTutorialStages(TutorialStages list, std::string_view tutorialName) {
    Log::Info("Starting tutorial: " + std::string(tutorialName));
    stages.assign(list.begin(), list.end());
}

void TutorialState::ClearTutorialStages() {
    stages.clear();
    // The step is taken out before Cancel runs, so a Cancel that calls back in here finds nothing
    // left to cancel.
    if (const Stage broken = std::exchange(currentStage, nullptr))
        Guard("cancelling a tutorial", [&] { broken->Cancel(); });
}

void TutorialState::Run(const Stage& stage, const std::function<void()>& step) {
    try {
        step();
    } catch (const std::exception& problem) {
        const TutorialStage& failed = *stage;
        Log::Error("Failed to run tutorial stage: " + TypeText(typeid(failed)));
        if (currentStage == stage)
            currentStage = nullptr;
        Log::Exception(problem);
    }
}

void TutorialState::TickAndEnd(const Stage& stage, float deltaTime) {
    // A step may break the tutorial off itself: then it was cancelled and must not end.
    if (stage->Tick(deltaTime) != TutorialStage::Result::SUCCESS || currentStage != stage)
        return;
    stage->End();
    if (currentStage == stage)
        currentStage = nullptr;
}

void TutorialState::ProcessStages(float deltaTime, Container& container) {
    if (const Stage present = currentStage)
        Run(present, [&] { TickAndEnd(present, deltaTime); });
    // Steps that finish at once pass in a single frame: two that only act in Begin, then a waiting
    // one, all begin in the same call.
    while (!currentStage && !stages.empty()) {
        const Stage next = stages.front();
        stages.pop_front();
        currentStage = next;
        Run(next, [&] {
            next->scene = &container;
            next->Begin();
            if (currentStage == next)
                TickAndEnd(next, deltaTime);
        });
    }
}

void TutorialRunner::Inject(Container& c) {
    c(tutorialState);
    diContainer = &c;
}

void TutorialRunner::Tick() {
    tutorialState->ProcessStages(Time::Delta(), *diContainer);
}

}
