#pragma once
#include "engine/core/Container.h"

namespace kivo {

// One step of a tutorial: shows something, waits for something, or does something to the game. A step that only acts in
// Begin is over in the same frame.
//
// It takes what it needs in Begin, from the scene that is open then. What it uses later it keeps itself: it may outlast
// that scene.
class TutorialStage : public Mortal, public std::enable_shared_from_this<TutorialStage> {
public:
    enum class Result { SUCCESS, RUNNING };

    virtual void Begin() {}
    virtual void End() {}    // after its last tick
    virtual void Cancel() {} // in place of End, when the tutorial is broken off
    virtual Result Tick(float /*deltatime*/) { return Result::SUCCESS; }

protected:
    static Result DoneWhen(bool done) { return done ? Result::SUCCESS : Result::RUNNING; }
    template <class Service> Service& The() const { return *scene->Get<Service>(); }

    Container* scene = nullptr; // in which it began

private:
    friend class TutorialState;
};

using TutorialStages = std::vector<std::shared_ptr<TutorialStage>>;

template <class Stage, class... Args> std::shared_ptr<TutorialStage> MakeStage(Args&&... args) {
    return std::make_shared<Stage>(std::forward<Args>(args)...);
}

}
