/*
 * Runs the state machines of animators and writes the values of their clips into components.
 * AnimatorRunner steps the joined animators in the motion phase, and those that joined later once
 * more before layout. Bind turns the tracks of the controller into bindings, Enter starts a state
 * and notes where its fields stand, and StepLayer advances time, poses, calls events and follows
 * transitions, whose conditions read the parameters. Writes and events can run foreign code that
 * changes a state or switches the animator off; the counter changes in each layer reveals a new
 * state, and work for the old one stops.
 */
#include "engine/motion/Animator.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

namespace kivo {

KIVO_COMPONENT(Animator)

// Steps the animators of one World; the World keeps it.
class AnimatorRunner {
public:
    // The first animator creates the runner and hooks it into the World. The hooks own it and
    // current only watches, so once the World drops them, the next Join makes a new runner.
    static void Join(Animator& animator) {
        auto runner = current.lock();
        if (!runner) {
            current = runner = std::make_shared<AnimatorRunner>();
            World::Current().Hook(Phase::Motion, [runner] { runner->Step(); });
            World::Current().Hook(Phase::Layout, [runner] { runner->ShowNew(); });
        }
        runner->running.push_back(&animator);
    }
    // Empties the entry instead of erasing it, since this may happen during StepFrom, whose index
    // must stay valid. Step removes the empty entries afterwards.
    static void Leave(Animator& animator) {
        if (const auto runner = current.lock())
            for (Ref<Animator>& known : runner->running)
                if (known.Raw() == &animator)
                    known = nullptr;
    }

private:
    void Step() {
        StepFrom(0);
        std::erase_if(running, [](const Ref<Animator>& animator) { return !animator; });
        stepped = running.size();
    }
    // What was switched on after the motion step takes its first pose before it is drawn.
    void ShowNew() {
        // Newcomers are appended, so they are the entries from stepped on.
        if (stepped < running.size())
            StepFrom(stepped);
        stepped = running.size();
    }
    void StepFrom(std::size_t first) {
        const double now = Time::Now();
        // The count is taken once, so an animator that joins during the pass is not stepped by it.
        // The copied Ref stays valid even when the list grows and moves.
        for (std::size_t i = first, count = running.size(); i < count; ++i)
            if (const Ref<Animator> animator = running[i])
                Guard("Animator", [&] { animator->Step(now); });
    }

