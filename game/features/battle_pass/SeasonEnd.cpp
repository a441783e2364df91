/*
 * Handles rewards left over from a finished season: the handler waits for the notification that
 * lists them, queues the dialog, and the dialog shows and collects them. Meanwhile both register
 * with the GiftboxManager so that giftboxes stay shut. The season's end and the notification may
 * arrive in either order, and isDialogWaiting and patience reconcile the two.
 */
#include "game/features/battle_pass/SeasonEnd.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/features/rewards/scratch_cards/ScratchCardClaim.h"
#include "game/features/rewards/wheels/state/DeluxeSpinOffer.h"
#include "game/features/rewards/wheels/state/FreeSpinClaims.h"
#include "game/foundation/behaviours/Run.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/rewards/RewardView.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

KIVO_COMPONENT(BattlePassUncollectedRewardsDialog)

void BattlePassUncollectedRewardsDialog::Describe(Fields& f) {
    PassScreen::Describe(f);
    f("closeButtons", closeButtons)("rewardTemplate", rewardTemplate)("collectedOverlay", collectedOverlay);
    f("CloseAndRemoveMessage", &BattlePassUncollectedRewardsDialog::CloseAndRemoveMessage);
}

// Registered for as long as the dialog exists; OnDestroy takes it back.
void BattlePassUncollectedRewardsDialog::Start() {
    Analytics::Event("BattlePass_UncollectedRewardsDialogShown");
    container->Get<GiftboxManager>()->AddHandler(this, 5);
}

void BattlePassUncollectedRewardsDialog::OnDestroy() {
    container->Get<GiftboxManager>()->RemoveHandler(this);
}

// Must be called once after the dialog is created: it hooks up the close buttons and stores the
// notification that closing will remove. Any other type of notification closes the dialog at once.
void BattlePassUncollectedRewardsDialog::Set(const Notification& news, bool claimOnClose) {
    if (news->Type != PersistentNotificationType::UncollectedBattlePassRewards) {
        Log::Error("Wrong notification type: " + EnumName(PersistentNotificationType(news->Type)));
        return GetComponent<IDialog>()->CloseDialog();
    }
    notification = news;
    _claimRewardsAfterClaimClick = claimOnClose;
    for (const Ref<Button>& button : closeButtons)
        button->OnClick(this, &BattlePassUncollectedRewardsDialog::CloseAndRemoveMessage);

    const auto left =
        NetworkUtil::TryDeserializeThrift<DataMainServer::BattlePassService::UncollectedRewardsNotification>(
            news->Data);
    // If the data can't be read, the dialog is dressed for the season nearest to 1. It then lists
    // no rewards, but can still be closed and its message removed.
    container->Get<BattlePassSeasonList>()
        ->Nearest(left ? int(left->SeasonNumber) : 1)
        .Dress(*container, seasonalImage, backgroundRoot);
    if (!left)
        return;
    ShowSummary(left->Uncollected, rewardTemplate);
    // Remembered for closing, where just the spins from this season are to be claimed and not
    // every ticket the player holds.
    for (const PassReward& reward : left->Uncollected)
        freeSpins += reward->BaseSpinTheWheelSpinTickets;
}

void BattlePassUncollectedRewardsDialog::CloseAndRemoveMessage() {
    // A second press, or a press on another close button, would claim and remove again while the
    // first is still under way.
    if (std::exchange(_isClosing, true))
        return;
    if (_claimRewardsAfterClaimClick)
        Claim(*container, freeSpins);
    // One outcome of the removal fades in the overlay over a quarter of a second and closes after
    // 2 seconds; the other closes straight away. Both callbacks are bound to this dialog.
    const Callback<> close(this, [this] { GetComponent<IDialog>()->CloseDialog(); });
    const auto showCollected = [this, close] {
        collectedOverlay->SetActive(true);
        Tween::Fade(collectedOverlay, 1, 0.25f).From(0.0f);
        RunAfter(2, close);
    };
    container->Get<PersistentNotificationsManager>()->RemoveNotification(notification->Id, {this, showCollected},
                                                                         close);
}

