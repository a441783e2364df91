/*
 * Plays the store's timed offers and the chain of piggy banks, from the button in the menu to the
 * coins on the account. Events are started and ended directly on the server, mostly before the
 * player arrives, and the tests then check which buttons and dialogs follow. Amounts shown in
 * dialogs are compared as bare digits, and amounts paid are read from the server's account.
 */
#include "devserver/events/GameEventsService.h"
#include "devserver/store/PiggyBankService.h"
#include "tests/play/player/Errands.h"
#include "tests/play/player/Matches.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

using devserver::GameEventId;

TEST(Offers, APictureOfferPaysItsBonusAndIsGoneOnceBought) {
    Venue venue;
    devserver::StartEvent(venue.Server(), GameEventId::IAPOFFER_WEBIMAGE_V1, 1);
    Player anna(venue, {.level = 10, .coins = 0});
    anna.Touch("buyCoins"); // it comes before the store
    EXPECT_EQ(DigitsOf(anna.TextOf("WebImageOfferDialog/coins")), "175000");
    EXPECT_EQ(DigitsOf(anna.TextOf("WebImageOfferDialog/tag")), "50");
    anna.Pass(0.5f);
    anna.Shoot("WebImageOfferDialog_loaded");
    anna.Back();
    // Dismissing the offer leads on to the store that was asked for, which has to be left before
    // the next attempt.
    anna.Leave("CoinStoreDialog");

    // Switches to the newer dialog, which has a name of its own; the event and its price stay the
    // same.
    SetRemote("WebImageOfferDialogVersion", "1");
    anna.Touch("buyCoins");
    anna.Touch("WebImageOfferDialogNew/buy");
    anna.AwaitGone("WebImageButton");
    anna.Pass(2);
    EXPECT_FALSE(anna.Sees("CoinStoreDialog"));
    // The whole amount promised by the first dialog, since Anna began with nothing.
    EXPECT_EQ(CoinsOf(anna.Account()), 175'000);
}

TEST(Offers, EachHasItsButtonAndItsDialog) {
    const struct {
        GameEventId kind;
        // The button in the menu opens the dialog, and the control leadsOn inside that dialog must
        // open the dialog to.
        const char *button, *dialog, *leadsOn, *to;
    } offers[] = {
        {GameEventId::IAPOFFER_WEBIMAGE_FRIENDINVITE_V1, "FriendInviteButton", "WebImageFriendInviteDialog", "invite",
         "FriendInviteDialog"},
        {GameEventId::PIGGY_SECRET_PRIZE, "SecretPiggyButton", "PiggysSecretPrizeDialog", "open", "PiggyBankDialog"},
        {GameEventId::IAPOFFER_PURCHASEREMOVEADS_V1, "RemoveAdsButton", "PurchaseRemovesAdsDialog", "store",
         "BreakTheBankOfferDialog"},
        {GameEventId::IAPOFFER_WEBIMAGE_PIGGYBANK_V1, "WebImagePiggyBankButton", "WebImagePiggyBankDialog", "break",
         "PiggyBankDialog"}};
    Venue venue;
    // Not a row of the table, but needed by one: the store button of PurchaseRemovesAdsDialog
    // leads to this offer.
    devserver::StartEvent(venue.Server(), GameEventId::IAPOFFER_BREAKTHEBANK_V1, 1);
    for (const auto& offer : offers)
        devserver::StartEvent(venue.Server(), offer.kind, 1);
    Player anna(venue, {.level = 10});
    anna.Shoot("MainMenu_offers");
    EXPECT_FALSE(anna.Sees("RemoveAdsButton")); // the least of seven, until another has gone
    // The order of the rows matters. RemoveAdsButton is hidden at first and comes third, when the
    // events of two rows have ended and made room for it. The row that buys something comes last,
    // because a purchase hides that button for good.
    for (const auto& offer : offers) {
        const std::string onward = std::string(offer.dialog) + "/" + offer.leadsOn;
        anna.Touch(offer.button);
        anna.Await(onward);
        anna.Pass(0.5f);
        anna.Shoot(std::string(offer.dialog) + "_loaded");
        anna.Touch(onward);
        anna.Await(offer.to);
        if (offer.kind == GameEventId::IAPOFFER_WEBIMAGE_PIGGYBANK_V1) { // nothing offers what has just been bought
            anna.Touch("PiggyBankDialog/buy");
            anna.AwaitGone(offer.dialog);
            anna.Await("PiggyBankBreakingDialog");
        }
        anna.CloseDialogs({offer.to, offer.dialog, "CoinStoreDialog", "PiggyBankBreakingDialog"});
        devserver::EndEvent(venue.Server(), offer.kind);
        anna.AwaitGone(offer.button);
    }
    // This event was ended in the loop and runs again, so only the piggy bank bought there can
    // keep the button away.
    devserver::StartEvent(venue.Server(), GameEventId::IAPOFFER_PURCHASEREMOVEADS_V1, 1);
    ReopenMenu(anna);
    EXPECT_FALSE(anna.Sees("RemoveAdsButton")) << "who has bought sees no adverts";
}

TEST(Offers, APictureThatIsNoWebAddressClosesItsDialog) {
    Venue venue;
    devserver::StartEvent(venue.Server(), GameEventId::IAPOFFER_WEBIMAGE_V1, 1);
    // Set after the event has started, since there is nothing to edit before, and before Anna logs
    // in and is told of it.
    devserver::RunningEvent(venue.Server(), GameEventId::IAPOFFER_WEBIMAGE_V1)->ExtraDataJSON =
        R"({"imageUrl": "../../devserver/web/Treasure.png"})";
    Player anna(venue, {.level = 10});
    anna.Touch("WebImageButton");
    anna.Pass(1);
    EXPECT_EQ(anna.ForemostDialog(), "");
    anna.Touch("buyCoins"); // the offer that would come first doesn't keep anybody from the store
    anna.Await("CoinStoreDialog");
}

static Arrival WithASecretPiggy() {
    // Runs on the server's account, and reaches the server through account.world because no venue
    // is at hand here.
    return {.level = 10, .coins = 0, .prepare = [](devserver::Player& account) {
                devserver::StartEvent(account.world, GameEventId::PIGGY_SECRET_PRIZE, 1);
                devserver::FillPiggy(account, 75'000);
            }};
}

TEST(PiggyBank, IsFilledBrokenAndFollowedByItsSecretAndFinerOnes) {
    Venue venue;
    Player anna(venue, WithASecretPiggy());
    anna.Touch("piggyBank");
    // An unfilled bank is worth 25'000, and the 75'000 put in make it 100'000.
    EXPECT_EQ(DigitsOf(anna.TextOf("PiggyBankDialog/coins")), "100000");
    anna.Pass(1);
    anna.Shoot("PiggyBankDialog_value");
    anna.Touch("PiggyBankDialog/info");
    anna.Touch("PiggyBankInfoDialog/ok");
    anna.Touch("PiggyBankDialog/buy");
    anna.Await("PiggyBankBreakingDialog/explosion");
    anna.Pass(0.4f);
    anna.Shoot("PiggyBankBreakingDialog_burst");
    anna.Await("PiggySecretEventBankBreakingDialog");
    // The secret prize adds a fifth of the bank: 100'000 + 20'000.
    EXPECT_EQ(CoinsOf(anna.Account()), 120'000);

    EXPECT_EQ(DigitsOf(anna.TextOf("GoldPiggyDialog/coins")), "200000");
    anna.Back();
    // Dismissing the offer doesn't lose it; the button in the menu brings it back.
    anna.Touch("GoldPiggyButton");
    anna.Touch("GoldPiggyDialog/buy");
    anna.Await("GoldPiggyBreakingDialog");
    EXPECT_EQ(DigitsOf(anna.TextOf("DiamondPiggyDialog/coins")), "600000");
    // Gold pays its 200'000 and a fifth more, so 120'000 + 240'000. Diamond follows the same sum
    // below: 600'000 + 120'000 = 720'000.
    EXPECT_EQ(CoinsOf(anna.Account()), 360'000);
    anna.Touch("DiamondPiggyDialog/buy");
    anna.Touch("RubyPiggyDialog/buy");
    anna.Await("RubyPiggyBreakingDialog");
    EXPECT_EQ(CoinsOf(anna.Account()), 360'000 + 720'000 + 1'400'000); // its secret is still to come
    anna.Touch("EmeraldPiggyDialog/buy");
    anna.Await("EmeraldPiggyBreakingDialog");
    anna.AwaitGone("EmeraldPiggyBreakingDialog");
    anna.CloseDialogs();
    EXPECT_FALSE(anna.Sees("premiumPiggyButton")); // it was the finest

    // Breaking the ordinary bank once more starts the chain again at gold, which this time is left
    // to run out.
    anna.Touch("piggyBank");
    anna.Touch("PiggyBankDialog/buy");
    anna.Await("GoldPiggyButton");
    // An hour more than a day, by which time the offer has lapsed.
    venue.SkipTime(25 * 3600);
    anna.AwaitGone("GoldPiggyButton");
}

TEST(PiggyBank, ItsSecretIsPaidThoughTheEventEndsBeforeItBursts) {
    Venue venue;
    Player anna(venue, WithASecretPiggy());
    anna.Touch("piggyBank");
    anna.Touch("PiggyBankDialog/buy");
    anna.Await("PiggyBankBreakingDialog");
    // Ends between the purchase and the burst, so the 20'000 can't depend on the event still
    // running when the animation is over.
    devserver::EndEvent(venue.Server(), GameEventId::PIGGY_SECRET_PRIZE);
    anna.AwaitGone("PiggyBankBreakingDialog");
    anna.Pass(3);
    EXPECT_EQ(CoinsOf(anna.Account()), 120'000);
}

TEST(PiggyBank, ItsSecretComesThoughTheServersAnswerWasLost) {
    Venue venue;
    Player anna(venue, WithASecretPiggy());
    anna.Tolerate();
    // The server credits the purchase but its answer is lost. The fault is lifted after half a
    // second, so the next attempt is answered and must bring the animation and the secret without
    // paying twice.
    venue.Faults().calls["InAppPurchaseService.ProcessPurchaseGooglePlay"] = Mishap::DropAfter;
    anna.Touch("piggyBank");
    anna.Touch("PiggyBankDialog/buy");
    anna.Pass(0.5f);
    venue.Faults().calls.clear();
    anna.Await("PiggyBankBreakingDialog");
    anna.Await("PiggySecretEventBankBreakingDialog");
    EXPECT_EQ(CoinsOf(anna.Account()), 120'000);
}

TEST(PiggyBank, AMatchPutsCoinsIn) {
    Venue venue;
    Player anna(venue, {.level = 2, .coins = 5'000});
    WinAMatch(anna);
    anna.CloseDialogs();
    anna.Touch("piggyBank");
    // An unfilled bank reads 25000 and a match adds little to it. So 25040 would pass, while 25000
    // fails as unchanged and 25100 by its first digits.
    EXPECT_THAT(DigitsOf(anna.TextOf("PiggyBankDialog/coins")),
                testing::AllOf(testing::StartsWith("250"), testing::Ne("25000")));
}

TEST(PiggyBank, AFullOneShowsItselfAsTheMenuOpens) {
    Venue venue;
    // Dialogs are left open on arrival, since the one looked for is among those that the menu
    // shows by itself.
    Player anna(venue,
                {.level = 5,
                 .coins = 100,
                 .prepare = [](auto& account) { devserver::FillPiggy(account, 10'000'000); },
                 .closesDialogs = false});
    ASSERT_TRUE(CloseAllUpTo(anna, "FullPiggyBankDialog"));
    // Far more was put in than a bank holds, so this is its upper limit.
    EXPECT_EQ(DigitsOf(anna.TextOf("FullPiggyBankDialog/coins")), "500000");
    anna.Pass(1);
    anna.Shoot("FullPiggyBankDialog");
}

}
