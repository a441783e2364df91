/*
 * Answers the calls that only look at clubs: browsing, searching, a club's page for outsiders and
 * the leaderboards. Each list begins with ClubsByCoins, is filtered and perhaps reordered, and is
 * then turned into rows or ranked items. Stable sorts keep the order by coins among equals. Where
 * weekly figures are shown, a week that is over is closed first, so that they belong to the right
 * week.
 */
#include "devserver/clubs/ClubLists.h"

namespace kivo::devserver {

using namespace ClubWire;

namespace {

constexpr std::size_t longestList = 50;

// Keeps the order of the clubs given and cuts after 50 rows, so callers must filter and sort
// beforehand.
std::vector<Shared<GetSearchClubsResItem>> Rows(const std::vector<Club*>& clubs, const Player& reader) {
    using Status = GetClubsResItemStatus;
    std::vector<Shared<GetSearchClubsResItem>> rows;
    for (const Club* club : clubs) {
        GetSearchClubsResItem row;
        row.ClubInfo = club->info;
        row.MembersCurrently = static_cast<int>(club->members.size());
        row.MembersLimit = Club::capacity;
        row.MemberAquireMethod = club->info.MemberAquireMethod;
        // The first reason that applies wins: a full club that has also blocked the reader shows
        // as blacklisted.
        row.Status = club->HasBlocked(reader.Id()) ? Status::CANT_TRY_TO_JOIN_BLACKLISTED
            : club->IsFull()                       ? Status::CANT_TRY_TO_JOIN_CLUB_FULL
            : !club->Suits(reader)                 ? Status::CANT_TRY_TO_JOIN_REQUIREMENTS_NOT_MET
                                                   : Status::CAN_TRY_TO_JOIN;
        if (rows.size() < longestList)
            rows.push_back(row);
    }
    return rows;
}

std::vector<Shared<LeaderboardItem>> Board(World& world, ClubLeaderboardId id,
                                           const std::optional<std::string>& country) {
    const bool lastWeek = id == ClubLeaderboardId::WEEKLY_COINS_LAST_WEEK;
    // Must come before the coins are read; otherwise a finished week would still count as the
    // present one.
    CloseClubWeekIfOver(world);
    std::vector<Shared<LeaderboardItem>> board;
    for (const Club* club : ClubsByCoins(world, lastWeek)) {
        LeaderboardItem item;
        item.BasicClubInfo = club->info;
        item.Score = static_cast<double>(lastWeek ? club->lastWeekCoins : club->WeekCoins());
        // Counted from the clubs accepted so far, so ranks have no gaps within a country. With A
        // (DE), B (FR) and C (DE) in that order, the board for DE has A first and C second. Clubs
        // with equal scores still get different ranks.
        item.Rank = static_cast<int>(board.size()) + 1;
        if (!country || Folded(*country) == Folded(club->info.CountryCode))
            board.push_back(item);
    }
    return board;
}

// The club's country goes before the player's own, so a member sees the board on which their club
// stands.
std::string CountryOf(const Player& player) {
    const Club* club = ClubOf(player);
    return club ? club->info.CountryCode : player.rep.CountryCode;
}

}

// Lowers byte by byte, for comparing without regard to case. The cast to unsigned char is needed
// because tolower is undefined for negative values other than EOF.
std::string Folded(std::string name) {
    for (char& c : name)
        c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return name;
}

GetClubsRes ClubListCalls::GetClubs(const GetClubsReq& request) {
    const Player& player = GetPlayer();
    // True if the club has invited the player or the player has applied to it.
    const auto concerns = [&](const Club* club) {
        return club->invited.contains(player.Id()) || std::ranges::count(club->applicants, player.Id());
    };
    std::vector<Club*> clubs = ClubsByCoins(GetWorld(), false);
    std::erase_if(clubs, [&](const Club* club) {
        const BasicClubInfo& info = club->info;
        // Each line is a reason to drop the club. A MinRequiredLevel of 10 drops a club that asks
        // for 5 and keeps one that asks for 10. An empty country code doesn't filter.
        return (request.OnlyNotFull && club->IsFull()) ||
            info.MinRequiredLevelToJoinOrRequestInv < request.MinRequiredLevel ||
            (request.OnlyWithLowerMinLevelThanSender && !club->Suits(player)) ||
            (!request.CountryCode.empty() && Folded(request.CountryCode) != Folded(info.CountryCode)) ||
            (!request.IgnoreMemberAquireMethod && info.MemberAquireMethod != request.MemberAquireMethod);
    });
    // Largest first; clubs of equal size stay in order of coins.
    if (request.FilterType == FilterType::BY_MEMBER_COUNT)
        std::ranges::stable_sort(clubs, std::greater(), [](const Club* club) { return club->members.size(); });
    // Pairs compare by their first part, so a club that has invited the player comes before one
    // that merely suits them, even if its own requirements aren't met. The ascending order is
    // ignored for recommendations; for the other filters it turns the whole list round, ties
    // included.
    if (request.FilterType == FilterType::RECOMMENDED)
        std::ranges::stable_sort(clubs, std::greater(),
                                 [&](const Club* club) { return std::pair(concerns(club), club->Suits(player)); });
    else if (request.OrderTypeAscending)
        std::ranges::reverse(clubs);
    GetClubsRes answer;
    answer.ResultList = Rows(clubs, player);
    return answer;
}

SearchClubRes ClubListCalls::SearchClub(const SearchClubReq& request) {
    const std::string wanted = Folded(request.TextToSearch);
    std::vector<Club*> clubs = ClubsByCoins(GetWorld(), false);
    // Matches anywhere in the name. Empty text is found in every name, so it lists all clubs up to
    // the limit of Rows.
    std::erase_if(clubs, [&](const Club* club) { return Folded(club->info.ClubName).find(wanted) == wanted.npos; });
    SearchClubRes answer;
    answer.ResultList = Rows(clubs, GetPlayer());
    return answer;
}

GetFullClubInfoForOutsidersRes
ClubListCalls::GetFullClubInfoForOutsiders(const GetFullClubInfoForOutsidersReq& request) {
    CloseClubWeekIfOver(GetWorld());
    GetFullClubInfoForOutsidersRes answer;
    Club* club = FindClub(GetWorld(), request.ClubId);
    answer.Status =
        club ? GetFullClubInfoForOutsidersStatus::SUCCESS : GetFullClubInfoForOutsidersStatus::FAIL_CLUB_DOESNT_EXIST;
    if (!club)
        return answer;
    auto& page = answer.FullClubInfo.Edit();
    page.BasicClubInfo = club->info;
    page.LastWeekRank = club->lastWeekRank;
    page.LastWeekCoins = club->lastWeekCoins;
    page.TrophyList = club->trophies;
    page.LastClashScore = club->lastClashScore;
    page.ClashRank = club->info.ClubClashRank;
    for (const Player* player : MembersOf(GetWorld(), *club)) {
        // Relies on MembersOf giving only players who have a membership in this club, as Find's
        // result is not tested.
        const Membership& member = *club->Find(player->Id());
        ClubMemberWithUserRepAndClashPoints row;
        row.UserRep = player->rep;
        row.ClubMember = Described(GetWorld(), member);
        row.CurrentClubClashBattleContributedPoints = member.battlePoints;
        row.CurrentClubClashSeasonContributedPoints = member.seasonPoints;
        page.MemberList.push_back(row);
    }
    return answer;
}

GetClubLeaderboardsRes ClubListCalls::GetClubLeaderboards(const GetClubLeaderboardsReq& request) {
    std::optional<std::string> country;
    // No value means all countries. For any target other than global or the player's own country,
    // the code in the request is used.
    if (request.Target != GetLeaderboardsCountry::GLOBAL)
        country = request.Target == GetLeaderboardsCountry::SELF_COUNTRY ? CountryOf(GetPlayer())
                                                                         : std::string(request.TargetCountryCode);
    const auto board = Board(GetWorld(), request.Id, country);
    // Stays at the end if the club isn't on this board, for example because it belongs to another
    // country; then only the top is sent.
    const auto own =
        std::ranges::find_if(board, [&](const auto& item) { return item->BasicClubInfo->Id == request.ClubId; });
    GetClubLeaderboardsRes answer;
    answer.Scores.Edit();
    // With TopCount 3, AroundCountHalf 2 and the own club at rank 10, this sends ranks 1 to 3 and
    // 8 to 12. Where the two ranges overlap, an item is still sent once, because the board is
    // walked once.
    for (const auto& item : board)
        if (item->Rank <= request.TopCount ||
            (own != board.end() && std::abs(item->Rank - (*own)->Rank) <= request.AroundCountHalf))
            answer.Scores.push_back(item);
    if (request.Id == ClubLeaderboardId::WEEKLY_COINS)
        answer.ResetTicksUTC = ClubWeekEnd();
    return answer;
}

GetSelfClubRankRes ClubListCalls::GetSelfClubRank(const GetSelfClubRankReq& request) {
    const Club* club = ClubOf(GetPlayer());
    GetSelfClubRankRes answer;
    // Remains -1 when the player has no club or the club isn't on the board; the score is then
    // left unset.
    answer.SelfRank = -1;
    for (const auto& item :
         Board(GetWorld(), request.Id, request.CountrySpecific ? std::optional(CountryOf(GetPlayer())) : std::nullopt))
        if (club && item->BasicClubInfo->Id == club->Id()) {
            answer.SelfRank = item->Rank;
            answer.SelfScore = item->Score;
        }
    return answer;
}

}
