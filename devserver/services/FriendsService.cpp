/*
 * Gives each player a list of friends with nobody in it at login.
 */
#include "protocol/server/FriendsService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class Friends : public Service<DevServer::MainServer::FriendsServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        auto& info = answer.FriendsInfo.Edit();
        // All three lists are put in empty, so the answer holds them instead of leaving them out.
        info.Friends.Edit();
        info.FriendRequests.Edit();
        info.SentFriendRequests.Edit();
    }
};

const MainService<Friends> friends;

}

}
