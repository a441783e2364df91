/*
 * Checks two displays of the clubs: how far the clash bar is filled for a given lead, and in which
 * order members stand on each tab. Both are worked out by static functions from plain values, so
 * no dialog has to be opened.
 */
#include "game/features/clubs/clash/ClubClashDialogBattlePhaseView.h"
#include "game/features/clubs/members/ClubMemberList.h"

#include <gtest/gtest.h>

namespace kivo {

TEST(ClashBar, KeepsItsMarginsUntilAClubDominatesAndNeedsNoRules) {
    const struct {
        std::int64_t lead;
        int knockoutLead;
        float hit, fill;
    } cases[] = {{0, 500, 0, 0.5f},    {250, 500, 0, 0.7f}, {499, 500, 0.5f, 0.9f}, {-499, 500, -0.5f, 0.1f},
                 {500, 500, -0.5f, 1}, {-500, 500, 0, 0},   {0, 0, 0, 0.5f},        {3, 0, 0, 1}};
    // The lead moves the fill from the middle by its share of the knockout lead, within the
    // margins: 250 of 500 gives 0.5 + 0.5 * 0.4 = 0.7. A hit may push the bar no further than 0.9,
    // but at a full knockout lead the bar is filled to the end and the hit is ignored. With a
    // knockout lead of 0 any lead fills it, and nothing is divided by it.
    for (const auto& c : cases)
        EXPECT_NEAR(ClubClashDialogBattlePhaseView::BarFill(c.lead, c.knockoutLead, 0.1f, c.hit), c.fill, 1e-5)
            << c.lead << " of " << c.knockoutLead;
}

TEST(ClubMembers, AreRankedByTheOpenTab) {
    using enum ClubMemberList::TabType;
    constexpr std::int64_t weekAgo = 1000;
    const struct {
        const char* name;
        std::int64_t joined, lastOnline;
        int week, month, battle;
    } people[] = {{"away", 0, weekAgo, 90, 90, 5},
                  {"new", weekAgo + 1, -1, 10, 10, 5},
                  {"online", 0, INT64_MAX, 20, 90, 0},
                  {"never", 0, -1, 0, 95, 7}};
    // The list may hold a null member, which must be left out of the ranking.
    ClubMemberList::Members members{nullptr};
    for (const auto& person : people) {
        auto& info = *members.emplace_back(ClubHelpers::MemberInfo::New());
        info.UserRep.Edit().Name = person.name;
        info.CurrentClubClashBattleContributedPoints = person.battle;
        auto& member = info.ClubMember.Edit();
        member.JoinTimeTicks = person.joined;
        member.LastOnlineTimeTicks = person.lastOnline;
        member.WeeklyLeaderboardPoints = person.week;
        member.MonthlyLeaderboardPoints = person.month;
    }
    // Weekly coins count only for those seen or joined after weekAgo. The member away was last
    // online exactly then, so 90 coins rank below the 10 of new. On the other tabs away loses its
    // ties, at 90 coins to online and at 5 points to new, although it comes first in the list.
    for (const auto& [tab, expected] : {std::pair(WeeklyCoins, "online new away never "),
                                        {MonthlyCoins, "never online away new "},
                                        {CurrentClashPoints, "never new away online "}}) {
        std::string order;
        for (const auto& member : ClubMemberList::Ranked(members, tab, weekAgo))
            order += std::string(member->UserRep->Name) + " ";
        EXPECT_EQ(order, expected);
    }
}

}
