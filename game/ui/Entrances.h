#pragma once
#include "engine/core/Scenes.h"
#include "protocol/records/shared/RoomInfos.h"
#include "protocol/records/shared/User.h"

namespace kivo {

// The way to a screen of a feature that stands higher in the house. Its owner says where it leads; the screen opens in
// the current scene.
template <class... Args> class Entrance {
public:
    explicit Entrance(const char* name)
        : name(name) {}

    void LeadsTo(std::function<void(Container& scene, Args...)> newOpen) { open = std::move(newOpen); }
    void operator()(Args... args) const {
        if (!open || !Scenes::Current())
            throw MissingBinding(std::string("the entrance ") + name + " leads nowhere");
        open(*Scenes::Current(), args...);
    }

private:
    const char* name;
    std::function<void(Container&, Args...)> open;
};

struct ProfileOptions {
    bool canReport = true, canAdd = true, canBlock = true, canEditSelfProfile = true, canOpenClubDialog = true;
};

struct Entrances {
    Entrance<const std::string& /* text */> Banner{"Banner"};

    Entrance<const std::string& /* user id */, ProfileOptions> Profile{"Profile"};
    Entrance<const Shared<DataMainServer::UserRep>&, ProfileOptions> ProfileOf{"ProfileOf"}; // also of a made-up player

    Entrance<const std::string& /* origin */> CoinStore{"CoinStore"};

    Entrance<const std::string& /* club id */> Club{"Club"};
    Entrance<const std::string& /* club id; empty for the own */> ClubLeaderboards{"ClubLeaderboards"};

    Entrance<const Shared<DataMainServer::UserRep>&> PrivateChat{"PrivateChat"};
    Entrance<> ClubChat{"ClubChat"};
    Entrance<> FriendsPanel{"FriendsPanel"};

    Entrance<int> RoomGroup{"RoomGroup"};

    // The menu's own screens and lessons.
    Entrance<bool /* find the closest bet */> BetRooms{"BetRooms"};
    Entrance<> Tournaments{"Tournaments"};
    Entrance<const Shared<DataMainServer::RoomInfosNS::RoomInfoArena>&> Arena{"Arena"};
    Entrance<int /* group */> ArenaButton{"ArenaButton"}; // as if the player pressed it
    Entrance<> TournamentTutorial{"TournamentTutorial"}, ArenaTutorial{"ArenaTutorial"};
    Entrance<> ResumeTutorial{"ResumeTutorial"};
};

}
