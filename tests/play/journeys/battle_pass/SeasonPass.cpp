/*
 * Plays battle pass seasons from the menu to the season's end and checks levels, coins, dialogs
 * and giftboxes. The server's event is started first, then a player arrives with points already
 * earned; after that a test touches buttons by path, lets game time pass and compares balances.
 * Faults, late answers and skipped days are set on the venue, so the same claim can also be tried
 * under failure. Sums of coins rest on the amount that the shared arrival hands out.
 */
#include "devserver/collections/Items.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/services/BattlePassService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "engine/draw/Particles.h"
#include "game/features/adverts/in_house/KivoAdDataFetcher.h"
#include "game/features/battle_pass/BattlePassHelper.h"
#include "game/features/battle_pass/selling/PassPrompts.h"
#include "game/features/rewards/wheels/state/FreeSpinClaims.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Matches.h"
#include "tests/play/player/Mishaps.h"

namespace kivo::play {

using DataMainServer::GameEvents::GameEventId;

// The event starts here, before the caller's Player is constructed from the result, so the season
// is already running when the account arrives. The points are captured by value because prepare
// runs after this function has returned. Tests that compare a whole balance count from these 1'000
// coins.
static Arrival InASeason(Venue& venue, int points, bool closesDialogs = true) {
    devserver::StartEvent(venue.Server(), GameEventId::BATTLE_PASS, 20);
    return {.level = 12,
            .coins = 1'000,
            .prepare = [=](devserver::Player& account) { devserver::EarnPassPoints(account, points); },
            .closesDialogs = closesDialogs};
}

static void WinGiftbox(devserver::Player& account) {
    DataMainServer::ClaimableReward::Reward box;
    box.GiftboxTier1TicketsReward = 1;
    Pay(account, box);
}

TEST(SeasonPass, AWinEarnsALevelWhoseRewardIsClaimedOnce) {
    Venue venue;
    Player anna(venue, InASeason(venue, 100));
    BattlePassHelper& pass = anna.Get<BattlePassHelper>();
    anna.Shoot("MainMenu_season");
    SitDown(anna);
    Win(anna);
    anna.Await("PassPointsPanel");
    anna.Pass(1.5f);
    anna.Shoot("Game_pass_points");
    LeaveTable(anna);
    anna.CloseDialogs();
    EXPECT_EQ(pass.GetCurrentLevel(), 1);
    EXPECT_EQ(pass.GetCurrentPointsInCurrentLevel(), 100);

    const std::int64_t before = anna.Account().rep.Coins;
    anna.Touch("SeasonPassButton");
    anna.Pass(4);
    anna.Shoot("SeasonPassDialog_claimable");
    anna.Touch("Level1/Free/ClaimButton");
    anna.Await("WatchAdToDoubleDialog");
    // Collecting declines the advert, so the plain 200 is due and not its double.
    anna.Touch("WatchAdToDoubleDialog/collect");
    anna.Pass(4);
    EXPECT_EQ(anna.Account().rep.Coins, before + 200);
    EXPECT_FALSE(anna.Sees("Level1/Free/ClaimButton"));
    anna.Touch("Level3/Free/Face");
    anna.Await("TooLowLevel");
    anna.Pass(0.5f);
    anna.Shoot("SeasonPassDialog_tooLow");

    // The variant has to be set before the dialog is closed, because closing is what brings the
    // offer and the variant decides which dialog that is.
    SetRemote("SeasonPassPurchaseDialogVariant", "2");
    anna.Touch("SeasonPassDialog/frameClose"); // the first time, that brings the offer
    anna.Await("SeasonPassPurchaseNoBoostDialog");
    anna.Pass(2);
    anna.CloseDialogs();
    ExpectTrueCounter(anna);
}

TEST(SeasonPass, TheTicketOpensTheGoldenTrackAndTheBoostAddsLevels) {
    Venue venue;
    Player anna(venue, InASeason(venue, 500));
    BattlePassHelper& pass = anna.Get<BattlePassHelper>();
    anna.Touch("SeasonPassButton");
    anna.Touch("InfoButton");
    anna.Touch("PlayButton");
    anna.Touch("BuyButton");
    anna.Touch("BuyTicketButton");
    EXPECT_TRUE(anna.PassUntil([&] { return pass.DidBuyPass(); }));
    anna.Pass(1.5f);
    anna.Shoot("SeasonPassDialog_ticket");
    anna.Pass(6);
    // By now 7.5 seconds have passed since the purchase, 1.5 before the picture and 6 after it,
    // and a burst still alive would mean fireworks that don't end.
    for (const Ref<ParticleSystem>& burst :
         sight::FindAll("SeasonPassDialog/fireworks").at(0)->GetComponentsInChildren<ParticleSystem>())
        EXPECT_FALSE(burst->IsAlive());

    anna.Touch("Level2/Paid/ClaimButton");
    anna.Pass(4);
    // 1'000 on arrival plus 1'500 for the paid reward of level 2; the ticket itself has taken no
    // coins.
    EXPECT_EQ(anna.Account().rep.Coins, 2'500);

    anna.Touch("BoostButton");
    anna.Await("BuyBoostButton");
    anna.Leave("SeasonPassPurchaseBoostDialog");
    anna.Leave("SeasonPassDialog");
    ASSERT_TRUE(anna.PassUntil([&] { return anna.CanTouch("SeasonAdvertButton"); }, 30)); // the menu's pages turn
    EXPECT_EQ(anna.TextOf("SeasonAdvertButton"), Translator::T("BOOST"));
    anna.Touch("SeasonAdvertButton");
    anna.Touch("BuyBoostButton");
    EXPECT_TRUE(anna.PassUntil([&] { return pass.DidPurchaseBoost(); }));
    EXPECT_EQ(pass.GetCurrentLevel(), 13);
    anna.Pass(8);
    anna.Shoot("SeasonPassDialog_boosted");
    anna.CloseDialogs();
    // A false result means that the button could not be touched at any moment of the 25 seconds.
    EXPECT_FALSE(anna.PassUntil([&] { return anna.CanTouch("SeasonAdvertButton"); }, 25)) << "there is nothing to buy";
}

TEST(SeasonPass, EveryKindOfRewardIsOpenedAsItIsClaimed) {
    Venue venue;
    Player anna(venue, InASeason(venue, 30'000));
    anna.Touch("SeasonPassButton");
    anna.Touch("BuyButton");
    anna.Touch("BuyWithBoostButton");
    anna.Pass(10);
    for (const auto& [place, dialog] : {std::pair{"Level1/Paid", "CollectionItemUnlockedDialog"},
                                        {"Level8/Paid", "CollectionItemUnlockedDialog"},
                                        {"Level4/Paid", "ScratchCardsContainerDialog"},
                                        {"Level10/Paid", "WildCardDialog"},
                                        {"Level9/Free", "SpinTheWheelContainerDialog"},
                                        {"Level5/Free", "GiftboxOpeningDialog"}}) {
        anna.Touch(std::string(place) + "/ClaimButton");
        anna.Await(dialog);
        anna.Pass(1);
        // Closing through the manager works for whatever dialog is on top, without knowing its
        // buttons. The wait that follows keeps the next touch from landing on a dialog that is
        // still closing.
        anna.Get<DialogManager>().ForemostDialog()->CloseDialog();
        anna.AwaitGone(dialog);
    }

    anna.Touch("NoThanks");
    anna.Pass(3);
    const std::int64_t before = anna.Account().rep.Coins;
    anna.Touch("InfiniteLevel/endlessPaid/ClaimButton");
    anna.Pass(0.9f);
    anna.Shoot("SeasonPassDialog_endless");
    EXPECT_EQ(anna.Account().rep.Coins, before + 10'000);
}

TEST(SeasonPass, AReturningSeasonPaysCoinsForItsItemsThatOneHas) {
    Venue venue;
    Arrival arrival = InASeason(venue, 500);
    // The new function keeps a copy of the old one, made before the assignment, and calls it
    // first, so the points are still earned although prepare is replaced.
    arrival.prepare = [earn = arrival.prepare](devserver::Player& account) {
        earn(account);
        for (const std::string& collection : devserver::CollectionNames())
            if (const auto item = devserver::SeasonItem(collection, 1))
                GivePieces(account, collection, *item);
    };
    Player anna(venue, arrival);
    anna.Touch("SeasonPassButton");
    anna.Touch("BuyButton");
    anna.Pass(1);
    anna.Shoot("SeasonPassPurchaseDialog_ownedItems");
    anna.Touch("BuyTicketButton");
    anna.Pass(8);
    anna.Touch("Level1/Paid/ClaimButton");
    anna.Pass(4);
    // 1'000 on arrival plus 1'000 in place of the item that the player already has.
    EXPECT_EQ(anna.Account().rep.Coins, 2'000);
}

// Claims the same reward again after each mishap. With DropAfter the server has paid and just its
// answer is lost, so the coins must be there; after the others the balance stays as it was. Since
// a paid reward loses its claim button, the mishap that pays has to come last in untilPaid.
TEST(SeasonPass, AFailedClaimPaysOnceOrNotAtAll) {
    Venue venue;
    Player anna(venue, InASeason(venue, 500));
    anna.Touch("SeasonPassButton");
    anna.Touch("BuyButton");
    anna.Touch("BuyTicketButton");
    anna.Pass(8);
    anna.Leave("SeasonPassDialog");
    for (const auto& [place, coins] : {std::pair("Level2/Paid", 1'500), {"Level1/Free", 200}})
        for (const Mishap mishap : untilPaid) {
            const auto claim = [&, button = std::string(place) + "/ClaimButton"] {
                anna.Touch("SeasonPassButton");
                anna.Touch(button);
                if (button.starts_with("Level1"))
                    anna.Touch("WatchAdToDoubleDialog/collect");
            };
            EXPECT_EQ(ClaimWithMishap(venue, anna, "BattlePassService.ClaimReward", mishap, claim),
                      mishap == Mishap::DropAfter ? coins : 0);
        }
    // Levels are counted from 0 here, and false stands for the free track: this is Level1/Free.
    EXPECT_TRUE(anna.Get<BattlePassHelper>().IsClaimed(0, false));
}

// Each round earns 10 points, spoils their report in another way and logs in again. The count must
// then be 10, 20, 30 and so on: a lower one would mean lost points, a higher one points counted
// twice.
TEST(SeasonPass, PointsCountOnceWhateverBecomesOfTheirReport) {
    Venue venue;
    Player anna(venue, InASeason(venue, 0));
    anna.Tolerate();
    BattlePassHelper& pass = anna.Get<BattlePassHelper>();
    for (int reports = 1; const Mishap mishap : untilPaid) {
        venue.Faults().calls["BattlePassService.EarnPoints"] = mishap;
        pass.EarnPoints(10);
        anna.Pass(0.5f);
        venue.Faults().calls.clear();
        AwaitLogin(anna);
        EXPECT_EQ(pass.GetCurrentPointsInCurrentLevel(), 10 * reports++);
    }
}

TEST(SeasonPass, ItIsIntroducedAndOfferedAgainAsTheSeasonGoesOn) {
    Venue venue;
    Player anna(venue, InASeason(venue, 900, false));
    ASSERT_TRUE(CloseAllUpTo(anna, "SeasonPassNewTableDialog"));
    anna.Pass(2);
    anna.CloseDialogs();

    const PassPrompts& prompts = anna.Get<PassPrompts>();
    // The days add up over the calls, so the checks fall 9, 11 and 19 days after the arrival. The
    // first value speaks for the offer in mid-season, the second for the one before the end:
    // neither is due at 9, the first at 11, both at 19.
    const auto afterDays = [&](int days) {
        venue.SkipTime(days * 24 * 3600);
        AwaitLogin(anna);
        anna.CloseDialogs();
        return std::pair(prompts.ShouldShowDialogOnStartMidSeason(), prompts.ShouldShowDialogOnStartBeforeSeasonEnd());
    };
    EXPECT_EQ(afterDays(9), std::pair(false, false));
    EXPECT_EQ(afterDays(2), std::pair(true, false));
    EXPECT_EQ(afterDays(8), std::pair(true, true));

    anna.Touch("SeasonPassButton");
    anna.Touch("EndlessBoostButton");
    anna.Await("SeasonPassPurchaseMidSeasonDialog");
    anna.Pass(2);
    EXPECT_FALSE(anna.Sees("BuyTicketButton"));
    anna.Touch("BuyWithBoostButton");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<BattlePassHelper>().DidPurchaseBoost(); }));
    anna.Pass(6);
    anna.Leave("SeasonPassDialog");

    // As if the game had started in a season that is newer than its pictures.
    anna.Get<BattlePassRepresentation>().FullInfo->PassInfo->SeasonNumber = 99;
    anna.Get<BattlePassEndedInformer>().Forget();
    anna.Touch("SeasonPassButton");
    anna.Await("SeasonPassDialog/update");
    anna.Pass(1);
    anna.Shoot("SeasonPassDialog_update");
    anna.Touch("SeasonPassDialog/frameClose");
    anna.AwaitGone("SeasonPassDialog");
}

// Without points the season ends with nothing to hand over. A giftbox won afterwards must open by
// itself and not wait for a dialog of uncollected rewards.
TEST(SeasonPass, ASeasonThatLeftNothingKeepsNoGiftboxShut) {
    Venue venue;
    Player anna(venue, InASeason(venue, 0));
    devserver::EndEvent(venue.Server(), GameEventId::BATTLE_PASS);
    anna.Pass(2);
    WinGiftbox(anna.Account());
    anna.Await("GiftboxOpeningDialog", 15);
}

TEST(SeasonPass, WhatWasLeftIsHandedOverAtTheSeasonsEnd) {
    Venue venue;
    Player anna(venue, InASeason(venue, 1'800)); // a spin of the wheel is among it
    // This spin is won apart from the season, which adds another. Collecting spends one, so 1 + 1
    // - 1 = 1 is left at the end; a second touch that spent one more would leave 0.
    WinSpins(anna.Account(), 1);
    anna.Touch("SeasonPassButton");
    anna.Await("Level1");
    DataMainServer::PersistentNotifications::PersistentNotificationReward box;
    box.GiftboxTier3Tickets = 1;
    devserver::Notify(anna.Account(), PersistentNotificationType::GiftReceived,
                      DataMainServer::PersistentNotifications::NotificationGiftReceived(), box);
    devserver::EndEvent(venue.Server(), GameEventId::BATTLE_PASS);
    anna.AwaitGone("SeasonPassDialog");
    anna.Await("SeasonPassUncollectedRewardsDialog");
    anna.Pass(2);
    // With answers two seconds late, the second touch falls while the first one's request is still
    // under way.
    venue.Faults().answerDelay = 2;
    anna.Touch("CollectButton");
    anna.Touch("CollectButton"); // spends no further spin
    anna.Await("Collected");
    venue.Faults().answerDelay = 0;
    anna.Pass(0.5f);
    anna.Shoot("SeasonPassUncollectedRewardsDialog_collected");
    anna.AwaitGone("SeasonPassUncollectedRewardsDialog");
    EXPECT_GE(anna.Account().rep.Coins, 1'000 + 200 + 400);
    EXPECT_FALSE(anna.Sees("SeasonPassButton"));
    EXPECT_TRUE(anna.Sees("openGift")) << "its sender's words wait";
    LogInAgain(anna);
    EXPECT_EQ(anna.Get<SpinTheWheelBasicNonHourlyClaim>().Tickets(), 1);
}

TEST(SeasonPass, WhatWasLeftIsPromisedUntilTheBackKeyCollectsIt) {
    Venue venue;
    Player anna(venue, InASeason(venue, 1'000)); // a giftbox is among it
    venue.Page("/debug/pass/next-season");
    anna.Await("SeasonPassUncollectedRewardsDialog");
    anna.Pass(12);
    EXPECT_FALSE(anna.Sees("GiftboxOpeningDialog")) << "the dialog promises it";

    ReopenMenu(anna); // as after a program that was killed
    ASSERT_TRUE(CloseAllUpTo(anna, "SeasonPassUncollectedRewardsDialog"));
    // Leaving by the back key counts as collecting: notification and ticket are both gone
    // afterwards, and a giftbox won later opens normally again.
    anna.Leave("SeasonPassUncollectedRewardsDialog");
    EXPECT_FALSE(anna.Get<PersistentNotificationsManager>().HasNotificationOfType(
        PersistentNotificationType::UncollectedBattlePassRewards));
    EXPECT_FALSE(anna.Get<GiftboxManager>().HasTicket());
    anna.CloseDialogs();
    WinGiftbox(anna.Account());
    anna.Await("GiftboxOpeningDialog");
}

TEST(SeasonPass, NoAdvertIsOfferedForARewardThatTheSeasonsEndHasPaid) {
    Venue venue;
    Player anna(venue, InASeason(venue, 200));
    anna.Tolerate("missing.webm");
    // No advert is at hand, and the one in the catalogue has a video that doesn't exist, so the
    // waiting dialog stays open long enough for the season to end under it.
    Phone::Current().adverts.hasAdverts = false;
    anna.Get<KivoAdDataFetcher>().LoadCatalogue(R"({"ads": [{"video": "missing.webm"}]})");
    anna.Touch("SeasonPassButton");
    anna.Touch("Level1/Free/ClaimButton");
    anna.Touch("WatchAdToDoubleDialog/double");
    anna.Await("WaitForAdDialog");
    venue.Page("/debug/pass/next-season");
    anna.AwaitGone("WaitForAdDialog", 3);
    anna.AwaitGone("WatchAdToDoubleDialog", 1);
    anna.AwaitGone("SeasonPassDialog", 1);
    anna.Leave("SeasonPassUncollectedRewardsDialog");
    anna.Touch("SeasonPassButton"); // the next one's
    anna.Await("SeasonPassDialog");
    // The new season starts without the old one's 200 points, so nothing is claimable in it.
    EXPECT_FALSE(anna.Sees("Level1/Free/ClaimButton"));
}

TEST(SeasonPass, ItsButtonWearsOneSeasonAtATime) {
    Venue venue;
    Player anna(venue, InASeason(venue, 0));
    anna.Get<BattlePassHelper>().EarnPoints(10);
    anna.Pass(1);
    EXPECT_EQ(sight::FindAll("SeasonPassButton/Ground1").size(), 1);
    venue.Page("/debug/pass/next-season");
    anna.Await("SeasonPassButton/Ground2");
    EXPECT_FALSE(anna.Sees("SeasonPassButton/Ground1"));
}

}
