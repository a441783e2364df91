#pragma once
#include "engine/core/Callback.h"
#include "engine/core/DateTime.h"

#include <mutex>
#include <optional>
#include <string>

namespace kivo {

// A text and when it was saved, by the device's own clock.
class PlayerPrefsCache {
public:
    PlayerPrefsCache(std::string_view key, int versionNo);

    void SetData(std::string_view data);
    bool HasData() const;
    std::optional<std::string> GetData() const;
    void Clear();
    std::optional<DateTime> GetDataTime() const;   // local
    bool IsExpired(TimeSpan expiryDuration) const; // also when the clock was set back behind the save time

private:
    std::string dataKey, timeKey;
};

// A text that somebody else produces, later: readers get what is stored at once, or wait for the one production that
// serves them all.
class StringPlayerPrefsCache : public Mortal {
public:
    using Done = std::function<void(const std::string&)>;
    using Failed = std::function<void(const std::exception&)>;
    using GenerateHandler = std::function<void(Done onDone, Failed onError)>; // calls one of them, on the main thread

    StringPlayerPrefsCache(std::string_view key, int version, TimeSpan expiryTimeSpan)
        : prefsCache(key, version)
        , expiryTimeSpan(expiryTimeSpan) {}

    void SetGenerator(GenerateHandler generator);              // once
    void Get(Done onDone, std::function<void()> onError = {}); // maybe an old text, which is then renewed
    void GetFresh(Done onDone, std::function<void()> onError = {});
    void ForceUpdate();
    void UpdateIfExpiredOrEmpty();

    bool HasCache() const { return prefsCache.HasData(); }
    std::optional<std::string> GetCache() const { return prefsCache.GetData(); }
    void ClearCache() { prefsCache.Clear(); }

    Event<> OnUpdated; // a new text is there

private:
    void Wait(Done onDone, std::function<void()> onError);
    void Finish(const std::string& text);
    void Fail(const std::exception& problem);

    PlayerPrefsCache prefsCache;
    TimeSpan expiryTimeSpan;
    std::mutex lock; // for what follows
    GenerateHandler handler;
    bool handlerExecuting = false;
    std::vector<Done> onDoneListeners;
    std::vector<Failed> onErrorListeners;
};

// Shares one running fetch between all who ask meanwhile. Nothing is kept: whoever asks after the answer starts anew.
template <class T> class AsyncValueWait : public Mortal {
public:
    using OnValue = std::function<void(const T&)>;
    using OnError = std::function<void(const std::exception&)>;

    explicit AsyncValueWait(std::function<void(OnValue, OnError)> getValue)
        : getValue(std::move(getValue)) {}

    void GetValue(OnValue onDone, OnError onError) {
        {
            std::lock_guard guard(lock);
            waiting.push_back({std::move(onDone), std::move(onError)});
            if (waiting.size() > 1)
                return;
        }
        try {
            getValue(Answering<T>(&Waiter::first), Answering<std::exception>(&Waiter::second));
        } catch (const std::exception& problem) {
            if (!Answer(&Waiter::second, problem)) // they had their answer: a waiter failed, not the fetch
                throw;
        }
    }

private:
    using Waiter = std::pair<OnValue, OnError>;
    template <class Result> Callback<const Result&> Answering(std::function<void(const Result&)> Waiter::*handler) {
        return {this, [this, handler](const Result& result) { Answer(handler, result); }};
    }
    template <class Handler, class Result> bool Answer(Handler Waiter::*handler, const Result& result) {
        std::vector<Waiter> answered;
        {
            std::lock_guard guard(lock);
            answered.swap(waiting);
        }
        for (const Waiter& waiter : answered)
            if (waiter.*handler)
                (waiter.*handler)(result);
        return !answered.empty();
    }

    std::function<void(OnValue, OnError)> getValue;
    std::mutex lock;
    std::vector<Waiter> waiting;
};

}
