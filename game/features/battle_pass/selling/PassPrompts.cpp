/*
 * Decides when a season's introduction, its ticket and its boost are put before the player.
 * MayOfferTicket is the common gate of the ticket prompts, and each caller adds its own time limit
 * or none. What was shown is kept as the season's GameEventId under a key of its own per prompt,
 * so a season with a new id makes them due again without a reset. Asking marks nothing; that takes
 * a separate call of MarkShown. The advert page looks at the pass alone, not at these marks.
 */
#include "game/features/battle_pass/selling/PassPrompts.h"

#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/player/inventory/items/CollectableList.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

static std::string WithBoostOrNot(const char* withBoost) {
    const bool offersBoost = FirebaseRemote::Int(FirebaseRemoteKeys::SeasonPassPurchaseDialogVariant, 1) == 1;
    return offersBoost ? withBoost : "UI/SeasonPassPurchaseNoBoostDialog";
}

std::string SeasonPassPurchaseDialogName::Get() {
    return WithBoostOrNot("UI/SeasonPassPurchaseDialog");
}

std::string SeasonPassPurchaseDialogName::GetMidSeason() {
    return WithBoostOrNot(MidSeason);
}

void PassPrompts::Inject(Container& c) {
    container = &c;
    c(pass, purchase);
}

// Reads the current pass, so callers test CanDisplayEvent first.
bool PassPrompts::WasShown(const char* key) const {
    return KivoPlayerPrefs::TryGetString(key) == std::string(pass->Pass().GameEventId);
}

void PassPrompts::MarkShown(const char* key) const {
    if (pass->HasPass())
        KivoPlayerPrefs::SetString(key, pass->Pass().GameEventId);
}

TimeSpan PassPrompts::TimeLeft() const {
    return pass->GetEventEndTime() - TimeGetter::UtcNow();
}

bool PassPrompts::ShouldShowInfo() const {
    return pass->CanDisplayEvent() && !WasShown(InfoKey);
}

// The introduction goes first: as long as it is due, no ticket is offered.
bool PassPrompts::MayOfferTicket(const char* key) const {
    return pass->CanDisplayEvent() && !ShouldShowInfo() && !pass->DidBuyPass() && !WasShown(key);
}

bool PassPrompts::ShouldShowDialogOnStartMidSeason() const {
    // True once less time is left than has gone by. In a season of 60 days, day 31 has 29 left and
    // passes, while day 30 is a tie and does not.
    return MayOfferTicket(MidSeasonKey) &&
        TimeLeft() < TimeGetter::UtcNow() - UtcMoment(pass->Season()->StartTimestampUTC);
}

bool PassPrompts::ShouldShowDialogOnStartBeforeSeasonEnd() const {
    return MayOfferTicket(SeasonEndKey) && TimeLeft() < TimeSpan::FromDays(2);
}

bool PassPrompts::CanBuyBoost() const {
    // With 50 levels, current level 30 leaves 20 and still passes, 31 does not. PurchaseTracked
    // stands before the purchase time is read.
    return pass->CanDisplayEvent() && pass->DidBuyPass() && !pass->DidPurchaseBoost() &&
        pass->LevelCount() - pass->GetCurrentLevel() >= 20 && purchase->PurchaseTracked() &&
        TimeGetter::UtcNow() - purchase->PurchaseTimeUtc() >= TimeSpan::FromDays(3);
}

bool PassPrompts::ShouldShowBoost() const {
    return CanBuyBoost() && TimeLeft() <= TimeSpan::FromDays(10) && !WasShown(BoostKey);
}

CollectablePtr PassPrompts::FirstPaidItemOf(const std::string& collectionId) const {
    for (const PassReward& reward : pass->PaidRewards())
        if (reward->CollectableReward && reward->CollectableReward->CollectionId == collectionId)
            return container->Get<CollectableProvider>()->Get(reward->CollectableReward->ItemIdToGive, collectionId);
    return nullptr;
}

std::shared_ptr<const SelectableTable> PassPrompts::GetCurrentPassTable() const {
    return ItemAs<SelectableTable>(FirstPaidItemOf(CollectionIds::Tables));
}

BattlePassAdvertPageLogic::State BattlePassAdvertPageLogic::GetState() const {
    if (!pass->CanDisplayEvent() || pass->DidPurchaseBoost())
        return State::ShouldntShow;
    if (pass->DidBuyPass())
        return State::AdvertBoostAnytime;
    // Between the first week and the last two there is no page for a player without the ticket.
    if (pass->IsFirstWeek())
        return State::AdvertFirstWeekNormalTicket;
    return pass->WillEndWithinNext2Weeks() ? State::AdvertLastTwoWeeksNormalTicket : State::ShouldntShow;
}

}
