/*
 * Works out how loud a mixer's groups are, from levels that move by themselves as the clocks go
 * on. A group's level is the sum of its two knobs, those of its parents and the level of the group
 * that the mixer plays into. Snapshots turn the mood knobs through Apply, and FadeExposedLevel
 * turns the own ones. Read has to link the parents before a level is asked for, since the walk
 * upwards follows those indices.
 */
#include "engine/sound/AudioMixer.h"
#include "engine/core/Log.h"
#include "engine/core/Number.h"
#include "engine/core/Time.h"

namespace kivo {

KIVO_ASSET(AudioMixer)

const std::string& AudioMixerGroup::Name() const {
    if (!mixer)
        throw NullReference(typeid(AudioMixerGroup));
    return mixer->groups[index].name;
}

float AudioMixerGroup::Decibels() const {
    if (!mixer)
        return 0;
    // The output is a group of another mixer and sums up its own way in the same manner, so mixers
    // can be chained. With no output this is 0.
    float sum = mixer->output.Decibels();
    // The walk ends because Read lets a group stand only below one with a smaller index; the
    // topmost has -1.
    for (int i = index; i >= 0; i = mixer->groups[i].above) {
        const AudioMixer::Group& group = mixer->groups[i];
        // Each knob is asked by the clock that it was turned with: Apply uses the unscaled one,
        // FadeExposedLevel the game's. With the other clock a fade would be judged at the wrong
        // moment.
        const float mood = group.mood.At(Time::UnscaledNow()), own = group.own.At(Time::Now());
        // One silent knob silences everything below it. Merely added up, -80 under a parent at +10
        // would give -70 and be heard again.
        if (std::min(mood, own) <= AudioMixer::silence)
            return AudioMixer::silence;
        sum += mood + own;
    }
    return std::max(sum, AudioMixer::silence);
}

float AudioMixerGroup::Gain() const {
    const float decibels = Decibels();
    // -20 decibels give a factor of 0.1. Silence gives exactly 0 where the formula would leave
    // 0.0001.
    return decibels <= AudioMixer::silence ? 0 : std::pow(10.0f, decibels / 20);
}

namespace {

// "Audio/MusicMixer:Arena" names something inside a mixer.
template <class Part, class Find> void ReadPart(Part& field, const FieldSource& source, const char* kind, Find find) {
    const std::string_view text = source.Text();
    field = {};
    if (text.empty())
        return;
    const std::size_t colon = text.find(':');
    // Without a colon the whole text names the mixer; the field then stays empty and the reading
    // fails below.
    const auto mixer = Asset::Load<AudioMixer>(text.substr(0, colon));
    if (mixer && colon != std::string_view::npos)
        field = find(*mixer, text.substr(colon + 1));
    if (!field)
        source.Fail("there is no mixer " + std::string(kind) + " " + std::string(text));
}

}

void ReadField(AudioMixerGroup& field, const FieldSource& source) {
    ReadPart(field, source, "group", [](AudioMixer& mixer, auto name) { return mixer.FindGroup(name); });
}
void ReadField(AudioMixerSnapshot& field, const FieldSource& source) {
    ReadPart(field, source, "snapshot", [](AudioMixer& mixer, auto name) { return mixer.FindSnapshot(name); });
}

const std::string& AudioMixerSnapshot::Name() const {
    static const std::string none;
    return mixer ? mixer->snapshots[index].name : none;
}

void AudioMixerSnapshot::TransitionTo(float seconds) const {
    if (!mixer)
        throw NullReference(typeid(AudioMixerSnapshot));
    mixer->Apply(index, seconds);
}

void ReadField(AudioMixer::Level& field, const FieldSource& source) {
    const std::string_view text = source.Text();
    // The last colon counts, so a group's name may hold colons itself.
    const std::size_t colon = text.rfind(':');
    const auto decibels = colon == std::string_view::npos ? std::nullopt : ParseNumber<float>(text.substr(colon + 1));
    if (!decibels)
        source.Fail("levels look like Group:-12");
    field = {std::string(text.substr(0, colon)), *decibels};
}

void AudioMixer::Describe(Fields& f) {
    f("groups", groups).Required()("snapshots", snapshots)("output", output);
}

void AudioMixer::Read(const FieldSource& source) {
    Asset::Read(source);
    for (std::size_t i = 0; i < groups.size(); ++i) {
        if (groups[i].parent.empty())
            continue;
        // A missing parent gives -1, and one that stands later, or the group itself, an index that
        // isn't smaller. Refusing both rules out circles, in which Decibels would never end.
        groups[i].above = IndexOf(groups[i].parent);
        if (groups[i].above < 0 || groups[i].above >= static_cast<int>(i))
            source.Fail("the group " + groups[i].name + " wants its parent before it: " + groups[i].parent);
    }
    // Apply passes over names it doesn't know, so a misspelled group would go unnoticed if it
    // weren't caught here.
    for (const Snapshot& snapshot : snapshots)
        for (const Level& level : snapshot.levels)
            if (IndexOf(level.group) < 0)
                source.Fail("there is no group " + level.group);
    // In 0 seconds, so the first snapshot holds at once and isn't faded in.
    if (!snapshots.empty())
        Apply(0, 0);
}

int AudioMixer::IndexOf(std::string_view name) const {
    const auto place = std::find_if(groups.begin(), groups.end(), [&](const Group& g) { return g.name == name; });
    return place == groups.end() ? -1 : static_cast<int>(place - groups.begin());
}

AudioMixerGroup AudioMixer::FindGroup(std::string_view name) const {
    const int index = IndexOf(name);
    return index < 0 ? AudioMixerGroup() : AudioMixerGroup(shared_from_this(), index);
}

AudioMixerSnapshot AudioMixer::FindSnapshot(std::string_view name) {
    for (std::size_t i = 0; i < snapshots.size(); ++i)
        if (snapshots[i].name == name)
            return {shared_from_this(), static_cast<int>(i)};
    return {};
}

AudioMixerSnapshot AudioMixer::StartingSnapshot() {
    return snapshots.empty() ? AudioMixerSnapshot() : AudioMixerSnapshot(shared_from_this(), 0);
}

int AudioMixer::IndexOfExposed(std::string_view name) const {
    // Groups that expose nothing have an empty name here, so an empty wish must not match them.
    const auto place =
        std::find_if(groups.begin(), groups.end(), [&](const Group& g) { return !name.empty() && g.exposed == name; });
    return place == groups.end() ? -1 : static_cast<int>(place - groups.begin());
}

std::optional<float> AudioMixer::ExposedLevel(std::string_view name) const {
    const int index = IndexOfExposed(name);
    // The level of this moment, halfway if a fade is under way, and without the snapshot's share.
    return index < 0 ? std::nullopt : std::optional(groups[index].own.At(Time::Now()));
}

void AudioMixer::FadeExposedLevel(std::string_view name, float decibels, float seconds) {
    const int index = IndexOfExposed(name);
    if (index < 0)
        Log::Warning("the mixer " + Path() + " exposes no level " + std::string(name));
    else
        groups[index].own.Turn(decibels, Time::Now(), seconds);
}

void AudioMixer::Apply(int snapshot, float seconds) {
    const double now = Time::UnscaledNow();
    for (Group& group : groups) {
        const auto& levels = snapshots[snapshot].levels;
        const auto level =
            std::find_if(levels.begin(), levels.end(), [&](const Level& l) { return l.group == group.name; });
        // Groups that the snapshot doesn't name go back to 0, so nothing of the earlier snapshot
        // remains. A knob still on its way starts from where it is now, without a jump.
        group.mood.Turn(level == levels.end() ? 0 : level->decibels, now, seconds);
    }
}

float AudioMixer::Knob::At(double now) const {
    // A knob that was never turned has 0 seconds and answers its target, 0. From -80 to 0 in 4
    // seconds, it stands at -60 after the first.
    if (seconds <= 0 || now >= start + seconds || now < start) // a clock that stands before the start began anew
        return to;
    return from + (to - from) * static_cast<float>((now - start) / seconds);
}

}
