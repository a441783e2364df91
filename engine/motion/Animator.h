#pragma once
#include "engine/motion/AnimatorController.h"

namespace kivo {

// Plays the states of a controller on its object and what is below.
//
//   <Animator controller="Animations/Wheel"/>
//
// After each activation every layer starts with its first state, unless another is played before the frame's motion
// step. A state touches only what its tracks name. Once it has run through it leaves its last pose and lets go: tweens
// and code may then move the same things. Play puts on the pose at once, so that no frame shows the one before.
class Animator : public Component {
public:
    void Describe(Fields& f) override;
    std::string FindFault() const override;
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    // From a share of the state's length on, 0 being its start. An unknown state is logged and changes nothing.
    void Play(std::string_view state, int layer = 0, float normalizedTime = 0);
    void PlayState(std::string state) { Play(state); } // for templates: click="#box.PlayState(Open)"
    bool IsInState(std::string_view state, int layer = 0) const { return CurrentState(layer) == state; }
    const std::string& CurrentState(int layer = 0) const; // already within the frame in which it was played
    float NormalizedTime(int layer = 0) const; // grows past 1: the number of loops, or the time since the end
    std::shared_ptr<const AnimationClip> CurrentClip(int layer = 0) const;

    // Parameters are the names in the controller's conditions.
    void SetBool(std::string_view name, bool value);
    bool GetBool(std::string_view name) const;
    void SetTrigger(std::string_view name);                  // stays until a transition uses it up
    void FireTrigger(std::string name) { SetTrigger(name); } // for templates

    // Everything that clips move goes back to how it stood before the first of them.
    void ResetPose();
    // Looks for the tracks' objects again, after some have come, gone or been renamed, puts them in their default
    // pose, and starts anew.
    void Rebind();
    // In mid-clip: this object, and what is below it, is moved by others from now on, until the next Rebind.
    void Release(const Transform& branch);

    std::shared_ptr<AnimatorController> GetController() const { return controller; }
    float speed = 1;

private:
    friend class AnimatorRunner;

    // Where a track writes.
    struct Binding {
        enum class Kind { Field, Active, Enabled };
        Kind kind = Kind::Field;
        Ref<Component> component; // of the object; its transform for "active"
        const FieldTable::Entry* entry = nullptr;
        int channels = 1;
        bool keepsAngles = false; // a rotation: its angles can't be read back one by one
        float home[4] = {}, start[4] = {};
        void Read(float* numbers) const;
        void Write(const float* numbers) const;
    };
    struct Layer {
        const AnimatorState* state = nullptr;
        double clock = 0, time = 0;
        double told = -1; // events up to here were called
        bool resting = false;
        int changes = 0;
    };
    struct Parameter {
        std::string name;
        bool value, trigger;
    };

    std::string Find(const AnimationTrack& track, Binding& binding) const; // answers what is missing
    void Bind();
    const Layer& At(int layer) const;
    void Step(double now);
    void StepLayer(std::size_t index, double delta);
    void Enter(std::size_t layer, const AnimatorState& state, double time, bool events);
    bool TakeTransition(std::size_t layer);
    bool TakeOneOf(std::size_t layer, const std::vector<AnimatorTransition>& transitions, bool fromAny);
    bool CallEvents(std::size_t layer, double until);
    void Pose(const Layer& layer);
    void SetParameter(std::string_view name, bool value, bool trigger);

    std::shared_ptr<AnimatorController> controller;
    std::vector<Binding> bindings; // one a track of the controller
    std::vector<Layer> layers;
    std::vector<Parameter> parameters;
    bool bound = false, startsAnew = true;
};

}
