/*
 * Registers the console pages for the main menu and for a game at the table. The menu page opens
 * dialogs and tutorials, and sets the hourly bonus by asking the main server first and updating
 * the local bonus data once the request completes. The game page talks to the game server if there
 * is one and otherwise wins through the local GameController.
 */
#include "game/debug/options/Options.h"
#include "game/features/rewards/hourly_bonus/HourlyBonusClaim.h"
#include "game/menu/tutorials/MenuLessons.h"
#include "game/net/GameServerConnection.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/items/CollectableList.h"
#include "game/table/game/GameController.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/DebugService.h"
#include "protocol/clients/GameService.h"

namespace kivo {

static constexpr char noMoreAdsOffer[] = "UI/SpecialOffers/Dialogs/NoMoreAdsOfferDialog";

void DebugConsoleMainMenuOptions::List() {
    const auto open = [this](const char* dialog) {
        return [this, dialog] { Hide(), The<DialogManager>().CreateDialog(dialog); };
    };
    Category("Dialogs").Action("ShowNoMoreAdsOffer", open(noMoreAdsOffer));
    Action("ShowTableRenderSeasonPass", open("UI/SeasonPassNewTableDialog"));
    Category("CleanFriendList").Action("ShowCleanFriendList", open("UI/CleanFriendListDialog"));
    Category("HourlyBonus").Number("HourlyBonusStage", HourlyBonusStage, 0, 2);
    Action("SetHourlyBonusStage", [this] { SetHourlyBonusStage(); });
    Category("Other~Main").Action("StartMainMenuTutorial", [this] {
        Hide(), The<MenuLessons>().StartFirstMenuTutorial();
    });
    Action("StartFullTournamentTutorial", [this] { Hide(), The<MenuLessons>().TEST_StartFullTournamentTutorial(); });
}

void DebugConsoleMainMenuOptions::SetHourlyBonusStage() {
    auto& bonus = The<BonusInfoRepresentation>();
    // The final stage is taken from the present bonus data, so without that data no request is
    // sent.
    if (!bonus.HourlyBonusInfo)
        return;
    DataMainServer::DebugService::SetHourlyBonusReq request;
    request.BonusTier = HourlyBonusStage;
    // finalStage is copied when the request is sent, so the callback does not depend on
    // HourlyBonusInfo still being there when the answer arrives.
    The<MainServerConnection>().DebugService->DEBUG_SetHourlyBonus(request).SetTarget(this).OnComplete(
        [this, &bonus, finalStage = +bonus.HourlyBonusInfo->FinalStageId] {
            Hide();
            // The local record is built by hand: the rewards are 100 coins and 5 dice charges
            // whatever the stage.
            BonusInfoRepresentation::Info info;
            info.CanClaimNow = true;
            info.CurrentStage = HourlyBonusStage;
            info.ClaimRewardCoins = 100;
            info.ClaimRewardDiceCharges = 5;
            info.FinalStageId = finalStage;
            bonus.SetHourlyBonusInfo(info);
        });
}

void DebugConsoleGameOptions::List() {
    GameServerConnection* server = container->TryGet<GameServerConnection>(); // a lesson has none
    Category("Dialogs").Action("ShowNoMoreAdsOffer",
                               [this] { Hide(), The<DialogManager>().CreateDialog(noMoreAdsOffer); });
    Category("Game").Action("WinGame", [this, server] {
        Hide();
        if (server)
            server->GameService->DEBUG_WinGame(DataGameServer::DebugWinGameMsg());
        else
            The<GameController>().GetControllerByIndex(0)->TriggerWin();
    });
    // These entries exist only with a server, which is why their callbacks use the pointer without
    // a check.
    if (server) {
        Action("EndRoundInDrawAtNextTurn", [this, server] {
            Hide();
            server->GameService->DEBUG_EndRoundInDrawAtNextTurn(DataGameServer::DebugEndRoundInDrawAtNextTurnMsg());
        });
        Category("Server").Action("GameServerDisconnect", [this, server] { Hide(), server->Disconnect(); });
    }
    Category("Tables");
    // place serves as list index, label and shortcut: 1 gives "SetTable1", "T+1" and the second
    // table. The list therefore needs at least two items.
    for (const int place : {0, 1})
        Action(
            Format("SetTable{0}", place),
            [this, place] {
                const auto table =
                    ItemAs<SelectableTable>(The<ICollectableList>(CollectionIds::Tables).GetAllItems().at(place));
                The<GameController>().ChangeTable(table->LoadMaterialsSource());
            },
            Format("T+{0}", place));
}

}
