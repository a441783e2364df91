#pragma once
#include "game/services/menu_queue/ShowRequestInfo.h"
#include "game/ui/dialogs/SequenceRunner.h"

namespace kivo {

// Lets into the menu's queue only what its request allows, and only a few counted things for each visit of the menu.
// A show is recorded when its turn comes, not when it is queued.
class StartSequenceRateLimiter {
public:
    enum class FailReason { PreconditionFailed, WrongMoment, RateLimited };

    StartSequenceRateLimiter(Ref<SequenceRunner> sequenceRunner, bool isFreshLaunch, DateTime thisSessionStartTimeUtc);

    void AddDialog(std::shared_ptr<BehaviourDialog> task, const ShowRequestInfo& request);
    void AddDialog(std::string dialogResourceName, const ShowRequestInfo& request);
    void AddDialog(BehaviourDialog::Create createDialog, const ShowRequestInfo& request);
    void Add(std::shared_ptr<BehaviourTask> task, const ShowRequestInfo& request);
    void AddAction(Callback<> action, const ShowRequestInfo& request);

    static BehaviourInfo GetBehaviourInfo(const std::string& key); // one that can't be read was never shown

    const bool IsFreshLaunch;
    const DateTime ThisSessionStartTimeUtc;
    const int AllowedInOneMenuSession;
    int Accepted = 0;

private:
    bool Admit(const ShowRequestInfo& request);
    std::optional<FailReason> WhyNot(const ShowRequestInfo& request) const;
    bool IsItsMoment(const ShowRequestInfo& request) const;
    static void SuccessAdd(const std::string& key);

    Ref<SequenceRunner> _sequenceRunner;
};
KIVO_ENUM_TABLE(StartSequenceRateLimiter::FailReason, PreconditionFailed, WrongMoment, RateLimited)

using IStartSequenceRateLimiter = StartSequenceRateLimiter;

}
