#pragma once
#include "game/features/battle_pass/PassMemory.h"
#include "game/player/inventory/items/Collectable.h"

namespace kivo {

struct SeasonPassPurchaseDialogName {
    static constexpr char MidSeason[] = "UI/SeasonPassPurchaseMidSeasonDialog",
                          Boost[] = "UI/SeasonPassPurchaseBoostDialog";
    static std::string Get();
    static std::string GetMidSeason();
};

// When the menu introduces a season or offers its ticket. Each prompt comes once a season.
class PassPrompts {
public:
    static constexpr char InfoKey[] = "PREFS_KEY_LAST_KNOWN_BP_ID_INFO",
                          PurchaseKey[] = "PREFS_KEY_LAST_KNOWN_BP_ID_PURCHASE",
                          MidSeasonKey[] = "PREFS_KEY_LAST_KNOWN_BP_ID_PURCHASE_MID_SES",
                          SeasonEndKey[] = "PREFS_KEY_LAST_KNOWN_BP_ID_PURCHASE_END_SES",
                          BoostKey[] = "PREFS_KEY_LAST_KNOWN_BP_BOOST_ID_PURCHASE";

    void Inject(Container& c);

    bool ShouldShowInfo() const;
    bool ShouldShowDialogOnStart() const { return MayOfferTicket(PurchaseKey); }
    bool ShouldShowDialogOnStartMidSeason() const;
    bool ShouldShowDialogOnStartBeforeSeasonEnd() const;
    bool ShouldShowBoost() const;
    bool CanBuyBoost() const;
    void MarkShown(const char* key) const;

    CollectablePtr FirstPaidItemOf(const std::string& collectionId) const; // none if the pass has none
    std::shared_ptr<const SelectableTable> GetCurrentPassTable() const;

    bool wasOfferedOnClosing = false; // in this run, by closing the pass's dialog

private:
    bool WasShown(const char* key) const;
    bool MayOfferTicket(const char* key) const;
    TimeSpan TimeLeft() const;

    Container* container = nullptr;
    BattlePassHelper* pass = nullptr;
    BattlePassPurchaseTimeTracker* purchase = nullptr;
};

// Whether the season has a page among the menu's adverts, and what that says.
class BattlePassAdvertPageLogic {
public:
    enum class State { AdvertFirstWeekNormalTicket, AdvertLastTwoWeeksNormalTicket, AdvertBoostAnytime, ShouldntShow };
    void Inject(Container& c) { c(pass); }
    State GetState() const;

private:
    BattlePassHelper* pass = nullptr;
};

}
