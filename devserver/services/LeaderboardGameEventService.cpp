/*
 * Describes at login a leaderboard event that is already under way, with its two deadlines and the
 * coins for each rank step.
 */
#include "protocol/server/LeaderboardGameEventService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class LeaderboardEvent : public Service<DevServer::MainServer::LeaderboardGameEventServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        using namespace DataMainServer::LeaderboardEvent;
        auto& event = answer.LeaderboardEventInfoPerUser.Edit().EventInfo.Edit();
        event.EventStartTimeTicks = World::UtcTicks(-3600);
        event.QualificationEndTimeTicks = World::UtcTicks(2 * 24 * 3600);
        // Agrees with the end that the schedule in GameEventsService.cpp gives BOARD_BRAWL.
        event.EventEndTimeTicks = World::UtcTicks(3 * 24 * 3600);
        event.MaxRoomSize = 50;
        event.GameEventId = DataMainServer::GameEvents::GameEventId::BOARD_BRAWL;
        // The ranks must stay in rising order here, as nothing sorts the list afterwards. They pay
        // 50'000, 25'000, 16'666, 5'000 and 2'000 coins.
        for (const int rank : {1, 2, 3, 10, 25}) {
            RewardStep step;
            step.MinimalRequiredRank = rank;
            step.CoinsReward = 50'000 / rank;
            event.SortedRewardSteps.push_back(step);
        }
    }
};

const MainService<LeaderboardEvent> leaderboardEvent;

}

}
