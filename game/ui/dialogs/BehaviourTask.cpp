/*
 * Decides when the steps of a sequence are over. Begin notes a start value or sets something
 * going, and Tick returns RUNNING until the step's condition is met.
 */
#include "game/ui/dialogs/BehaviourTask.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"

#include <algorithm>

namespace kivo {

BehaviourTask::Result BehaviourDialog::Tick(float) {
    // A dialog that was not created counts as gone, so the sequence goes on.
    return dialog && dialog->CurrentState() != DialogState::HIDDEN ? Result::RUNNING : Result::SUCCESS;
}

BehaviourTask::Result BehaviourDelay::Tick(float deltaTime) {
    acc += deltaTime;
    return acc < delayTime ? Result::RUNNING : Result::SUCCESS;
}

void BehaviourDelayFrames::Begin() {
    // Begun in frame 100 with a count of 2, the step ends in frame 102; a count of 0 ends it at
    // its first tick.
    targetFrame = Time::Frame() + delayFrameCount;
}

BehaviourTask::Result BehaviourDelayFrames::Tick(float) {
    return Time::Frame() < targetFrame ? Result::RUNNING : Result::SUCCESS;
}

void DelayDynamic::Begin() {
    remaining = std::clamp(getDelaySeconds(), 0.0f, 10.0f);
}

BehaviourTask::Result DelayDynamic::Tick(float deltaTime) {
    // Tested before the subtraction, so even a delay of 0 takes one running tick.
    if (remaining < 0)
        return Result::SUCCESS;
    remaining -= deltaTime;
    return Result::RUNNING;
}

BehaviourTask::Result WaitFor::Tick(float) {
    if (timeoutAfter) {
        // The time-out counts from the first tick, not from Begin.
        if (!startTime)
            startTime = TimeGetter::UtcNow();
        if (*startTime <= TimeGetter::UtcNow() - *timeoutAfter) {
            LogUtil::LogWarning("Returning SUCCESS but only because of timeout!");
            return Result::SUCCESS;
        }
    }
    return isComplete(*container) ? Result::SUCCESS : Result::RUNNING;
}

void WaitForBehaviour::Begin() {
    const bool started = Guard("a step of the sequence",
                               [this] { waitForAction(Callback<>([complete = complete] { *complete = true; })); });
    if (!started)
        *complete = true;
}

}
