#pragma once
#include "devserver/clubs/ClubChat.h"
#include "devserver/clubs/Clubs.h"

namespace kivo::devserver {

// The calls that only look at clubs: lists, pages and the leaderboard.
class ClubListCalls : public ClubChatCalls {
    ClubWire::GetClubsRes GetClubs(const ClubWire::GetClubsReq& request) override;
    ClubWire::SearchClubRes SearchClub(const ClubWire::SearchClubReq& request) override;
    ClubWire::GetFullClubInfoForOutsidersRes
    GetFullClubInfoForOutsiders(const ClubWire::GetFullClubInfoForOutsidersReq& request) override;
    ClubWire::GetClubLeaderboardsRes GetClubLeaderboards(const ClubWire::GetClubLeaderboardsReq& request) override;
    ClubWire::GetSelfClubRankRes GetSelfClubRank(const ClubWire::GetSelfClubRankReq& request) override;
};

std::string Folded(std::string name); // for comparing names

}
