/*
 * Lets a player found or join a club, either through the dialog or, where founding is not the
 * point, directly at the server. After a first club gained by touch, ClaimWelcome has to take the
 * bonus window away before the club page can be used.
 */
#pragma once
#include "devserver/clubs/Clubs.h"
#include "devserver/collections/Charges.h"
#include "tests/play/player/OtherPlayer.h"

namespace kivo::play {

using Mishap = devserver::Faults::Mishap;
using devserver::ClubMemberRank;
using devserver::ClubOf;

// The 150 charges given cover one founding at 100 and leave enough for a new emblem at 5.
inline Arrival Founder(std::string name = "Anna") {
    return {.level = 12, .coins = 5'000, .name = name, .prepare = [](auto& account) { GiveCharges(account, 150); }};
}

inline void FoundByTouch(Player& me, const std::string& name, bool onRequest = false) {
    me.Touch("ClubButton");
    me.Touch("createTab");
    me.Write("createPage/clubName", name);
    if (onRequest)
        me.Touch("createPage/onRequest");
    me.Touch("createPage/create");
}

// Returns the server's own club, so a test can change it or read its present state later. The half
// second lets the client hear of it.
inline devserver::Club& FoundAtTheServer(Player& me, const std::string& name) {
    devserver::ClubWire::BasicClubInfo info;
    info.ClubName = name;
    info.CountryCode = "??";
    info.EmblemData = 3;
    info.MemberAquireMethod = devserver::ClubWire::MemberAquireMethod::Join;
    devserver::Club& club = FoundClub(me.Account(), info, ClubMemberRank::Officer_InvitesExpels);
    me.Pass(0.5f);
    return club;
}

// The first club of a player's life pays a bonus.
inline void ClaimWelcome(Player& me) {
    me.Touch("ClaimRewardsDialog/claim");
    me.AwaitGone("ClaimRewardsDialog");
}

inline void JoinByTouch(Player& me, const std::string& name) {
    me.Touch("ClubButton");
    me.Await(name);
    me.TouchBeside(name, "action");
}

}
