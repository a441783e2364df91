/*
 * Runs the club clash: seasons in which battles between pairs of clubs alternate with pauses.
 * RunClashByItself moves the world's one ClashSeason forward: StartBattles pairs clubs, Contribute
 * adds points while a battle runs, EndBattles settles ranks and rewards, and EndSeason gives the
 * season's rewards and lowers the ranks. Won matches reach Contribute through CountWin, and the
 * debug pages trigger the same steps by hand. They take the season from CurrentSeason, which
 * brings its times up to date first.
 */
#include "devserver/clubs/Clash.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/matchmaking/Rooms.h"
#include "devserver/services/EventBroadcastService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "devserver/tables/Tables.h"
#include "protocol/server/ClubClashService.h"

namespace kivo::devserver {

using namespace ClashWire;
using DataMainServer::PersistentNotifications::PersistentNotificationReward;
using DataMainServer::PersistentNotifications::PersistentNotificationType;

namespace {

constexpr int divisions = 5, tiers = 3;

// Ranks 1 to 3 are division 0, 4 to 6 are 1, and 13 to 15 are 4; a rank below 1 counts as 1. Ranks
// must stay at 15 or below, as division 5 lies outside the array in SeasonReward.
int DivisionOf(int rank) {
    return (std::max(rank, 1) - 1) / tiers;
}

PersistentNotificationReward BattleReward(int division) {
    PersistentNotificationReward reward;
    reward.Coins = 1'000 * (division + 1);
    reward.Charges = 2 * (division + 1);
    if (division >= 2)
        reward.GiftboxTier1Tickets = 1;
    return reward;
}

// The conditional picks one of the three ticket fields and sets it to 1. Division 3 in season 5
// gives 40,000 coins, 40 charges, a tier 2 ticket and "club_clash_season_2_platinum", as (5 - 1) %
// 3 + 1 is 2. The two lowest divisions have a null metal and so no trophy.
PersistentNotificationReward SeasonReward(int division, int season) {
    constexpr const char* metals[divisions] = {nullptr, nullptr, "gold", "platinum", "diamond"};
    PersistentNotificationReward reward;
    reward.Coins = 10'000 * (division + 1);
    reward.Charges = 10 * (division + 1);
    (division < 2       ? reward.GiftboxTier1Tickets
         : division < 4 ? reward.GiftboxTier2Tickets
                        : reward.GiftboxTier3Tickets) = 1;
    constexpr int designs = 3; // they take turns
    if (metals[division])
        reward.Trophy = "club_clash_season_" + std::to_string((season - 1) % designs + 1) + "_" + metals[division];
    return reward;
}

// One entry for each kind, as the information pages show them.
std::vector<Shared<DataMainServer::ClaimableReward::Reward>> OneByOne(const PersistentNotificationReward& all) {
    std::vector<Shared<DataMainServer::ClaimableReward::Reward>> list;
    const auto next = [&]() -> auto& {
        return *list.emplace_back(Shared<DataMainServer::ClaimableReward::Reward>::New());
    };
    next().CoinReward.Edit().CoinAmount = all.Coins;
    next().Charges = all.Charges;
    if (all.GiftboxTier1Tickets + all.GiftboxTier2Tickets + all.GiftboxTier3Tickets > 0) {
        auto& box = next();
        box.GiftboxTier1TicketsReward = all.GiftboxTier1Tickets;
        box.GiftboxTier2TicketsReward = all.GiftboxTier2Tickets;
        box.GiftboxTier3TicketsReward = all.GiftboxTier3Tickets;
    }
    if (!all.Trophy.empty())
        next().Trophy = all.Trophy;
    return list;
}

// Higher stakes bring more points.
ClashRoomsPointsInfo RoomPoints() {
    ClashRoomsPointsInfo info;
    int points = 0;
    // Goes by the order of BetRooms: the first room brings 5 points, the second 10, the third 15.
    for (const auto& room : Rooms().BetRooms)
        info.EarnablePointsByRoomId[room->RoomId] = points += 5;
    return info;
}

// Members who aren't residents get the news, but one with fewer than leastBattlePoints gets it
// with an empty reward. It reads battlePoints, so it has to run before they are cleared.
void NotifyMembers(World& world, Club& club, PersistentNotificationType type, const wire::Record& data,
                   const PersistentNotificationReward& reward = {}, int leastBattlePoints = 0) {
    for (Player* member : MembersOf(world, club)) {
        const bool tookPart = club.Find(member->Id())->battlePoints >= leastBattlePoints;
        if (!member->isResident)
            Notify(*member, type, data, tookPart ? reward : PersistentNotificationReward());
    }
}

// Counts both times from now and leaves season.phase alone; EndBattles and EndSeason change that.
void BeginPhase(ClashSeason& season, bool isFighting) {
    season.isFighting = isFighting;
    season.phaseStart = World::UtcTicks();
    season.phaseEnd = World::UtcTicks(isFighting ? ClashSeason::battleSeconds : ClashSeason::pauseSeconds);
}

void StartBattles(World& world, bool everybody) {
    ClashSeason& season = CurrentSeason(world);
    if (season.isFighting)
        throw std::runtime_error("the battles are running");
    // Comes first, because the battles below take their end from season.phaseEnd.
    BeginPhase(season, true);
    std::vector<Club*> clubs;
    for (auto& [id, club] : world.Get<ClubRegister>().clubs)
        if (everybody || IsLedByResident(world, club) || club.qualificationWins >= ClashSeason::qualifyingWins)
            clubs.push_back(&club);
    // Neighbours in rank meet; of an odd number, a club of residents alone sits out.
    std::ranges::stable_sort(clubs, {}, [](const Club* club) -> int { return club->info.ClubClashRank; });
    const auto onlyResidents = [&](const Club* club) {
        return std::ranges::all_of(MembersOf(world, *club), &Player::isResident);
    };
    // Searches from the back, so of the clubs with residents alone the one with the highest rank
    // sits out. If there is none, the last club finds no partner in the loop below. base() of a
    // reverse iterator points one element further on, hence the std::next.
    if (const auto idle = std::find_if(clubs.rbegin(), clubs.rend(), onlyResidents);
        clubs.size() % 2 && idle != clubs.rend())
        clubs.erase(std::next(idle).base());
    for (std::size_t i = 0; i + 1 < clubs.size(); i += 2) {
        ClashBattle& battle = season.battles.emplace_back();
        battle.club1 = clubs[i]->info;
        battle.club2 = clubs[i + 1]->info;
        battle.state.ClashId = World::NewId();
        battle.state.ClubId1 = battle.club1.Id;
        battle.state.ClubId2 = battle.club2.Id;
        battle.state.ScoreClub1 = battle.state.ScoreClub2 = 0;
        battle.state.EndTimeTicksUtc = season.phaseEnd;
        for (const std::size_t own : {i, i + 1}) {
            // Reset here and not when a battle ends, since Settle still needs the points for the
            // rewards.
            for (Membership& member : clubs[own]->members)
                member.battlePoints = 0;
            PnData_ClashBattleFound found;
            found.YourClubInfo = clubs[own]->info;
            // i is even, so own ^ 1 is the other of the pair: 4 and 5 lead to each other.
            found.OpponentClubInfo = clubs[own ^ 1]->info;
            NotifyMembers(world, *clubs[own], PersistentNotificationType::ClashBattleFound, found);
        }
    }
}

// A win climbs one rank, domination two; a loss costs a shield, or else a rank.
void Settle(World& world, Club& club, const ClashBattle& battle) {
    const bool isFirst = club.Id() == battle.club1.Id;
    ClubClashSeasonContributionLog& log = club.seasonLog.emplace_back();
    log.TimeTicksUtc = World::UtcTicks();
    log.OpponentClub = isFirst ? battle.club2 : battle.club1;
    log.SelfClubScore = isFirst ? battle.state.ScoreClub1 : battle.state.ScoreClub2;
    log.OpponentClubScore = isFirst ? battle.state.ScoreClub2 : battle.state.ScoreClub1;
    log.SelfClubRankBefore = club.info.ClubClashRank;
    log.SelfClubShieldsBefore = club.shields;
    const int lead = log.SelfClubScore - log.OpponentClubScore;
    // The difference of the two comparisons is the sign of the lead: 1, 0 or -1. A club that loses
    // at rank 4 with a shield stays at 4 and uses the shield up; without one it falls to 3, into
    // the division below. A draw changes neither.
    int steps = lead >= ClashSeason::knockoutLead ? 2 : (lead > 0) - (lead < 0);
    if (steps < 0 && club.shields > 0)
        --club.shields, steps = 0;
    log.SelfClubRankAfter = club.info.ClubClashRank =
        std::clamp(log.SelfClubRankBefore + steps, 1, ClashSeason::highestRank);
    log.SelfClubShieldsAfter = club.shields;
    club.lastClashScore = log.SelfClubScore;
    // A club that scored counts as qualified for the next round, whatever its wins were; one
    // without a point starts again from 0.
    club.qualificationWins = std::max(0, ClashSeason::qualifyingWins * (log.SelfClubScore > 0));
    TellMembers(world, club);

    PnData_ClashBattleEnded ended;
    ended.FinalStateOfBattle = battle.state;
    ended.RankBefore = log.SelfClubRankBefore;
    ended.RankAfter = log.SelfClubRankAfter;
    ended.ShieldsBefore = log.SelfClubShieldsBefore;
    ended.ShieldsAfter = log.SelfClubShieldsAfter;
    ended.OpponentClubInfo = log.OpponentClub;
    ended.YourClubInfo = club.info;
    NotifyMembers(world, club, PersistentNotificationType::ClashBattleEnded, ended,
                  lead > 0 ? BattleReward(DivisionOf(log.SelfClubRankBefore)) : PersistentNotificationReward(),
                  ClashSeason::pointsForReward);
}

void EndBattles(World& world) {
    ClashSeason& season = CurrentSeason(world);
    if (!season.isFighting)
        throw std::runtime_error("no battle is running");
    BeginPhase(season, false);
    ++season.phase;
    // The battles are taken out of the season first, so BattleOf finds none while clubs are
    // settled. A club that is gone is passed over, and its opponent is still settled.
    for (const ClashBattle& battle : std::exchange(season.battles, {}))
        for (const auto* info : {&battle.club1, &battle.club2})
            if (Club* club = FindClub(world, info->Id))
                Settle(world, *club, battle);
}

// Clubs begin the next season a division lower.
void EndSeason(World& world) {
    ClashSeason& season = CurrentSeason(world);
    // Running battles are settled first, so that their results enter the season logs read below.
    if (season.isFighting)
        EndBattles(world);
    // number keeps the season that ends, for its trophies, while the season itself moves on to the
    // next.
    const int number = season.number++;
    season.phase = 0;
    BeginPhase(season, false);
    for (auto& [id, club] : world.Get<ClubRegister>().clubs) {
        // Empties the log and tests the old one in a single step. A club that fought no battle
        // this season gets no news or reward and keeps its rank.
        if (std::exchange(club.seasonLog, {}).empty())
            continue;
        PnData_ClashSeasonEnded ended;
        ended.FinalRank = club.info.ClubClashRank;
        ended.FinalDivision = DivisionOf(ended.FinalRank);
        ended.FinalTier = (ended.FinalRank - 1) % tiers + 1;
        const PersistentNotificationReward reward = SeasonReward(ended.FinalDivision, number);
        if (!reward.Trophy.empty())
            club.trophies.push_back(reward.Trophy);
        // Rank 8, in division 2 and tier 2, becomes rank 5, in division 1 and the same tier. Ranks
        // 1 to 4 end at 1.
        club.info.ClubClashRank = std::max(1, ended.FinalRank - tiers);
        TellMembers(world, club);
        NotifyMembers(world, club, PersistentNotificationType::ClashSeasonEnded, ended, reward);
        for (Membership& member : club.members)
            member.battlePoints = member.seasonPoints = 0;
    }
}

// Gives each resident in a club one chance at a win. Contribute adds nothing if that club has no
// battle.
void ResidentsFight(World& world, double chance) {
    for (Player* resident : world.Residents())
        if (ClubOf(*resident) && world.Chance() < chance)
            Contribute(*resident, 5 * world.Number(1, 3));
}

void CountWin(World&, const MatchReport& match) {
    Player* winner = match.Winner();
    const ClashRoomsPointsInfo rooms = RoomPoints();
    const auto room = rooms.EarnablePointsByRoomId.find(match.request.roomId);
    if (!winner || match.request.areFriends || room == rooms.EarnablePointsByRoomId.end())
        return;
    if (Club* club = ClubOf(*winner))
        ++club->qualificationWins;
    // Called without a club or a battle as well: the event then tells the game why no points were
    // added.
    const ClashBattleContributionEvt event = Contribute(*winner, room->second);
    if (auto* service = Online<DevServer::MainServer::ClubClashServiceHandler>(winner))
        service->PushClashBattleContribution(event);
}

const AfterMatch countsForTheClash(CountWin);

const Page start("/debug/clash/start", "every club gets a rival now",
                 [](World& world, const HttpRequest&) { StartBattles(world, true); });
const Page fight("/debug/clash/fight", "every resident in a battle wins a game",
                 [](World& world, const HttpRequest&) { ResidentsFight(world, 1); });
const Page points("/debug/clash/points", "everybody who is online brings ?points=50",
                  [](World& world, const HttpRequest& request) {
                      for (const auto& player : world.Players())
                          if (player->client)
                              Contribute(*player,
                                         static_cast<int>(std::clamp(QueryNumber(request, "points", 50), 1.0, 1e5)));
                  });
const Page end("/debug/clash/end", "ends the battles", [](World& world, const HttpRequest&) { EndBattles(world); });
const Page endSeason("/debug/clash/end-season", "ends the season",
                     [](World& world, const HttpRequest&) { EndSeason(world); });

}

ClashBattle* ClashSeason::BattleOf(const std::string& clubId) {
    const auto found = std::ranges::find_if(
        battles, [&](const ClashBattle& b) { return b.club1.Id == clubId || b.club2.Id == clubId; });
    return found == battles.end() ? nullptr : &*found;
}

std::int64_t ClashSeason::End() const {
    // Each battle left costs a battle and a pause, counted from phaseEnd. In a pause with two
    // battles to come, that is two of both; during the first of the two, phaseEnd already lies
    // after that battle, so one battle's length is taken off. A second has 1e7 ticks.
    const double left = (battlesOfSeason - phase) * (battleSeconds + pauseSeconds) - (isFighting ? battleSeconds : 0);
    return phaseEnd + static_cast<std::int64_t>(left * 1e7);
}

ClashSeason& CurrentSeason(World& world) {
    auto& season = world.Get<ClashSeason>();
    World::BringWithin(0, season.phaseStart);
    World::BringWithin(season.isFighting ? ClashSeason::battleSeconds : ClashSeason::pauseSeconds, season.phaseEnd);
    // The battles hold the end time themselves, and it must follow phaseEnd whenever that moves.
    for (ClashBattle& battle : season.battles)
        battle.state.EndTimeTicksUtc = season.phaseEnd;
    if (world.options.isQuiet && !season.isFighting && season.phaseEnd <= World::UtcTicks())
        BeginPhase(season, false); // the pause lasts until a page ends it
    return season;
}

ClubClashGeneralFeatureInfo ClashRules(World& world) {
    const ClashSeason& season = CurrentSeason(world);
    ClubClashGeneralFeatureInfo rules;
    rules.IsFeatureEnabled = true;
    rules.CurrentSeasonEndTimeUtc = season.End();
    rules.ClashPointsLeadRequiredForKnockout = ClashSeason::knockoutLead;
    rules.ShieldIapKey = "pelrando.personalized.tier2";
    for (int division = 0; division < divisions; ++division) {
        rules.ClashRewardsInfo.Edit().RewardListByDivision[division] = OneByOne(BattleReward(division));
        rules.SeasonRewardsInfo.Edit().RewardListByDivision[division] = OneByOne(SeasonReward(division, season.number));
    }
    rules.ClashRewardsInfo->RequirementsForOnePlayerToGetRewards.Edit().MinContributedPoints =
        ClashSeason::pointsForReward;
    rules.SeasonRewardsInfo->RequirementsForOnePlayerToGetRewards.Edit().MinContributedPoints = 0;
    return rules;
}

ClubClashStateOfClub_MediumInfo ClashStateOf(World& world, const Club* club) {
    ClashSeason& season = CurrentSeason(world);
    ClubClashStateOfClub_MediumInfo state;
    state.SeasonNumber = season.number;
    state.LastPhaseIndexOfCurrentSeason = ClashSeason::battlesOfSeason - 1;
    // In the pause after the last battle, phase equals battlesOfSeason, one more than the last
    // index.
    state.CurrentPhaseIndex = std::min(season.phase, ClashSeason::battlesOfSeason - 1);
    state.CurrentSeasonEndTimeTicksUtc = season.End();
    if (!club)
        return state;
    auto& standing = state.LowInfo.Edit();
    standing.CurrentRank = club->info.ClubClashRank;
    standing.CurrentDivision = DivisionOf(standing.CurrentRank);
    standing.CurrentTier = (standing.CurrentRank - 1) % tiers + 1;
    state.YourClubShieldsCount = club->shields;
    if (const ClashBattle* battle = season.BattleOf(club->Id())) {
        state.CurrentClashBattleState = battle->state;
        state.ClashRoomsPointsInfo = RoomPoints();
        return state;
    }
    // The club has no battle, either because of a pause or because it sits one out. isFighting
    // counts as 0 or 1: during battles the next start is phaseEnd plus a pause, in a pause it is
    // phaseEnd itself.
    auto& waiting = state.CurrentClashWaitingState.Edit();
    waiting.NextClashStartTimeUtc =
        season.phaseEnd + static_cast<std::int64_t>(season.isFighting * ClashSeason::pauseSeconds * 1e7);
    waiting.TicksUtcAfterWhichTheActualWaitPhaseStarts = season.isFighting ? season.phaseEnd : season.phaseStart - 1;
    // True while the last battles run, when phase is one short of battlesOfSeason, and in the
    // pause after them.
    waiting.WillSeasonEndAfterEndOfWaitingPhase = season.phase + season.isFighting >= ClashSeason::battlesOfSeason;
    auto& needs = waiting.JoinRequirements.Edit();
    needs.MinPlayerCount = ClashSeason::leastMembers;
    needs.RequiredQualificationWins = ClashSeason::qualifyingWins;
    needs.QualificationWinsClubHasNow =
        IsLedByResident(world, *club) ? ClashSeason::qualifyingWins : club->qualificationWins;
    return state;
}

// Adds points to the battle of the member's club and returns what to tell the member; sending that
// is left to the caller. Outside a battle it changes no score. If club 2 has 30 against 40 and
// gets 15, the event says 30 before and 40 for the opponent, the score becomes 45 and the lead for
// club 1 is -5.
ClashBattleContributionEvt Contribute(Player& member, int points) {
    constexpr std::size_t longestLog = 200;
    Club* club = ClubOf(member);
    ClashBattle* battle = club ? CurrentSeason(member.world).BattleOf(club->Id()) : nullptr;
    ClashBattleContributionEvt told;
    told.ContributionInfo = battle ? ContributionInfo::BattlePhase
        : club                     ? ContributionInfo::WaitingPhase
                                   : ContributionInfo::NotInClub;
    if (!battle)
        return told;
    const bool isFirst = battle->club1.Id == club->Id();
    auto& score = isFirst ? battle->state.ScoreClub1 : battle->state.ScoreClub2;
    told.ContributedPoints = points;
    told.PointsBeforeContributorsClub = score;
    told.PointsOpponentClub = isFirst ? battle->state.ScoreClub2 : battle->state.ScoreClub1;
    score += points;
    Membership& membership = *club->Find(member.Id());
    membership.battlePoints += points;
    membership.seasonPoints += points;

    // Drops the oldest entry first, so the log stays at 200.
    if (battle->log.size() >= longestLog)
        battle->log.erase(battle->log.begin());
    ClubClashBattleContributionLog& entry = battle->log.emplace_back();
    entry.TimestampUtc = World::UtcTicks();
    entry.ContributorUserRep = member.rep;
    entry.ContributedToClub1 = isFirst;
    entry.ContributedPoints = points;
    entry.LeadForClub1After = battle->state.ScoreClub1 - battle->state.ScoreClub2;
    NewClashBattleLogAppearedEvt news;
    news.ContributionLog = entry;
    news.BattleStateAfterContribution = battle->state;
    Broadcast(member.world, "ClubClashBattleContributions_" + battle->state.ClashId, news);
    return told;
}

// To be called once per world, as each call schedules its own successor. A beat takes one step at
// most, and the season ends when the pause after the last battle is over.
void RunClashByItself(World& world) {
    // 5 / 400 is a chance of 0.0125 per beat, about one win per resident in 400 seconds.
    constexpr double beat = 5, secondsBetweenWins = 400;
    ClashSeason& season = CurrentSeason(world);
    if (season.phaseEnd > World::UtcTicks())
        ResidentsFight(world, beat / secondsBetweenWins);
    else if (season.isFighting)
        EndBattles(world);
    else if (season.phase >= ClashSeason::battlesOfSeason)
        EndSeason(world);
    else
        StartBattles(world, false);
    world.schedule.Later(beat, [&world] { RunClashByItself(world); });
}

}
