/*
 * Decides which starter packs the player can still be offered and shows or hides their panels.
 * GetValidStarterPackLevels is the one source: promotion, paging and StarterPackPanel::ShouldShow
 * go through it, so a change to its rules reaches them together.
 */
#include "game/features/store/shop/StarterPacks.h"
#include "engine/core/Container.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/localization/Translator.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/NotificationContainer.h"

namespace kivo {

KIVO_COMPONENT(StarterPackItem)
KIVO_COMPONENT(StarterPackPanel)

void StarterPackManager::Inject(Container& c) {
    c(_userRepStorage, _iapStore);
}

// A pack is offered only below its level: at level 5 both are valid, at 12 only that for 20, at 20
// none. Without user data the list is empty, and each remote switch counts as on unless set
// otherwise.
std::vector<StarterPackManager::ItemInfo> StarterPackManager::GetValidStarterPackLevels() const {
    const std::pair<ItemInfo, std::string> packs[] = {
        {{12, "UI/SpecialOffers/Dialogs/StarterPackDialog"}, FirebaseRemoteKeys::StarterPackLevelBoostActiveLv12},
        {{20, "UI/SpecialOffers/Dialogs/BoosterPackDialog"}, FirebaseRemoteKeys::StarterPackLevelBoostActive}};
    std::vector<ItemInfo> valid;
    const auto& user = _userRepStorage->UserRepData();
    for (const auto& [pack, remoteSwitch] : packs)
        if (user && pack.Level > user->Level && FirebaseRemote::Bool(remoteSwitch, true))
            valid.push_back(pack);
    return valid;
}

// Takes the lowest pack that reaches the required level, as the list is in rising order: at user
// level 5, a requirement of 15 skips the pack for 12 and gives the one for 20.
std::optional<StarterPackManager::ItemInfo> StarterPackManager::ShouldPromoteStartedPack(int requiredLevel) const {
    for (const ItemInfo& pack : GetValidStarterPackLevels())
        if (pack.Level >= requiredLevel && _iapStore->IsSupported())
            return pack;
    return std::nullopt;
}

void StarterPackManager::OfferToUnlock(int requiredLevel, std::string_view whenItOpens, DialogManager& dialogs) const {
    const std::optional<ItemInfo> pack = ShouldPromoteStartedPack(requiredLevel);
    if (!pack)
        return;
    // The dialog of each pack needs a NotificationContainer among its children, which carries the
    // tip.
    const auto frame = dialogs.CreateDialog(pack->DialogName)->GetComponentInChildren<NotificationContainer>(true);
    frame->SetTipText(Translator::T(whenItOpens, requiredLevel));
    frame->SetTipTextEnabled(true);
}

// Goes round in a circle: with 12 and 20 valid, 12 leads to 20 and 20 back to 12. A level not in
// the list leads to the first pack; an empty list, or a sole pack that is already shown, gives
// none.
std::optional<int> StarterPackManager::TryGetNextValidStarterPackLevel(int currentLevel) const {
    const std::vector<ItemInfo> packs = GetValidStarterPackLevels();
    auto next = std::ranges::find(packs, currentLevel, &ItemInfo::Level);
    if (next == packs.end() || ++next == packs.end())
        next = packs.begin();
    return next == packs.end() || next->Level == currentLevel ? std::nullopt : std::optional(next->Level);
}

void StarterPackItem::Describe(Fields& f) {
    f("Level", Level);
}

bool StarterPackPanel::ShouldShow(Container& container, int level) {
    return std::ranges::count(container.Get<StarterPackManager>()->GetValidStarterPackLevels(), level,
                              &StarterPackManager::ItemInfo::Level) > 0;
}

void StarterPackPanel::Describe(Fields& f) {
    f("starterPackItem", starterPackItem)("level", level);
}

void StarterPackPanel::Start() {
    container->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, &StarterPackPanel::Refresh);
    Refresh();
}

// Runs at the start and again after each successful purchase, reading the user's level and the
// switches afresh. The item is optional; the panel itself is switched either way.
void StarterPackPanel::Refresh() {
    const bool show = ShouldShow(*container, level);
    SetActive(show);
    if (starterPackItem)
        starterPackItem->SetActive(show);
}

}
