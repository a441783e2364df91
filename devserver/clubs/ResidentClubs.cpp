/*
 * Fills the world with clubs of residents and lets residents visit, join and answer. At the start
 * the clubs are founded if there are none, open applications and invitations are scheduled again,
 * and a week that is over is closed; visits and clashes follow unless the options ask for quiet.
 * Answers are given later through the world's schedule. They therefore carry the club's id and
 * look everything up again when they are due, because the club, the application or the invitation
 * may be gone by then.
 */
#include "devserver/Pages.h"
#include "devserver/clubs/Clash.h"
#include "devserver/clubs/ClubChat.h"
#include "devserver/friends/FriendsService.h"

// The clubs that are there before any player comes, and what residents do about clubs.
namespace kivo::devserver {

namespace {

// In seconds. An invitation is answered after 4, an application after twice that, 8.
constexpr double thinkingTime = 4, visitEvery = 90, secondsOfDay = 86'400;

// The number of members is a goal: a club stays smaller if too few residents are free or suitable.
constexpr struct {
    const char *name, *country, *description;
    int emblem, minLevel, rank;
    bool isOpen;
    std::size_t members;
} residentClubs[] = {
    {"Knock on Wood", "??", "A friendly table for everybody. Say hello in the chat!", 3, 0, 5, true, 7},
    {"Gin Palace", "GB", "We play every evening and never miss a clash.", 7, 0, 8, false, 5},
    {"Deadwood Ramblers", "US", "Few points in the hand, many in the clash.", 11, 10, 4, true, 4},
    {"Kartenhaus", "DE", "Good company, good cards.", 14, 0, 2, true, 3},
    {"The Undercut", "FR", "For those who know when to wait.", 5, 40, 13, false, 3},
};

// Takes the first resident who has neither a club nor an open request. With a club, the resident
// must also suit it and not be blocked there; without one a founder is sought, from level 40,
// which is also the highest minimum in the table above. Null if nobody is left.
Player* ResidentFor(World& world, const Club* club) {
    for (Player* resident : world.Residents())
        if (!ClubOf(*resident) && !InvitationsOf(*resident).ClubIdThatYouHaveARequestFor.Isset &&
            (club ? club->Suits(*resident) && !club->HasBlocked(resident->Id()) : resident->rep.Level >= 40))
            return resident;
    return nullptr;
}

void GivePast(World& world, Club& club) {
    for (Membership& member : club.members) {
        // Negative offsets lie in the past: here 10 to 200 days, below 5 to 4'000 minutes.
        member.joined = World::UtcTicks(-secondsOfDay * world.Number(10, 200));
        member.lastOnline = World::UtcTicks(-60.0 * world.Number(5, 4'000));
        member.weekCoins = 50 * world.Number(0, 900);
        // Built on the week's coins, so that the month never shows less than the week.
        member.monthCoins = member.weekCoins + 50 * world.Number(0, 2'500);
    }
    if (club.members.size() > 1)
        club.members[1].rank = club.officerPowers;
    club.lastWeekCoins = 50 * world.Number(500, 4'000);
    club.shields = world.Number(0, 2);
}

void FoundResidentClubs(World& world) {
    // Any club at all, also one of a player, keeps these from being founded again.
    if (!world.Get<ClubRegister>().clubs.empty())
        return;
    // With 35 residents the limit is 5, so the first club stops at 5 members instead of its
    // planned 7. From 49 residents on, the plans above fit unchanged.
    const std::size_t mostMembers = world.Residents().size() / 7; // a good part stays free for the players' clubs
    for (const auto& plan : residentClubs) {
        Player* founder = ResidentFor(world, nullptr);
        if (!founder)
            break;
        ClubWire::BasicClubInfo info;
        info.ClubName = plan.name;
        info.CountryCode = plan.country;
        info.Description = plan.description;
        info.EmblemData = plan.emblem;
        info.MemberAquireMethod =
            plan.isOpen ? ClubWire::MemberAquireMethod::Join : ClubWire::MemberAquireMethod::RequestInvitation;
        Club& club = FoundClub(*founder, info, ClubMemberRank::Officer_InvitesExpels);
        // A refusal has to end the loop: ResidentFor would find the same resident again and again.
        while (club.members.size() < std::min(plan.members, mostMembers))
            if (Player* member = ResidentFor(world, &club);
                !member || Admit(club, *member) != ClubWire::AddUserStatus::SUCCESS)
                break;
        // Set only after the club has been filled, so its members weren't measured against the
        // planned minimum.
        club.info.MinRequiredLevelToJoinOrRequestInv = plan.minLevel;
        club.info.ClubClashRank = plan.rank;
        GivePast(world, club);
        TellMembers(world, club);
    }
    int place = 0;
    for (Club* club : ClubsByCoins(world, true)) {
        // The increment comes after the assignment: the first club gets rank 0, while the test
        // below sees place 1 for it and gives it the trophy for the first place.
        club->lastWeekRank = place++;
        if (place <= 2)
            club->trophies = {"CLUBTROPHY_2NDPLACE", place == 1 ? "CLUBTROPHY_1STPLACE" : "CLUBTROPHY_2NDPLACE"};
    }
}

// One resident comes to each small club that a person leads.
void Visit(World& world, std::size_t fewerThan) {
    for (auto& [id, club] : world.Get<ClubRegister>().clubs) {
        // Applicants count like members, so repeated visits don't pile up applications in a club
        // that nobody tends: one member and three applicants already reach a limit of 4.
        if (IsLedByResident(world, club) || club.members.size() + club.applicants.size() >= fewerThan)
            continue;
        // The cast to void gives both branches the same type and drops the status; a resident who
        // was refused simply doesn't join.
        if (Player* resident = ResidentFor(world, &club))
            club.IsOpen() ? void(Admit(club, *resident)) : ApplyTo(club, *resident);
    }
}

// Schedules itself anew after each visit, which keeps the visits going for as long as the schedule
// runs.
void VisitNowAndThen(World& world) {
    world.schedule.Later(visitEvery, [&world] {
        Visit(world, 4);
        VisitNowAndThen(world);
    });
}

// The last run may have ended while they were thinking.
void ConsiderEverybodyAgain(World& world) {
    // Both calls below merely schedule something, so the lists don't change while they are walked
    // through.
    for (const auto& [clubId, club] : world.Get<ClubRegister>().clubs) {
        for (const std::string& applicant : club.applicants)
            ResidentsConsiderApplication(world, clubId, applicant);
        // Only residents are reminded; a person who was invited answers in the game.
        for (const auto& [guestId, host] : club.invited)
            if (Player* guest = world.FindPlayer(guestId); guest && guest->isResident)
                ResidentConsidersInvitation(*guest, clubId);
    }
}

const AtStart founding([](World& world) {
    FoundResidentClubs(world);
    ConsiderEverybodyAgain(world);
    CloseClubWeekIfOver(world);
    // Quiet leaves out the visits and clashes. The answers scheduled above still come.
    if (world.options.isQuiet)
        return;
    VisitNowAndThen(world);
    RunClashByItself(world);
});

// With the capacity as limit, clubs that a person leads are visited until members and applicants
// together reach 50.
const Page visit("/debug/clubs/visit", "a resident joins, or asks to join, each club that a person leads",
                 [](World& world, const HttpRequest&) { Visit(world, Club::capacity); });

const Page idle("/debug/clubs/idle", "members who are offline have been so for ten days",
                [](World& world, const HttpRequest&) {
                    for (auto& [id, club] : world.Get<ClubRegister>().clubs) {
                        for (Membership& member : club.members) {
                            const Player* player = world.FindPlayer(member.userId);
                            member.joined = member.lastOnline = World::UtcTicks(-10 * secondsOfDay);
                            // False for persons and for ids without a player; only residents are
                            // marked as sent away.
                            member.isIdle = player && player->isResident;
                        }
                        TellMembers(world, club);
                    }
                });

}

// A club without a leader, or with one whom the world doesn't know, counts as not led by a
// resident.
bool IsLedByResident(World& world, const Club& club) {
    const auto leader = std::ranges::find_if(club.members, &Membership::IsLeader);
    const Player* player = leader == club.members.end() ? nullptr : world.FindPlayer(leader->userId);
    return player && player->isResident;
}

// After the wait everything is tested again, and the order of the conditions does the work: Admit
// is tried first, the application is withdrawn only if that fails, and the club reads of a
// rejection only if there was something to withdraw.
void ResidentsConsiderApplication(World& world, const std::string& clubId, const std::string& userId) {
    world.schedule.Later(2 * thinkingTime, [&world, clubId, userId] {
        Club* club = FindClub(world, clubId);
        Player* applicant = world.FindPlayer(userId);
        if (club && applicant && IsLedByResident(world, *club) && std::ranges::count(club->applicants, userId) &&
            Admit(*club, *applicant) != ClubWire::AddUserStatus::SUCCESS && WithdrawApplication(*club, *applicant))
            PostToClub(clubId, *applicant, ClubWire::MessageType::USER_REQUEST_REJECTED);
    });
}

void ResidentConsidersInvitation(Player& resident, const std::string& clubId) {
    // The resident is captured by reference and must still exist when the time comes; the club is
    // captured by id, since it may have ended meanwhile.
    resident.world.schedule.Later(thinkingTime, [&resident, clubId] {
        Club* club = FindClub(resident.world, clubId);
        if (club && club->invited.contains(resident.Id()) && Admit(*club, resident) != ClubWire::AddUserStatus::SUCCESS)
            Uninvite(*club, resident); // so that somebody can ask again, once it has room or asks for less
    });
}

}
