#pragma once
#include "engine/core/Container.h"

namespace kivo {

// One step of a tutorial: shows something, waits for something, or does something to the game.
//
// It is injected just before it begins, from the container of the scene that is open then. A step that only acts in
// Begin is over in the same frame.
class TutorialStage : public Mortal, public std::enable_shared_from_this<TutorialStage> {
public:
    enum class Result { SUCCESS, RUNNING };

    virtual void Inject(Container&) {}
    virtual void Begin() {}
    virtual void End() {}    // after its last tick
    virtual void Cancel() {} // in place of End, when the tutorial is broken off
    virtual Result Tick(float /*deltatime*/) { return Result::SUCCESS; }

protected:
    static Result DoneWhen(bool done) { return done ? Result::SUCCESS : Result::RUNNING; }
};

using TutorialStages = std::vector<std::shared_ptr<TutorialStage>>;

template <class Stage, class... Args> std::shared_ptr<TutorialStage> MakeStage(Args&&... args) {
    return std::make_shared<Stage>(std::forward<Args>(args)...);
}

}
