/*
 * Plays through the adverts as a player would and checks the coins, dialogs and calls that come of
 * them. Each test makes a Venue before the Player who enters it, moves her by touches and passing
 * time, and steers the world around her through the venue's Faults and through Phone::Current().
 * What she was paid is read from her account and not from the screen, while CoinsStandStill tells
 * whether the coin display is being held back. Steps build on each other within a test, so their
 * order matters.
 */
#include "game/features/adverts/in_house/KivoAdDataFetcher.h"
#include "game/features/adverts/interstitial/AdInterstitialHelper.h"
#include "game/features/adverts/rewarded/WatchAdToDoubleDialog.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/layout/TransformProvider.h"
#include "game/ui/phone/PhoneSheet.h"
#include "tests/play/player/Matches.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

// Asks the target that coins currently fly to whether it is paused. A claim that fails must
// release it again, or the display would stay frozen.
static bool CoinsStandStill(Player& player) {
    return player.Get<EarningAnimatorManager>().GetCurrentTargetForEarning(&player.Get<EarningKinds>().Coins)->Paused();
}

TEST(Adverts, OneThatIsSkippedPaysNothingAndOneThatIsWatchedPaysOnce) {
    Venue venue;
    Player anna(venue, {.coins = 0});
    anna.Get<PhoneSheet>();
    anna.Touch("watchAdButton");
    anna.Await("Choices/Close early");
    anna.Pass(1);
    anna.Shoot("PhoneSheet_advert");
    anna.Touch("Choices/Close early");
    anna.Pass(3);
    EXPECT_EQ(CoinsOf(anna.Account()), 0);

    anna.Touch("watchAdButton");
    anna.Touch("Choices/Watch to the end");
    // The message names the amount, 100, which the account must then hold exactly.
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Reads(Translator::T("REWARDED_AD_COMPLETE", 100)); }));
    anna.AwaitGone("watchAdButton"); // for an hour
    EXPECT_EQ(CoinsOf(anna.Account()), 100);
}

TEST(Adverts, TheCoinsOutliveAFailedClaimAndAChangeOfScene) {
    Venue venue;
    Player anna(venue, {.coins = 0});
    anna.Tolerate();
    venue.Faults().calls["FreeCoinsService.WatchedRewardedAd"] = Mishap::Error;
    anna.Touch("watchAdButton");
    anna.Pass(15);
    EXPECT_EQ(CoinsOf(anna.Account()), 0);
    // The failed claim has paid nothing, and it must not leave the display waiting for coins
    // either.
    EXPECT_FALSE(CoinsStandStill(anna));

    // The advert button is not touched again from here on, so coins that arrive now can only come
    // from the claim kept since the failure.
    ReopenMenu(anna);
    venue.Faults().calls["FreeCoinsService.WatchedRewardedAd"] = Mishap::DropAfter;
    // The coins arrive while the mishap is still in force. Once it is lifted, the long wait leaves
    // room for further attempts, and a balance of still 100 shows that the same advert is not paid
    // twice.
    EXPECT_TRUE(anna.PassUntil([&] { return CoinsOf(anna.Account()) > 0; }, 70));
    venue.Faults().calls.clear();
    anna.Pass(90);
    EXPECT_EQ(CoinsOf(anna.Account()), 100);
}

TEST(Adverts, TheGamesOwnFilmStandsInForAFailingNetwork) {
    SetRemote("WatchAdDialogShow", "true");
    Venue venue;
    Player anna(venue, {.coins = 0});
    Phone::Current().adverts.hasAdverts = false;
    // With no adverts on the phone, the film has to come from the game's own catalogue, so that
    // must be loaded before the first touch.
    ASSERT_TRUE(anna.PassUntil([&] { return anna.Get<KivoAdDataFetcher>().IsLoaded(); }));
    anna.Touch("buyCoins");
    anna.Touch("WatchAdDialog/watch");
    // The first round is broken off and confirmed, and pays nothing. The second runs until
    // "earned" appears and is closed without a question.
    anna.Touch("KivoVideoAdDialog/close");
    anna.Touch("ConfirmationDialog/right");
    anna.AwaitGone("KivoVideoAdDialog");
    EXPECT_EQ(CoinsOf(anna.Account()), 0);

    anna.Touch("WatchAdDialog/watch");
    anna.Await("KivoVideoAdDialog/film");
    anna.Pass(0.6f);
    anna.Shoot("KivoVideoAdDialog_playing");
    anna.Await("KivoVideoAdDialog/earned");
    anna.Pass(0.5f);
    anna.Shoot("KivoVideoAdDialog_end");
    anna.Touch("KivoVideoAdDialog/close");
    anna.Await("CoinStoreDialog");
    EXPECT_TRUE(anna.PassUntil([&] { return CoinsOf(anna.Account()) == 100; }));
}

