/*
 * Builds invented clash data so that the clash's screens can be filled without a server.
 * ShouldShowMockData is the gate that callers ask first; the other functions build a fresh answer
 * on each call and keep nothing between calls. Club supplies the clubs that the season's logs and
 * the battle's state refer to, and FullInfo1 joins both clubs, MediumInfo1 and the battle's log
 * into one state. Held keys are read while an answer is built, so a key counts only if it is down
 * at that moment.
 */
#include "game/features/clubs/clash/MockClubData.h"

#include "engine/core/Input.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/helpers/Guid.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/player/portraits/invented/FakeUserRep.h"
#include "game/services/device/gates/DebugSwitches.h"

namespace kivo {

// Relies on Key numbering its letters and digits by character code, so callers pass '3' or a
// lower-case 's'.
static bool IsHeld(char key) {
    return Input::IsKeyDown(static_cast<Key>(key));
}

// Starts at 1 to pass over the zero value of Key. Mouse buttons aren't among the keys, so the
// three of them are asked for apart.
static bool IsAnythingHeld() {
    for (int key = 1; key < static_cast<int>(Key::Count); ++key)
        if (Input::IsKeyDown(static_cast<Key>(key)))
            return true;
    return Input::IsButtonDown(0) || Input::IsButtonDown(1) || Input::IsButtonDown(2);
}

// The debug check has to pass in either case; after it, the switch or anything held down is
// enough.
bool MockClubData::ShouldShowMockData() {
    return KivoDebugCheck::IsDebugWeakCheck() && (DebugSwitches::Current().ForceShowMockData || IsAnythingHeld());
}

DataMainServer::ClubService::BasicClubInfo MockClubData::Club(int number) {
    constexpr struct {
        const char *id, *name, *country;
        int emblem, rank;
    } clubs[] = {{"123123123213", "Lewaki", "PL", 1, 3},
                 {"787887878787", "Prawaki", "IQ", 5, 5},
                 {"31231213", "Zielone Kasztany", "PL", 3, 9},
                 {"69696996", "Chusteczki Hygieniczne", "EN", 3, 2}};
    // Clamped, so a number out of range still yields a club: 0 gives the first entry and 9 the
    // fourth.
    const auto& made = clubs[std::clamp(number, 1, 4) - 1];
    DataMainServer::ClubService::BasicClubInfo club;
    club.Id = made.id;
    club.ClubName = made.name;
    club.CountryCode = made.country;
    club.EmblemData = made.emblem;
    club.ClubClashRank = made.rank;
    return club;
}

ClashWire::GetClashSeasonLogsRes MockClubData::SeasonContributionLogs() {
    const bool spam = IsHeld('s');
    // The rows cover the cases a log's row must draw: a win that lifts the rank by two (3 to 5), a
    // loss at an unchanged rank, a loss that costs a rank (2 to 1) and a draw at 60. With S held
    // the first turns into a 13 to 30 loss.
    const struct {
        int before, after, own, theirs, club, daysAgo;
    } battles[] = {
        {3, 5, spam ? 13 : 500, 30, 2, 1}, {2, 2, 54, 100, 3, 2}, {2, 1, 54, 100, 1, 2}, {2, 2, 60, 60, 4, 3}};
    ClashWire::GetClashSeasonLogsRes answer;
    // Spam repeats the four battles 100 times, which makes 400 rows to scroll.
    for (int round = 0; round < (spam ? 100 : 1); ++round)
        for (const auto& battle : battles) {
            ClashWire::ClubClashSeasonContributionLog log;
            log.SelfClubRankBefore = battle.before;
            log.SelfClubRankAfter = battle.after;
            log.SelfClubScore = battle.own;
            log.OpponentClubScore = battle.theirs;
            log.OpponentClub = Club(battle.club);
            log.TimeTicksUtc = TimeGetter::UtcNow().AddDays(-battle.daysAgo).Ticks();
            answer.Logs.push_back(log);
        }
    return answer;
}

ClashWire::ClashRoomsPointsInfo MockClubData::ClashRoomsPointsInfo() {
    ClashWire::ClashRoomsPointsInfo info;
    int points = 0;
    for (const char* room : {"room1-bet1", "room2-bet1", "room3-bet1", "room1-bet2", "room2-bet2"})
        info.EarnablePointsByRoomId[room] = ++points;
    return info;
}

ClashWire::ClubClashStateOfClub_FullInfo MockClubData::FullInfo1(FakeUserRep* fakeUserRep) {
    int rival = 1000;
    // No break, so the last held key in the list wins: 1 and 4 together give 1800. With none held
    // the rival has 1000, level with the first club.
    for (const auto& [key, score] :
         {std::pair('1', 800), {'2', 1000}, {'3', 1100}, {'4', 1800}, {'5', 400}, {'6', 1200}})
        if (IsHeld(key))
            rival = score;
    ClashWire::ClubClashStateOfClub_FullInfo info;
    info.Club1 = Club(1);
    info.Club2 = Club(2);
    info.MediumInfo = MediumInfo1(1000, rival);
    if (fakeUserRep)
        info.ClubClashBattleContributionLogs = BattleContributionLogs(*fakeUserRep, IsHeld('f'));
    return info;
}

ClashWire::ClubClashStateOfClub_MediumInfo MockClubData::MediumInfo1(int club1Score, int club2Score) {
    ClashWire::ClubClashStateOfClub_MediumInfo info;
    auto& battle = info.CurrentClashBattleState.Edit();
    battle.ClashId = NewGuid();
    battle.ClubId1 = Club(1).Id;
    battle.ClubId2 = Club(2).Id;
    // Midnight UTC after tomorrow, so between one and two days ahead: at 18:00 the countdown
    // starts at 30 hours.
    battle.EndTimeTicksUtc = TimeGetter::UtcNow().Date().AddDays(2).Ticks();
    battle.ScoreClub1 = club1Score;
    battle.ScoreClub2 = club2Score;
    info.CurrentPhaseIndex = info.SeasonNumber = 3;
    info.LastPhaseIndexOfCurrentSeason = 25;
    info.LowInfo.Edit().CurrentDivision = 1;
    info.LowInfo->CurrentRank = info.LowInfo->CurrentTier = 3;
    // The highest held key wins, and the last test turns its bool into 1 or 0. FullInfo1 reads the
    // same keys, so holding 3 gives three shields and a rival's score of 1100.
    info.YourClubShieldsCount = IsHeld('3') ? 3 : IsHeld('2') ? 2 : IsHeld('1');
    return info;
}

MockClubData::Logs MockClubData::BattleContributionLogs(FakeUserRep& fakeUserRep, bool spam) {
    constexpr int points[] = {69, 13, 56};
    Logs logs;
    for (int i = 0; i < (spam ? 9000 : 3); ++i) {
        ClashWire::ClubClashBattleContributionLog log;
        log.ContributedPoints = points[i % 3];
        log.ContributedToClub1 = i % 3 != 1;
        log.ContributorUserRep = fakeUserRep.CreateFakeRandomly();
        log.TimestampUtc = TimeGetter::UtcNow().AddHours(-1 - i % 3).Ticks();
        if (spam)
            log.LeadForClub1After = 23 + i % 3;
        logs.push_back(log);
    }
    return logs;
}

ClashWire::NewClashBattleLogAppearedEvt MockClubData::MockBattleLog(FakeUserRep& fakeUserRep,
                                                                    const ClashWire::ClashBattleState& state) {
    ClashWire::NewClashBattleLogAppearedEvt event;
    // Refers to the event's own state, so the points added below go there and the caller's const
    // state stays as it was.
    auto& after = *(event.BattleStateAfterContribution = state);
    auto& log = event.ContributionLog.Edit();
    log.ContributedToClub1 = Random::Shared().Below(2) == 0;
    log.ContributedPoints = Random::Shared().Range(1, 5);
    (log.ContributedToClub1 ? after.ScoreClub1 : after.ScoreClub2) += log.ContributedPoints;
    log.ContributorUserRep = fakeUserRep.CreateFakeRandomly();
    log.TimestampUtc = TimeGetter::UtcNow().Ticks();
    // Has to follow the addition above: from 1000 each, 4 points for the second club give a lead
    // of -4.
    log.LeadForClub1After = after.ScoreClub1 - after.ScoreClub2;
    return event;
}

ClashWire::ClashBattleContributionEvt MockClubData::ClashBattleContributionEvt() {
    ClashWire::ClashBattleContributionEvt event;
    event.ContributedPoints = 3;
    // The numbers bring the contributor's club level with its opponent: 139 + 3 = 142.
    event.ContributionInfo = ClashWire::ContributionInfo::BattlePhase;
    event.PointsBeforeContributorsClub = 139;
    event.PointsOpponentClub = 142;
    return event;
}

}