// freeSpins limits the claim on the basic wheel: 3 claims three spins, while nullopt claims as
// many as wheel.Tickets() reports. The other kinds are claimed whole in either case.
void BattlePassUncollectedRewardsDialog::Claim(Container& container, std::optional<int> freeSpins) {
    PersistentNotificationsManager& notifications = *container.Get<PersistentNotificationsManager>();
    // Messages that announce wheel or giftbox tickets go as well, because those tickets are
    // claimed just below. Messages with other rewards stay.
    for (const Notification& news : notifications.GetAll())
        if (const auto& reward = news->ClaimableReward; reward &&
            news->Type != PersistentNotificationType::GiftReceived && // its card says who sends it, and what he writes
            (reward->BaseSpinTheWheelTickets > 0 || reward->GiftboxTier1Tickets > 0 ||
             reward->GiftboxTier2Tickets > 0 || reward->GiftboxTier3Tickets > 0))
            notifications.RemoveNotification(news->Id);
    container.Get<ScratchCardClaim>()->ClaimAll();
    container.Get<SpinTheWheelDeluxeClaim>()->ClaimAll();
    SpinTheWheelBasicNonHourlyClaim& wheel = *container.Get<SpinTheWheelBasicNonHourlyClaim>();
    wheel.TryToClaim(freeSpins.value_or(wheel.Tickets()));
    container.Get<GiftboxManager>()->ClaimAll();
}

void BattlePassEndedHandler::Inject(Container& c) {
    scene = &c;
    c(giftboxManager);
}

void BattlePassEndedHandler::Initialize() {
    scene->Get<BattlePassEndedInformer>()->OnEnded.Subscribe(this, &BattlePassEndedHandler::HoldGiftboxes);
    scene->Get<PersistentNotificationsManager>()->OnNotificationReceived.Subscribe(
        this, &BattlePassEndedHandler::OnNotification);
}

// Starts the hold before it is known whether anything was left uncollected. If no such
// notification comes within 10 seconds, the hold is released.
void BattlePassEndedHandler::HoldGiftboxes() {
    if (isDialogWaiting) // the log-in that brought the next season has told of it before
        return;
    giftboxManager->AddHandler(this, 5);
    patience = Run::After(10, {this, [this] { giftboxManager->StopHolding(this); }});
}

bool BattlePassEndedHandler::OnTicketReceived() {
    Log::Info("Received OnTicketReceived from BattlePassEndedHandler. Giftbox should not open.");
    return true;
}

// Takes over from the timed hold: from here on the queue decides when giftboxes may open, not the
// clock.
void BattlePassEndedHandler::OnNotification(const BattlePassUncollectedRewardsDialog::Notification& news) {
    if (news->Type != PersistentNotificationType::UncollectedBattlePassRewards)
        return;
    // Otherwise the timer could release the giftboxes while the dialog is still waiting for its
    // turn.
    if (patience)
        patience->Abort();
    if (!std::exchange(isDialogWaiting, true))
        giftboxManager->AddHandler(this, 5);
    auto* queue = scene->Get<StartSequence>();
    // The dialog is created when its turn comes, not now, so the notification is looked up again
    // at that point.
    queue->AddDialog([this, news]() -> Ref<IDialog> {
        if (!scene->Get<PersistentNotificationsManager>()->Get(news->Id))
            return nullptr; // a new log-in has told of it again, and it was collected meanwhile
        const Ref<IDialog> dialog =
            scene->Get<DialogManager>()->CreateDialog(BattlePassUncollectedRewardsDialog::resource);
        dialog->GetComponent<BattlePassUncollectedRewardsDialog>()->Set(news, true);
        return dialog;
    });
    // Queued behind the dialog, because letting go right here would free the giftboxes before the
    // player has seen it.
    queue->AddAction({this, [this] {
                          isDialogWaiting = false;
                          giftboxManager->StopHolding(this);
                      }});
}

}
