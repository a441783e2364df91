/*
 * Fills the login answer with a hot board whose figures follow from the number of wins.
 */
#include "protocol/server/HotBoardService.h"

#include "devserver/Service.h"

namespace kivo::devserver {

namespace {

class HotBoard : public Service<DevServer::MainServer::HotBoardServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {

        auto& state = answer.HotBoardState.Edit();
        for (int wins = 1; wins <= 5; ++wins) {
            // Whole division gives 600, 150, 66, 37 and 24 for 1 to 5 wins, while the multiplier
            // below grows from 0.5 to 2.5.
            state.AllPlayerWinsByTopWinAmount[wins] = 600 / (wins * wins);
            state.CoinMultiplierByCurrentWinAmount[wins] = 0.5 * wins;
        }
        state.CurrentBoardEndTimeTicks = World::UtcTicks(24 * 3600);
    }
};

const MainService<HotBoard> hotBoard;

}

}
