#include "devserver/services/collections/Giftboxes.h"
#include "devserver/services/collections/Items.h"
#include "game/features/collections/unlocked/NewCollectableUnlockedDialog.h"
#include "game/features/giftboxes/opening/GiftboxOpeningDialog.h"
#include "game/player/inventory/giftboxes/WinPointManager.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/earning/EarningTarget.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

namespace {

using Mishap = devserver::Faults::Mishap;
constexpr char openingDialog[] = "GiftboxOpeningDialog";

void TapOn(Player& player) {
    player.Tap({40, 300});
}

// From the closed box to the summary; answers how many cards came out.
int TurnAllCards(Player& player, const std::string& album = {}) {
    const auto shoot = [&](const std::string& moment) {
        if (!album.empty())
            player.Shoot(album + "_" + moment);
    };
    player.Await("Tap to open");
    player.Pass(0.5f);
    shoot("closed");
    TapOn(player);
    player.Pass(0.45f);
    shoot("bursting");
    for (int cards = 0;; ++cards) {
        EXPECT_TRUE(player.PassUntil(
            [&] { return player.Sees("Summary") || (player.Sees("Prompt") && player.Reads("Tap to continue")); }));
        player.Pass(1.2f);
        if (player.Sees("Summary") || cards > 20) {
            shoot("summary");
            return cards;
        }
        shoot("card" + std::to_string(cards));
        TapOn(player);
        player.Pass(0.6f);
    }
}

void ExpectCountersToBeTrue(Player& player) {
    player.Pass(3);
    for (const auto& counter : World::Current().FindAll<EarningTarget>())
        EXPECT_EQ(counter->VisibleCurrency(), counter->Currency()) << counter->Name();
    EXPECT_EQ(player.Get<UserRepStorage>().UserRepData()->Coins, player.Account().rep.Coins);
}

}

TEST(Giftboxes, TheTenthWinBringsOne) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 1'000, .prepare = [](auto& p) { devserver::GiveWinPoints(p, 9); }});
    anna.Shoot("MainMenu_nineWins");
    WinAMatch(anna);
    anna.CloseDialogs();
    anna.Shoot("MainMenu_giftboxReady");
    const std::int64_t before = anna.Account().rep.Coins;
    anna.Touch("GiftboxClaimButton");
    EXPECT_GE(TurnAllCards(anna, "Giftbox_common"), 2);
    EXPECT_GT(anna.Account().rep.Coins, before);
    TapOn(anna);
    anna.Await("GiftboxSellOfferV2Dialog");
    anna.Pass(1);
    anna.Back();
    anna.AwaitGone(openingDialog);
    anna.CloseDialogs();
    EXPECT_EQ(anna.Get<WinPointManager>().WinPoints, 0);
    ExpectCountersToBeTrue(anna);
}

TEST(Giftboxes, BoughtOnesOpenAndOfferAnExtraCard) {
    Venue venue;
    Player anna(venue, {.level = 8, .prepare = [](auto& p) {
                            for (const auto& item : devserver::Catalogue())
                                if (item.drops)
                                    devserver::GivePieces(p, item.collection, item.id, item.id % 2 ? 3 : 4);
                        }});
    anna.Touch("GiftboxProgress");
    anna.Touch("Legendary/Buy");
    TurnAllCards(anna, "Giftbox_legendary");
    TapOn(anna);
    anna.Await("GiftboxSellOfferV1Dialog");
    anna.Pass(1);
    anna.Back();
    anna.Touch("GiftboxExtraRewardsDialog/Claim");
    anna.Await("Tap to turn it over", 60);
    anna.Touch("TurnCard");
    anna.Await("Tap to collect");
    anna.Shoot("GiftboxExtraRewardsDialog_turned");
    anna.Touch("TurnCard");
    anna.Await("NewCollectablesUnlockedDialog");
    anna.Pass(2);
    anna.CloseDialogs();
    ExpectCountersToBeTrue(anna);
}

