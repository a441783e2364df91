/*
 * Reacts to purchases by scene. The handlers for the menu and the table enter themselves in the
 * shared IAPSuccessHandlerGlobal when they start, and it hands them purchases: one runs the
 * presentation steps, one reloads the menu after a level boost, one leaves a finished game.
 * AllRoomsPurchaseHandler listens to the IAPStore directly instead.
 */
#include "game/features/store/celebrations/IAPSuccessHandlers.h"
#include "engine/core/Scenes.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/rooms/NewRoomsStorage.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/table/game/GameController.h"

namespace kivo {

KIVO_COMPONENT(IAPSuccessHandlerScene)
KIVO_COMPONENT(IAPSuccessHandlerMainMenu)
KIVO_COMPONENT(IAPSuccessHandlerGame)

void IAPSuccessHandlerScene::Start() {
    scene->Get<IAPSuccessHandlerGlobal>()->Register(10, this);
    // The argument is ignored, since the whole list of purchases still to show is read, so an
    // empty one will do.
    OnPurchaseSuccess({});
}

bool IAPSuccessHandlerScene::OnPurchaseSuccess(const PurchaseToShow&) {
    std::vector<PurchaseStep*> steps = scene->GetAll<PurchaseStep>();
    // Stable, so steps with equal numbers keep the order in which the container gives them.
    std::ranges::stable_sort(steps, {}, &PurchaseStep::number);
    for (const PurchaseToShow& purchase : scene->Get<IAPSuccessHandlerGlobal>()->GetPurchasesToShow())
        if (presented.insert(purchase).second) // thanks for the same coins twice would promise them twice
            for (const PurchaseStep* step : steps)
                Guard("presenting a purchase", [&] { step->queue(*scene, purchase); });
    return true;
}

void IAPSuccessHandlerMainMenu::Start() {
    scene->Get<IAPSuccessHandlerGlobal>()->Register(100, this);
    scene->Get<GiftboxManager>()->AddHandler(this, 4);
}

// A starter pack that lifts nobody, because its level was reached meanwhile, is shown like any pack of coins.
bool IAPSuccessHandlerMainMenu::OnPurchaseSuccess(const PurchaseToShow& purchase) {
    if (purchase->PurchaseRes.UserLevelBoostedTo < 1)
        return false;
    // Set before the delay, so that giftboxes and new dice arriving in that half second already
    // see that this menu is about to go. Nothing clears it, as the reload replaces the component.
    willReloadMainMenu = true;
    RunAfter(0.5f, [] { Scenes::Load("MainMenu"); });
    // The reload happens for every purchase that lifts the level, but only a starter pack is
    // reported as handled here.
    return IAPProductIdPrefixes::IsStarterPack(purchase->ProductId);
}

void IAPSuccessHandlerGame::Start() {
    scene->Get<IAPSuccessHandlerGlobal>()->Register(20, this);
}

bool IAPSuccessHandlerGame::OnPurchaseSuccess(const PurchaseToShow& purchase) {
    // While a game is still being played the purchase is declined and the player stays at the
    // table.
    if (!IAPProductIdPrefixes::IsNoMoreAds(purchase->ProductId) ||
        scene->Get<GameController>()->CurrentGameStage() != GameStage::DONE)
        return false;
    Scenes::Load("MainMenu");
    return true;
}

void AllRoomsPurchaseHandler::Initialize() {
    scene->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(
        this, [this](const std::string& productId, const ProcessPurchaseRes&) {
            if (productId == IAPProductIdList::AllRoomsUnlocked)
                MarkOpenedRooms();
        });
}

void AllRoomsPurchaseHandler::MarkOpenedRooms() {
    const auto& rooms = scene->Get<RoomInfosRepresentation>()->RoomInfos;
    // The rooms to mark are those the level alone would still lock. At level 5 a room with
    // MinLevel 5 was open already and is passed over, while one with 6 is marked.
    const int level = scene->Get<UserRepStorage>()->UserRepData()->Level;
    auto* newRooms = scene->Get<NewRoomsStorage>();
    for (const auto& room : rooms->BetRooms)
        if (room->MinLevel > level)
            newRooms->SetBetRoomAsNew(room->GroupId, room->BetId);
    for (const auto& room : rooms->ArenaRooms)
        if (room->MinLevel > level)
            newRooms->SetArenaRoomAsNew(room->GroupId);
}

}
