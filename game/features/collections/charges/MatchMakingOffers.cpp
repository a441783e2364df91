/*
 * Holds the offers about dice that can precede a match, and the cooldowns stored for them. Both
 * dialogs share a base that reports their showing, fetches the dice services and tells a rejection
 * from an acceptance by one flag. The charges dialog shows preferred dice and waits for a
 * purchase, after which it may switch to a special die. The other dialog lets the player pick one
 * of up to three owned dice while a hand points at them in turn. In both, CloseAccepted must be
 * the way out after a success.
 */
#include "game/features/collections/charges/MatchMakingOffers.h"

#include "game/features/collections/tiles/DiceImage.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(MatchMakingChargesOfferDialog)
KIVO_COMPONENT(MatchMakingSelectDiceOfferDialog)

namespace {
constexpr char OFFER_COOLDOWN_KEY[] = "Dice_OfferCooldown", BUY_OFFER_COOLDOWN_KEY[] = "Dice_BuyOfferCooldown";
}

void MatchMakingDiceOffers::Initialize() {
    // The remote value replaces the built-in 3, which serves as the fallback.
    offerCooldown = FirebaseRemote::Int(FirebaseRemoteKeys::DiceMatchMakingOfferCooldown, offerCooldown);
    // A stored count may come from a time with a longer cooldown. With a limit of 3, a stored 5 is
    // lowered to 3 and a stored 2 stays.
    if (CurrentCooldown() > offerCooldown)
        SetCurrentCooldown(offerCooldown);
}

int MatchMakingDiceOffers::CurrentCooldown() const {
    return KivoPlayerPrefs::GetInt(OFFER_COOLDOWN_KEY, offerCooldown);
}
void MatchMakingDiceOffers::SetCurrentCooldown(int games) {
    KivoPlayerPrefs::SetInt(OFFER_COOLDOWN_KEY, games);
}
int MatchMakingDiceOffers::BuyChargesCooldown() const {
    // Has its own key but falls back on the same cooldown while nothing is stored.
    return KivoPlayerPrefs::GetInt(BUY_OFFER_COOLDOWN_KEY, offerCooldown);
}
void MatchMakingDiceOffers::SetBuyChargesCooldown(int games) {
    KivoPlayerPrefs::SetInt(BUY_OFFER_COOLDOWN_KEY, games);
}

void MatchMakingOfferDialog::Inject(Container& c) {
    container = &c;
    const BindingId dice = CollectionIds::Dice;
    c(dialog).WithId(list, dice).WithId(owned, dice).WithId(active, dice).WithId(usage, dice);
}

void MatchMakingOfferDialog::Begin(const char* shownEvent) {
    Analytics::Event(shownEvent);
    // Listening to the fade catches each way of closing the dialog that raises it, without a
    // handler for each.
    dialog->OnFadingOut.Subscribe(this, [this] {
        if (!accepted)
            OnRejectOffer.Raise();
    });
}

void MatchMakingOfferDialog::CloseAccepted() {
    // Must be set before closing, because the fade-out handler reads it and would otherwise report
    // a rejection.
    accepted = true;
    dialog->CloseDialog();
}

std::vector<CollectablePtr> MatchMakingOfferDialog::SpecialDiceByPreference() const {
    std::vector<CollectablePtr> dice = list->GetAllItems();
    std::erase_if(dice, [this](const CollectablePtr& die) { return die->Id == owned->DefaultCollectableId(); });
    // The use count is negated so that a plain ascending sort puts the most used first. Dice used
    // 5, 5 and 0 times with tiers 2, 1 and 0 give (-5, 2), (-5, 1) and (0, 0), so the second die
    // leads, then the first, then the third.
    std::ranges::stable_sort(
        dice, {}, [this](const CollectablePtr& die) { return std::pair(-usage->GetUseCountFor(die->Id), die->Tier); });
    return dice;
}

// --- charges

void MatchMakingChargesOfferDialog::Describe(Fields& f) {
    f("diceImages", diceImages).Required();
}

void MatchMakingChargesOfferDialog::Start() {
    Begin("MatchMakingChargesOffer_Shown");
    std::vector<CollectablePtr> dice = SpecialDiceByPreference();
    // Moves the active die to the front and keeps the order of the others: A, B, C with C active
    // becomes C, A, B. If the default die is active nothing moves, as it isn't in the list.
    std::ranges::stable_partition(
        dice, [this](const CollectablePtr& die) { return die->Id == active->ActiveSelectableId(); });
    // Surplus dice are dropped, and surplus pictures stay as they are.
    for (std::size_t place = 0; place < std::min(dice.size(), diceImages.size()); ++place)
        diceImages[place]->Set(dice[place]->Id);
    container->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(
        this, [this](const std::string& productId, const ProcessPurchaseRes&) { Purchased(productId); });
}

