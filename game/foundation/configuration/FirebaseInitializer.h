#pragma once
#include "engine/core/Callback.h"

namespace kivo {

// Starts the publisher's services: the crash report hears every line of the log, and remote values are fetched. Others
// may wait for either step. One a run, made at the start.
class FirebaseInitializer : public Mortal {
public:
    FirebaseInitializer();
    ~FirebaseInitializer() override;

    static FirebaseInitializer* Instance() { return instance; }
    static bool IsInitialized() { return instance && instance->progress >= Progress::Running; }

    void RunAfterInitialized(Callback<> action); // at once, later, or never where the services can't be reached
    bool RunIfInitialized(const Callback<>& action);
    // After the first fetch, whether it brought anything or not. An operation of an object can be taken back.
    void RunAfterRemoteConfigFetched(Callback<> action);
    void RemoveRunAfterRemoteConfigFetched(const Callback<>& action);

private:
    enum class Progress { Starting, Unreachable, Running, Fetched };

    void OnChecked(bool available);
    void OnFetched();

    static inline FirebaseInitializer* instance = nullptr;
    double startTime = 0;
    Progress progress = Progress::Starting;
    std::vector<Callback<>> initializeWaitingCalls, remoteConfigFetchedWaitingCalls;
    std::shared_ptr<void> logSubscription;
};

}
