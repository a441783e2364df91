/*
 * Keeps the clash state of the player's club up to date and switches objects on and off by it. A
 * change of club, or a start or end time that has passed, leads to RequestUpdateInfo; its answer
 * goes through Set, which raises OnChanged, and the two components then decide anew whether their
 * object is active. Tick sends what came too early and what time has made due. The phase questions
 * combine the stored state with the season's feature switch.
 */
#include "game/player/contacts/club/ClubClashState.h"

#include "game/foundation/time/TimeGetter.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/club/ClubInfoRepresentation.h"
#include "protocol/clients/ClubClashService.h"

namespace kivo {

KIVO_COMPONENT(EnabledIfClubClashBattlePhaseNow)
KIVO_COMPONENT(EnabledIfClubClashServerSideWaitingPhaseNow)

static constexpr TimeSpan leastTimeBetweenRequests(0, 0, 10), leastTimeBetweenChecks(0, 0, 1);

void ClubClashMediumInfoRepStorage::Inject(Container& c) {
    c(_mainServer, _clubInfoRepresentation, _general);
}

void ClubClashMediumInfoRepStorage::Initialize() {
    _clubInfoRepresentation->OnClubChanged.Subscribe(this, &ClubClashMediumInfoRepStorage::RequestUpdateInfo);
}

void ClubClashMediumInfoRepStorage::Set(const State& newState) {
    state = newState;
    OnChanged.RaiseGuarded("changed clash state");
}

void ClubClashMediumInfoRepStorage::Tick() {
    const DateTime now = TimeGetter::UtcNow();
    if (now - _lastRpcCheckTime < leastTimeBetweenChecks)
        return;
    // The mark moves even if nothing is sent, so the test below runs at most once a second.
    _lastRpcCheckTime = now;
    const bool mayAsk = now - _lastRpcUpdateTime >= leastTimeBetweenRequests && _mainServer->IsAuthenticated();
    if (mayAsk && (requestHeldBack || IsOverdue()))
        RequestUpdateInfo();
}

bool ClubClashMediumInfoRepStorage::IsOverdue() const {
    const std::int64_t now = TimeGetter::UtcNow().Ticks();
    // A waiting state decides alone: if it is there, the end of a battle isn't looked at.
    if (state && state->CurrentClashWaitingState)
        return state->CurrentClashWaitingState->NextClashStartTimeUtc < now;
    return state && state->CurrentClashBattleState && state->CurrentClashBattleState->EndTimeTicksUtc < now;
}

void ClubClashMediumInfoRepStorage::RequestUpdateInfo() {
    const DateTime now = TimeGetter::UtcNow();
    // A request at 12:00:00 makes one at 12:00:04 wait; the first check in Tick from 12:00:10 on
    // sends it, once authenticated. Several that wait become one, which names the club of the
    // moment it is sent.
    requestHeldBack = now - _lastRpcUpdateTime < leastTimeBetweenRequests;
    if (requestHeldBack)
        return;
    _lastRpcUpdateTime = now;

    DataMainServer::ClubClashService::GetFullClashInfoReq request;
    if (const auto& club = _clubInfoRepresentation->SelfClubInfo(); club && club->BasicClubInfo)
        request.ClubId = club->BasicClubInfo->Id;
    _mainServer->ClubClashService->GetFullClashInfo(request).NotSettingTargetOnPurpose().OnComplete(
        [this](const DataMainServer::ClubClashService::GetFullClashInfoRes& answer) {
            // An answer without the full info leaves the old state standing and raises nothing.
            if (answer.ClubClashStateOfClub_FullInfo)
                Set(answer.ClubClashStateOfClub_FullInfo->MediumInfo);
        });
}

bool ClubClashMediumInfoRepStorage::ClashFeatureEnabledServerSide() const {
    const auto& info = _general->ClubClashGeneralFeatureInfo();
    return info && info->IsFeatureEnabled;
}

bool ClubClashMediumInfoRepStorage::IsClientSideBattlePhaseNow() const {
    return ClashFeatureEnabledServerSide() && state && state->CurrentClashBattleState;
}

bool ClubClashMediumInfoRepStorage::IsServerSideWaitingPhaseNow() const {
    return IsClientSideWaitingPhaseNow() && state && state->CurrentClashWaitingState &&
        TimeGetter::UtcNow().Ticks() > state->CurrentClashWaitingState->TicksUtcAfterWhichTheActualWaitPhaseStarts;
}

// --- what follows the phase

void EnabledIfClubClashBattlePhaseNow::Start() {
    clash->OnChanged.Subscribe(this, &EnabledIfClubClashBattlePhaseNow::Refresh);
    // The state may have come before this subscription, and OnChanged tells only of later ones.
    Refresh();
}

void EnabledIfClubClashServerSideWaitingPhaseNow::Describe(Fields& f) {
    f("_alsoAcceptClashFeatureDisabled", _alsoAcceptClashFeatureDisabled);
}

void EnabledIfClubClashServerSideWaitingPhaseNow::Start() {
    clash->OnChanged.Subscribe(this, &EnabledIfClubClashServerSideWaitingPhaseNow::Refresh);
    Refresh();
}

void EnabledIfClubClashServerSideWaitingPhaseNow::Refresh() {
    // With the feature off there is no waiting phase, so only the flag can keep the object active
    // then.
    SetActive(clash->IsServerSideWaitingPhaseNow() ||
              (_alsoAcceptClashFeatureDisabled && !clash->ClashFeatureEnabledServerSide()));
}

}
