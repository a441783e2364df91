/*
 * Runs the menu's opening: it creates the rate limiter, has the bound menu opening fill the queue,
 * and then updates the visit counters for the next visit. After that, each frame blocks or frees
 * touches to suit the running task.
 */
#include "game/services/menu_queue/StartSequence.h"

#include "engine/core/Container.h"

namespace kivo {

KIVO_COMPONENT(StartSequence)

void StartSequence::Describe(Fields& f) {
    f("touchEventConsume", touchEventConsume).Required();
}

void StartSequence::Inject(Container& c) {
    container = &c;
    c(runner, visits);
}

StartSequenceRateLimiter& StartSequence::RateLimitter() {
    if (!visits->firstMenuEntryTime)
        visits->firstMenuEntryTime = DateTime::UtcNow();
    // The limiter keeps its own copy of freshLaunch, so Start must create it before clearing that
    // flag.
    if (!_startSequenceRateLimiter)
        _startSequenceRateLimiter.emplace(runner, visits->freshLaunch, *visits->firstMenuEntryTime);
    return *_startSequenceRateLimiter;
}

void StartSequence::Start() {
    RateLimitter(); // it learns now whether this is the run's first visit
    Guard("building the menu's opening", [this] { container->Get<IMenuOpening>()->CreateStartSequence(); });
    visits->freshLaunch = false;
    ++visits->menuLaunchTimes;
}

void StartSequence::Update() {
    const BehaviourTask* task = runner->CurrentTask().get();
    const auto* lenient = dynamic_cast<const IBehaviourTaskAllowMenuClicks*>(task);
    // With no task running, both casts' results are null and the blocker is switched off.
    touchEventConsume->SetActive(task && !(lenient && lenient->AllowMenuClicks));
}

}
