/*
 * Follows gifts from the sender's dialog through the payment to the recipient's claim and the
 * question whether to repay. SendGift drives the sending side up to the purchase, and each test
 * decides how that is answered: at once, late or not at all. The sender runs as an OtherPlayer,
 * whose steps capture nothing and get the recipient's id as a string argument. Balances start at
 * zero where exact sums are compared.
 */
#include "game/features/store/gifts/ClaimGiftDialog.h"
#include "game/features/store/gifts/SendGiftDialog.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/NetworkUtil.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

static void SendGift(Player& me, const std::string& userId, const char* gift) {
    DataMainServer::UserRep friendRep;
    friendRep.UserId = userId;
    friendRep.Name = "Annie";
    me.Get<DialogManager>().CreateDialog<SendGiftDialog>()->SetRecipient(friendRep);
    me.Touch(std::string("SendGiftDialog/") + gift);
    me.Touch("SendGiftDialog/wrapping3");
    me.Write("SendGiftDialog/message", "For <b>you</b>!");
    me.Touch("SendGiftDialog/send");
    // Ends with the purchase only begun: the caller still has to confirm it, or must have scripted
    // the phone's answer beforehand.
    me.Pass(0.5f);
}

TEST(Gifts, AFriendClaimsCoinsAndIsAskedToRepay) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0, .name = "Annie"});
    OtherPlayer ben(venue, {.coins = 0, .name = "Ben"});
    ben.Do([](Player& me, const std::string& to) { SendGift(me, to, "gift2"), me.Touch("ConfirmationDialog/left"); },
           anna.Account().Id());
    // Both began with nothing, so a sum of zero shows that a paid gift credits neither side before
    // it is claimed.
    EXPECT_EQ(CoinsOf(ben.Account()) + CoinsOf(anna.Account()), 0);

    anna.Await("openGift");
    anna.Shoot("GiftReceivedPanel");
    anna.Touch("openGift");
    anna.Pass(3);
    anna.Shoot("ClaimGiftDialog_entered");
    EXPECT_EQ(anna.TextOf("ClaimGiftDialog/message"), "For <b>you</b>!");
    anna.Tolerate();
    // The claim itself gets through, but the notification can't be removed, so the same gift is
    // offered again. Claiming it twice must still leave Anna with 60'000 and not 120'000.
    venue.Faults().calls["PersistentNotificationsService.RemoveNotification"] = Mishap::Error;
    anna.Touch("ClaimGiftDialog/claim");
    anna.AwaitGone("ClaimGiftDialog");
    venue.Faults().calls.clear();

    ReopenMenu(anna); // which offers it again
    anna.Touch("ClaimGiftDialog/claim");
    anna.Touch("GiftRepayDialog/send");
    anna.Await("SendGiftDialog");
    anna.Pass(0.5f);
    EXPECT_EQ(CoinsOf(anna.Account()), 60'000);
    EXPECT_FALSE(anna.Sees("openGift"));

    ben.Do([](Player& me) {
        ReopenMenu(me);
        // Absence proves something only after the dialog has had time to appear.
        me.Pass(5);
        EXPECT_FALSE(me.Sees("GiftClaimedByFriendDialog"));
        EXPECT_TRUE(me.Get<PersistentNotificationsManager>().GetAll().empty());
    });
}

TEST(Gifts, OneForNobodyComesBackWithoutAskingForThanks) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0});
    // Bought straight from the store, without SendGift, so no recipient was ever set.
    anna.Get<IAPStore>().PurchaseProduct(IAPProductIdList::GiftCoinsPack1, "Journey");
    anna.Touch("ConfirmationDialog/left");
    anna.Touch("openGift");
    anna.Touch("ClaimGiftDialog/claim");
    anna.AwaitGone("ClaimGiftDialog");
    anna.Pass(3);
    EXPECT_FALSE(anna.Sees("GiftRepayDialog"));
    EXPECT_EQ(CoinsOf(anna.Account()), 20'000);
}

TEST(Gifts, TheNewsOfAnOpenedOneNamesTheFriend) {
    Venue venue;
    Player anna(venue, {.name = "Anna"});
    DataMainServer::PersistentNotifications::NotificationGiftClaimed claimed;
    claimed.RecipientUserRep.Edit().Name = "Ben";
    const auto news = Shared<DataMainServer::PersistentNotifications::PersistentNotification>::New();
    // The dialog reads its news from serialized data, so it can be shown here without a friend or
    // a claim.
    news->Data = NetworkUtil::SerializeThrift(claimed);
    anna.Get<DialogManager>()
        .CreateDialog<GiftClaimedByFriendDialog>("UI/GiftClaimedByFriendDialog")
        ->SetNotification(news);
    anna.Pass(1.5f);
    EXPECT_TRUE(anna.Reads("Ben"));
    anna.Touch("GiftClaimedByFriendDialog/frameClose");
    anna.AwaitGone("GiftClaimedByFriendDialog");
}

TEST(Gifts, AGiftboxIsOpenedBeforeTheFriendIsAskedToRepay) {
    Venue venue;
    Player anna(venue, {.level = 3, .coins = 0, .name = "Annie"});
    OtherPlayer ben(venue, {.name = "Ben"});
    const auto payLate = [](Player& me, const std::string& to) {
        // The answers are used in order: gift3 is to be paid later, and the gift1 that changeMind
        // tries to send is cancelled.
        Phone::Current().purchases.Script({"Pay later", "Cancel"});
        SendGift(me, to, "gift3");
        me.Pass(1);
        me.Shoot("WaitForIAPLoadingSpinnerDialog_pending");
        me.AwaitGone("WaitForIAPLoadingSpinnerDialog", 25);
        me.Touch("SendGiftDialog/frameClose");
        me.AwaitGone("SendGiftDialog");
    };
    ben.Do(payLate, anna.Account().Id());
    // It is hers, also if he thinks of somebody else before it is paid.
    const auto changeMind = [](Player& me, const std::string& to) {
        SendGift(me, to, "gift1");
        // Only gift3 is still waiting for its payment, so this delivers Anna's gift although the
        // last recipient chosen was another.
        Phone::Current().purchases.Deliver();
    };
    ben.Do(changeMind, venue.Server().Players().front()->Id());

    anna.Touch("openGift");
    anna.Touch("ClaimGiftDialog/claim");
    anna.Await("GiftboxOpeningDialog");
    anna.Pass(3);
    EXPECT_FALSE(anna.Sees("GiftRepayDialog"));
    // The box decides the amount, so no exact sum is expected.
    EXPECT_GT(CoinsOf(anna.Account()), 0);
    EXPECT_TRUE(CloseAllUpTo(anna, "GiftRepayDialog"));
}

}
