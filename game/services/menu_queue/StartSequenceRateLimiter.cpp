/*
 * Decides whether something may join the menu's queue. Each adding method asks Admit, which checks
 * the visit's allowance, the request's own precondition and its timing rule against the stored
 * record of earlier shows. An admitted request first queues a step that records the show, and then
 * its content. The records lie as JSON in the player's preferences, one for each key, so they
 * outlast the run, while the count of accepted requests lives only as long as this object.
 */
#include "game/services/menu_queue/StartSequenceRateLimiter.h"

#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/TimeGetter.h"

#include <nlohmann/json.hpp>

namespace kivo {

static std::string ShowsKey(const std::string& key) {
    return "ssrl_" + key;
}

// Functions can't be compared, so a request with a precondition doesn't even equal itself.
bool ShowRequestInfo::operator==(const ShowRequestInfo& other) const {
    return !Precondition && !other.Precondition && WhenToShow == other.WhenToShow && Key == other.Key &&
        RateLimit == other.RateLimit && everyXTimePassed == other.everyXTimePassed;
}

std::string ShowRequestInfo::ToString() const {
    return Format("ShowRequestInfo {{ WhenToShow = {0}, Key = {1}, Precondition = {2}, RateLimit = {3}, "
                  "everyXTimePassed = {4} }}",
                  WhenToShow, Key, Precondition ? "function" : "", RateLimit, everyXTimePassed);
}

std::string BehaviourInfo::ToString() const {
    return Format("BehaviourInfo {{ lastShowTimeTicks = {0}, successfulShows = {1} }}", lastShowTimeTicks,
                  successfulShows);
}

StartSequenceRateLimiter::StartSequenceRateLimiter(Ref<SequenceRunner> sequenceRunner, bool isFreshLaunch,
                                                   DateTime thisSessionStartTimeUtc)
    : IsFreshLaunch(isFreshLaunch)
    , ThisSessionStartTimeUtc(thisSessionStartTimeUtc)
    , AllowedInOneMenuSession(FirebaseRemote::Int(FirebaseRemoteKeys::AllowedPopupsInMenuStartSeq, 3))
    , _sequenceRunner(std::move(sequenceRunner)) {}

// Admit must come right before the add: it has already queued the recording step, which belongs
// directly ahead of this dialog. The other adding methods keep the same order.
void StartSequenceRateLimiter::AddDialog(std::shared_ptr<BehaviourDialog> task, const ShowRequestInfo& request) {
    if (Admit(request))
        _sequenceRunner->AddDialog(std::move(task));
}

void StartSequenceRateLimiter::AddDialog(std::string dialogResourceName, const ShowRequestInfo& request) {
    if (Admit(request))
        _sequenceRunner->AddDialog(std::move(dialogResourceName));
}

void StartSequenceRateLimiter::AddDialog(BehaviourDialog::Create createDialog, const ShowRequestInfo& request) {
    if (Admit(request))
        _sequenceRunner->AddDialog(std::move(createDialog));
}

void StartSequenceRateLimiter::Add(std::shared_ptr<BehaviourTask> task, const ShowRequestInfo& request) {
    if (Admit(request))
        _sequenceRunner->Add(std::move(task));
}

void StartSequenceRateLimiter::AddAction(Callback<> action, const ShowRequestInfo& request) {
    if (Admit(request))
        _sequenceRunner->AddAction(std::move(action));
}

// More than a test: a yes queues the recording step and may use up a place in the visit's
// allowance. Call it once for each thing that is really added.
bool StartSequenceRateLimiter::Admit(const ShowRequestInfo& request) {
    if (const auto reason = WhyNot(request)) {
        LogUtil::Log("Failed to add {0} to SS queue (reason: {1})", request.Key, *reason);
        return false;
    }
    // The key is copied, as the request may be gone when the step runs. Until then WhyNot still
    // sees the old record for this key.
    _sequenceRunner->AddAction([key = request.Key] { SuccessAdd(key); });
    LogUtil::Log("Successfully added {0} to SS queue", request.Key);
    if (request.RateLimit)
        ++Accepted;
    return true;
}

std::optional<StartSequenceRateLimiter::FailReason>
StartSequenceRateLimiter::WhyNot(const ShowRequestInfo& request) const {
    // The allowance is checked first, so a full visit runs no precondition and reads no record. If
    // 3 are allowed, a fourth counted request is refused, while one with RateLimit off can still
    // pass.
    if (request.RateLimit && Accepted >= AllowedInOneMenuSession)
        return FailReason::RateLimited;
    if (request.Precondition && !request.Precondition())
        return FailReason::PreconditionFailed;
    if (!IsItsMoment(request))
        return FailReason::WrongMoment;
    return std::nullopt;
}

bool StartSequenceRateLimiter::IsItsMoment(const ShowRequestInfo& request) const {
    const BehaviourInfo shown = GetBehaviourInfo(request.Key);
    switch (request.WhenToShow) {
    case WhenToShow::OncePerPhone:
        return shown.successfulShows <= 0;
    case WhenToShow::OnFreshLaunch:
        return IsFreshLaunch;
    case WhenToShow::OnFreshLaunch_OrUntilFirstShowInAppSession:
        // True if the last show was before this run's first menu visit. Something never shown has
        // the smallest possible tick count and passes; once shown in this run, it is held back
        // until the next.
        return ThisSessionStartTimeUtc.Ticks() >= shown.lastShowTimeTicks;
    case WhenToShow::EveryXTimePassed:
        if (!request.everyXTimePassed)
            LogUtil::LogError("wrong everyXTimePassed param for {0}", request.Key);
        // With 8 hours and a show at 10:00, 17:00 gives 09:00 and is refused; from 18:00 on it
        // passes. A request without an interval is logged and treated as one day.
        return (TimeGetter::UtcNow() - request.everyXTimePassed.value_or(TimeSpan::FromDays(1))).Ticks() >=
            shown.lastShowTimeTicks;
    case WhenToShow::Never:
        return false;
    // OnEveryMenuEntry ends up here.
    default:
        return true;
    }
}

BehaviourInfo StartSequenceRateLimiter::GetBehaviourInfo(const std::string& key) {
    const auto text = KivoPlayerPrefs::TryGetString(ShowsKey(key));
    if (!text)
        return {};
    try {
        const auto stored = nlohmann::json::parse(*text);
        return {stored.at("lastShowTimeTicks").get<std::int64_t>(), stored.at("successfulShows").get<int>()};
    } catch (const nlohmann::json::exception&) {
        // Broken text and missing fields both end here, so even something meant for once per phone
        // can be shown again.
        LogUtil::LogWarning("The shows of {0} can't be read: it counts as never shown.", key);
        return {};
    }
}

void StartSequenceRateLimiter::SuccessAdd(const std::string& key) {
    // Capped one below the largest int before adding, so the count stops there instead of
    // overflowing.
    const int shows = std::min(GetBehaviourInfo(key).successfulShows, std::numeric_limits<int>::max() - 1) + 1;
    LogUtil::Log("Stored info about successfulshow of {0}. modifiedBehaviourInfo.successfulShows={1}", key, shows);
    const nlohmann::ordered_json stored = {{"lastShowTimeTicks", TimeGetter::UtcNow().Ticks()},
                                           {"successfulShows", shows}};
    KivoPlayerPrefs::SetString(ShowsKey(key), stored.dump());
    // Saved at once, so the record doesn't depend on an orderly end of the program.
    KivoPlayerPrefs::Save();
}

}
