/*
 * Implements the small views around the key event: a giftbox offer, the handing over of a late
 * giftbox, a countdown, a sign for things to collect and a button that opens the calendar. They
 * keep no event state of their own but ask KeyGameEvent or the notifications manager when they
 * need it. Injected services and described fields must be in place before Start, Update or Set
 * runs, since these use them without null checks.
 */
#include "game/features/events/key_event/KeyEventViews.h"
#include "game/features/events/key_event/KeyEventDialog.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/DialogSimple.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(AdventSpecialOfferDialog)
KIVO_COMPONENT(RewardGiftboxDialog)
KIVO_COMPONENT(KeyEventTimer)
KIVO_COMPONENT(KeyGameEventUnlockableIndicator)
KIVO_COMPONENT(WinterCalendarPage)
KIVO_COMPONENT(KeyGameEvent_GamePointsDisplay)

void AdventSpecialOfferDialog::Describe(Fields& f) {
    f("priceText", priceText).Required()("coinsText", coinsText).Required()("Click", &AdventSpecialOfferDialog::Click);
}

void AdventSpecialOfferDialog::Start() {
    priceText->SetText(scene->Get<IAPStore>()->GetLocalizedPriceOfProduct(IAPProductIdList::PersonalizedTier2));
    // The amount comes from the same function that Click hands to the purchase, so the coins shown
    // match the coins bought, here 20,000.
    coinsText->SetText(GameUtil::FormatChips(KeyGameEvent::SpecialGiftboxOfferRewards().Coins));
}

void AdventSpecialOfferDialog::Click() {
    Analytics::Event("KeyGameEvent_GiftboxUpgradeOfferClicked");
    scene->Get<PersonalizedIAPHelper>()->DeclareAndPurchase(KeyGameEvent::SpecialGiftboxOfferRewards(),
                                                            IAPProductIdList::PersonalizedTier2, analyticsOrigin);
}

// Claiming means removing the notification. The analytics event sits in the success callback, so a
// failed removal is not counted as a claim.
void RewardGiftboxDialog::Claim(PersistentNotificationsManager& notifications, const PersistentNotification& delivery,
                                Callback<> onClaimed, Callback<> onFail) {
    const auto claimed = [onClaimed] {
        Analytics::Event("KeyGameEvent_GiftboxClaimed");
        onClaimed();
    };
    notifications.RemoveNotification(delivery.Id, claimed, std::move(onFail));
}

void RewardGiftboxDialog::Describe(Fields& f) {
    f("subtitleText", subtitleText).Required()("button", button).Required();
}

void RewardGiftboxDialog::Set(const Shared<PersistentNotification>& delivery, const std::string& subtitle) {
    subtitleText->SetText(subtitle);
    // The handler captures the shared delivery, which keeps the notification alive until the
    // click. The button is disabled first so that a second tap cannot send another claim, and it
    // stays disabled because success and failure both close the dialog.
    button->OnClick(this, [this, delivery] {
        button->SetInteractable(false);
        const Callback<> close(dialog.Get(), &IDialog::CloseDialog);
        Claim(*notifications, *delivery, close, close);
    });
}

void KeyEventTimer::Update() {
    std::optional<TimeSpan> left = event->TryGetTimeTillLastMomentWhenCanUnlock();
    // The assignment inside the condition is intended: once the last moment for doors has passed,
    // the first value is empty and the time to the event's end takes its place. If both are empty,
    // the timer keeps its previous target.
    if (left || (left = event->TryGetTimeTillEventEnd()))
        GetComponent<DateTimeTimer_Above1dayDH_Under1dayHMS>()->SetDateTime(TimeGetter::UtcNow() + *left);
}

void KeyGameEventUnlockableIndicator::Describe(Fields& f) {
    f("indicator", indicator).Required();
}

void KeyGameEventUnlockableIndicator::Start() {
    event->OnInfoChanged.Subscribe(this, &KeyGameEventUnlockableIndicator::Refresh);
    notifications->OnNotificationReceived.Subscribe(this, &KeyGameEventUnlockableIndicator::Refresh);
    notifications->OnNotificationRemoved.Subscribe(this, &KeyGameEventUnlockableIndicator::Refresh);
    // The subscriptions only report later changes, so the first state has to be read here.
    Refresh();
}

void KeyGameEventUnlockableIndicator::Refresh() {
    indicator->SetActive(event->HasUnlockableItems() ||
                         notifications->HasNotificationOfType(PersistentNotificationType::KeyEventReward));
}

void WinterCalendarPage::Inject(Container& c) {
    c(dialogManager);
}

void WinterCalendarPage::Start() {
    GetComponent<Button>()->OnClick(this, [this] {
        dialogManager->CreateDialog<DialogFadeTo>(KeyEventDialog::resource)->SetFadeOutTransform(&GetRect());
    });
}

void KeyGameEvent_GamePointsDisplay::Inject(Container& c) {
    // The base class has dependencies of its own to receive, so its Inject must run as well.
    GamePointsDisplay::Inject(c);
    c(event);
}

}
