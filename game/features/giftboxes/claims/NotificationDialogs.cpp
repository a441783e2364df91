/*
 * Shows persistent notifications and removes each through PersistentNotificationsManager. An admin
 * message is simply read and removed. The claim dialogs share one path: Show lays out the prize,
 * Claim holds the counters and sends the removal, and the answer starts the flights, releases the
 * counters and closes the dialog after the time that FlyPrize returns. Subclasses supply only
 * ShowPrize and FlyPrize, and both work from the same kind of reward record.
 */
#include "game/features/giftboxes/claims/NotificationDialogs.h"

#include "engine/motion/Tween.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/features/giftboxes/MainMenuGiftboxTicketHandler.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/player/inventory/giftboxes/GiftboxList.h"
#include "game/ui/dialogs/IDialog.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

KIVO_COMPONENT(AdminMessageDialog)
KIVO_COMPONENT(ClaimCoinsDialog)
KIVO_COMPONENT(CurrencyRewardItem)
KIVO_COMPONENT(GiftboxRewardItem)
KIVO_COMPONENT(ClaimRewardsDialog)

void AdminMessageDialog::Describe(Fields& f) {
    f("friendlyObjects", friendlyObjects)("warningObjects", warningObjects)("messageText", messageText).Required();
    f("CloseAndRemoveMessage", &AdminMessageDialog::CloseAndRemoveMessage);
}

void AdminMessageDialog::Inject(Container& c) {
    c(dialog, notifications);
}

void AdminMessageDialog::Set(const Shared<PersistentNotification>& notification) {
    namespace news = DataMainServer::PersistentNotifications;
    if (notification->Type != PersistentNotificationType::AdminMessage) {
        LogUtil::LogError("Wrong notification type: {0}", PersistentNotificationType(notification->Type));
        return dialog->CloseDialog();
    }
    // Must be set before the message is read, because an unreadable one is removed by this id as
    // well.
    id = notification->Id;
    dialog->OnFadingOut.Subscribe(this, &AdminMessageDialog::CloseAndRemoveMessage); // by the back key: it was read
    const auto message = NetworkUtil::TryDeserializeThrift<news::NotificationAdminMessage>(notification->Data);
    if (!message)
        return CloseAndRemoveMessage();
    for (const Ref<SceneObject>& decoration : friendlyObjects)
        decoration->SetActive(message->MessageType == news::NotificationAdminMessageType::Friendly);
    for (const Ref<SceneObject>& decoration : warningObjects)
        decoration->SetActive(message->MessageType == news::NotificationAdminMessageType::Warning);
    messageText->SetText(ArabicSupportUtils::FixIfRtl(message->MessageText));
}

void AdminMessageDialog::CloseAndRemoveMessage() {
    // Success and failure both close the dialog, so a failed removal doesn't keep the player here.
    const auto close = [this] { dialog->CloseDialog(); };
    // Taking the id out makes the removal happen once: closing the dialog raises OnFadingOut,
    // which calls this method again and then finds the id empty.
    if (!id.empty())
        notifications->RemoveNotification(std::exchange(id, {}), {this, close}, {this, close});
}

// --- claiming

void NotificationClaimDialog::Describe(Fields& f) {
    f("titleText", titleText)("descriptionText", descriptionText);
    f("claimButton", claimButton).Required()("okButton", okButton)("Claim", &NotificationClaimDialog::Claim);
}

void NotificationClaimDialog::Inject(Container& c) {
    container = &c;
    c(dialog);
    flights.Inject(c);
}

void NotificationClaimDialog::Set(const std::string& title, const std::string& message,
                                  const Shared<PersistentNotification>& notification) {
    titleText->SetText(title);
    descriptionText->SetText(message);
    Show(notification);
}

void NotificationClaimDialog::Show(const Shared<PersistentNotification>& notification) {
    shown = notification;
    const bool hasPrize = static_cast<bool>(notification->ClaimableReward);
    // Without a reward an empty Prize is passed, so that ShowPrize can hide its parts instead of
    // leaving the template's contents visible.
    ShowPrize(hasPrize ? *notification->ClaimableReward : Prize());
    // okButton is optional. Only a template that has it switches between the two buttons;
    // otherwise claimButton is left as it is.
    if (okButton) {
        claimButton->SetActive(hasPrize);
        okButton->SetActive(!hasPrize);
    }
    // Every way of closing passes through here, so this is where closing is set, and OnClose is
    // raised only the first time.
    dialog->OnFadingOut.Subscribe(this, [this] {
        if (!std::exchange(closing, true))
            OnClose.RaiseGuarded("a closed claim");
    });
}

// The claimed flag is never reset, so further clicks send nothing, even after a failure, which
// closes the dialog.
void NotificationClaimDialog::Claim() {
    if (std::exchange(claimed, true))
        return;
    claimButton->SetInteractable(false);
    // The counters are held before the request goes out, so that a new balance doesn't show ahead
    // of the flying coins and charges.
    flights.HoldCoins();
    flights.HoldCharges();
    const auto granted = [this](const RemoveNotificationRes& answer) {
        // What flies is the reward the server reports as claimed, not the one that was displayed.
        // If it reports none, nothing flies and the dialog closes after half a second.
        const float seconds = answer.ClaimedReward ? FlyPrize(*answer.ClaimedReward) : 0.5f;
        flights.Release();
        RunAfter(seconds, {this, &NotificationClaimDialog::Close});
        OnClaim->RaiseGuarded("a claim");
    };
    const auto failed = [this] {
        flights.Release();
        Close();
    };
    // Captures the shared event and not the dialog, so it can run when the dialog no longer
    // exists.
    const auto grantedLate = [claims = OnClaim] { claims->RaiseGuarded("a late claim"); };
    container->Get<PersistentNotificationsManager>()->RemoveNotification(shown->Id, {this, granted}, {this, failed},
                                                                         grantedLate);
}

