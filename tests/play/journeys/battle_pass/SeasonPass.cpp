#include "devserver/services/BattlePassService.h"
#include "devserver/services/GameEventsService.h"
#include "game/features/battle_pass/BattlePassHelper.h"
#include "game/features/battle_pass/selling/PassPrompts.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

using DataMainServer::GameEvents::GameEventId;

static Arrival InASeason(Venue& venue, int points, bool closesDialogs = true) {
    devserver::StartEvent(venue.Server(), GameEventId::BATTLE_PASS, 20);
    return {.level = 12,
            .coins = 1'000,
            .prepare = [=](devserver::Player& account) { devserver::EarnPassPoints(account, points); },
            .closesDialogs = closesDialogs};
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
    anna.Touch("WatchAdToDoubleDialog/collect");
    anna.Pass(4);
    EXPECT_EQ(anna.Account().rep.Coins, before + 200);
    EXPECT_FALSE(anna.Sees("Level1/Free/ClaimButton"));
    anna.Touch("Level3/Free/Face");
    anna.Await("TooLowLevel");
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

    anna.Tolerate();
    venue.Faults().calls["BattlePassService.ClaimReward"] = devserver::Faults::Mishap::Error;
    anna.Touch("Level2/Paid/ClaimButton");
    anna.Pass(5);
    EXPECT_EQ(anna.Account().rep.Coins, 1'000);
    venue.Faults().calls.clear();
    anna.Touch("Level2/Paid/ClaimButton");
    anna.Pass(4);
    EXPECT_EQ(anna.Account().rep.Coins, 2'500);

    anna.Touch("BoostButton");
    anna.Touch("BuyBoostButton");
    EXPECT_TRUE(anna.PassUntil([&] { return pass.DidPurchaseBoost(); }));
    EXPECT_EQ(pass.GetCurrentLevel(), 13);
    anna.Pass(8);
    anna.Shoot("SeasonPassDialog_boosted");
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

TEST(SeasonPass, TheTicketIsOfferedAgainAsTheSeasonGoesOn) {
    Venue venue;
    Player anna(venue, InASeason(venue, 900));
    anna.Get<DialogManager>().CreateDialog(SeasonPassPurchaseDialogName::GetMidSeason());
    anna.Touch("SeasonPassPurchaseMidSeasonDialog/BuyTicketButton");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<BattlePassHelper>().DidBuyPass(); }));
}

TEST(SeasonPass, WhatWasLeftIsHandedOverAtTheSeasonsEnd) {
    Venue venue;
    Player anna(venue, InASeason(venue, 900));
    anna.Touch("SeasonPassButton");
    anna.Await("Level1");
    devserver::EndEvent(venue.Server(), GameEventId::BATTLE_PASS);
    anna.AwaitGone("SeasonPassDialog");
    anna.Await("SeasonPassUncollectedRewardsDialog");
    anna.Touch("CollectButton");
    anna.AwaitGone("SeasonPassUncollectedRewardsDialog");
    EXPECT_GE(anna.Account().rep.Coins, 1'000 + 200 + 400);
    EXPECT_FALSE(anna.Sees("SeasonPassButton"));
}

}
