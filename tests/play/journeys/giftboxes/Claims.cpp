/*
 * Checks how prizes and messages left on the server as notifications are shown, claimed and
 * removed. Offer puts a notification on the server, waits for the client's manager to hold it, and
 * opens the wanted dialog on it, after which a test touches the dialog and compares the account's
 * coins, the dialog's events and the counters on the screen. Claiming goes through the call that
 * removes the notification, so the tests make that call fail to see whether a prize is paid once,
 * or not at all.
 */
#include "devserver/services/PersistentNotificationsService.h"
#include "game/features/giftboxes/claims/NotificationDialogs.h"
#include "game/features/giftboxes/offers/CardRevealDialogs.h"
#include "game/localization/Translator.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/earning/EarningTarget.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

namespace {

namespace news = DataMainServer::PersistentNotifications;

// Leaves the prize on the server, and opens the dialog for it.
template <class Dialog> void Offer(Player& player, const news::PersistentNotificationReward& prize) {
    news::NotificationAdminMessage message;
    message.MessageText = "Thank you for playing with us.";
    devserver::Notify(player.Account(), PersistentNotificationType::AdminMessage, message, prize);
    player.Pass(1);
    // Whatever the game opened by itself for the news is closed first, so that the dialog made
    // below is the one that gets the touches.
    player.CloseDialogs();
    const auto waiting = player.Get<PersistentNotificationsManager>().GetAll(PersistentNotificationType::AdminMessage);
    // A failed assertion leaves this function but not the test that called it. It keeps back()
    // from being used on an empty list.
    ASSERT_FALSE(waiting.empty());
    const auto dialog = player.Get<DialogManager>().template CreateDialog<Dialog>();
    // The message dialog takes the notification alone, the others want a title and a text too. The
    // choice is made when the template is compiled, since the branch not taken wouldn't compile.
    // The last notification is used because an earlier one may have been refused and still be
    // there.
    if constexpr (std::is_same_v<Dialog, AdminMessageDialog>)
        dialog->Set(waiting.back());
    else
        dialog->Set("Well played!", "You finished third this week.", waiting.back());
    player.Pass(2);
}

}

TEST(Claims, APrizeIsPaidOnceAndItsBoxOpensAfterwards) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 0});
    news::PersistentNotificationReward prize;
    prize.Coins = 2'500;
    prize.Charges = 20;
    prize.GiftboxTier2Tickets = 1;
    Offer<ClaimRewardsDialog>(anna, prize);
    // The place is remembered before the first tap, so that the second one lands on the same spot
    // even when the button has gone or no longer answers.
    const Vec2 button = anna.PlaceOf("Claim");
    anna.Tap(button);
    anna.Tap(button);
    anna.Await("GiftboxOpeningDialog");
    EXPECT_FALSE(anna.Sees("ClaimRewardsDialog/Claim") && anna.CanTouch("Claim"));
    // At least the prize, not exactly that much, because the box that opens afterwards may hold
    // coins too.
    EXPECT_GE(anna.Account().rep.Coins, 2'500);
}

TEST(Claims, ARefusalReleasesTheCounters) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 0});
    news::PersistentNotificationReward prize;
    prize.Coins = 2'500;
    prize.Trophy = "ring_leaderboard3";
    anna.Tolerate("Failed to remove notification");
    using Mishap = devserver::Faults::Mishap;
    // The sum that the server should have paid so far: 0 after the error, then 2,500, 5,000 and
    // 7,500 after the other three mishaps, and 10,000 after the undisturbed claim at the end.
    std::int64_t paid = 0;
    for (const Mishap mishap : {Mishap::Error, Mishap::DropBefore, Mishap::DropAfter, Mishap::Late}) {
        Offer<ClaimCoinsDialog>(anna, prize);
        int claims = 0;
        // The listener refers to a variable of this round, which is long enough because the round
        // waits for the dialog to go.
        anna.Find<ClaimCoinsDialog>()->OnClaim->Add([&claims] { ++claims; });
        venue.Faults().calls["PersistentNotificationsService.RemoveNotification"] = mishap;
        anna.Touch("ClaimCoinsDialog/Claim");
        anna.Pass(0.5f);
        // Lifted half a second after the touch, so the claim meets the mishap but the calls that
        // follow a lost connection do not.
        venue.Faults().calls.clear();
        anna.AwaitGone("ClaimCoinsDialog", 30);
        anna.Pass(8);
        paid += mishap == Mishap::Error ? 0 : 2'500; // a lost connection is no refusal, and a late answer none
        EXPECT_EQ(claims, mishap == Mishap::Error ? 0 : 1);
        EXPECT_EQ(anna.Account().rep.Coins, paid);
        // A counter may hold its number back while coins are on their way to it. After a refusal
        // no coins come, and it still has to let go and show the true amount.
        for (const auto& counter : World::Current().FindAll<EarningTarget>())
            EXPECT_EQ(counter->VisibleCurrency(), counter->Currency());
    }
    Offer<ClaimCoinsDialog>(anna, prize);
    anna.Touch("ClaimCoinsDialog/Claim");
    anna.AwaitGone("ClaimCoinsDialog");
    EXPECT_EQ(anna.Account().rep.Coins, paid + 2'500);
}

TEST(Claims, AWildCardIsTurnedOver) {
    Venue venue;
    Player anna(venue, {.level = 8});
    BoxRewardItem card;
    card.Type = DataMainServer::Giftboxes::GiftboxRewardType::COLLECTABLE;
    card.CollectionId = "Tables";
    card.TypeItemId = "11";
    card.Count = 1;
    anna.Get<DialogManager>().CreateDialog<WildCardDialog>()->Set({card});
    // The first touch turns the card over and the second one, once the text invites to it, claims
    // the card and closes the dialog.
    anna.Touch("TurnCard");
    anna.Await("TAP_TO_CLAIM_TEXT");
    EXPECT_TRUE(anna.Reads(Translator::T("COLLECTABLE_CARD_UNVEIL_INFO_1", 3)));
    anna.Shoot("WildCardDialog_turned");
    anna.Touch("TurnCard");
    anna.AwaitGone("WildCardDialog");
}

TEST(Claims, AMessageIsReadAndRemoved) {
    Venue venue;
    Player anna(venue, {.level = 8});
    // Both ways out of the dialog count as having read the message. The second round also shows
    // that a new message comes through after an earlier one was removed.
    for (const bool byBackKey : {false, true}) {
        Offer<AdminMessageDialog>(anna, {});
        EXPECT_TRUE(anna.Reads("Thank you for playing with us."));
        byBackKey ? anna.Back() : anna.Touch("OK");
        anna.AwaitGone("AdminMessageDialog");
        anna.Pass(1);
        EXPECT_FALSE(
            anna.Get<PersistentNotificationsManager>().HasNotificationOfType(PersistentNotificationType::AdminMessage));
    }
}

}
