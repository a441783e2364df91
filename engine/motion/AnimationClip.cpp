/*
 * Reads animation clips from their elements and computes the values of a track at a given time.
 * ReadTrack and ReadEvent turn attributes into tracks and events, and report malformed text
 * through the source; Finish then orders the events and settles the length, so it has to run after
 * the last ReadPart. Evaluate relies on what the reading ensures: at least one key, with times
 * that never fall. Which object a track moves is not decided here, as a clip knows only names.
 */
#include "engine/motion/AnimationClip.h"
#include "engine/core/Number.h"

namespace kivo {

KIVO_ASSET(AnimationClip)

namespace {

// The attributes as written; ReadTrack takes field and keys apart. The ease here serves the keys
// that name none of their own.
struct TrackText {
    std::string path, field, keys;
    Ease ease = Ease::InOutSine;
    bool late = false;
    void Describe(Fields& f) {
        f("path", path)("field", field).Required()("keys", keys).Required()("ease", ease)("late", late);
    }
};

struct EventText {
    float time = 0;
    std::string call;
    void Describe(Fields& f) { f("time", time).Required()("call", call).Required(); }
};

// Lets switches be animated like numbers, with true as 1 and false as 0.
std::optional<float> ToNumber(std::string_view text) {
    return text == "true" ? 1.0f : text == "false" ? 0.0f : ParseNumber<float>(text);
}

// "0.3:1:OutSine" gives time 0.3, one value 1 and its own ease; "0.5:1,0:2:-1" gives two values
// and the tangents 2 in and -1 out. The code after fail() uses the parsed numbers, so it depends
// on Fail not returning.
AnimationTrack::Key ReadKey(std::string_view word, Ease ease, const FieldSource& source) {
    const auto fail = [&] {
        source.Fail("a key looks like time:value or time:value:ease, not '" + std::string(word) + "'");
    };
    using Kind = AnimationTrack::Key::Kind;
    AnimationTrack::Key key;
    key.ease = ease;
    const auto parts = Split(word, ':');
    const auto time = ToNumber(parts[0]);
    if (!time || parts.size() < 2 || parts.size() > 4)
        fail();
    key.time = *time;

    if (parts[1].starts_with('#')) {
        const Color color = Color::FromHex(parts[1]);
        key.count = 4;
        // Copies the colour as raw floats, which needs Color to be four floats in the order of the
        // channels.
        std::memcpy(key.value, &color, sizeof(color));
    } else {
        const auto numbers = Split(parts[1], ',');
        key.count = static_cast<int>(numbers.size());
        for (int i = 0; i < key.count; ++i) {
            const auto number = ToNumber(numbers[i]);
            // The count is tested on the first pass, before a fifth number could be written behind
            // the end of value.
            if (!number || key.count > 4)
                fail();
            key.value[i] = *number;
        }
    }

    // The number of parts decides: four mean tangents, three an ease or Step, and two leave the
    // ease of the track.
    if (parts.size() == 4) {
        const auto in = ToNumber(parts[2]), out = ToNumber(parts[3]);
        if (!in || !out)
            fail();
        key.kind = Kind::Tangents;
        key.in = *in;
        key.out = *out;
    } else if (parts.size() == 3 && parts[2] == "Step")
        key.kind = Kind::Stepped;
    else if (parts.size() == 3) {
        const auto named = EnumFromName<Ease>(parts[2]);
        if (!named)
            fail();
        key.ease = *named;
    }
    return key;
}

AnimationTrack ReadTrack(const FieldSource& source) {
    TrackText text;
    detail::ReadAttributes(text, source);
    AnimationTrack track;
    track.place = source.Place();
    track.path = text.path;
    track.late = text.late;

    // "Image.color.a" gives the component Image, the field color and part 3; "position.x" gives no
    // component and part 0. A single name such as "x" is taken as a field, not as a part.
    auto names = Split(text.field, '.');
    constexpr std::string_view parts = "xyzwrgba";
    if (names.size() > 1 && names.back().size() == 1 && parts.find(names.back()) != std::string_view::npos) {
        // Both xyzw and rgba count from 0: "a" is found at 7, and 7 % 4 = 3.
        track.part = static_cast<int>(parts.find(names.back())) % 4;
        names.pop_back();
    }
    track.field = names.back();
    if (names.size() > 1)
        track.component = names[0];
    // With a component named, mistakes show up while loading. Without one, the field can be
    // checked only against a real object, in Animator::Find.
    if (!track.component.empty()) {
        const ComponentType* type = ComponentType::Find(track.component);
        if (!type)
            source.Fail("there is no component " + track.component);
        const FieldTable::Entry* entry = type->Fields().Find(track.field);
        // "enabled" belongs to the component itself and needs no entry in its table.
        if (track.field != "enabled" && (!entry || entry->type->channels == 0))
            source.Fail(track.component + " has no field " + track.field + " that could be animated");
    }

    for (const auto& word : TextSource(text.keys)->Items())
        track.keys.push_back(ReadKey(word->Text(), text.ease, source));
    if (track.keys.empty())
        source.Fail("has no keys");
    // Equal times are allowed and make a jump: with "2:1 2:0" the value runs to 1 and is 0 from
    // time 2 on.
    for (std::size_t i = 1; i < track.keys.size(); ++i)
        if (track.keys[i].time < track.keys[i - 1].time)
            source.Fail("the times of its keys must rise");
    return track;
}

AnimationEvent ReadEvent(const FieldSource& source) {
    EventText text;
    detail::ReadAttributes(text, source);
    AnimationEvent event{text.time, text.call, "", source.Place()};
    // In "PlayWin(2)" the bracket is at 7 of 10 characters, so the argument is 10 - 7 - 2 = 1
    // character from 8 on: "2". Without a bracket the whole text is the operation.
    if (const auto open = text.call.find('('); open != std::string::npos) {
        if (!text.call.ends_with(')'))
            source.Fail("a call looks like Operation or Operation(value)");
        event.operation = text.call.substr(0, open);
        event.argument = text.call.substr(open + 1, text.call.size() - open - 2);
    }
    return event;
}

}

void AnimationTrack::Evaluate(float time, const float* start, int count, float* numbers) const {
    // Finds the first key later than the time, so a key counts as reached at its exact time, and
    // of several at one time the last wins.
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    // A key with one number gives it to all parts of the field.
    const auto valueOf = [](const Key& key, int i) { return key.value[key.count == 1 ? 0 : i]; };
    // After the last key its value stays.
    if (next == keys.end()) {
        for (int i = 0; i < count; ++i)
            numbers[i] = valueOf(keys.back(), i);
        return;
    }
    // Before the first key the way leads from start, as if it stood at time 0. Between keys at 1
    // and 3, time 1.5 gives since 1, length 2 and t 0.25.
    const Key* before = next == keys.begin() ? nullptr : &*(next - 1);
    const float since = before ? before->time : 0, length = next->time - since;
    const float t = length > 0 ? std::max(time - since, 0.0f) / length : 0;
    for (int i = 0; i < count; ++i) {
        const float a = before ? valueOf(*before, i) : start[i], b = valueOf(*next, i);
        // The key being approached decides how it is reached; a stepped one leaves the earlier
        // value standing until its own time.
        if (next->kind == Key::Kind::Stepped)
            numbers[i] = a;
        else if (next->kind == Key::Kind::Eased)
            numbers[i] = a + (b - a) * static_cast<float>(kivo::Evaluate(next->ease, t));
        else
            numbers[i] = Curve({{0, a, 0, before ? before->out : 0}, {length, b, next->in, 0}}).Evaluate(t * length);
    }
}

void AnimationEvent::Call(SceneObject& object) const {
    const auto& components = object.Components();
    // Goes by index and holds its own reference, because an operation may change the list of
    // components while it runs.
    for (std::size_t i = 0; i < components.size(); ++i) {
        const Ref<Component> component = components[i];
        const Operation* found = component ? component->Table().FindOperation(operation) : nullptr;
        if (found)
            Guard(operation, [&] { found->Call(component.Raw(), {argument}); });
    }
}

bool AnimationClip::ReadPart(const FieldSource& element) {
    if (element.Element() == "Track")
        tracks.push_back(ReadTrack(element));
    else if (element.Element() == "Event")
        events.push_back(ReadEvent(element));
    else
        return false;
    return true;
}

// As long as its last key or event unless said otherwise.
void AnimationClip::Finish(float givenLength) {
    // Stable, so that events at the same time are called in the order of the file. FindEvent and
    // the length below also build on this order.
    std::stable_sort(events.begin(), events.end(),
                     [](const AnimationEvent& a, const AnimationEvent& b) { return a.time < b.time; });
    length = givenLength;
    if (length > 0)
        return;
    for (const AnimationTrack& track : tracks)
        length = std::max(length, track.End());
    if (!events.empty())
        length = std::max(length, events.back().time);
}

void AnimationClip::Read(const FieldSource& source) {
    struct Text {
        float length = 0;
        void Describe(Fields& f) { f("length", length); }
    } text;
    // The spaces at both ends are needed: ReadAttributes searches for a name with a space on
    // either side, so that a part of a name doesn't match.
    detail::ReadAttributes(text, source, " Track Event ");
    for (const auto& element : source.Items())
        ReadPart(*element);
    Finish(text.length);
}

const AnimationEvent* AnimationClip::FindEvent(std::string_view operation) const {
    for (const AnimationEvent& event : events)
        if (event.operation == operation)
            return &event;
    return nullptr;
}

}