void MatchMakingChargesOfferDialog::Purchased(const std::string& productId) {
    CloseAccepted();
    // Only a pack of charges bought with the default die active leads to a switch. A special die
    // that the player already uses is kept.
    if (!IAPProductIdPrefixes::IsChargesPack(productId) || !active->IsActiveSelectableDefault())
        return;
    // The list is sorted by preference, so the first unlocked die is the favourite. If none is
    // unlocked, the default die stays active.
    for (const CollectablePtr& die : SpecialDiceByPreference())
        if (owned->IsUnlocked(die->Id))
            return active->ChangeActiveSelectable(die->Id);
}

// --- dice

void MatchMakingSelectDiceOfferDialog::Describe(Fields& f) {
    f("diceItemTemplate", diceItemTemplate).Required()("horizontalLayoutGroup", horizontalLayoutGroup).Required();
    f("handInitialDelay", handInitialDelay)("handShowTime", handShowTime)("handDelay", handDelay);
}

// The favourite, the rarest, and a new one.
std::vector<CollectablePtr> MatchMakingSelectDiceOfferDialog::GetCandidatesList() const {
    std::vector<CollectablePtr> pool = list->GetAllItems(), candidates;
    // Only unlocked dice that would be a real change remain, so neither the default nor the active
    // one.
    std::erase_if(pool, [this](const CollectablePtr& die) {
        return die->Id == owned->DefaultCollectableId() || !owned->IsUnlocked(die->Id) ||
            die->Id == active->ActiveSelectableId();
    });
    // Moves the best die of the pool to the candidates, so that none is picked twice. An empty
    // pool adds nothing. The die is copied before the erase, which invalidates the iterator.
    const auto takeBest = [&](auto worth) {
        if (const auto best = std::ranges::max_element(pool, {}, worth); best != pool.end()) {
            candidates.push_back(*best);
            pool.erase(best);
        }
    };
    takeBest([this](const CollectablePtr& die) {
        // Among equally used dice the lower tier wins, because the tier is negated.
        return std::pair(usage->GetUseCountFor(die->Id), -static_cast<int>(die->Tier));
    });
    takeBest([](const CollectablePtr& die) { return die->Tier; });
    // The worth is only true or false here, and max_element returns the first of equals. If no die
    // is new, the first one left in the pool is taken.
    takeBest([this](const CollectablePtr& die) { return usage->IsNew(die->Id); });
    return candidates;
}

void MatchMakingSelectDiceOfferDialog::Start() {
    Begin("MatchMakingSelectDiceOffer_Shown");
    diceItemTemplate->SetActive(false);
    for (const CollectablePtr& die : GetCandidatesList()) {
        const auto tile = CreateTile(*container, {}, diceItemTemplate, horizontalLayoutGroup->GetTransform())
                              ->GetComponent<DiceMenuItem>();
        tile->SetDice(die, owned->GetCardsToUnlock(die->Id), "MatchMakingSelectDiceOfferDialog");
        if (usage->IsNew(die->Id))
            tile->ShowNewEffect();
        tile->Clicked.Subscribe(this, &MatchMakingSelectDiceOfferDialog::Choose);
        offerDiceItemsList.push_back(tile);
    }
    if (offerDiceItemsList.size() == 2)
        horizontalLayoutGroup->SetSpacing(150);
    (*container)(hand); // which is made when it is first needed
    // HandRoutine divides by the number of tiles, so it must not start with an empty list.
    if (!offerDiceItemsList.empty())
        StartRoutine(HandRoutine());
}

void MatchMakingSelectDiceOfferDialog::Choose(const Ref<CollectableMenuItem>& tile) {
    const int diceId = tile->CurrentId();
    Analytics::Event("MatchMakingSelectDiceOfferDialog_OnOfferClicked", {{"DiceId", diceId}});
    // Runs for success and failure alike: a failed change shows an error banner, but the dialog
    // still closes as accepted and the way into the match goes on.
    const auto goOn = [this, diceId](bool changed) {
        if (changed)
            Analytics::Event("DiceMainMenuDialog_ChangedActiveDice", {{"DiceId", diceId}});
        else
            Banners::DisplayNotification(Translator::T("NOTIFICATION_ERROR_COMMON"));
        CloseAccepted();
        OnAcceptOffer.Raise();
    };
    active->ChangeActiveSelectable(diceId, {this, [goOn] { goOn(true); }}, {this, [goOn] { goOn(false); }});
}

Routine MatchMakingSelectDiceOfferDialog::HandRoutine() {
    co_await Seconds(handInitialDelay);
    // Visits the tiles in a circle. With the default times the hand first appears after 1 second
    // and then needs 1 + 4 seconds per tile, so three tiles take 15 seconds a round.
    for (std::size_t place = 0;; place = (place + 1) % offerDiceItemsList.size()) {
        hand->PlayClick(RectTransformUtils::GetRectCenterScreenPosition(offerDiceItemsList[place]->GetRect()), 0,
                        nullptr);
        co_await Seconds(handShowTime);
        hand->Stop();
        co_await Seconds(handDelay);
    }
}

void MatchMakingSelectDiceOfferDialog::OnDestroy() {
    // The dialog can close while the hand is on show. It is unset if Start never fetched it.
    if (hand)
        hand->Stop();
}

}
