#pragma once
#include "game/ui/dialogs/BehaviourTask.h"

namespace kivo {

// The menu takes no touches while its queue runs a task, unless the task is one of these and says so.
class IBehaviourTaskAllowMenuClicks {
public:
    virtual ~IBehaviourTaskAllowMenuClicks() = default;
    bool AllowMenuClicks = false;
};

// Does something with the scene's services when its turn comes.
class BehaviourActionWithContainer : public BehaviourTask {
public:
    explicit BehaviourActionWithContainer(Callback<Container&> onBegin)
        : _onBegin(std::move(onBegin)) {}
    void Inject(Container& c) override { _diContainer = &c; }
    void Begin() override { _onBegin.Run("a step of the sequence", *_diContainer); }

private:
    Container* _diContainer = nullptr;
    Callback<Container&> _onBegin;
};

}