TEST(Giftboxes, SeveralOpenOneAfterTheOther) {
    Venue venue;
    Player anna(venue, {.level = 8});
    devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER2, 2);
    TurnAllCards(anna, "Giftbox_rare");
    TapOn(anna);
    TurnAllCards(anna);
    anna.CloseDialogs();
    EXPECT_FALSE(anna.Sees(openingDialog));
    ExpectCountersToBeTrue(anna);
}

TEST(Giftboxes, ACompletedItemIsPutToUseFromItsDialog) {
    Venue venue;
    Player anna(venue, {.level = 8, .prepare = [](auto& p) {
                            for (const auto& item : devserver::Catalogue())
                                if (item.drops)
                                    devserver::GivePieces(p, item.collection, item.id, 3);
                        }});
    devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER3);
    TurnAllCards(anna);
    TapOn(anna);
    anna.Await("GiftboxSellOfferV2Dialog");
    anna.Pass(1);
    anna.Back();
    anna.Await("GiftboxExtraRewardsDialog");
    anna.Pass(1);
    anna.Back();
    anna.Await("NewCollectablesUnlockedDialog");
    const std::string collection = anna.Find<NewCollectableUnlockedDialog>()->CollectionId;
    anna.Touch("NewCollectablesUnlockedDialog/Use");
    anna.Pass(2);
    const int active = anna.Get<ISelectableManager>(collection).ActiveSelectableId();
    EXPECT_NE(active, 0) << collection;
    EXPECT_TRUE(devserver::Owns(anna.Account(), collection, active));
}

class ExtraCardMishaps : public testing::TestWithParam<Mishap> {};

TEST_P(ExtraCardMishaps, ShowNoCardAndKeepTheWatchedAdvert) {
    Venue venue;
    Player anna(venue, {.level = 8});
    devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER1);
    TurnAllCards(anna);
    TapOn(anna);
    anna.Await("GiftboxSellOfferV2Dialog");
    anna.Pass(1);
    anna.Back();
    anna.Tolerate();
    venue.Faults().calls["GiftboxesService.ClaimExtraRewards"] = GetParam();
    anna.Touch("GiftboxExtraRewardsDialog/Claim");
    EXPECT_FALSE(anna.PassUntil([&] { return anna.Sees("Tap to turn it over"); }, 60));
    venue.Faults().calls.clear();
    anna.Pass(20);
    if (GetParam() == Mishap::Error) {
        anna.Touch("GiftboxExtraRewardsDialog/Claim");
        anna.Await("Tap to turn it over", 2); // too soon for a second advert
    }
    anna.CloseDialogs();
    EXPECT_EQ(anna.ForemostDialog(), "");
    ExpectCountersToBeTrue(anna);
}

INSTANTIATE_TEST_SUITE_P(Giftboxes, ExtraCardMishaps,
                         testing::Values(Mishap::Error, Mishap::DropBefore, Mishap::DropAfter));

class GiftboxMishaps : public testing::TestWithParam<std::tuple<const char*, Mishap>> {};

TEST_P(GiftboxMishaps, ShowNothingAndLeaveNoCounterFrozen) {
    const auto [call, mishap] = GetParam();
    Venue venue;
    Player anna(venue, {.level = 8, .prepare = [](auto& p) { devserver::GiveWinPoints(p, 10); }});
    anna.Tolerate();
    venue.Faults().calls[call] = mishap;
    anna.Touch("GiftboxClaimButton");
    EXPECT_FALSE(anna.PassUntil([&] { return anna.Sees("CardCount"); }, 6));
    venue.Faults().calls.clear();
    anna.Pass(20);
    anna.CloseDialogs();
    EXPECT_FALSE(anna.Sees(openingDialog));
    ExpectCountersToBeTrue(anna);
    EXPECT_TRUE(anna.CanTouch("GiftboxClaimButton") || anna.CanTouch("GiftboxProgress"));
}

INSTANTIATE_TEST_SUITE_P(AtEachStep, GiftboxMishaps,
                         testing::Combine(testing::Values("GiftboxesService.ClaimWinPointBox",
                                                          "GiftboxesService.OpenBox"),
                                          testing::Values(Mishap::Error, Mishap::DropBefore, Mishap::DropAfter)));

}
