/*
 * Turns calls on a small handle, a slot and an id, into changes of a tween node held by the
 * engine. Making a tween or sequence adds a node and hands back its handle; each later call looks
 * the node up again. Settings and steering do nothing once the node is gone, whereas adding a step
 * to a sequence throws. Sequences are nodes without a value of their own, built up by placing
 * steps at times measured from their start.
 */
#include "engine/core/Time.h"
#include "engine/motion/TweenEngine.h"

namespace kivo {

// --- handles

TweenNode* Tween::Find() const {
    // Id 0 marks an empty handle, as a default Tween has, so it finds nothing and the engine isn't
    // asked.
    const auto engine = id ? TweenEngine::IfAny() : nullptr;
    return engine ? engine->Find(slot, id) : nullptr;
}

Tween TweenEngine::HandleOf(const TweenNode& node) {
    Tween handle;
    handle.slot = node.slot;
    handle.id = node.id;
    return handle;
}

Tween Tween::Start(std::unique_ptr<TweenValue> value, float seconds, const TweenTarget& target, Where where) {
    TweenNode& node = TweenEngine::Get()->Add(where);
    node.value = std::move(value);
    node.duration = std::max(seconds, 0.0f);
    node.target = target;
    return TweenEngine::HandleOf(node);
}

TweenSequence Tween::Sequence(Where where) {
    TweenNode& node = TweenEngine::Get()->Add(where);
    node.sequence = true;
    node.ease = kivo::Ease::Linear;
    TweenSequence handle;
    // HandleOf gives a plain Tween, so only the base part is assigned; TweenSequence adds no
    // fields that would be left unset.
    static_cast<Tween&>(handle) = TweenEngine::HandleOf(node);
    return handle;
}

// --- settings

Tween Tween::Delay(float seconds) const {
    if (TweenNode* node = Find())
        node->delay = std::max(seconds, 0.0f);
    return *this;
}
Tween Tween::Ease(kivo::Ease ease, float overshoot) const {
    if (TweenNode* node = Find()) {
        node->ease = ease;
        node->overshoot = overshoot;
        // A curve from an earlier call must go, or it would stay on the node beside the newly
        // named ease.
        node->curve.reset();
    }
    return *this;
}
Tween Tween::Ease(Curve curve) const {
    if (TweenNode* node = Find())
        node->curve = std::make_unique<Curve>(std::move(curve));
    return *this;
}
Tween Tween::Loops(int count, LoopType type) const {
    if (TweenNode* node = Find()) {
        // Any negative count becomes -1, endless, and 0 becomes 1: -5 gives -1, 0 gives 1, 3 stays
        // 3.
        node->loops = count < 0 ? -1 : std::max(count, 1);
        node->loopType = type;
    }
    return *this;
}
Tween Tween::Unscaled() const {
    if (TweenNode* node = Find()) {
        node->unscaled = true;
        // The two clocks read differently, so the stored time has to be taken again from the one
        // now in use.
        node->clock = Time::UnscaledNow();
    }
    return *this;
}
Tween Tween::Relative() const {
    // A sequence's node has no value, so this setting passes it by, as do the others that test
    // value.
    if (TweenNode* node = Find(); node && node->value)
        node->value->relative = true;
    return *this;
}
Tween Tween::Blended() const {
    if (TweenNode* node = Find(); node && node->value)
        node->value->relative = node->value->blended = true;
    return *this;
}
Tween Tween::Whole() const {
    if (TweenNode* node = Find(); node && node->value)
        node->value->whole = true;
    return *this;
}
Tween Tween::SpeedBased() const {
    // The seconds given at the start are reread as a speed: 5 means 5 units a second. The tiny
    // minimum keeps the speed above zero.
    if (TweenNode* node = Find(); node && node->value)
        node->speed = std::max(node->duration, 1e-6);
    return *this;
}
Tween Tween::From() const {
    // The value is set at once, not at the first step, so a target that is already gone must not
    // be touched.
    if (TweenNode* node = Find(); node && node->value && !node->target.IsGone())
        node->value->StartAtGiven(false);
    return *this;
}
Tween Tween::FromOffset() const {
    if (TweenNode* node = Find(); node && node->value && !node->target.IsGone())
        node->value->StartAtGiven(true);
    return *this;
}
Tween Tween::StartAt(const double* numbers, int count) const {
    if (TweenNode* node = Find(); node && node->value && !node->target.IsGone())
        node->value->StartAt(numbers, count);
    return *this;
}
Tween Tween::Tag(const TweenKey& key) const {
    // A node holds one tag, so a second call replaces the first.
    if (TweenNode* node = Find())
        node->tag = key.Address();
    return *this;
}

// Appends to the node's linked list, so handlers stay in the order they were added. With no node
// the action is dropped.
static Tween AddHandler(Tween tween, TweenNode* node, TweenMoment moment, Callback<> action) {
    if (!node)
        return tween;
    // Points at the owning link rather than at a handler, so an empty list and the end of a full
    // one are handled alike.
    auto* end = &node->handlers;
    while (*end)
        end = &(*end)->next;
    *end = std::make_unique<TweenHandler>(TweenHandler{moment, std::move(action), nullptr});
    return tween;
}
Tween Tween::OnStart(Callback<> action) const {
    return AddHandler(*this, Find(), TweenMoment::Start, std::move(action));
}
Tween Tween::OnUpdate(Callback<> action) const {
    return AddHandler(*this, Find(), TweenMoment::Update, std::move(action));
}
Tween Tween::OnComplete(Callback<> action) const {
    return AddHandler(*this, Find(), TweenMoment::Complete, std::move(action));
}
Tween Tween::OnKill(Callback<> action) const {
    return AddHandler(*this, Find(), TweenMoment::Kill, std::move(action));
}

// --- steering

bool Tween::IsActive() const {
    return Find() != nullptr;
}
bool Tween::IsPlaying() const {
    const TweenNode* node = Find();
    return node && !node->paused;
}
void Tween::Kill() const {
    // A node was found, so the engine exists and IfAny needs no test here.
    if (TweenNode* node = Find())
        TweenEngine::IfAny()->End(*node);
}
void Tween::Complete() const {
    if (TweenNode* node = Find())
        TweenEngine::IfAny()->Complete(*node);
}
void Tween::Pause() const {
    if (TweenNode* node = Find())
        node->paused = true;
}
void Tween::Play() const {
    // Only a tween that was really paused gets a fresh clock, which keeps the pause from counting
    // as elapsed time. Calling Play on a running one leaves its clock alone.
    if (TweenNode* node = Find(); node && std::exchange(node->paused, false))
        node->clock = node->unscaled ? Time::UnscaledNow() : Time::Now();
}
void Tween::Rewind() const {
    if (TweenNode* node = Find())
        TweenEngine::IfAny()->Rewind(*node);
}
void Tween::Goto(float seconds) const {
    if (TweenNode* node = Find())
        TweenEngine::IfAny()->Goto(*node, std::max(seconds, 0.0f));
}
Wait Tween::Ended() const {
    // Holds a copy of the handle, not the node, so it can be asked after the node is gone. An
    // empty handle counts as ended at once.
    const auto hasEnded = [tween = *this] { return !tween.IsActive(); };
    return Until(hasEnded);
}

void Tween::Kill(const TweenKey& key) {
    if (const auto engine = TweenEngine::IfAny())
        engine->ForEach(key, [&](TweenNode& node) {
            // A tween without a parent is ended even while it waits; one inside a sequence only if
            // it is moving now.
            if (!node.parent || engine->IsMoving(node))
                engine->End(node);
        });
}
void Tween::Complete(const TweenKey& key) {
    if (const auto engine = TweenEngine::IfAny())
        engine->ForEach(key, [&](TweenNode& node) { engine->Complete(node); });
}
bool Tween::IsActive(const TweenKey& key) {
    bool found = false;
    if (const auto engine = TweenEngine::IfAny())
        engine->ForEach(key, [&](TweenNode&) { found = true; });
    return found;
}

// --- sequences

static TweenNode& Building(TweenNode* sequence) {
    // A found node also proves that the engine exists, which the step methods rely on when they
    // use IfAny untested.
    if (!sequence)
        throw std::logic_error("this sequence has ended or was never made: begin with Tween::Sequence()");
    return *sequence;
}
TweenSequence TweenSequence::Append(Tween tween) const {
    TweenNode& node = Building(Find());
    TweenEngine::IfAny()->AddStep(node, node.duration, tween);
    return *this;
}
TweenSequence TweenSequence::Join(Tween tween) const {
    TweenNode& node = Building(Find());
    TweenEngine::IfAny()->AddStep(node, node.joinAt, tween);
    return *this;
}
TweenSequence TweenSequence::Insert(float seconds, Tween tween) const {
    TweenEngine::IfAny()->AddStep(Building(Find()), std::max(seconds, 0.0f), tween);
    return *this;
}
TweenSequence TweenSequence::Interval(float seconds) const {
    TweenNode& node = Building(Find());
    // The pause counts as the latest step. With a duration of 0.2, Interval(0.5) sets joinAt to
    // 0.2 and the duration to 0.7: a Join now starts with the pause, an Append after it.
    node.joinAt = node.duration;
    node.duration += std::max(seconds, 0.0f);
    return *this;
}
TweenSequence TweenSequence::Call(Callback<> action) const {
    TweenNode& node = Building(Find());
    TweenEngine::IfAny()->AddCall(node, node.duration, std::move(action));
    return *this;
}
TweenSequence TweenSequence::InsertCall(float seconds, Callback<> action) const {
    TweenEngine::IfAny()->AddCall(Building(Find()), std::max(seconds, 0.0f), std::move(action));
    return *this;
}
TweenSequence TweenSequence::LinkTo(const TweenTarget& owner) const {
    // Sequence() sets no target, so until this call the sequence is tied to no object.
    Building(Find()).target = owner;
    return *this;
}

}
