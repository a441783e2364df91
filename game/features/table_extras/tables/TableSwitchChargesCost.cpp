/*
 * Works out what a table switch costs from the number of switches made in the round, and keeps a
 * text up to date with it. The counter is created on first use and dropped when a round starts, so
 * the price begins anew.
 */
#include "game/features/table_extras/tables/TableSwitchChargesCost.h"

#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/net/NetworkGameData.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/GameLaunchSettings.h"

namespace kivo {

int TableSwitchChargesCost::InitialRollCost() {
    return FirebaseRemote::Int(FirebaseRemoteKeys::TableSwitchInitialRollChargesCost, 10);
}

void TableSwitchChargesCost::Inject(Container& c) {
    scene = &c;
    c(network);
}

void TableSwitchChargesCost::Initialize() {
    // A game state present at launch supplies the round number without waiting for OnGameStarted.
    if (const auto& state = scene->Get<GameLaunchSettings>()->NetworkGameState)
        _lastUsedRoundNumber = state->RoundNumber;
    scene->Get<GameController>()->OnGameStarted.Subscribe(this, [this](int roundNumber, int, bool) {
        _lastUsedRoundNumber = roundNumber;
        // The wrapper is built with the round number, so it has to be made again for the new one.
        _switchesNumberInGame.reset();
    });
}

IGetSetWrapper<int>& TableSwitchChargesCost::Counter() {
    if (!_switchesNumberInGame)
        _switchesNumberInGame.emplace(
            TimeSpan::FromMinutes(20), "BoardSwitchChargesCostKey",
            Format("{0}_{1}", std::string(network->Data.GameJoinData()->GameId), _lastUsedRoundNumber),
            [](const int& count) { return std::to_string(count); },
            [](const std::string& text) { return std::stoi(text); });
    return *_switchesNumberInGame;
}

int TableSwitchChargesCost::Get() {
    const std::vector<int> usual{10, 20, 50};
    const std::vector<int> told = FirebaseRemote::ListInt(FirebaseRemoteKeys::TableSwitchChargesCostList, usual);
    // An empty list would leave no valid index for the clamp below, hence the fallback.
    const std::vector<int>& prices = told.empty() ? usual : told;
    // Beyond the end of the list the last price holds. With 10, 20, 50 a count of 0 gives 10, 1
    // gives 20, and 4 is clamped to index 2 and gives 50.
    return prices[std::clamp<std::ptrdiff_t>(SwitchesNumberInRound(), 0, std::ssize(prices) - 1)];
}

// Beside a text: that price.
class TableSwitchCostTextGame : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(_switchCost); }
    void OnEnable() override { Refresh(); }
    void Update() override {
        // The price is polled every 30 frames, about twice a second at 60 frames; OnEnable covers
        // the time until then.
        if (Time::Frame() % 30 == 0)
            Refresh();
    }

private:
    void Refresh() { GetComponent<Text>()->SetText(GameUtil::FormatWithCommas(_switchCost->Get())); }
    TableSwitchChargesCost* _switchCost = nullptr;
};

KIVO_COMPONENT(TableSwitchCostTextGame)

}
