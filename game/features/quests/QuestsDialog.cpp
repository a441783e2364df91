/*
 * Shows the quest slots of a dialog and carries out what the player does with them. A press on a
 * slot goes to the quest manager or to the bonus dialog, and the answer comes back through a
 * callback that turns the card over to what the slot holds by then. The dialog itself only wires
 * the quest manager's events to its slots. Charges are checked before a swap or refill is
 * requested, and the coin counter is paused during a claim. Because answers can arrive after a
 * slot is gone, the callbacks that must still run hold on to the managers instead of the slot.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/features/collections/charges/ChargesOffer.h"
#include "game/features/quests/QuestBonusDialog.h"
#include "game/features/quests/QuestRefillCost.h"
#include "game/features/quests/QuestSlotView.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/invitations/SharingInviteDialog.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/earning/EarningAnimatorManager.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

// A slot of the dialog, with all that can be done to it: claim, swap, refill.
class QuestSlotItem : public QuestSlotView {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    void SetQuest(const Shared<Quest>& quest) override;
    void Flip(); // to what the slot holds now
    void SetRenewPrice(int price);

private:
    void ShowRefillCost();
    bool CanPay(int price);
    void RenewClick();
    void RefillClick();
    void OnRenewed(RenewSlotResult result);
    void ClaimClick();
    void OnClaimed(std::int64_t coins);

    Ref<Text> rewardText, renewPriceText, refillCostText, passPointsText;
    Ref<Button> claimButton, renewButton, refillButton, inviteFriendButton;
    Ref<SceneObject> renewPriceGroup, passGroup;

    Container* container = nullptr;
    Ref<DialogManager> dialogManager;
    ChargesManager* charges = nullptr;
    QuestRefillCost* refillCost = nullptr;
    EarningAnimatorManager* earnings = nullptr;
    EarningKinds* kinds = nullptr;
};
KIVO_COMPONENT(QuestSlotItem)

void QuestSlotItem::Describe(Fields& f) {
    QuestSlotView::Describe(f);
    f("rewardText", rewardText)("claimButton", claimButton)("inviteFriendButton", inviteFriendButton);
    f("renewButton", renewButton)("renewPriceGroup", renewPriceGroup)("renewPriceText", renewPriceText);
    f("refillButton", refillButton)("refillCostText", refillCostText);
    f("passGroup", passGroup)("passPointsText", passPointsText);
}

void QuestSlotItem::Inject(Container& c) {
    QuestSlotView::Inject(c);
    container = &c;
    c(dialogManager, charges, refillCost, earnings, kinds);
}

void QuestSlotItem::Awake() {
    claimButton->OnClick(this, &QuestSlotItem::ClaimClick);
    renewButton->OnClick(this, &QuestSlotItem::RenewClick);
    refillButton->OnClick(this, &QuestSlotItem::RefillClick);
    inviteFriendButton->OnClick(this,
                                [this] { dialogManager->CreateDialog<SharingInviteDialog>()->ShowTextFromQuest(); });
    refillCost->OnCostChanged.Subscribe(this, &QuestSlotItem::ShowRefillCost);

    // A slot without pass points hides the whole group; the 0 written as its text is then not
    // seen.
    const std::optional<int> passPoints = container->Get<IQuestPassPoints>()->PassPointsOfSlot(SlotNo());
    passGroup->SetActive(passPoints.has_value());
    passPointsText->SetText(GameUtil::FormatChips(passPoints.value_or(0)));
}

void QuestSlotItem::SetQuest(const Shared<Quest>& quest) {
    QuestSlotView::SetQuest(quest);
    // Comes before the test for a quest because an empty slot is the one that can be refilled, so
    // its price has to be current too.
    ShowRefillCost();
    if (!quest)
        return;
    // A finished quest offers the claim and an unfinished one the swap, never both. The presses
    // are made possible again here because ClaimClick and RenewClick switch their buttons off
    // while they wait.
    const bool complete = QuestExtensions::IsComplete(*quest);
    rewardText->SetText(CoinFormats::Short(quest->RewardCoins));
    inviteFriendButton->SetActive(!complete && quest->QuestType == QuestType::INVITE_FRIEND_TO_INSTALL);
    claimButton->SetActive(complete);
    renewButton->SetActive(!complete);
    claimButton->SetInteractable(true);
    renewButton->SetInteractable(true);
    SetRenewPrice(questManager->QuestRenewChargesPrice());
}

// "Claim", "Swap" and "Refill" share one place: a press that was meant for the one before pays for nothing.
void QuestSlotItem::Flip() {
    // Seconds for which the card ignores presses after it has finished turning.
    constexpr float pressUnderWay = 0.5f;
    Transform* card = &GetTransform();
    CanvasGroup* presses = GetComponent<CanvasGroup>().Get();
    presses->blocksRaycasts = false;
    // The contents change at 0.2 seconds, when the card stands edge-on and the switch can't be
    // seen. It faces the player again at 0.4 seconds and takes presses at 0.9.
    Tween::Sequence()
        .Append(Tween::LocalRotate(card, Vec3(0, 90, 0), 0.2f).Ease(Ease::InSine))
        .Call(this, [this] { ShowCurrent(); })
        .Append(Tween::LocalRotate(card, Vec3(0), 0.2f).Ease(Ease::OutSine))
        .Interval(pressUnderWay)
        .Call(this, [presses] { presses->blocksRaycasts = true; })
        .LinkTo(this);
}

void QuestSlotItem::SetRenewPrice(int price) {
    renewPriceText->SetText(std::to_string(price));
    renewPriceGroup->SetActive(price > 0);
}

void QuestSlotItem::ShowRefillCost() {
    refillCostText->SetText(GameUtil::FormatChips(refillCost->GetCostForUsageNow()));
}

// Checks without taking anything. When the charges fall short it also tells the player and opens
// the charges offer, so call it only in answer to a press.
bool QuestSlotItem::CanPay(int price) {
    if (charges->TotalCharges() >= price)
        return true;
    Banners::DisplayNotification(LocText::DICE_GAME_PANEL_NOT_ENOUGH_CHARGES_TEXT());
    container->Get<ChargesOfferShower>()->Show();
    return false;
}

void QuestSlotItem::RenewClick() {
    // In a debug build, a click with left control held advances the slot's quest by one event of
    // its own type instead of swapping it.
    if (Device::Current().isDebugBuild && Input::IsKeyDown(Key::LeftControl))
        return questManager->HandleQuestEvent(questManager->GetQuest(SlotNo())->QuestType);
    if (!CanPay(questManager->QuestRenewChargesPrice()))
        return;
    // Keeps a second press from asking for another swap while the first is under way. SetQuest
    // makes the button pressable again.
    renewButton->SetInteractable(false);
    questManager->RenewSlot(SlotNo(), {this, [this](RenewSlotResult result, const auto&) { OnRenewed(result); }},
                            {this, [this] { ShowCurrent(); }}, QuestManager::RenewType::RenewNotYetCompleted);
}

// It is paid once the server has agreed, whether or not the dialog is still open then.
void QuestSlotItem::RefillClick() {
    const int price = refillCost->GetCostForUsageNow();
    // CanPay stands last because it opens the offer when charges are short; a refill already under
    // way or a slot that has a quest must end the press without that.
    if (refillCost->IsRefilling || questManager->GetQuest(SlotNo()) || !CanPay(price))
        return;
    refillCost->IsRefilling = true;
    // The price is fixed at the press, so the amount taken is the one that was checked even if the
    // cost changes before the answer. The lambda copies the managers' pointers and leaves the slot
    // to show alone, so paying does not touch a slot that may be gone.
    const auto settle = [price, cost = refillCost, charges = charges,
                         show = Callback<RenewSlotResult>(this, &QuestSlotItem::OnRenewed)](RenewSlotResult result,
                                                                                            const auto&) {
        cost->IsRefilling = false;
        if (result == RenewSlotResult::SUCCESS) {
            charges->ConsumeCharges(price);
            cost->StoreUsage(price);
        }
        show(result);
    };
    // Both outcomes clear IsRefilling: settle does it on an answer, the second callback when none
    // comes. If either left it set, later refills would be turned away at the first check.
    questManager->RenewSlot(
        SlotNo(), settle, [cost = refillCost] { cost->IsRefilling = false; },
        QuestManager::RenewType::RefillAlreadyCompletedEarlier);
}

// Shared by swap and refill. A refusal keeps the old card and redraws it without a turn.
void QuestSlotItem::OnRenewed(RenewSlotResult result) {
    if (result == RenewSlotResult::SUCCESS)
        return Flip();
    Banners::DisplayNotification(LocText::NOTIFICATION_QUEST_RENEWFAILED());
    ShowCurrent();
}

// The counter stands still until the dialog closes, so that a weekly reward shows only when it is taken.
void QuestSlotItem::ClaimClick() {
    const Shared<Quest> quest = questManager->GetQuest(SlotNo());
    // The quest may have left the slot since the card was drawn; turning the card then brings it
    // up to date.
    if (!quest)
        return Flip();
    claimButton->SetInteractable(false);
    earnings->TogglePause(&kinds->Coins, true);
    // Bound to earnings and not to the slot, so the counter can be set going again after the slot
    // has been destroyed.
    const Callback<> release(earnings,
                             [earnings = earnings, kinds = kinds] { earnings->TogglePause(&kinds->Coins, false); });
    // Tested when the bonus dialog reports back. If the slot is gone by then, there is nowhere to
    // play the coins from, so the pause is released instead. If the claim fails, the pause is
    // released in either case.
    const Ref<QuestSlotItem> self = this;
    dialogManager->CreateDialog<QuestBonusDialog>("UI/QuestBonusChoiceDialog")
        ->Initialize(
            SlotNo(), quest,
            [self, release](const auto&, std::int64_t coins) { self ? self->OnClaimed(coins) : release(); },
            [self, release] {
                release();
                if (self)
                    self->ShowCurrent();
            });
}

void QuestSlotItem::OnClaimed(std::int64_t coins) {
    earnings->PlayEarning(
        {.earningKind = &kinds->Coins,
         .count = coins,
         .sourceScreenPosition = RectTransformUtils::GetRectCenterScreenPosition(claimButton->GetRect()),
         .animationToUse = container->Get<EarningAnimations>()->SmallCircleCoinsAnimation()});
    // The claimed quest stays in view for 2.3 seconds while the coins play, and then the card
    // turns to whatever the slot holds by that time.
    RunAfter(2.3f, {this, &QuestSlotItem::Flip});
}

// Keeps its slots up to date.
class QuestsDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("slots", slots).Required(); }
    void Inject(Container& c) override { c(questManager); }

    void Start() override {
        for (const Ref<QuestSlotItem>& item : slots) {
            // The subscriptions below are made in the slot's name and not the dialog's, since it
            // is the slot that their handlers use.
            QuestSlotItem* slot = item.Get();
            slot->ShowCurrent();
            questManager->OnQuestsUpdated.Subscribe(slot, &QuestSlotItem::Flip);
            questManager->OnCanRenewChanged.Subscribe(
                slot, [slot, quests = questManager] { slot->SetRenewPrice(quests->QuestRenewChargesPrice()); });
            // Progress is announced to all the slots, so each picks out its own by number. It
            // redraws in place, whereas an update of the quests turns the card.
            questManager->OnQuestProgress.Subscribe(slot, [slot](const Shared<Quest>& quest) {
                if (quest->SlotNo == slot->SlotNo())
                    slot->SetQuest(quest);
            });
        }
    }

private:
    std::vector<Ref<QuestSlotItem>> slots;
    QuestManager* questManager = nullptr;
};
KIVO_COMPONENT(QuestsDialog)

}
