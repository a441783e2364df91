/*
 * Lets either player change the table during a match and keeps the display in step with the
 * server. A local choice is only a request: the accepted change comes back through
 * TableSwitchCooldown, enters a queue, and is shown by Update once no animation plays and the
 * current table has been up long enough. Payment belongs to that showing, not to the request.
 * Before the first round both sides may declare that they want their own table, and OnFirstRound
 * turns this into at most one request from this client.
 */
#include "game/features/table_extras/tables/TableSwitcher.h"

#include "game/features/table_extras/chat/SpeechBubble.h"
#include "game/features/table_extras/tables/BoardAutoUseToggle.h"
#include "game/features/table_extras/tables/TableSwitchChargesCost.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/net/GameServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/analytics/Analytics.h"
#include "game/table/board/GameSceneSetup.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/rounds/TableAnimationsController.h"
#include "protocol/clients/GameService.h"

namespace kivo {

KIVO_COMPONENT(TableSwitchCooldown)
KIVO_COMPONENT(TableSwitcher)

void TableSwitchCooldown::Describe(Fields& f) {
    f("limiter", limiter).Required();
}

void TableSwitchCooldown::Inject(Container& c) {
    c(connection, settings);
}

void TableSwitchCooldown::Start() {
    limiter->SetCooldown(settings->NetworkGameState ? +settings->NetworkGameState->CooldownTableSwitchTurns : 0);
    connection->GameService->OnActiveTableIdChanged.Subscribe(this,
                                                              [this](const DataGameServer::ActiveTableIdChangedEvt& e) {
                                                                  // Raised before the limiter is set, because
                                                                  // TableSwitcher reads Cooldown() in its handler.
                                                                  // With 0 turns left and an event that brings 2, the
                                                                  // handler still sees 0 and schedules the opponent's
                                                                  // table; in the other order it would see 2 and leave
                                                                  // it out.
                                                                  OnAcceptedChange.RaiseGuarded("changed table", e);
                                                                  limiter->SetCooldown(e.NextTableSwitchCooldown);
                                                              });
    connection->GameService->OnTableSwitchCooldownChanged.Subscribe(
        this,
        [this](const DataGameServer::TableSwitchCooldownChangedEvt& e) { limiter->SetCooldown(e.CooldownRemaining); });
}

// --- wishes

void TableSwitcher::Describe(Fields& f) {
    f("cooldown", cooldown).Required()("localPlayerBubble", localPlayerBubble);
    f("opponentBubble", opponentBubble);
}

void TableSwitcher::Inject(Container& c) {
    container = &c;
    c(connection, game, settings, cost).WithId(tables, CollectionIds::Tables).WithId(tableList, CollectionIds::Tables);
}

void TableSwitcher::Start() {
    using Reason = ISelectableManager::ChangeReason;
    tables->OnActiveSelectableChange.Subscribe(this, [this](int tableId, Reason reason) {
        const bool isChosen = reason == Reason::ClientRequestedChangeToSameItemHeHadBefore ||
            reason == Reason::ClientRequestedChangeToDifferentItemThanWhatHeHasBefore;
        if (isChosen && game->GameStage != GameStage::DONE) // after the end, a table is chosen for the next game
            AskServerFor(tableId);
    });
    // Taken from the cooldown rather than straight from the connection, which fixes the order:
    // this handler first, the limiter's new value second.
    cooldown->OnAcceptedChange.Subscribe(this, &TableSwitcher::OnActiveTableIdChanged);
    game->OnGameStarted.Subscribe(this, [this](int, int startingControllerId, bool isStartTurn) {
        if (!std::exchange(hasBegun, true))
            OnFirstRound(startingControllerId, isStartTurn);
    });
    connection->GameService->OnDeclaredIntentToUseInitialTable.Subscribe(
        this, [this](const DataGameServer::DeclaredIntentToUseInitialTableEvt& event) { HearIntent(event.SeatId); });

    // Nothing is charged here: the balance is only compared with the initial price, and Pay takes
    // the charges once the table is shown. The answer is kept for OnFirstRound and isn't worked
    // out again if the balance changes.
    _localPlayerIsGoingToTryToOverrideInitialTable = !tables->IsActiveSelectableDefault() &&
        container->Get<InitialTableSwitcher_EnablerSetting>()->EnableInitalTableSwitch() &&
        container->Get<ChargesManager>()->TotalCharges() >= TableSwitchChargesCost::InitialRollCost();
    if (_localPlayerIsGoingToTryToOverrideInitialTable) {
        Analytics::Event("MatchStarted_TableSwitchSelfIntent");
        connection->GameService->DeclareIntentToUseInitialTable(DataGameServer::DeclareIntentToUseInitialTableMsg());
    }
}

void TableSwitcher::HearIntent(int seatId) {
    const bool didSelfIntend = seatId == settings->Player1.SeatId;
    LogUtil::Log("didSelfIntend {0}", didSelfIntend);
    if (didSelfIntend)
        return;
    Analytics::Event(_localPlayerIsGoingToTryToOverrideInitialTable ? "MatchStarted_TableSwitchBothIntent"
                                                                    : "MatchStarted_TableSwitchOpponentIntent");
    _didOpponentDeclareThatTheyWantToOverrideTable = true;
}

// Where both want their own table, it is that of whoever begins.
void TableSwitcher::OnFirstRound(int startingControllerId, bool isStartTurn) {
    const auto& state = settings->NetworkGameState;
    const int current = state ? +state->CurrentTableId : 0;
    if (!isStartTurn) {
        if (_localPlayerIsGoingToTryToOverrideInitialTable)
            LogUtil::Log("Not start turn. Wont set self table");
        LogUtil::Log("Rejoined an ongoing game. CurrentTableId = {0}", current);
    }
    // A table already set on the server is queued without payment. The state can't be null here,
    // since current is 0 without it.
    if (current > 0)
        return Schedule({current, state->LastTableSwitcherSeatId != settings->Player1.SeatId, false});
    const bool begins = startingControllerId == settings->Player1.ControllerId;
    // If both want their table, only the client whose player begins goes on. If the opponent has
    // declared nothing, the local player may ask without beginning, so a declaration must arrive
    // before the first round to count.
    if (!isStartTurn || !_localPlayerIsGoingToTryToOverrideInitialTable ||
        (!begins && _didOpponentDeclareThatTheyWantToOverrideTable))
        return;
    LogUtil::Log("Changing table on server to = {0}", tables->ActiveSelectableId());
    _hasInitialRollDiscount = true;
    AskServerFor(tables->ActiveSelectableId());
}

void TableSwitcher::AskServerFor(int tableId) {
    DataGameServer::ChangeActiveTableIdMsg message;
    message.ActiveTableId = tableId;
    connection->GameService->ChangeActiveTableId(message);
}

// --- what the server accepted

void TableSwitcher::OnActiveTableIdChanged(const DataGameServer::ActiveTableIdChangedEvt& event) {
    if (event.SeatId == settings->Player1.SeatId)
        return Schedule({event.ActiveTableId, false, true});
    // An own change still waiting in the queue keeps its discount, because Pay hasn't used it yet.
    if (std::ranges::none_of(queue, &TableSwitchData::isToBePaid))
        _hasInitialRollDiscount = false; // the opponent was quicker
    if (cooldown->Cooldown() < 1)
        Schedule({event.ActiveTableId, true, false});
}

// Only the last waiting table is compared, not each one. With table 0 shown and 5 waiting, a new 0
// is queued behind the 5; compared with the shown table it would be dropped, and the room would
// end on 5.
void TableSwitcher::Schedule(const TableSwitchData& data) {
    LogUtil::Log("Scheduled table {0} {1}", data.TableId, data.LeftToRight ? "from left" : "from right");
    if (!container->Get<SettingsService>()->AllowSwitchingTables())
        return;
    if (!tableList->ContainsItem(data.TableId))
        return LogUtil::LogError("Cant display table with id {0}. Unknown to client.", data.TableId);
    // Compared with the table that will stand in the end: there and back again must end where the server is.
    if (data.TableId != (queue.empty() ? shownTableId : queue.back().TableId))
        queue.push_back(data);
}

bool TableSwitcher::IsAlreadyQueuedOrDisplayed(int tableId) const {
    return tableId == shownTableId || std::ranges::count(queue, tableId, &TableSwitchData::TableId) > 0;
}

void TableSwitcher::Update() {
    if (queue.empty() || container->Get<TableAnimationsController>()->IsPlayingAnimation() ||
        TimeGetter::UtcNow() <= lastTransitionTime.AddSeconds(MINIMUM_TIME_ONE_TABLE_CAN_BE_SHOWN_SECONDS))
        return;
    // Copied, because pop_front destroys the entry that a reference would point to.
    const TableSwitchData next = queue.front();
    queue.pop_front();
    Transition(next);
}

void TableSwitcher::Transition(const TableSwitchData& data) {
    const auto table = ItemAs<SelectableTable>(tableList->GetItemById(data.TableId));
    const std::string roomsOwn = container->Get<GameSceneSetup>()->OriginalTableResourcePath.value_or("");
    const auto preset = data.TableId == 0 ? RoomViewPreset::Load(roomsOwn)
        : table                           ? table->LoadMaterialsSource()
                                          : nullptr;
    // The entry has already left the queue, so a table that fails to load isn't tried again.
    // Returning here leaves shownTableId and the transition time untouched and costs nothing.
    if (!preset)
        return data.TableId == 0 ? LogUtil::LogError("wont switch. tableprefab null for {0}", roomsOwn)
                                 : LogUtil::LogError("null for {0}", data.TableId);

    // Set before OnSwitch is raised, so that a listener asking IsAlreadyQueuedOrDisplayed finds
    // the new table.
    shownTableId = data.TableId;
    lastTransitionTime = TimeGetter::UtcNow();
    OnSwitch.RaiseGuarded("changed table");
    if (data.isToBePaid)
        Pay();
    (data.LeftToRight ? opponentBubble : localPlayerBubble)->ShowTable(table);
    // The bubble comes a second ahead of the table. This delay has to stay below the minimum
    // showing time, or the next change could be announced before this one is in place.
    RunAfter(1, [this, preset] {
        if (const auto sound = tables->SelectableConfig()->Sound1())
            SoundManager2D::playOneShotSound(sound);
        game->ChangeTable(preset);
    });
}

void TableSwitcher::Pay() {
    static constexpr const char* laterSwitches[] = {"ChangeTableFromPremium_PostInitialRoll1",
                                                    "ChangeTableFromPremium_PostInitialRoll2",
                                                    "ChangeTableFromPremium_PostInitialRoll3orMore"};
    // Reading the flag also clears it, so the discount covers a single paid change.
    const bool isInitial = std::exchange(_hasInitialRollDiscount, false);
    const bool wasAtDefault = !std::exchange(_switchedFromDefault, true);
    // The count is read before MarkSwitch raises it: 1 earlier switch picks the second name, and 5
    // are clamped to index 2, the third name.
    Analytics::Event(isInitial          ? "ChangeTableFromDefault_InitialRoll"
                         : wasAtDefault ? "ChangeTableFromDefault_PostInitialRoll"
                                        : laterSwitches[std::clamp(cost->SwitchesNumberInRound(), 0, 2)]);
    // The price has to be read before MarkSwitch, as it grows with the number of switches.
    const int price = isInitial ? TableSwitchChargesCost::InitialRollCost() : cost->Get();
    // With the remote flag off, a discounted change isn't counted, and the next one is priced as
    // if it hadn't happened.
    if (!isInitial || FirebaseRemote::Bool(FirebaseRemoteKeys::TableSwitchMarkInitialAsFirstSwitch, true))
        cost->MarkSwitch();

    ChargesManager& charges = *container->Get<ChargesManager>();
    // The table is already announced by now, so a shortfall is only logged and the full price is
    // still passed on.
    if (charges.TotalCharges() < price)
        LogUtil::LogError("Required {0}, got {1}", price, charges.TotalCharges());
    charges.ConsumeCharges(price);
}

}
