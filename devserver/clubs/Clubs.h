/*
 * Data types of the clubs and the functions that change them. A Club owns its Membership records,
 * and ClubRegister holds the clubs of a World by id. Code elsewhere reaches a club through
 * FindClub or ClubOf, changes it through functions such as Admit and Dismiss, and acts on the
 * status or bool that some of them return. Pending applications and invitations lie in the club
 * itself, so a delayed answer can check whether they still stand.
 */
#pragma once
#include "devserver/World.h"
#include "protocol/records/ClubClashService.h"
#include "protocol/records/ClubService.h"

#include <set>

namespace kivo::devserver {

namespace ClubWire = DataMainServer::ClubService;
namespace ClashWire = DataMainServer::ClubClashService;
using ClubWire::ClubMemberRank;

struct Membership {
    std::string userId;
    ClubMemberRank rank = ClubMemberRank::NormalMember;
    // Times are ticks as World::UtcTicks gives them.
    std::int64_t joined = 0, lastOnline = -1;
    std::int64_t weekCoins = 0, monthCoins = 0;
    int battlePoints = 0, seasonPoints = 0;
    bool isIdle = false; // a resident whom a tester has sent away
    // isIdle isn't in this list; a new field has to be added here to be treated like the listed
    // ones.
    KIVO_KEPT(Membership, userId, rank, joined, lastOnline, weekCoins, monthCoins, battlePoints, seasonPoints)

    bool IsOfficer() const { return rank != ClubMemberRank::NormalMember; } // or the leader
    bool IsLeader() const { return rank == ClubMemberRank::Leader; }
    bool MayAdmit() const {
        return IsLeader() || rank == ClubMemberRank::Officer_Invites || rank == ClubMemberRank::Officer_InvitesExpels;
    }
    // Relies on the order of the enumeration: each rank from Officer_Expels upwards has this
    // power, so a rank inserted there would gain it too.
    bool MayExpel() const { return rank >= ClubMemberRank::Officer_Expels; }
};

struct Club {
    static constexpr int capacity = 50, firstLevel = 6, firstJoinCoins = 2'000;

    ClubWire::BasicClubInfo info;
    ClubMemberRank officerPowers = ClubMemberRank::Officer_InvitesExpels;
    // Pointers to an element don't survive a change in the number of members, since the vector may
    // move its contents.
    std::vector<Membership> members;
    std::vector<std::string> applicants, blocked, trophies;
    std::map<std::string, std::string> invited; // who, by whom
    // Counted from 0 for the best club, so -1 can't be mistaken for a place.
    int lastWeekRank = -1;
    std::int64_t lastWeekCoins = 0;
    int shields = 0, qualificationWins = 0, lastClashScore = -1;
    std::vector<ClashWire::ClubClashSeasonContributionLog> seasonLog;
    KIVO_KEPT(Club, info, officerPowers, members, applicants, blocked, trophies, invited, lastWeekRank, lastWeekCoins,
              shields, qualificationWins, lastClashScore, seasonLog)

    const std::string& Id() const { return info.Id; }
    Membership* Find(const std::string& userId);
    std::int64_t WeekCoins() const;
    bool IsFull() const { return std::ssize(members) >= capacity; }
    bool IsOpen() const { return info.MemberAquireMethod == ClubWire::MemberAquireMethod::Join; }
    bool HasBlocked(const std::string& userId) const { return std::ranges::count(blocked, userId) > 0; }
    // The higher of the two levels counts: a club that asks for 0 still needs level 6, one that
    // asks for 40 needs 40. The explicit int brings both arguments of max to one type.
    bool Suits(const Player& player) const {
        return player.rep.Level >= std::max<int>(firstLevel, info.MinRequiredLevelToJoinOrRequestInv);
    }
};

// All clubs, a part of the world.
struct ClubRegister {
    // A map leaves its elements where they are, so a Club& stays good while other clubs come and
    // go, until its own entry is erased.
    std::map<std::string, Club> clubs; // by id
    std::set<std::string> everBelonged;
    std::int64_t lastStamp = 0;
    int week = 0, month = 0; // whose coins are being counted
    KIVO_KEPT(ClubRegister, clubs, everBelonged, lastStamp, week, month)
};

Club* FindClub(World& world, const std::string& clubId);
Club* ClubOf(const Player& player); // none for a player without one
std::vector<Player*> MembersOf(World& world, const Club& club);

// --- Changes. Everybody whom they concern hears of them.
Club& FoundClub(Player& founder, const ClubWire::BasicClubInfo& info, ClubMemberRank officerPowers);
// May refuse, so callers have to look at the status.
ClubWire::AddUserStatus Admit(Club& club, Player& player); // whatever the club's way in
void ApplyTo(Club& club, Player& player);                  // in place of an earlier application
bool WithdrawApplication(Club& club, Player& player);
void Uninvite(Club& club, Player& guest);
void Dismiss(Club& club, Player& member, ClubWire::MessageType why);
void LeaveClubForGood(Player& player); // also the leader: somebody else takes over, or the club ends
void AddShields(Player& buyer, int count);

// --- Telling
ClubWire::FullClubInfoForMembers InfoForMembers(World& world, const Club& club);
ClubWire::ClubMember Described(World& world, const Membership& member);
ClubWire::UserClubInvitationsData InvitationsOf(Player& player);
void TellMembers(World& world, const Club& club, const std::vector<std::string>& ranksChanged = {});
void TellOfInvitations(Player& player);
void TellOfPresence(Player& member, bool online);

// --- The weekly leaderboard
std::vector<Club*> ClubsByCoins(World& world, bool lastWeek);
std::int64_t ClubWeekEnd();
void CloseClubWeekIfOver(World& world);

// --- Residents answer within a few seconds.
void ResidentsConsiderApplication(World& world, const std::string& clubId, const std::string& userId);
void ResidentConsidersInvitation(Player& resident, const std::string& clubId);

}