    std::vector<Ref<Animator>> running;
    // How many entries at the front of running the last pass has dealt with.
    std::size_t stepped = 0;
    static inline std::weak_ptr<AnimatorRunner> current;
};

void Animator::Describe(Fields& f) {
    f("controller", controller)("speed", speed);
    f("PlayState", &Animator::PlayState)("FireTrigger", &Animator::FireTrigger)("ResetPose", &Animator::ResetPose);
}

// --- where tracks write

void Animator::Binding::Read(float* numbers) const {
    // Reads all channels of the field, even when the track drives a single part.
    if (kind == Kind::Field)
        entry->type->get(reinterpret_cast<const char*>(component.Raw()) + entry->offset, numbers);
    else
        *numbers = kind == Kind::Active ? component->Owner().IsActiveSelf() : component->IsEnabled();
}

// Takes a full set of channels, so callers fill in the parts they don't animate. Switches turn at
// one half, which makes an eased track from 0 to 1 switch on along the way.
void Animator::Binding::Write(const float* numbers) const {
    if (kind == Kind::Active)
        component->Owner().SetActive(*numbers > 0.5f);
    else if (kind == Kind::Enabled)
        component->SetEnabled(*numbers > 0.5f);
    else {
        entry->type->set(reinterpret_cast<char*>(component.Raw()) + entry->offset, numbers);
        component->OnFieldsChanged();
    }
}

// Answers an empty text on success and otherwise the reason. The binding may be half filled after
// a failure, so Bind clears it then.
std::string Animator::Find(const AnimationTrack& track, Binding& binding) const {
    SceneObject* object = nullptr;
    if (track.path.starts_with('#'))
        Owner().Visit(true, [&](const SceneObject& each) {
            if (each.Id() == std::string_view(track.path).substr(1))
                object = const_cast<SceneObject*>(&each);
            return object == nullptr;
        });
    else if (Transform* found = track.path.empty() ? &GetTransform() : GetTransform().FindChild(track.path))
        object = &found->Owner();
    if (!object)
        return "there is no object '" + track.path + "' below " + Name();

    // A binding points to a component, so the Transform stands for its object.
    if (track.field == "active") {
        binding.kind = Binding::Kind::Active;
        binding.component = &object->GetTransform();
        return {};
    }
    // Without a component name, the first component that has such a field is taken.
    for (const Ref<Component>& component : object->Components()) {
        if (!component || (!track.component.empty() && component->Type().name != track.component))
            continue;
        const FieldTable::Entry* entry = component->Table().Find(track.field);
        if (entry && entry->type->channels > 0) {
            binding.entry = entry;
            binding.channels = entry->type->channels;
            // Rotations are animated as angles, which Enter and Pose have to treat with care.
            binding.keepsAngles = entry->type->type == typeid(Quat);
        } else if (track.field == "enabled" && !track.component.empty())
            binding.kind = Binding::Kind::Enabled;
        else
            continue;
        binding.component = component;
        // Keys bring either one number or exactly as many as the track drives. For a field of
        // three numbers "0:5" and "0:1,2,3" pass and "0:1,2" doesn't; for a single part such as
        // ".x" just one number passes.
        const int count = track.part < 0 ? binding.channels : 1;
        for (const auto& key : track.keys)
            if (track.part >= binding.channels || (key.count != 1 && key.count != count))
                return "the field " + track.field + " has " + std::to_string(binding.channels) + " numbers";
        return {};
    }
    return "nothing on '" + object->Name() + "' has a field " + track.component + " " + track.field +
        " that could be animated";
}

// A rehearsal of Bind that answers with the first fault instead of logging, and also checks that
// the operations of events exist. Late tracks are excused, as their objects may not be there yet.
std::string Animator::FindFault() const {
    if (!controller)
        return {};
    for (const AnimatorLayer& layer : controller->Layers())
        for (const AnimatorState& state : layer.states) {
            Binding ignored;
            for (const AnimationTrack& track : state.clip->Tracks())
                if (const std::string fault = track.late ? "" : Find(track, ignored); !fault.empty())
                    return "state " + state.name + " (" + track.place + "): " + fault;
            for (const AnimationEvent& event : state.clip->Events()) {
                const auto& components = Owner().Components();
                if (std::none_of(components.begin(), components.end(), [&](const Ref<Component>& component) {
                        return component->Table().FindOperation(event.operation);
                    }))
                    return "state " + state.name + " (" + event.place + "): no component here has an operation " +
                        event.operation;
            }
        }
    return {};
}

void Animator::Bind() {
    // The old bindings are kept until the end for their home values.
    const std::vector<Binding> before = std::move(bindings);
    bindings.assign(controller ? controller->TrackCount() : 0, {});
    bound = true;
    if (!controller)
        return;
    for (const AnimatorLayer& layer : controller->Layers())
        for (const AnimatorState& state : layer.states)
            for (std::size_t i = 0; i < state.clip->Tracks().size(); ++i) {
                const AnimationTrack& track = state.clip->Tracks()[i];
                // The bindings of all states lie in one list, and firstTrack is where those of
                // this state begin.
                Binding& binding = bindings[state.firstTrack + i];
                if (const std::string fault = Find(track, binding); !fault.empty()) {
                    binding = {};
                    if (!track.late)
                        Log::Error(track.place + ": " + fault);
                    continue;
                }
                // Home is what ResetPose restores.
                binding.Read(binding.home);
                const std::size_t index = state.firstTrack + i;
                // On binding again, the field may hold an animated value already, so the home
                // noted earlier is kept while the same component is at the same place in the list.
                if (index < before.size() && before[index].component == binding.component)
                    std::memcpy(binding.home, before[index].home, sizeof(binding.home));
            }
}

// Lets go of what lies in the branch; Enter, Pose and ResetPose pass over bindings without a
// component.
void Animator::Release(const Transform& branch) {
    for (Binding& binding : bindings)
        if (binding.component && binding.component->GetTransform().IsBelow(branch))
            binding.component = nullptr;
}

void Animator::ResetPose() {
    for (const Binding& binding : bindings)
        if (binding.component)
            binding.Write(binding.home);
}

// --- life

void Animator::Awake() {
    // Resizing keeps a state that Play chose earlier.
    layers.resize(controller ? controller->Layers().size() : 0);
    Bind();
    // Play could not note starting values without bindings, so the state is entered again at the
    // same time. A told below 0 means that its events from the beginning on are still wanted.
    for (std::size_t i = 0; i < layers.size(); ++i)
        if (const Layer& layer = layers[i]; layer.state) // played before it woke
            Enter(i, *layer.state, layer.time, layer.told < 0);
}

void Animator::OnEnable() {
    AnimatorRunner::Join(*this);
    // Layers without a state start with their first one in Step.
    if (std::exchange(startsAnew, false))
        layers.assign(layers.size(), {});
    // Time spent switched off must not count as played.
    for (Layer& layer : layers)
        layer.clock = Time::Now();
}

void Animator::OnDisable() {
    AnimatorRunner::Leave(*this);
    startsAnew = !Owner().IsActive(); // switched off alone it goes on where it was
}

// Before Awake there is nothing to redo. Afterwards the fields go back to their home values and
// the layers start from their first states.
void Animator::Rebind() {
    if (!bound)
        return;
    Bind();
    ResetPose();
    layers.assign(layers.size(), {});
}

// --- states

void Animator::Play(std::string_view name, int index, float normalizedTime) {
    const bool known = controller && index >= 0 && index < std::ssize(controller->Layers());
    const AnimatorState* state = known ? controller->Layers()[index].Find(name) : nullptr;
    if (!state) {
        Log::Error(Owner().Path() + " has no animation state '" + std::string(name) + "' on layer " +
                   std::to_string(index));
        return;
    }
    // Played before Awake, the layers don't exist yet.
    if (layers.empty())
        layers.resize(controller->Layers().size());
    // Otherwise the next OnEnable would throw the chosen state away.
    startsAnew = false;
    // 0.5 in a state of 2 seconds starts at 1 second. The events before that are skipped; they are
    // called from the beginning only for a start at 0 or below.
    Enter(static_cast<std::size_t>(index), *state, normalizedTime * state->Length(), normalizedTime <= 0);
}

// An index out of range gives an empty layer, so the questions below need no checks of their own.
const Animator::Layer& Animator::At(int layer) const {
    static const Layer none;
    return layer >= 0 && layer < std::ssize(layers) ? layers[layer] : none;
}

const std::string& Animator::CurrentState(int layer) const {
    static const std::string none;
    if (const AnimatorState* state = At(layer).state)
        return state->name;
    // Before the first step this names the state that Step is going to enter.
    const bool waiting = controller && layer >= 0 && layer < std::ssize(controller->Layers());
    return waiting ? controller->Layers()[layer].states.front().name : none;
}

// Not limited to 1: after two and a half rounds of a loop it is 2.5.
float Animator::NormalizedTime(int layer) const {
    const Layer& at = At(layer);
    return at.state ? static_cast<float>(at.time / at.state->Length()) : 0;
}

std::shared_ptr<const AnimationClip> Animator::CurrentClip(int layer) const {
    const AnimatorState* state = At(layer).state;
    return state ? state->clip : nullptr;
}

void Animator::Enter(std::size_t index, const AnimatorState& state, double time, bool events) {
    Layer& layer = layers[index];
    layer.state = &state;
    layer.clock = Time::Now();
    layer.time = time;
    // Events later than told are still due. -1 includes those at time 0, while the time itself
    // counts everything up to it as called.
    layer.told = events ? -1 : time;
    layer.resting = false;
    // Counts even when the same state is entered again, which comparing the state pointers would
    // miss.
    ++layer.changes;
    if (!bound)
        return;
    for (std::size_t i = 0; i < state.clip->Tracks().size(); ++i) {
        Binding& binding = bindings[state.firstTrack + i];
        if (!binding.component)
            continue;
        // Tracks without a key at 0 begin here, so the new state goes on from where the last one
        // left the field.
        binding.Read(binding.start);
        if (!binding.keepsAngles)
            continue;
        const int part = state.clip->Tracks()[i].part;
        // An angle of 350 becomes -10, so a way to 0 turns by 10 degrees and not by 350. Parts the
        // track doesn't drive stay as read.
        for (int at = 0; at < binding.channels; ++at)
            if ((part < 0 || part == at) && binding.start[at] > 180) // a small turn back is read as nearly a whole one
                binding.start[at] -= 360;
    }
    // Shows the state at once instead of at the next step. An animator that is off leaves its
    // fields alone.
    if (IsActiveAndEnabled())
        Pose(layer);
}

void Animator::Pose(const Layer& layer) {
    const AnimatorState& state = *layer.state;
    const double length = state.Length();
    // In a loop of 2 seconds, 5 becomes 1, but exactly 2 stays 2 and shows the end of the clip.
    // Without a loop the pose stops at the end.
    const auto time = static_cast<float>(state.loop && layer.time > length ? std::fmod(layer.time, length)
                                                                           : std::min(layer.time, length));
    // A write may make this layer enter another state; the remaining tracks of the old one must
    // not write over it.
    const int changes = layer.changes;
    for (std::size_t i = 0; i < state.clip->Tracks().size() && layer.changes == changes; ++i) {
        const AnimationTrack& track = state.clip->Tracks()[i];
        const Binding binding = bindings[state.firstTrack + i]; // switching an object may start the animator anew
        if (!binding.component)
            continue;
        float now[4] = {}, next[4];
        binding.Read(now);
        // The parts not driven keep their present value. For rotations they come from start,
        // because angles read back can describe the same turn with other numbers.
        std::memcpy(next, binding.keepsAngles ? binding.start : now, sizeof(next));
        // For "color.a" first is 3 and count 1, so only the fourth number changes; for a whole
        // field first is 0.
        const int first = std::max(track.part, 0), count = track.part < 0 ? binding.channels : 1;
        track.Evaluate(time, binding.start + first, count, next + first);
        // Unchanged values aren't written, which spares OnFieldsChanged and the switching of
        // objects in frames where nothing moves.
        if (std::memcmp(now, next, sizeof(float) * static_cast<std::size_t>(binding.channels)) != 0)
            binding.Write(next);
    }
}

// --- the frame

void Animator::Step(double now) {
    for (std::size_t i = 0; i < layers.size(); ++i) {
        if (!layers[i].state)
            Enter(i, controller->Layers()[i].states.front(), 0, true);
        // Each layer measures from its own clock, which Enter resets, so a state begun since the
        // last step gets only the time since then.
        StepLayer(i, (now - std::exchange(layers[i].clock, now)) * speed);
    }
}

// The order within a frame is transition, time, pose, events, end of the state. It starts over
// while states follow one another, so the new state is posed in the same frame.
void Animator::StepLayer(std::size_t index, double delta) {
    Layer& layer = layers[index];
    constexpr int mostChanges = 16; // states without length that lead to each other
    for (int i = 0; i < mostChanges; ++i) {
        // A transition starts its state from 0 and drops the time of this frame.
        if (TakeTransition(index)) {
            delta = 0;
            continue;
        }
        const AnimatorState& state = *layer.state;
        const double length = state.Length();
        // Time goes on even while resting, when the pose is no longer written and others may
        // change the fields.
        layer.time += delta * state.speed;
        delta = 0;
        if (!layer.resting) {
            const int changes = layer.changes;
            Pose(layer);
            // Someone else has taken over the layer or switched the animator off, so nothing more
            // may be done for the old state.
            if (layer.changes != changes || !CallEvents(index, layer.time))
                return;
            layer.resting = !state.loop && layer.time >= length;
        }
        if (!layer.resting)
            return;
        if (!state.next.empty()) {
            // The surplus is turned back from the state's time: at speed 2 and length 1, a time of
            // 1.3 leaves 0.3 / 2 = 0.15, which the next state multiplies by its own speed.
            delta = state.speed > 0 ? (layer.time - length) / state.speed
                                    : 0; // the next state misses nothing of this frame
            Enter(index, *controller->Layers()[index].Find(state.next), 0, true);
        } else if (!TakeTransition(index))
            return;
    }
}

// False once one of them has changed the state.
bool Animator::CallEvents(std::size_t index, double until) {
    // Calls the events after the last told time up to and including until, so that each moment
    // belongs to one step. False also comes back when the animator was switched off.
    const int changes = layers[index].changes;
    // Holds the clip, as an event may let go of the controller it came from.
    const std::shared_ptr<const AnimationClip> clip = layers[index].state->clip;
    // Told moves on before the first call, so these events aren't due again if a call leads back
    // here.
    const double length = layers[index].state->Length(), since = std::exchange(layers[index].told, until);
    if (clip->Events().empty())
        return true;
    const bool loop = layers[index].state->loop;
    // With a length of 2 and an event at 0.5, a step from 1.9 to 4.6 covers the rounds 0 to 2. The
    // event would be at 0.5, 2.5 and 4.5, and the last two are called.
    const int firstRound = loop && since > 0 ? static_cast<int>(since / length) : 0;
    const int lastRound = loop ? static_cast<int>(until / length) : 0;
    const Ref<SceneObject> object = &Owner();
    for (int round = firstRound; round <= lastRound; ++round)
        for (const AnimationEvent& event : clip->Events()) {
            const double at = event.time + round * length;
            if (at <= since || at > until)
                continue;
            event.Call(*object);
            if (!IsActiveAndEnabled() || layers[index].changes != changes)
                return false;
        }
    return true;
}

// The state's own transitions go before those of the layer, and at most one is taken.
bool Animator::TakeTransition(std::size_t index) {
    return TakeOneOf(index, layers[index].state->transitions, false) ||
        TakeOneOf(index, controller->Layers()[index].transitions, true);
}

bool Animator::TakeOneOf(std::size_t index, const std::vector<AnimatorTransition>& transitions, bool fromAny) {
    const Layer& layer = layers[index];
    for (const AnimatorTransition& transition : transitions) {
        // One that waits for the end is passed over until then. One of the layer is passed over
        // when it leads to the current state, which it would otherwise restart again and again.
        if ((transition.atEnd && layer.time < layer.state->Length()) ||
            (fromAny && transition.state == layer.state->name))
            continue;
        // The first one that holds wins, and one without conditions holds at once.
        const bool holds =
            std::all_of(transition.conditions.begin(), transition.conditions.end(),
                        [this](const auto& condition) { return GetBool(condition.name) == condition.wanted; });
        if (!holds)
            continue;
        // Taking the transition uses up the triggers it asked for; plain switches and other
        // triggers keep their values.
        for (const auto& condition : transition.conditions)
            for (Parameter& parameter : parameters)
                if (parameter.trigger && parameter.name == condition.name)
                    parameter.value = false;
        Enter(index, *controller->Layers()[index].Find(transition.state), 0, true);
        return true;
    }
    return false;
}

// --- parameters

void Animator::SetBool(std::string_view name, bool value) {
    SetParameter(name, value, false);
}
// Stays set until a transition that names it is taken, even if that is many frames later.
void Animator::SetTrigger(std::string_view name) {
    SetParameter(name, true, true);
}

// A known name takes over the new value and the new kind. A new one is stored even if the
// controller doesn't use it, so the warning comes once.
void Animator::SetParameter(std::string_view name, bool value, bool trigger) {
    for (Parameter& known : parameters)
        if (known.name == name) {
            known.value = value;
            known.trigger = trigger;
            return;
        }
    if (controller && !controller->HasParameter(name))
        Log::Warning(Owner().Path() + ": no animation depends on '" + std::string(name) + "'");
    parameters.push_back({std::string(name), value, trigger});
}

// A name never set counts as false, so a condition that wants false holds from the start.
bool Animator::GetBool(std::string_view name) const {
    for (const Parameter& known : parameters)
        if (known.name == name)
            return known.value;
    return false;
}

}
