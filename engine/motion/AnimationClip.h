#pragma once
#include "engine/core/Templates.h"
#include "engine/motion/Ease.h"

namespace kivo {

// One field of one object over the time of a clip.
//
//   <Track path="Panel/Glow" field="alpha" keys="0:0 0.3:1:OutSine 2:1 2:0:Step"/>
//
// path: names of children from the animated object on, "#id" for one anywhere below, none for the object itself.
// field: as in templates ("scale", "color", "Image.fillAmount"), one part of it ("position.x", "color.a"), "active" for
//   the object, or "Image.enabled" for a component.
// keys: time:value, the value being one number for all parts, several with commas, a #colour, or true and false. A
//   third part says how this key is reached: an ease, or Step; or two of them, the tangents in and out of the key.
//   Without a key at 0 it begins where the field stands.
// late: the object joins only at run time.
struct AnimationTrack {
    struct Key {
        enum class Kind { Eased, Stepped, Tangents };
        float time = 0, value[4] = {};
        int count = 1;
        Kind kind = Kind::Eased;
        Ease ease = Ease::InOutSine;
        float in = 0, out = 0;
    };
    std::string path, component, field;
    int part = -1; // of the field; -1: all
    bool late = false;
    std::vector<Key> keys;
    std::string place; // in its file

    // Writes the numbers for a time; start holds what stood there when the clip began.
    void Evaluate(float time, const float* start, int count, float* numbers) const;
    float End() const { return keys.empty() ? 0 : keys.back().time; }
};

// Calls an operation of every component on the animated object that has it: <Event time="0.4" call="PlayWin(2)"/>
struct AnimationEvent {
    float time = 0;
    std::string operation, argument, place;
    void Call(SceneObject& object) const;
};

// Tracks and events that run together, in a file of their own or inside a state of an AnimatorController.
class AnimationClip : public Asset {
public:
    void Describe(Fields&) override {}
    void Read(const FieldSource& source) override;
    bool ReadPart(const FieldSource& element); // a Track or an Event; false for anything else
    void Finish(float givenLength);

    float Length() const { return length; }
    const std::vector<AnimationTrack>& Tracks() const { return tracks; }
    const std::vector<AnimationEvent>& Events() const { return events; } // by their time
    const AnimationEvent* FindEvent(std::string_view operation) const;   // the first of this name

private:
    float length = 0;
    std::vector<AnimationTrack> tracks;
    std::vector<AnimationEvent> events;
};

namespace detail {

// The attributes by the record's table; elements with these names are read by the caller.
template <class T> void ReadAttributes(T& record, const FieldSource& source, std::string_view elements = {}) {
    for (const std::string& unknown : RecordTable<T>().Read(&record, source))
        if (elements.find(" " + unknown + " ") == std::string_view::npos)
            source.Fail("has no field " + unknown);
}

}

}
