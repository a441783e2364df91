#pragma once
#include "engine/core/DateTime.h"
#include "game/foundation/behaviours/Run.h"

#include <map>
#include <optional>

namespace kivo {

struct RunTillSuccessData {
    std::string Id;
    DateTime StartTimeUtc;
    std::optional<TimeSpan> InitialWaitTime;
    TimeSpan RepeatInCaseOfFailTime;
    std::function<void()> Action;
    std::function<bool()> VerifyIfSuccess;
    int MaxAttempts = 0, Attempts = 0;
    Run::Handle CurrentlyAwaitedOperation;
};

// Does a thing, looks at once whether it took effect, and if not does it again after a wait.
class IRunTillSuccess {
public:
    virtual ~IRunTillSuccess() = default;
    // Without an initial wait the first attempt waits until it is asked for. The last attempt isn't verified. An id that
    // is registered again replaces the old job.
    virtual void Register(std::string id, std::optional<TimeSpan> initialWaitTime, TimeSpan repeatInCaseOfFailTime,
                          std::function<void()> action, std::function<bool()> verifyIfSuccess, int maxTryTimes) = 0;
    virtual void RunFirstAttemptIf(const std::string& id,
                                   const std::function<bool(const RunTillSuccessData&)>& condition) = 0;
    virtual void RunFirstAttemptInstantly(const std::string& id) = 0;
};

class RunTillSuccess_Routines : public IRunTillSuccess {
public:
    ~RunTillSuccess_Routines() override;
    void Register(std::string id, std::optional<TimeSpan> initialWaitTime, TimeSpan repeatInCaseOfFailTime,
                  std::function<void()> action, std::function<bool()> verifyIfSuccess, int maxTryTimes) override;
    void RunFirstAttemptIf(const std::string& id,
                           const std::function<bool(const RunTillSuccessData&)>& condition) override;
    void RunFirstAttemptInstantly(const std::string& id) override;

private:
    void Schedule(RunTillSuccessData& job, TimeSpan wait, void (RunTillSuccess_Routines::*next)(const std::string&));
    void FirstTry(const std::string& id);
    void Attempt(const std::string& id);

    std::map<std::string, RunTillSuccessData> dataById;
};

}
