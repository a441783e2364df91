#pragma once
#include "engine/core/SceneObject.h"

namespace kivo {

// Base of the game's behaviours. Its delayed calls end with it, and one that throws is logged with the place where it
// was written; the game goes on.
class KivoBehaviour : public Component {
public:
    DelayedCall RunAfter(float secs, Callback<> action);            // game time, never inside this call
    DelayedCall RunAfterIndependent(float secs, Callback<> action); // real time; 0 or less runs it inside this call
    DelayedCall RunNextFrame(Callback<> action) { return RunAfterFrames(1, std::move(action)); }
    DelayedCall RunAfterFrames(int frames, Callback<> action); // 0 or less runs it inside this call
    DelayedCall RunAtFrameEnd(Callback<> action);              // after drawing

    // The action as long as this object stands in the world; afterwards it does nothing.
    Callback<> SafeClosure(Callback<> action) {
        return Callback<>(&Owner(), [action = std::move(action)] { action(); });
    }
};

// An empty behaviour for long routines that must outlive the panel that starts them; bound per request in every scene.
class RoutineContext : public KivoBehaviour {};

KIVO_ENUM(Tags, None, Close, Header, Footer)

// Marks an object inside a template so that code finds it without a field of its own.
class LookupTag : public Component {
public:
    void Describe(Fields& f) override { f("Tag", Tag); }
    Tags Tag = Tags::None;
};

// The first T below the root, inactive ones included, whose own object carries the tag.
template <class T> Ref<T> LookupWithTag(const Component& lookupRoot, Tags lookupTag) {
    for (const Ref<T>& found : lookupRoot.GetComponentsInChildren<T>(true)) {
        const Ref<LookupTag> tag = static_cast<const Component&>(*found).GetComponent<LookupTag>();
        if (tag && tag->Tag == lookupTag)
            return found;
    }
    return {};
}

class KivoRun {
public:
    // What a guarded block threw, with the block's name before the message.
    struct KivoRunException : std::runtime_error {
        KivoRunException(std::string_view nameTag, const std::exception& inner);
    };

    // Runs a block so that whatever it throws ends only itself: it is logged, copied to the crash report, and handed to
    // the handler.
    static void TryRun(std::string_view exceptionPrefix, const std::function<void()>& exec,
                       const std::function<void(const std::exception&)>& exceptionThrown = {},
                       std::source_location where = std::source_location::current());
};

// "[Member - file] Exception at line 12." and then what it was.
void LogFailedCall(const std::exception& problem, const std::source_location& where);

}
