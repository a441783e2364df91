/*
 * Gives the game at login the general club settings and the state of a player who has never been
 * in a club.
 */
#include "protocol/server/ClubService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class Clubs : public Service<DevServer::MainServer::ClubServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        // Leaves an empty list of invitations in the answer rather than none.
        answer.UserClubInvitationsData.Edit().ClubInvitationsForUser.Edit();
        auto& general = answer.GeneralClubFeatureInfo.Edit();
        general.MaxClubMemberCount = 50;
        general.CoinsForFirstJoin = 2'000;
        answer.DidEverBelongToClub = false;
    }
};

const MainService<Clubs> clubs;

}

}