void NotificationClaimDialog::FlyCoins(std::int64_t count, const Component& from) {
    if (count > 0)
        flights.FlyCoins(RewardFlights::PointOf(from), {.count = count, .shape = RewardFlights::From::Panel});
}

void NotificationClaimDialog::FlyCharges(int count, const Component& from) {
    if (count > 0)
        flights.FlyCharges(RewardFlights::PointOf(from), {.count = count});
}

// A timer, a failure or an arriving ticket may each ask to close; once the fade-out has begun,
// later requests do nothing.
void NotificationClaimDialog::Close() {
    if (!closing)
        dialog->CloseDialog();
}

void ClaimCoinsDialog::Describe(Fields& f) {
    NotificationClaimDialog::Describe(f);
    f("coinsText", coinsText).Required()("coinsRoot", coinsRoot).Required()("cupFadeInSound", cupFadeInSound);
    f("trophyView", trophyView).Required()("trophyRoot", trophyRoot).Required();
    f("fireworksSound", fireworksSound)("successSound", successSound);
}

void ClaimCoinsDialog::Start() {
    SoundManager2D::playOneShotSound(fireworksSound);
    SoundManager2D::playOneShotSound(successSound);
}

void ClaimCoinsDialog::ShowPrize(const Prize& prize) {
    coinsRoot->SetActive(prize.Coins > 0);
    coinsText->SetText(CoinFormats::ComaSeparated(prize.Coins));
    trophyRoot->SetActive(!prize.Trophy.empty());
    if (prize.Trophy.empty())
        return;
    trophyView->SetTrophyId(prize.Trophy);
    // The trophy stays at scale 0 for half a second, then grows to full size in 0.2 seconds, with
    // the sound played as the growth starts.
    Tween::Scale(&trophyView->Owner(), 1, 0.2f).From(Vec3(0)).Delay(0.5f).OnStart(this, [this] {
        SoundManager2D::playOneShotSound(cupFadeInSound);
    });
}

float ClaimCoinsDialog::FlyPrize(const Prize& granted) {
    FlyCoins(granted.Coins, *claimButton);
    // The coins come from the granted prize, but the trophy is taken from the notification on
    // display, whose picture is also where the flight begins.
    if (shown->ClaimableReward && !shown->ClaimableReward->Trophy.empty()) {
        const Vec2 from = RewardFlights::PointOf(*trophyView);
        container->Get<ITrophyEarningAnimator>()->EarnedTrophy(shown->ClaimableReward->Trophy, Vec3(from, 0), {});
    }
    return 0.5f;
}

void CurrencyRewardItem::Set(std::int64_t amount) {
    SetActive(amount > 0);
    amountText->SetText(GameUtil::FormatWithCommas(amount));
}

void GiftboxRewardItem::Describe(Fields& f) {
    CurrencyRewardItem::Describe(f);
    f("icon", icon).Required();
}

void GiftboxRewardItem::Inject(Container& c) {
    c(giftboxes);
}

void GiftboxRewardItem::Set(std::int64_t amount, GiftboxType giftboxType) {
    CurrencyRewardItem::Set(amount);
    if (const auto giftbox = giftboxes->GetByType(giftboxType))
        icon->SetSprite(giftbox->Icon);
}

void ClaimRewardsDialog::Describe(Fields& f) {
    NotificationClaimDialog::Describe(f);
    f("coinsItem", coinsItem)
        .Required()("chargesItem", chargesItem)
        .Required()("giftboxItems", giftboxItems)
        .Required();
}

void ClaimRewardsDialog::Start() {
    container->Get<GiftboxManager>()->AddHandler(this, 3);
}

void ClaimRewardsDialog::ShowPrize(const Prize& prize) {
    coinsItem->Set(prize.Coins);
    chargesItem->Set(prize.Charges);
    const std::array<int, 3> tickets{prize.GiftboxTier1Tickets, prize.GiftboxTier2Tickets, prize.GiftboxTier3Tickets};
    // The place in the array is also the GiftboxType: tier 2 tickets have index 1 and go to the
    // second item. The template must list at least three items in tier order, or at() throws.
    for (std::size_t tier = 0; tier < tickets.size(); ++tier)
        giftboxItems.at(tier)->Set(tickets[tier], GiftboxType(tier));
}

float ClaimRewardsDialog::FlyPrize(const Prize& granted) {
    FlyCoins(granted.Coins, *coinsItem);
    FlyCharges(granted.Charges, *chargesItem);
    // With any ticket the dialog stays up to 5 seconds, but OnTicketReceived may close it earlier;
    // without one it closes after 1.5.
    return granted.GiftboxTier1Tickets + granted.GiftboxTier2Tickets + granted.GiftboxTier3Tickets > 0 ? 5 : 1.5f;
}

// False leaves the ticket unhandled here, as happens where no menu handler is bound. Passing false
// on to the handler keeps offers from following the opening.
bool ClaimRewardsDialog::OnTicketReceived() {
    auto* menu = container->TryGet<MainMenuGiftboxTicketHandler>();
    if (!menu || !menu->ShowGiftboxOpeningForTicket(false))
        return false;
    Close();
    return true;
}

}
