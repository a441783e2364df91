/*
 * Lists a club's members, ranked by the score of the open tab. Set and a press on a tab both go
 * through Open, which fades the list out, lets SpawnRows build it anew and fades it in. SpawnRows
 * sorts with Ranked, marks inactive members if the viewer may expel, and notes their ids.
 * RemoveInactivePlayers later works from those notes, but checks each member afresh against the
 * club's current data.
 */
#include "game/features/clubs/members/ClubMemberList.h"

#include "game/features/clubs/members/OwnClub.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/net/MainServerConnection.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

KIVO_COMPONENT(ClubMemberList)

namespace {

using MemberTab = ClubMemberList::TabType;

std::int64_t InactivityThreshold() {
    return TimeGetter::UtcNow().AddDays(-7).Ticks();
}

std::int64_t ScoreOf(const ClubHelpers::MemberInfo& info, MemberTab tab) {
    switch (tab) {
    case MemberTab::CurrentClashPoints:
        return info->CurrentClubClashBattleContributedPoints;
    case MemberTab::CurrentSeasonPoints:
        return info->CurrentClubClashSeasonContributedPoints;
    case MemberTab::MonthlyCoins:
        return info->ClubMember ? +info->ClubMember->MonthlyLeaderboardPoints : 0;
    default:
        return info->ClubMember ? +info->ClubMember->WeeklyLeaderboardPoints : 0;
    }
}

}

// Both times must lie far enough back: with a threshold of seven days, somebody who joined three
// days ago isn't inactive, whatever the last visit says. Without a member record the answer is no.
bool ClubMemberList::IsInactive(const ClubMemberExtensions::Member& member, std::int64_t threshold) {
    return member && member->JoinTimeTicks <= threshold && member->LastOnlineTimeTicks <= threshold;
}

ClubMemberList::Members ClubMemberList::Ranked(Members members, TabType tab, std::int64_t threshold) {
    // Entries without a user are dropped first, since the rows read UserRep without asking.
    std::erase_if(members, [](const ClubHelpers::MemberInfo& info) { return !info || !info->UserRep; });
    std::ranges::stable_sort(members, {}, [&](const ClubHelpers::MemberInfo& info) {
        const bool inactive = IsInactive(info->ClubMember, threshold), clash = tab >= TabType::CurrentClashPoints;
        // Smaller keys come first, and false before true. The score is negated so that 500 stands
        // before 300, and on the weekly tab the first key puts inactive members below all others,
        // whatever their score. The sort is stable, so members with equal keys keep the order they
        // came in.
        return std::tuple(inactive && tab == TabType::WeeklyCoins, -ScoreOf(info, tab),
                          clash ? ScoreOf(info, TabType::WeeklyCoins) : 0, inactive);
    });
    return members;
}

void ClubMemberList::Describe(Fields& f) {
    f("_tabs", _tabs)("_itemTemplate", _itemTemplate)("_memberListFade", _memberListFade)("_inactiveBadge",
                                                                                          _inactiveBadge);
    f("RemoveInactivePlayers", &ClubMemberList::RemoveInactivePlayers);
}

void ClubMemberList::Inject(Container& c) {
    container = &c;
    c(clubInfo, mainServer);
}

void ClubMemberList::Awake() {
    // The position in _tabs is taken as the tab's type, so the order there must be that of
    // TabType.
    for (std::size_t i = 0; i < _tabs.size(); ++i)
        _tabs[i]->OnChanged(this, [this, tab = static_cast<TabType>(i)](bool on) {
            if (on && tab != _openedTabType)
                Open(tab);
        });
}

void ClubMemberList::Set(Members newMembers, ClubHelpers::MemberInfo self, TabType tab) {
    members = std::move(newMembers);
    _selfMemberInfo = std::move(self);
    Open(tab);
}

void ClubMemberList::Open(TabType tab) {
    constexpr float fade = 0.2f;
    // Stored before the toggle is switched on: its listener then finds this tab already open and
    // doesn't call Open again.
    _openedTabType = tab;
    _tabs.at(static_cast<std::size_t>(tab))->SetOn(true);
    // SpawnRows reads _openedTabType only once the list has faded out, so a tab pressed in the
    // meantime is the one that gets built.
    _memberListFade->FadeOut(fade, {this, [this] {
                                        SpawnRows();
                                        _memberListFade->FadeIn(fade);
                                    }});
}

void ClubMemberList::SpawnRows() {
    const std::int64_t threshold = InactivityThreshold();
    const bool marks = _selfMemberInfo && ClubMemberExtensions::CanExpel(_selfMemberInfo->ClubMember);
    rows.Clear();
    _inactivePlayerUserIds.clear();
    _inactiveBadge->SetActive(false);
    int index = 0;
    for (const ClubHelpers::MemberInfo& member : Ranked(members, _openedTabType, threshold)) {
        const bool marked = marks && IsInactive(member->ClubMember, threshold);
        // Only the first marked row moves the badge, and does so before it is added itself, so
        // that the badge comes ahead of it.
        if (marked && _inactivePlayerUserIds.empty()) {
            _inactiveBadge->SetActive(true);
            _inactiveBadge->GetTransform().SetAsLastSibling();
        }
        if (marked)
            _inactivePlayerUserIds.push_back(member->UserRep->UserId);
        rows.Add(*container, _itemTemplate)
            ->Set({member, index++, ScoreOf(member, _openedTabType), _openedTabType >= TabType::CurrentClashPoints,
                   static_cast<bool>(_selfMemberInfo), marked, [this, member] {
                       return ClubHelpers::GetOptionsOnMember(member, _selfMemberInfo, this, *container);
                   }});
    }
}

// The marks may be old: who has come back since, or stands too high, stays. They are kept for another press: a kick may
// get lost.
void ClubMemberList::RemoveInactivePlayers() {
    const auto self = clubInfo->GetClubMemberInfo(_selfMemberInfo->UserRep->UserId);
    for (const std::string& userId : _inactivePlayerUserIds) {
        const auto member = clubInfo->GetClubMemberInfo(userId);
        // If no record is found for the id, IsInactive says no and nobody is kicked.
        if (!IsInactive(member, InactivityThreshold()) || !ClubMemberExtensions::CanExpel(self, member))
            continue;
        LogUtil::Log("Removing {0} from club", userId);
        ClubWire::KickMemberReq request;
        request.UserIdToKick = userId;
        mainServer->ClubService->KickMember(request).NotSettingTargetOnPurpose();
    }
}

}
