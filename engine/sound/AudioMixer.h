#pragma once
#include "engine/core/Templates.h"

namespace kivo {

class AudioMixer;

// One group of a mixer. Fields name it "Audio/MusicMixer:Arena".
class AudioMixerGroup {
public:
    AudioMixerGroup() = default;
    AudioMixerGroup(std::shared_ptr<const AudioMixer> mixer, int index)
        : mixer(std::move(mixer))
        , index(index) {}
    explicit operator bool() const { return mixer != nullptr; }
    const std::string& Name() const;
    float Decibels() const; // now, with everything above it and the mixers that this one plays into
    float Gain() const;     // the same as a factor; 1 for no group
    friend bool operator==(const AudioMixerGroup&, const AudioMixerGroup&) = default;

private:
    std::shared_ptr<const AudioMixer> mixer;
    int index = -1;
};
void ReadField(AudioMixerGroup& field, const FieldSource& source);

// A mood of one mixer: a level for each of its groups.
class AudioMixerSnapshot {
public:
    AudioMixerSnapshot() = default;
    AudioMixerSnapshot(std::shared_ptr<AudioMixer> mixer, int index)
        : mixer(std::move(mixer))
        , index(index) {}
    explicit operator bool() const { return mixer != nullptr; }
    const std::string& Name() const; // empty for none
    void TransitionTo(float seconds) const;
    friend bool operator==(const AudioMixerSnapshot&, const AudioMixerSnapshot&) = default;

private:
    std::shared_ptr<AudioMixer> mixer;
    int index = -1;
};
void ReadField(AudioMixerSnapshot& field, const FieldSource& source); // "Audio/MusicMixer:ArenaMusic"

// Groups of sounds with levels in decibels; -80 is silence. A group has two knobs: the snapshots turn one, and code the
// other, under the name that the group exposes. They don't disturb each other.
//
//   <AudioMixer output="Audio/MasterMixer:Music">
//     <groups> <Group name="All" exposed="masterVol"/> <Group name="Arena" parent="All"/> </groups>
//     <snapshots> <Snapshot name="Default" levels="Arena:-80"/> <Snapshot name="ArenaMusic"/> </snapshots>
//   </AudioMixer>
//
// The first snapshot holds at the start.
class AudioMixer : public Asset, public std::enable_shared_from_this<AudioMixer> {
public:
    static constexpr float silence = -80;

    void Describe(Fields& f) override;
    void Read(const FieldSource& source) override;

    AudioMixerGroup FindGroup(std::string_view name) const;
    AudioMixerSnapshot FindSnapshot(std::string_view name);
    AudioMixerSnapshot StartingSnapshot();

    std::optional<float> ExposedLevel(std::string_view name) const;              // none if no group exposes it
    void FadeExposedLevel(std::string_view name, float decibels, float seconds); // in game time

    struct Level {
        std::string group;
        float decibels = 0;
    };

private:
    friend class AudioMixerGroup;
    friend class AudioMixerSnapshot;

    // A level on its way. It is computed when asked for, so nothing has to step it.
    struct Knob {
        float from = 0, to = 0;
        double start = 0;
        float seconds = 0;
        float At(double now) const;
        void Turn(float target, double now, float duration) { *this = {At(now), target, now, duration}; }
    };
    struct Group {
        std::string name, parent, exposed;
        int above = -1;
        Knob mood, own;
        void Describe(Fields& f) { f("name", name).Required()("parent", parent)("exposed", exposed); }
    };
    struct Snapshot {
        std::string name;
        std::vector<Level> levels;
        void Describe(Fields& f) { f("name", name).Required()("levels", levels); }
    };

    int IndexOf(std::string_view group) const;
    int IndexOfExposed(std::string_view name) const;
    void Apply(int snapshot, float seconds);

    std::vector<Group> groups;
    std::vector<Snapshot> snapshots;
    AudioMixerGroup output;
};
void ReadField(AudioMixer::Level& field, const FieldSource& source); // "Group:-12"

}
