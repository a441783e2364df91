#pragma once
#include "engine/core/DateTime.h"

#include <functional>
#include <optional>
#include <string>

namespace kivo {

// One preference that holds a text together with when and for what it was made: {"Data", "CreateTimeTicks",
// "UniquenessString"}.
struct SavedValue {
    std::string Data;
    DateTime CreateTime;
    std::optional<std::string> UniquenessString;

    static std::optional<SavedValue> Read(const std::string& prefsKey); // throws for what can't be read
    static SavedValue Write(const std::string& prefsKey, std::string data, std::optional<std::string> uniqueness);
    // Young enough by the game's own clock, and made for the same thing.
    bool IsValid(TimeSpan timeout, const std::optional<std::string>& uniqueness) const;
    static void LogProblem(const std::exception& problem);
};

// A value that somebody keeps somewhere.
template <class T> class IGetSetWrapper {
public:
    virtual ~IGetSetWrapper() = default;
    virtual T Get() = 0;
    virtual void Set(const T& value) = 0;
};

// One that is kept in memory. Its owner may compute what is given out, and what is kept.
template <class T> class GetSetWrapperThatHidesTheInternalCacheInside : public IGetSetWrapper<T> {
public:
    using GetterDelegate = std::function<T(T& cache)>;
    using SetterDelegate = std::function<void(T& cache, const T& value)>;

    explicit GetSetWrapperThatHidesTheInternalCacheInside(GetterDelegate getter = {}, SetterDelegate setter = {})
        : getter(std::move(getter))
        , setter(std::move(setter)) {}
    T Get() override { return getter ? getter(cache) : cache; }
    void Set(const T& value) override {
        if (setter)
            setter(cache, value);
        else
            cache = value;
    }

private:
    GetterDelegate getter;
    SetterDelegate setter;
    T cache{};
};

// A value of the player's that is forgotten after a time. The owner says how it becomes text; what can't be read counts
// as none. It isn't on disk before the preferences are saved.
template <class T> class GetSetWrapperWithPrefsAndTimeouting : public IGetSetWrapper<T> {
public:
    GetSetWrapperWithPrefsAndTimeouting(TimeSpan timeout, std::string prefsKey,
                                        std::optional<std::string> uniquenessString,
                                        std::function<std::string(const T&)> serializeFunc,
                                        std::function<T(const std::string&)> deserializeFunc)
        : timeout(timeout)
        , prefsKey(std::move(prefsKey))
        , uniqueness(std::move(uniquenessString))
        , serialize(std::move(serializeFunc))
        , deserialize(std::move(deserializeFunc)) {}

    // Its type's empty value when there is none. TryGet tells the two apart.
    T Get() override { return TryGet().value_or(T()); }
    std::optional<T> TryGet() {
        if (!alreadyCheckedPrefs) {
            alreadyCheckedPrefs = true;
            try {
                saved = SavedValue::Read(prefsKey);
                if (saved)
                    value = deserialize(saved->Data);
            } catch (const std::exception& problem) {
                SavedValue::LogProblem(problem);
                saved.reset();
            }
        }
        return saved && saved->IsValid(timeout, uniqueness) ? value : std::nullopt;
    }

    void Set(const T& newValue) override {
        try {
            saved = SavedValue::Write(prefsKey, serialize(newValue), uniqueness);
            value = newValue;
            alreadyCheckedPrefs = true;
        } catch (const std::exception& problem) {
            SavedValue::LogProblem(problem);
        }
    }

private:
    TimeSpan timeout;
    std::string prefsKey;
    std::optional<std::string> uniqueness;
    std::function<std::string(const T&)> serialize;
    std::function<T(const std::string&)> deserialize;
    std::optional<SavedValue> saved;
    std::optional<T> value;
    bool alreadyCheckedPrefs = false;
};

}
