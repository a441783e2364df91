#pragma once
#include "game/features/table_extras/tables/SelectableChangesLimiter.h"
#include "game/player/inventory/items/SelectableManager.h"

#include <deque>

namespace DataGameServer {
struct ActiveTableIdChangedEvt;
}

namespace kivo {

class GameController;
class GameLaunchSettings;
class GameServerConnection;
class SpeechBubble;
class TableSwitchChargesCost;

// Keeps the limiter at the number of turns that the game server says must pass before the next change.
class TableSwitchCooldown : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    int Cooldown() const { return limiter->Cooldown(); }
    Event<const DataGameServer::ActiveTableIdChangedEvt&> OnAcceptedChange; // before its cooldown counts

private:
    Ref<SelectableChangesLimiter> limiter;
    Ref<GameServerConnection> connection;
    GameLaunchSettings* settings = nullptr;
};

// Either player may change the table for both. The game server decides; what it accepted waits for a quiet moment, is
// announced in its chooser's bubble, and paid for when it is shown.
class TableSwitcher : public KivoBehaviour {
public:
    static constexpr double MINIMUM_TIME_ONE_TABLE_CAN_BE_SHOWN_SECONDS = 2.5;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

    bool IsAlreadyQueuedOrDisplayed(int tableId) const;
    Event<> OnSwitch;

private:
    struct TableSwitchData {
        int TableId;
        bool LeftToRight; // it is the opponent's
        bool isToBePaid;
    };

    void HearIntent(int seatId);
    void OnFirstRound(int startingControllerId, bool isStartTurn);
    void AskServerFor(int tableId);
    void OnActiveTableIdChanged(const DataGameServer::ActiveTableIdChangedEvt& event);
    void Schedule(const TableSwitchData& data);
    void Transition(const TableSwitchData& data);
    void Pay();

    Ref<TableSwitchCooldown> cooldown;
    Ref<SpeechBubble> localPlayerBubble, opponentBubble;

    std::deque<TableSwitchData> queue;
    int shownTableId = 0; // the room's own
    DateTime lastTransitionTime;
    bool _localPlayerIsGoingToTryToOverrideInitialTable = false, _didOpponentDeclareThatTheyWantToOverrideTable = false;
    bool _hasInitialRollDiscount = false, _switchedFromDefault = false, hasBegun = false;

    Container* container = nullptr;
    Ref<GameServerConnection> connection;
    GameController* game = nullptr;
    GameLaunchSettings* settings = nullptr;
    ISelectableManager* tables = nullptr;
    ICollectableList* tableList = nullptr;
    TableSwitchChargesCost* cost = nullptr;
};

}
