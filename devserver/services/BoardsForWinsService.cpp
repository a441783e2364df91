/*
 * Puts progress for each bet room into the login answer, filed by group and then by bet.
 */
#include "protocol/server/BoardsForWinsService.h"

#include "devserver/Service.h"
#include "devserver/services/Rooms.h"

namespace kivo::devserver {

namespace {

class BoardsForWins : public Service<DevServer::MainServer::BoardsForWinsServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::BoardsForWins;
        auto& groups = answer.BoardsForWinsProgress.Edit().ProgressInGroupByGroupId;
        // Makes the map present even when there are no bet rooms.
        groups.Edit();
        for (const auto& room : Rooms().BetRooms) {
            auto& group = groups[room->GroupId];
            // Rooms can share a group, so its record is created only once; a new one each time
            // would lose the bets already entered.
            if (!group)
                group = Shared<ProgressInGroup>::New();
            ProgressInRoom progress;
            progress.RequiredWins = 3;
            group->ProgressInRoomByBetId[room->BetId] = progress;
            group->ProgressInArena = progress;
        }
    }
};

const MainService<BoardsForWins> boardsForWins;

}

}
