/*
 * Answers the game's questions about the clash from the current season and the clubs' own records,
 * and adds the rules and the state of the player's club to the login answer. The reading calls
 * accept the id of any club and leave parts of the answer empty when there is nothing to tell. The
 * debug calls change things, and so go through OwnClub first, which throws unless the club is the
 * caller's.
 */
#include "protocol/server/ClubClashService.h"
#include "devserver/Service.h"
#include "devserver/clubs/Clash.h"

namespace kivo::devserver {

using namespace ClashWire;

namespace {

class ClubClash : public Service<DevServer::MainServer::ClubClashServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.ClubClashGeneralFeatureInfo = ClashRules(GetWorld());
        // A player without a club has no Club to pass, so ClashStateOf is also asked with null.
        answer.ClubClashStateOfClub_MediumInfo = ClashStateOf(GetWorld(), ClubOf(GetPlayer()));
    }

    GetFullClashInfoRes GetFullClashInfo(const GetFullClashInfoReq& request) override {
        GetFullClashInfoRes answer;
        auto& full = answer.ClubClashStateOfClub_FullInfo.Edit();
        full.MediumInfo = ClashStateOf(GetWorld(), FindClub(GetWorld(), request.ClubId));
        // Without a battle only the medium info is filled in; both clubs and the log stay unset.
        if (const ClashBattle* battle = CurrentSeason(GetWorld()).BattleOf(request.ClubId)) {
            full.Club1 = battle->club1;
            full.Club2 = battle->club2;
            full.ClubClashBattleContributionLogs.Edit().assign(battle->log.begin(), battle->log.end());
        }
        return answer;
    }

    GetClashSeasonLogsRes GetClashSeasonLogs(const GetClashSeasonLogsReq& request) override {
        GetClashSeasonLogsRes answer;
        // An unknown club gives an answer without logs, not an error.
        if (const Club* club = FindClub(GetWorld(), request.ClubId))
            answer.Logs.Edit().assign(club->seasonLog.begin(), club->seasonLog.end());
        return answer;
    }

    GetClubMembersClashBattleContributionsRes
    GetClubMembersClashBattleContributions(const GetClubMembersClashBattleContributionsReq& request) override {
        // The pointer to member picks which counter Points reads, so the battle and season calls
        // differ only in that and in the answer's type.
        return Points<GetClubMembersClashBattleContributionsRes>(request, &Membership::battlePoints);
    }

    GetClubMembersClashSeasonContributionsRes
    GetClubMembersClashSeasonContributions(const GetClubMembersClashSeasonContributionsReq& request) override {
        return Points<GetClubMembersClashSeasonContributionsRes>(request, &Membership::seasonPoints);
    }

    DEBUG_SetRankRes DEBUG_SetRank(const DEBUG_SetRankReq& request) override {
        Club& club = OwnClub(request.ClubId);
        // Keeps the rank within 1 to 15: 0 becomes 1 and 20 becomes 15. The members are told
        // afterwards, so that they see the new rank.
        club.info.ClubClashRank = std::clamp<int>(request.RankToSet, 1, ClashSeason::highestRank);
        TellMembers(GetWorld(), club);
        return {};
    }

    DEBUG_GiveClashBattlePointsRes DEBUG_GiveClashBattlePoints(const DEBUG_GiveClashBattlePointsReq& request) override {
        // Called only for its throw; the points go to the club of the player whom Contribute is
        // given.
        OwnClub(request.ClubId);
        // Diff may be negative to take points away; 25,000 is cut to 10,000.
        Contribute(GetPlayer(), std::clamp<int>(request.Diff, -10'000, 10'000));
        return {};
    }

    // An empty id stands for the player's own club, whichever that is. The reference is valid only
    // as long as the club exists.
    Club& OwnClub(const std::string& clubId) {
        Club* club = ClubOf(GetPlayer());
        if (!club || (!clubId.empty() && club->Id() != clubId))
            throw std::runtime_error("this is not the player's club");
        return *club;
    }

    // Only the present battle and season are remembered.
    template <class Answer> Answer Points(const auto& request, int Membership::*points) {
        Answer answer;
        // A request for any other season or phase gets an empty map. Ids that aren't members are
        // left out rather than given as zero: asking for A and B, where only A is a member with 40
        // points, gives just A with 40.
        if (Club* club = FindClub(GetWorld(), request.ClubId); club && request.UseCurrentSeasonAndPhase)
            for (const std::string& userId : request.UserIds)
                if (const Membership* member = club->Find(userId))
                    answer.PointsPerUserId[userId] = member->*points;
        return answer;
    }
};

const MainService<ClubClash> clubClash;

}

}
