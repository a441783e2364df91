#pragma once
#include "engine/core/DateTime.h"
#include "game/ui/dialogs/IDialog.h"

#include <optional>

namespace kivo {

// A step of a scene's sequence. It is injected, then begun, then ticked until it is done: in the frame in which it
// began and in every later one.
class BehaviourTask {
public:
    enum class Result { SUCCESS, RUNNING };

    virtual ~BehaviourTask() = default;
    virtual void Inject(Container&) {}
    virtual void Begin() {}
    virtual Result Tick(float /*deltaTime*/) { return Result::SUCCESS; }
};

// Opens a dialog and waits until it is gone.
class BehaviourDialog : public BehaviourTask {
public:
    using Create = std::function<Ref<IDialog>()>;
    explicit BehaviourDialog(Create createDialog)
        : createDialog(std::move(createDialog)) {}
    void Begin() override { dialog = createDialog(); }
    Result Tick(float deltaTime) override;

private:
    Create createDialog;
    Ref<IDialog> dialog;
};

class BehaviourAction : public BehaviourTask {
public:
    explicit BehaviourAction(Callback<> onBegin)
        : onBegin(std::move(onBegin)) {}
    void Begin() override { onBegin.Run("a step of the sequence"); }

private:
    Callback<> onBegin;
};

class BehaviourDelay : public BehaviourTask {
public:
    explicit BehaviourDelay(float delayTime)
        : delayTime(delayTime) {}
    void Begin() override { acc = 0; }
    Result Tick(float deltaTime) override;

private:
    float delayTime, acc = 0;
};

class BehaviourDelayFrames : public BehaviourTask {
public:
    explicit BehaviourDelayFrames(int delayFrameCount)
        : delayFrameCount(delayFrameCount) {}
    void Begin() override;
    Result Tick(float deltaTime) override;

private:
    int delayFrameCount;
    std::int64_t targetFrame = 0;
};

// A delay whose length is known when it begins: from 0 to 10 seconds.
class DelayDynamic : public BehaviourTask {
public:
    explicit DelayDynamic(std::function<float()> getDelaySeconds)
        : getDelaySeconds(std::move(getDelaySeconds)) {}
    void Begin() override;
    Result Tick(float deltaTime) override;

private:
    std::function<float()> getDelaySeconds;
    float remaining = 1;
};

// Waits for a condition, not longer than the time-out if there is one.
class WaitFor : public BehaviourTask {
public:
    explicit WaitFor(std::function<bool(Container&)> isComplete, std::optional<TimeSpan> timeoutAfter = {})
        : isComplete(std::move(isComplete))
        , timeoutAfter(timeoutAfter) {}
    void Inject(Container& c) override { container = &c; }
    Result Tick(float deltaTime) override;

private:
    std::function<bool(Container&)> isComplete;
    std::optional<TimeSpan> timeoutAfter;
    std::optional<DateTime> startTime;
    Container* container = nullptr;
};

// Waits until the action has called back. One that throws won't any more, so it ends the wait.
class WaitForBehaviour : public BehaviourTask {
public:
    using Action = std::function<void(Callback<> onComplete)>;
    explicit WaitForBehaviour(Action waitForAction)
        : waitForAction(std::move(waitForAction)) {}
    void Begin() override;
    Result Tick(float) override { return *complete ? Result::SUCCESS : Result::RUNNING; }

private:
    Action waitForAction;
    std::shared_ptr<bool> complete = std::make_shared<bool>(false); // a late answer may outlive the task
};

}
