#pragma once
#include "game/player/contacts/club/ClubInfoRepresentation.h"
#include "protocol/records/ClubService.h"

namespace kivo {

namespace ClubWire = DataMainServer::ClubService;

// Short questions to the store, any of whose records may be missing.
struct OwnClub {
    static std::string Id(const ClubInfoRepresentation& store) { // empty without a club
        const auto& club = store.SelfClubInfo();
        return club && club->BasicClubInfo ? std::string(club->BasicClubInfo->Id) : std::string();
    }
    static std::string AskedClubId(const ClubInfoRepresentation& store) { // which the player has asked to join
        const auto& data = store.UserClubInvitationsData();
        return data ? std::string(data->ClubIdThatYouHaveARequestFor) : std::string();
    }
    static bool HasAsked(const ClubInfoRepresentation& store, const std::string& clubId) {
        return !clubId.empty() && AskedClubId(store) == clubId;
    }
    static int Capacity(const ClubInfoRepresentation& store) {
        return store.GeneralClubFeatureInfo() ? +store.GeneralClubFeatureInfo()->MaxClubMemberCount : 0;
    }
};

}
