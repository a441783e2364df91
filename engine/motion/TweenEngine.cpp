/*
 * Moves tweens and sequences by the frame time and runs their callbacks. Step hands each outermost
 * node to Play, which begins it once and lets MoveTo turn its time into a value or, for a
 * sequence, into a pass over its steps. Nodes with a parent are left to that sequence. Ending a
 * node only sets its id to 0, so references further up the call stack hold until Sweep empties it
 * after the loop; callers therefore ask HasEnded again once callbacks have run.
 */
#include "engine/motion/TweenEngine.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

namespace kivo {

// Sums of frame times miss round durations by a hair; without this a tween would need one frame more.
static constexpr double hair = 1e-5;

static std::weak_ptr<TweenEngine> current;
// Counts on from one engine to the next, so that an old handle can't match a node of a new engine,
// whose slots start at 0 again.
static std::uint64_t lastId = 0;

std::shared_ptr<TweenEngine> TweenEngine::IfAny() {
    return current.lock();
}

std::shared_ptr<TweenEngine> TweenEngine::Get() {
    auto engine = current.lock();
    if (!engine) {
        engine = std::make_shared<TweenEngine>();
        World::Current().Hook(Phase::Motion, [engine] { engine->Step(); }); // the World keeps it
        current = engine;
    }
    return engine;
}

TweenNode& TweenEngine::Add(std::source_location where) {
    if (unused.empty()) {
        unused.push_back(static_cast<std::uint32_t>(slots.size()));
        slots.push_back(std::make_unique<TweenNode>());
    }
    const std::uint32_t slot = unused.back();
    unused.pop_back();
    TweenNode& node = *slots[slot];
    node.slot = slot;
    node.id = ++lastId;
    node.where = where;
    node.clock = Time::Now();
    living.push_back(&node);
    return node;
}

TweenNode* TweenEngine::Find(std::uint32_t slot, std::uint64_t id) const {
    // Ended and unused nodes share the id 0, so a handle with 0 must not match.
    return id != 0 && slot < slots.size() && slots[slot]->id == id ? slots[slot].get() : nullptr;
}

void TweenEngine::Fire(TweenNode& node, TweenMoment moment) {
    for (TweenHandler* handler = node.handlers.get(); handler; handler = handler->next.get())
        if (handler->moment == moment)
            handler->action.Run("tween callback");
}

// --- the frame

void TweenEngine::Step() {
    const double scaled = Time::Now(), unscaled = Time::UnscaledNow();
    for (std::size_t i = 0, count = living.size(); i < count; ++i) { // what callbacks start waits for the next frame
        TweenNode& node = *living[i];
        if (node.HasEnded() || node.parent)
            continue;
        // The clock moves on even while the tween is paused: after a pause of 10 seconds the next
        // delta is one frame, not 10 seconds.
        const double now = node.unscaled ? unscaled : scaled, delta = now - std::exchange(node.clock, now);
        if (node.target.IsGone())
            End(node);
        else if (!node.paused) {
            node.time += delta;
            Play(node);
        }
    }
    Sweep();
}

void TweenEngine::Play(TweenNode& node) {
    const double time = node.time - node.delay;
    if (time < -hair || !Begin(node, true))
        return;
    const bool finished = !node.IsEndless() && time >= node.Length() - hair;
    // The last move lands on the length itself: with a length of 2, the times 1.999995 and 2.01
    // both become 2.
    MoveTo(node, finished ? node.Length() : std::max(time, 0.0), true);
    if (finished && !node.HasEnded())
        Finish(node);
}

// Nobody finds it any more when its completion runs, so that it can't complete twice.
void TweenEngine::Finish(TweenNode& node) {
    node.id = 0;
    Fire(node, TweenMoment::Complete);
    End(node);
}

void TweenEngine::End(TweenNode& node) {
    node.id = 0;
    // The sequence must forget the node, because its slot can soon serve another tween.
    if (TweenNode* parent = std::exchange(node.parent, nullptr))
        for (TweenStep& step : parent->steps)
            if (step.tween == &node)
                step.tween = nullptr;
    Fire(node, TweenMoment::Kill);
    for (std::size_t i = 0; i < node.steps.size(); ++i)
        if (TweenNode* inner = node.steps[i].tween)
            End(*inner);
}

void TweenEngine::Sweep() {
    std::size_t kept = 0;
    // The size is read anew each round, since destroying captures can append new tweens to living.
    for (std::size_t i = 0; i < living.size(); ++i) {
        TweenNode* node = living[i];
        if (node->HasEnded()) {
            // Saved first, because the fresh node put in its place has slot 0. The old captures
            // die at the end of this block, when the slot is already free for a tween that they
            // add.
            const std::uint32_t slot = node->slot;
            TweenNode ended = std::exchange(*node, TweenNode()); // its captures go now, and may call back in here
            unused.push_back(slot);
        } else
            living[kept++] = node;
    }
    living.resize(kept);
}

void TweenEngine::Complete(TweenNode& node) {
    if (node.IsEndless() || node.parent || node.HasEnded())
        return;
    if (node.target.IsGone())
        return End(node);
    if (!Begin(node, true))
        return;
    MoveTo(node, node.Length(), true);
    if (!node.HasEnded())
        Finish(node);
}

// Needs a parent. Each sequence in between must be under way too, up to the outermost; pausing
// isn't looked at.
bool TweenEngine::IsMoving(const TweenNode& inner) {
    for (const TweenStep& step : inner.parent->steps)
        if (step.tween == &inner)
            return inner.started && !step.passed && (!inner.parent->parent || IsMoving(*inner.parent));
    return false;
}

// --- one tween

bool TweenEngine::Begin(TweenNode& node, bool loud) {
    // Set before the Start callback, so that a handler leading back here doesn't begin it twice.
    if (std::exchange(node.started, true))
        return true;
    if (loud)
        Fire(node, TweenMoment::Start);
    if (node.HasEnded())
        return false;
    if (node.value &&
        !Guard(
            "tween", [&] { node.value->Begin(); }, node.where)) {
        End(node);
        return false;
    }
    if (node.speed > 0)
        node.duration = node.value->Distance() / node.speed;
    return true;
}

bool TweenEngine::Apply(TweenNode& node, double share) {
    if (Guard(
            "tween", [&] { node.value->Apply(share); }, node.where))
        return true;
    End(node);
    return false;
}

static double Eased(const TweenNode& node, double share) {
    return node.curve ? node.curve->Evaluate(static_cast<float>(share)) : Evaluate(node.ease, share, node.overshoot);
}

void TweenEngine::MoveTo(TweenNode& node, double time, bool loud) {
    if (node.sequence)
        MoveSequence(node, time, loud);
    else {
        const int last = node.IsEndless() ? 1 << 30 : node.loops - 1;
        // With a duration of 2 and 3 loops, time 5 gives run 2 and share 0.5, while time 6 is
        // capped to run 2 with share 1. Without a duration only the parity of the last run counts:
        // two yoyo loops end at the start.
        const int run =
            node.duration > 0 ? static_cast<int>(std::min<double>(last, time / node.duration)) : std::max(last & 1, 0);
        double share = node.duration > 0 ? time / node.duration - run : 1;
        if (node.loopType == LoopType::Yoyo && (run & 1))
            share = 1 - share;
        if (!Apply(node, Eased(node, share)))
            return;
    }
    if (loud && !node.HasEnded())
        Fire(node, TweenMoment::Update);
}

// Leaves started as it is, so a replay keeps the start values read the first time and fires no
// second Start. A tween that never began has no start to show.
void TweenEngine::Rewind(TweenNode& node) {
    if (node.sequence)
        RewindSteps(node);
    else if (node.started && !node.target.IsGone() && !Apply(node, Eased(node, 0)))
        return;
    node.time = 0;
}

// Takes the time without the delay and jumps quietly: calls on the way are marked as passed but
// not run. Reaching the end doesn't complete the tween; that is left to Play.
void TweenEngine::Goto(TweenNode& node, double time) {
    if (!Begin(node, false))
        return;
    if (!node.IsEndless())
        time = std::min(time, node.Length());
    // MoveSequence can't return to an earlier run, so going back means rewinding and playing
    // forward from 0.
    if (node.sequence && node.delay + time < node.time)
        RewindSteps(node);
    node.time = node.delay + time;
    MoveTo(node, time, false);
}

// --- sequences

void TweenEngine::AddStep(TweenNode& sequence, double at, Tween handle) {
    TweenNode* tween = handle.Find();
    if (sequence.started || !tween || tween->started || tween->parent || tween == &sequence)
        throw std::logic_error("only a new tween can be put into a sequence that has not started");
    if (tween->IsEndless()) {
        Log::Warning("an endless tween runs once inside a sequence", tween->where);
        tween->loops = 1;
    }
    if (tween->speed > 0) {
        tween->value->Begin(); // its length must be known here; the start is read again later
        tween->duration = tween->value->Distance() / tween->speed;
    }
    tween->parent = &sequence;
    // Equal times go behind those already there, which keeps the order of adding. PassForward
    // needs the sorting to stop early.
    const auto after = std::upper_bound(sequence.steps.begin(), sequence.steps.end(), at,
                                        [](double time, const TweenStep& step) { return time < step.at; });
    sequence.steps.insert(after, TweenStep{at, tween, nullptr});
    sequence.joinAt = at;
    sequence.duration = std::max(sequence.duration, at + tween->delay + tween->Length());
}

void TweenEngine::AddCall(TweenNode& sequence, double at, Callback<> action) {
    if (sequence.started)
        throw std::logic_error("a running sequence can't grow");
    const auto after = std::upper_bound(sequence.steps.begin(), sequence.steps.end(), at,
                                        [](double time, const TweenStep& step) { return time < step.at; });
    sequence.steps.insert(after, TweenStep{at, nullptr, std::make_unique<Callback<>>(std::move(action))});
    sequence.joinAt = at;
    sequence.duration = std::max(sequence.duration, at);
}

void TweenEngine::MoveSequence(TweenNode& node, double time, bool loud) {
    if (node.IsEndless()) {
        // Nothing left that it could move? Then nobody will ever stop it.
        const bool dead = std::none_of(node.steps.begin(), node.steps.end(), [](const TweenStep& step) {
            return step.tween ? !step.tween->target.IsGone() : step.call && step.call->IsAlive();
        });
        if (dead)
            return End(node);
    }
    constexpr double shortestRun = 0.001; // of an endless one made of nothing but calls
    // With a length of 0 an endless sequence would count as being in run 1 << 30, and the loop
    // below would work through all the runs before it.
    const double length = node.IsEndless() ? std::max(node.duration, shortestRun) : node.duration;
    const int last = node.IsEndless() ? 1 << 30 : node.loops - 1;
    const int run = length > 0 ? static_cast<int>(std::min<double>(last, time / length)) : last;
    const auto isBackward = [&] { return node.loopType == LoopType::Yoyo && (node.run & 1); };
    while (node.run < run) {
        if (isBackward())
            PassBackward(node, 0, loud);
        else
            RunForward(node, length, loud);
        if (node.HasEnded())
            return;
        // Kept aside because RewindSteps sets run back to 0.
        const int next = node.run + 1;
        if (node.loopType == LoopType::Restart)
            RewindSteps(node);
        node.run = next;
    }
    double share = length > 0 ? time / length - run : 1;
    if (isBackward())
        share = 1 - share;
    // An ease that overshoots is cut off at the ends of the run. It may also turn back within the
    // run, so the position decides the direction below.
    const double to = std::clamp(Eased(node, share), 0.0, 1.0) * length;
    if (to >= node.position)
        RunForward(node, to, loud);
    else
        PassBackward(node, to, loud);
}

// A long frame passes every start and end on its way one by one: what happens doesn't depend on the frame rate.
void TweenEngine::RunForward(TweenNode& node, double to, bool loud) {
    // Take A from 0 to 1 and B from 1 to 3 on the same value: a frame that leads to 2.5 stops at 1
    // first, where A writes its end before B reads its start.
    while (!node.HasEnded()) {
        double next = to;
        for (const TweenStep& step : node.steps) {
            const double start = step.at + (step.tween ? step.tween->delay : 0);
            for (const double edge : {start, start + (step.tween ? step.tween->Length() : 0)})
                if (edge > node.position + hair && edge < next - hair)
                    next = edge;
        }
        PassForward(node, next, loud);
        if (next >= to)
            return;
    }
}

void TweenEngine::PassForward(TweenNode& node, double to, bool loud) {
    node.position = to;
    for (std::size_t i = 0; i < node.steps.size() && node.steps[i].at <= to + hair; ++i) {
        TweenStep& step = node.steps[i];
        if (step.passed)
            continue;
        if (step.call) {
            step.passed = true;
            if (loud)
                step.call->Run("tween sequence");
        } else if (TweenNode* inner = step.tween) {
            if (inner->target.IsGone()) {
                End(*inner);
                continue;
            }
            const double time = to - step.at - inner->delay;
            if (time < -hair || !Begin(*inner, loud))
                continue;
            step.passed = time >= inner->Length() - hair;
            MoveTo(*inner, step.passed ? inner->Length() : std::max(time, 0.0), loud);
            // Complete is fired but the node isn't ended, because another run or a way back may
            // need it again; it ends with its sequence.
            if (step.passed && loud && !inner->HasEnded())
                Fire(*inner, TweenMoment::Complete);
        }
        if (node.HasEnded())
            return;
    }
}

void TweenEngine::PassBackward(TweenNode& node, double to, bool loud) {
    node.position = to;
    for (std::size_t i = node.steps.size(); i-- > 0;) {
        TweenStep& step = node.steps[i];
        // Going back runs no call, it only makes those after the new position due again.
        if (step.call)
            step.passed = step.passed && step.at <= to;
        TweenNode* inner = step.tween;
        if (!inner || !inner->started || inner->target.IsGone())
            continue;
        const double time = to - step.at - inner->delay;
        if (time >= inner->Length())
            continue;
        step.passed = false;
        // For a tween from 1 to 3, position 2 means time 1; at position 0.5 the time of -0.5
        // becomes 0, which puts it back at its start.
        MoveTo(*inner, std::max(time, 0.0), loud);
        if (node.HasEnded())
            return;
    }
}

// Everything back to the values of the first start, the last step first, without a callback.
void TweenEngine::RewindSteps(TweenNode& node) {
    // Where A took a value from 0 to 1 and B from 1 to 2, undoing B first leaves 0; the other
    // order would leave 1.
    for (std::size_t i = node.steps.size(); i-- > 0;) {
        node.steps[i].passed = false;
        if (TweenNode* inner = node.steps[i].tween)
            Rewind(*inner);
    }
    node.position = 0;
    node.run = 0;
}

}
