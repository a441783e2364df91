#pragma once
#include "engine/motion/AnimationClip.h"

namespace kivo {

// Leads to another state when all its conditions hold: <To state="Hidden" when="!Show HardTimeout" atEnd="true"/>
// A condition is a bool's name, a "!" turning it round, or a trigger's, which is used up by it.
struct AnimatorTransition {
    struct Condition {
        std::string name;
        bool wanted = true;
    };
    std::string state;
    std::vector<Condition> conditions;
    bool atEnd = false; // only once the state has run through
};

struct AnimatorState {
    std::string name;
    std::shared_ptr<const AnimationClip> clip;
    float speed = 1;
    bool loop = false;
    std::string next; // follows without a gap; none: the last pose is held
    std::vector<AnimatorTransition> transitions;
    std::size_t firstTrack = 0; // among all tracks of the controller

    float Length() const { return clip->Length() > 0 ? clip->Length() : 1; }
};

struct AnimatorLayer {
    std::string name;
    std::vector<AnimatorState> states;           // the first one is played on activation
    std::vector<AnimatorTransition> transitions; // from any state

    const AnimatorState* Find(std::string_view state) const;
};

// The states that an Animator can be in. A file of its own (content/animations), or written into the template:
//
//   <AnimatorController>
//     <State name="Idle"> <To state="Spin" when="Spin"/> </State>
//     <State name="Spin" next="Win">
//       <Track path="Wheel" field="rotation.z" keys="0:0 3:1080:InOutCubic"/>
//       <Event time="0.2" call="PlayRoll"/>
//     </State>
//     <State name="Win" clip="Animations/Cheer" loop="true"/>
//     <To state="Hidden" when="!Show"/>                          from any state
//     <Layer name="Zoom"> <State …/> </Layer>                    runs beside the first layer
//   </AnimatorController>
class AnimatorController : public Asset {
public:
    void Describe(Fields&) override {}
    void Read(const FieldSource& source) override;

    const std::vector<AnimatorLayer>& Layers() const { return layers; }
    std::size_t TrackCount() const { return trackCount; }
    bool HasParameter(std::string_view name) const;

private:
    void ReadLayer(AnimatorLayer& layer, const FieldSource& source);
    AnimatorState ReadState(const FieldSource& source);

    std::vector<AnimatorLayer> layers;
    std::size_t trackCount = 0;
};

void ReadField(std::shared_ptr<AnimatorController>& field, const FieldSource& source);

}