TEST(Adverts, TheWaitForOneThatNeverComesCanBeGivenUp) {
    Venue venue;
    Player anna(venue, {.coins = 0});
    anna.Tolerate("missing.webm");
    Phone::Current().adverts.hasAdverts = false;
    // Neither source can deliver now: the phone has no adverts, and the only film in the catalogue
    // does not exist. Cancelling is the way out that is tested.
    anna.Get<KivoAdDataFetcher>().LoadCatalogue(R"({"ads": [{"video": "missing.webm"}]})");
    anna.Touch("watchAdButton");
    anna.Pass(30);
    anna.Shoot("WaitForAdDialog_waiting");
    anna.Touch("WaitForAdDialog/cancel");
    anna.AwaitGone("WaitForAdDialog");
    EXPECT_EQ(CoinsOf(anna.Account()), 0);
    EXPECT_TRUE(anna.PassUntil([&] { return anna.CanTouch("watchAdButton"); }, 2));
}

static int InterstitialsSeenBy(Player& player) {
    return player.Get<LocalStatsService>().Stats().InterstitialAdsShowCompletes;
}

TEST(Adverts, NoMoreAdsEndsTheInterstitials) {
    Venue venue;
    Player anna(venue, {.level = 40, .coins = 5'000});
    WinAMatch(anna);
    ASSERT_TRUE(CloseAllUpTo(anna, "NoMoreAdsOfferDialog"));
    // The first win shows one interstitial. After the purchase a second win must leave the count
    // at 1, which the last check compares.
    EXPECT_EQ(InterstitialsSeenBy(anna), 1);
    anna.Touch("NoMoreAdsOfferDialog/buy");
    anna.AwaitGone("NoMoreAdsOfferDialog");
    anna.CloseDialogs();
    EXPECT_FALSE(anna.Sees("noMoreAdsButton"));

    WinAMatch(anna);
    anna.CloseDialogs();
    EXPECT_EQ(InterstitialsSeenBy(anna), 1);
}

TEST(Adverts, TheGamesOwnInterstitialTakesEveryThirdAttempt) {
    Venue venue;
    Player anna(venue, {.level = 40, .arguments = {"--platform", "windows"}});
    ASSERT_TRUE(anna.PassUntil([&] { return anna.Get<KivoAdDataFetcher>().IsLoaded(); }));
    int done = 0;
    for (int attempt = 0; attempt < 3; ++attempt)
        anna.Get<AdInterstitialHelper>().TryShowAd("Journey", [&] { ++done; });
    // No time passes between the attempts, so the first two call back at once. The third opens the
    // game's own film and holds its callback until that is closed.
    EXPECT_EQ(done, 2);
    anna.Touch("KivoVideoAdDialog/forward");
    anna.Await("KivoVideoAdDialog/countdown");
    // Skipping forward does not free the close button at once; the countdown comes first.
    EXPECT_FALSE(anna.CanTouch("KivoVideoAdDialog/close"));
    anna.Touch("KivoVideoAdDialog/close");
    EXPECT_EQ(done, 3);
}

TEST(Adverts, TheOtherGameIsPraisedWhereThereIsNoAdvertAtAll) {
    Venue venue;
    Player anna(venue, {.level = 40, .arguments = {"--platform", "browser"}});
    anna.Get<AdInterstitialHelper>().TryShowAd("Journey");
    anna.Await("MarlowenPromoDialog");
    // The promotion has to go before the button beneath it can be used. A rewarded advert has no
    // such substitute here, so she is told that it failed.
    anna.Leave("MarlowenPromoDialog");
    anna.Touch("watchAdButton");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Reads(Translator::T("REWARDED_AD_FAILED")); }));
}

