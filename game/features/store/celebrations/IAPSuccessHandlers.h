#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/services/purchases/IAPSuccessHandlerGlobal.h"

namespace kivo {

// In the menu and at the table: has every purchase that wasn't shown yet presented once, also those of earlier scenes.
class IAPSuccessHandlerScene : public KivoBehaviour, public IPurchaseHandler {
public:
    void Inject(Container& c) override { scene = &c; }
    void Start() override;
    bool OnPurchaseSuccess(const PurchaseToShow& purchase) override;

private:
    Container* scene = nullptr;
    std::set<PurchaseToShow> presented;
};

// A purchase that lifts the level builds the menu anew. Until then the purchase and giftboxes are held back.
class IAPSuccessHandlerMainMenu : public KivoBehaviour, public IPurchaseHandler, public IGiftboxTicketHandler {
public:
    void Inject(Container& c) override { scene = &c; }
    void Start() override;
    bool OnPurchaseSuccess(const PurchaseToShow& purchase) override;
    bool OnTicketReceived() override { return IsAboutToRestartMainMenuSoon(); }
    bool IsAboutToRestartMainMenuSoon() const { return willReloadMainMenu; }

private:
    Container* scene = nullptr;
    bool willReloadMainMenu = false;
};

// Who has paid to be rid of adverts after a game goes to the menu.
class IAPSuccessHandlerGame : public KivoBehaviour, public IPurchaseHandler {
public:
    void Inject(Container& c) override { scene = &c; }
    void Start() override;
    bool OnPurchaseSuccess(const PurchaseToShow& purchase) override;

private:
    Container* scene = nullptr;
};

// Marks the rooms that the purchase of all rooms has opened as new.
class AllRoomsPurchaseHandler : public Initializable, public Mortal {
public:
    void Inject(Container& c) { scene = &c; }
    void Initialize() override;

private:
    void MarkOpenedRooms();
    Container* scene = nullptr;
};

}
