/*
 * Keeps jobs by id and repeats each one's action until its check answers true or its attempts are
 * used up. A timer from Register or a direct request leads to FirstTry, which passes on to
 * Attempt; that one either schedules itself again or erases the job. A job has at most one timer,
 * because Schedule drops the old one first. Timers carry the id and look the job up again, so one
 * that has gone is passed over.
 */
#include "game/foundation/behaviours/RunTillSuccess.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"

namespace kivo {

static void Forget(RunTillSuccessData& job) {
    if (job.CurrentlyAwaitedOperation)
        job.CurrentlyAwaitedOperation->AbortAndKill();
    job.CurrentlyAwaitedOperation = nullptr;
}

// The timers capture this and don't end with it by themselves, so they are stopped before the jobs
// go.
RunTillSuccess_Routines::~RunTillSuccess_Routines() {
    for (auto& [id, job] : dataById)
        Forget(job);
}

void RunTillSuccess_Routines::Register(std::string id, std::optional<TimeSpan> initialWaitTime,
                                       TimeSpan repeatInCaseOfFailTime, std::function<void()> action,
                                       std::function<bool()> verifyIfSuccess, int maxTryTimes) {
    LogUtil::Log("for id " + id);
    if (const auto old = dataById.find(id); old != dataById.end()) {
        LogUtil::LogError("You've already registed something for id " + id + ". Will stop the old routine.");
        // Must come before the job is overwritten: the handle would be lost, and the old timer
        // would later find the new job under the same id.
        Forget(old->second);
    }
    RunTillSuccessData& job = dataById[id] = {id,
                                              TimeGetter::UtcNow(),
                                              initialWaitTime,
                                              repeatInCaseOfFailTime,
                                              std::move(action),
                                              std::move(verifyIfSuccess),
                                              maxTryTimes};
    // No value and zero differ: without one the job rests until a first attempt is asked for, with
    // zero it still goes through a timer.
    if (initialWaitTime)
        Schedule(job, *initialWaitTime, &RunTillSuccess_Routines::FirstTry);
}

void RunTillSuccess_Routines::Schedule(RunTillSuccessData& job, TimeSpan wait,
                                       void (RunTillSuccess_Routines::*next)(const std::string&)) {
    Forget(job);
    job.CurrentlyAwaitedOperation =
        Run::After(static_cast<float>(wait.TotalSeconds()), [this, next, id = job.Id] { (this->*next)(id); });
}

void RunTillSuccess_Routines::RunFirstAttemptInstantly(const std::string& id) {
    LogUtil::Log("for id " + id);
    FirstTry(id);
}

void RunTillSuccess_Routines::RunFirstAttemptIf(const std::string& id,
                                                const std::function<bool(const RunTillSuccessData&)>& condition) {
    LogUtil::Log("for id " + id);
    const auto job = dataById.find(id);
    if (job != dataById.end() && condition(job->second))
        FirstTry(id);
}

void RunTillSuccess_Routines::FirstTry(const std::string& id) {
    const auto job = dataById.find(id);
    if (job == dataById.end() || job->second.Attempts > 0) // somebody was quicker
        return;
    // An early request may come while the initial wait still runs, so that timer is dropped.
    Forget(job->second);
    Attempt(id);
}

void RunTillSuccess_Routines::Attempt(const std::string& id) {
    auto job = dataById.find(id);
    if (job == dataById.end())
        return;
    LogUtil::Log("for id " + id);
    if (job->second.Attempts < job->second.MaxAttempts) {
        // A copy, because the action may register its own id again and so replace the stored
        // function while it runs. For the same reason the job is looked up anew afterwards.
        const auto action = job->second.Action;
        action(); // may register or ask for jobs itself
        job = dataById.find(id);
        if (job == dataById.end())
            return;
        ++job->second.Attempts;
    }
    // With three attempts, the first two are checked and a failed check leads to a wait; the third
    // brings the count to 3, and the job is erased without a check. With a maximum of 0 the action
    // never runs.
    const bool last = job->second.Attempts >= job->second.MaxAttempts;
    if (!last && !job->second.VerifyIfSuccess())
        return Schedule(job->second, job->second.RepeatInCaseOfFailTime, &RunTillSuccess_Routines::Attempt);
    LogUtil::Log(last ? "Reached max attempt. Wont retry." : "Success verification OK.");
    dataById.erase(id);
}

}