TEST(Adverts, NetworksAreToldWhatThePlayerAnsweredAndCannotHoldHerUp) {
    Venue venue;
    Player anna(venue, {.level = 40});
    Phone& phone = Phone::Current();
    const auto told = [&](const char* answer) {
        // Asked again as time passes, since the answer reaches the networks with a delay. An entry
        // not yet written reads as empty and matches neither answer.
        return anna.PassUntil([&] { return phone.adverts.consents["IronSource Consent"] == answer; });
    };
    EXPECT_TRUE(told("true"));
    anna.Get<SettingsService>().SetPersonalizedAds(false);
    EXPECT_TRUE(told("false"));
    anna.Get<SettingsService>().SetPersonalizedAds(true);
    EXPECT_TRUE(told("true"));

    // The setting was just switched back on, so a "false" after this can only stem from the
    // refusal in the form.
    phone.advertConsent.needsForm = true;
    phone.advertConsent.Script({"Refuse"});
    phone.advertConsent.RequestUpdate();
    EXPECT_TRUE(anna.PassUntil([&] { return phone.advertConsent.IsFormDismissed(); }));
    EXPECT_TRUE(told("false"));
    anna.Touch("watchAdButton");
    // The refusal must also travel with the next request for an advert, as the extra "npa".
    EXPECT_TRUE(anna.PassUntil([&] { return phone.adverts.lastExtras.contains("npa"); }));

    anna.Pass(4);
    // Ask drops its callback, so whatever is shown on this panel never reports back. Going on then
    // depends on the game's own continue button.
    struct : PhonePanel { // an advert on it never ends
        void Ask(const PhoneQuestion&, Callback<int>) override {}
        void Notice(const std::string&, const std::string&) override {}
    } frozen;
    auto& interstitials = anna.Get<AdInterstitialHelper>();
    interstitials.TryLoadAd();
    anna.Pass(1);
    bool goesOn = false;
    interstitials.TryShowAd("Journey", [&] { goesOn = true; });
    anna.Touch("InterstitialAdWatchedContinue/continue");
    EXPECT_TRUE(anna.PassUntil([&] { return goesOn; }));
}

TEST(Adverts, OnlyTheDoubledClaimWhoseAdvertWasWatchedIsSentAgain) {
    Venue venue;
    Player anna(venue);
    std::vector<std::string> sent;
    // Holds the newest claim only; each new one replaces it. The test plays the server by raising
    // its events by hand.
    std::optional<RpcEventDistributor<AdReward>> call;
    const auto claim = [&](std::string name) {
        // The name is copied because this function runs long after claim has returned; the list
        // and the call are shared with the test.
        return [&, name] {
            sent.push_back(name);
            return call.emplace(std::make_shared<Event<const AdReward&>>(), std::make_shared<Event<>>());
        };
    };
    const auto below = [] { return TransformProvider().Get(TransformTag::MAIN_MENU_FROM_UNDER_SCREEN); };
    const auto offer = [&](const std::string& door) {
        anna.Get<DialogManager>().CreateDialog<WatchAdToDoubleDialog>()->Set<AdReward>(
            "Journey", {500, 2}, {1'000, 4}, {}, {below}, claim(door), claim(door + " doubled"), true);
    };
    offer("first");
    anna.Touch("WatchAdToDoubleDialog/collect");
    EXPECT_TRUE(CoinsStandStill(anna));
    // No advert was watched for this claim, so its failure ends the matter: "first" turns up only
    // once in the list at the end.
    call->OnFailed->Raise();
    anna.AwaitGone("WatchAdToDoubleDialog");
    EXPECT_FALSE(CoinsStandStill(anna));

    offer("second");
    anna.Touch("WatchAdToDoubleDialog/double");
    // The doubled claim is sent only after the advert, hence the wait for a second entry.
    ASSERT_TRUE(anna.PassUntil([&] { return sent.size() == 2; }));
    call->OnFailed->Raise();
    EXPECT_FALSE(CoinsStandStill(anna));

    ReopenMenu(anna);
    auto& pending = anna.Get<WatchAdToDoubleDialogStateCacher>();
    // Sends the kept claim again, which also puts a new call in place. The success raised next
    // therefore belongs to this attempt and not to the failed one.
    pending.HandleAdWatchedIfHasTickets<AdReward>(*Scenes::Current());
    call->OnSuccess->Raise({});
    EXPECT_TRUE(CoinsStandStill(anna)) << "its coins are on their way";
    EXPECT_TRUE(anna.PassUntil([&] { return !CoinsStandStill(anna); }));
    EXPECT_THAT(sent, testing::ElementsAre("first", "second doubled", "second doubled"));
    EXPECT_FALSE(pending.HasWatchedClaim<AdReward>());
}

}
