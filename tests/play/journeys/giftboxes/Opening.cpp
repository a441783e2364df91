/*
 * Follows a giftbox from the moment it is earned, bought or given until its cards, the summary and
 * the offers after it are done with. Most of the tests prepare an account, hand it tickets or win
 * points, and let TurnAllCards tap through the box. That helper stops at the summary, so a tap has
 * to follow before the offers can come. Mishaps are set by the name of a server call; Recover
 * lifts them and waits for the log-in, and ExpectCountersToBeTrue then compares the screen, the
 * client and the server. That order matters, because the numbers can't agree while the client is
 * cut off.
 */
#include "devserver/collections/Giftboxes.h"
#include "devserver/collections/Items.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Sprite.h"
#include "game/features/collections/sets/SetRewards.h"
#include "game/features/giftboxes/opening/GiftboxOpeningDialog.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/giftboxes/WinPointManager.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/earning/EarningTarget.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

namespace {

using Mishap = devserver::Faults::Mishap;
// The late answer isn't among these. It has a test of its own, because there the box is shown
// after all.
constexpr Mishap mishaps[] = {Mishap::Error, Mishap::DropBefore, Mishap::DropAfter};
constexpr char openingDialog[] = "GiftboxOpeningDialog";

// One fixed place serves the closed box, the cards and the summary alike, so nothing has to be
// looked up while they move.
void TapOn(Player& player) {
    player.Tap({40, 300});
}

// From the closed box to the summary; answers how many cards came out.
int TurnAllCards(Player& player, const std::string& album = {}) {
    // Pictures are taken just for callers that name an album. The others run through the same
    // steps and waits without them.
    const auto shoot = [&](const std::string& moment) {
        if (!album.empty())
            player.Shoot(album + "_" + moment);
    };
    player.Await("TAP_TO_OPEN");
    player.Pass(0.5f);
    shoot("closed");
    TapOn(player);
    // Short enough to catch the box while it is still bursting.
    player.Pass(0.45f);
    shoot("bursting");
    // Counts the cards that were tapped away. With two cards the rounds are: card 0 and a tap,
    // card 1 and a tap, then the summary in the third round, which answers 2. A box that doesn't
    // end is given up after more than 20, so the loop can't run forever.
    for (int cards = 0;; ++cards) {
        EXPECT_TRUE(player.PassUntil(
            [&] { return player.Sees("Summary") || (player.Sees("Prompt") && player.Sees("TAP_TO_CONTINUE")); }));
        // The summary is looked for again after this wait, because the picture and the decision
        // need a screen that has settled.
        player.Pass(1.2f);
        if (player.Sees("Summary") || cards > 20) {
            shoot("summary");
            return cards;
        }
        shoot("card" + std::to_string(cards));
        TapOn(player);
        // Gives the old prompt time to go, so that the next round doesn't count the same card
        // twice.
        player.Pass(0.6f);
    }
}

// The faults must go first, or the new log-in could run into them. After a mere error the
// connection is still there and the wait ends at once.
void Recover(Venue& venue, Player& player) {
    venue.Faults().calls.clear();
    EXPECT_TRUE(player.PassUntil([&] { return player.Get<MainServerConnection>().IsAuthenticated(); }));
}

void ExpectCountersToBeTrue(Player& player) {
    // The counters run up to their amount, so they get three seconds before they are compared.
    player.Pass(3);
    for (const auto& counter : World::Current().FindAll<EarningTarget>())
        EXPECT_EQ(counter->VisibleCurrency(), counter->Currency()) << counter->Name();
    // The counters could agree with a client that is itself wrong, so its coins are compared with
    // the server's as well.
    EXPECT_EQ(player.Get<UserRepStorage>().UserRepData()->Coins, player.Account().rep.Coins);
}

}

TEST(Giftboxes, WinsBringOneWhoseCardCompletesABoardAndItsSet) {
    Venue venue;
    // The card is fixed before the player starts, so that the box holds a piece of the very board
    // that is one short.
    venue.Page("/debug/giftboxes/rig?collection=Boards&item=6");
    Player anna(venue, {.level = 8, .coins = 1'000, .prepare = [](auto& p) {
                            // Eight points and a win make nine, which isn't enough for the button.
                            // The second win makes ten and brings it.
                            devserver::GiveWinPoints(p, 8);
                            // Boards 1 to 5 get four pieces and board 6 gets three, so the one
                            // card from the box completes both the board and the set.
                            for (int board = 1; board <= 6; ++board)
                                devserver::GivePieces(p, "Boards", board, board == 6 ? 3 : 4);
                        }});
    WinAMatch(anna);
    anna.CloseDialogs();
    anna.Shoot("MainMenu_nineWins");
    EXPECT_FALSE(anna.Sees("GiftboxClaimButton"));
    WinAMatch(anna);
    anna.CloseDialogs();
    anna.Shoot("MainMenu_giftboxReady");

    // Read before the box is claimed, as the comparison below is about what came out of it.
    const std::int64_t before = anna.Account().rep.Coins;
    anna.Touch("GiftboxClaimButton");
    EXPECT_EQ(TurnAllCards(anna, "Giftbox_won"), 2);
    EXPECT_GT(anna.Account().rep.Coins, before);
    // The ten points are spent on the box.
    EXPECT_EQ(anna.Get<WinPointManager>().WinPoints, 0);
    TapOn(anna);
    // The two offers come one after the other, and the back key has to dismiss each before the
    // dialog for the new board appears.
    for (const char* offer : {"GiftboxSellOfferV2Dialog", "GiftboxExtraRewardsDialog"}) {
        anna.Await(offer);
        anna.Pass(1);
        anna.Back();
    }
    anna.Touch("NewCollectablesUnlockedDialog/Use");
    anna.CloseDialogs();

    anna.Touch("CollectionsButton");
    anna.Touch("Tab_Boards"); // a complete set is claimed as it is shown
    anna.Await("SetRewardOpening/Continue");
    anna.Pass(0.5f);
    anna.Shoot("Collections_setReward");
    anna.Touch("SetRewardOpening/Continue");
    EXPECT_TRUE(anna.Get<ClaimedSetsInfoRepStorage>().IsClaimed("Boards", 1));
    anna.Leave("CollectionsMainMenuDialog");
    ExpectCountersToBeTrue(anna);

    // The board was put to use in the dialog above, so it must be found among what is drawn at the
    // table and not just in the collection.
    SitDown(anna);
    anna.Shoot("Game_wonBoard");
    EXPECT_TRUE(std::ranges::any_of(World::Current().FindAll<MeshRenderer>(),
                                    [](const auto& mesh) { return mesh->sprite == Sprite::Load("Boards/6"); }));
}

TEST(Giftboxes, BoughtOnesOpenAndOfferAnExtraCard) {
    Venue venue;
    // Pieces are given of the things that can come out of a box: three for odd numbers and four
    // for even ones. A card may thus either complete a thing or be one more of what is complete.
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
    // The extra card comes after an advert, which is why this wait is so much longer than the
    // others.
    anna.Await("TAP_TO_REVEAL_TEXT", 60);
    anna.Touch("TurnCard");
    anna.Await("TAP_TO_CLAIM_TEXT");
    anna.Shoot("GiftboxExtraRewardsDialog_turned");
    anna.Touch("TurnCard");
    anna.Await("NewCollectablesUnlockedDialog");
    anna.Pass(2);
    anna.CloseDialogs();
    ExpectCountersToBeTrue(anna);
}

TEST(Giftboxes, AnExtraCardOfWhatOneHasCountsTheChargesUpOnceItIsTurned) {
    Venue venue;
    // One piece of everything that can drop, so whichever card comes is of a thing the player has
    // some of already.
    Player anna(venue, {.level = 8, .prepare = [](auto& p) {
                            for (const auto& item : devserver::Catalogue())
                                if (item.drops)
                                    devserver::GivePieces(p, item.collection, item.id);
                        }});
    devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER1);
    TurnAllCards(anna);
    TapOn(anna);
    anna.Await("GiftboxSellOfferV2Dialog");
    anna.Pass(1);
    anna.Back();
    // Read before the claim, because the client may know the new total before the card is turned.
    const int before = anna.Get<ChargesManager>().TotalCharges();
    // Looks the counter up anew at each call and reads the number on the screen, not the amount
    // behind it. The at() throws when the counter isn't there, so the test fails instead of
    // reading nothing.
    const auto shown = [] {
        const auto counter = sight::FindAll("GiftboxExtraRewardsDialog/charges").at(0);
        return counter->GetComponent<EarningTarget>()->VisibleCurrency();
    };
    anna.Touch("GiftboxExtraRewardsDialog/Claim");
    anna.Await("TAP_TO_REVEAL_TEXT", 60);
    // Face down, the card must not give away its worth: the number moves after it was turned, and
    // then to the manager's full total.
    EXPECT_EQ(shown(), before);
    anna.Touch("TurnCard");
    anna.Await("TAP_TO_CLAIM_TEXT");
    EXPECT_GT(shown(), before);
    EXPECT_EQ(shown(), anna.Get<ChargesManager>().TotalCharges());
}

TEST(Giftboxes, WhoHurriesThroughOneSeesItAllAndBuysNothing) {
    constexpr char offer[] = "GiftboxSellOfferV2Dialog";
    Venue venue;
    Player anna(venue, {.level = 8});
    devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER2);
    anna.Await("TAP_TO_OPEN");
    for (int taps = 0; !anna.Sees("Summary"); ++taps) {
        // Ends the test when the box has closed too early or after 60 taps, which are 18 seconds
        // of tapping. Without a limit a stuck box would keep the loop going.
        ASSERT_TRUE(anna.Sees(openingDialog) && taps < 60);
        anna.Back(); // neither leaves the box nor asks whether to quit
        EXPECT_EQ(anna.Get<DialogManager>().CreatedDialogCount(), 1);
        TapOn(anna);
        anna.Pass(0.3f);
    }
    // Taken while the summary is in sight, since the taps go on at this place after it has made
    // room for the offer.
    const Vec2 middle = anna.PlaceOf("Summary");
    // The comma taps first and then looks, so each step of waiting is also a tap, and the last one
    // may fall just as the offer comes up.
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Tap(middle), anna.Sees(offer); }));
    for (int taps = 0; taps < 10; ++taps) {
        // Ten taps within two seconds go to the buying button of an offer that has just appeared.
        // They belong to the hurrying and must buy nothing.
        anna.Tap(anna.PlaceOf("GiftboxSellOfferV2Dialog/Buy"));
        anna.Pass(0.2f);
    }
    EXPECT_EQ(anna.Get<IAPStore>().TotalIAPCount(), 0);
    // A touch after that time is meant, and it has to buy exactly once.
    anna.Touch("GiftboxSellOfferV2Dialog/Buy");
    EXPECT_TRUE(anna.PassUntil([&] { return anna.Get<IAPStore>().TotalIAPCount() == 1; }));
}

TEST(Giftboxes, AnInvitationBesideOneKeepsNobodyFromOpeningIt) {
    Venue venue;
    Player anna(venue, {.level = 8});
    devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER2);
    anna.Await("TAP_TO_OPEN");
    // The invitation comes while the closed box is on the screen, which is the moment this test is
    // about.
    venue.Page("/debug/friends/invite");
    anna.Await("FriendGameInvitationDialog");
    anna.Pass(1);
    anna.Tap(anna.PlaceOf("FriendGameInvitationDialog/sender")); // says nothing about the box
    anna.Back();
    anna.Pass(1);
    // Neither the tap on the invitation nor the back key may open the box, close it or ask a
    // question about it.
    EXPECT_TRUE(anna.Sees("TAP_TO_OPEN"));
    EXPECT_FALSE(anna.Sees("ConfirmationDialog"));
    EXPECT_GT(TurnAllCards(anna, "Giftbox_invited"), 0);
    TapOn(anna);
    anna.Await("GiftboxSellOfferV2Dialog");
    anna.Pass(4);
    anna.Back();
    anna.AwaitGone("GiftboxSellOfferV2Dialog");
    // The invitation has outlasted the box and its offer, and can still be answered.
    EXPECT_TRUE(anna.CanTouch("FriendGameInvitationDialog/ready"));
}

TEST(Giftboxes, OneThatComesWhileAnOpponentIsAwaitedWaitsToo) {
    devserver::Options options = Venue::Quiet();
    // Has to be longer than the four seconds that pass below before the check, in which Anna is
    // still to be without an opponent. No second player is made here, so the game she wins depends
    // on this as well.
    options.computerAfter = 6;
    Venue venue(options);
    Player anna(venue, {.level = 8});
    // The buttons lead to where an opponent is awaited. There must be at least one, since the
    // first also names the room to go to and the trace. The flag tells whether the player leaves
    // again or plays the game.
    struct Wait {
        std::vector<const char*> buttons;
        bool isLeft;
    };
    // A custom game that is left, a first room that is left, and a first room where the game is
    // played to its end.
    for (const Wait& wait :
         {Wait{{"CustomGameButton", "create/button", "bet"}, true}, {{firstRoom}, true}, {{firstRoom}, false}}) {
        SCOPED_TRACE(wait.buttons[0]);
        GoToRoom(anna, wait.buttons[0]);
        for (const char* button : wait.buttons)
            anna.Touch(button);
        anna.Pass(1);
        devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER2);
        anna.Pass(3);
        // The ticket has been there for three seconds, yet the box must not cover the wait for an
        // opponent. It opens once the wait or the game is over.
        EXPECT_FALSE(anna.Sees(openingDialog));
        if (wait.isLeft) {
            anna.Back();
        } else {
            AwaitDeal(anna);
            Win(anna);
            LeaveTable(anna);
            EXPECT_TRUE(anna.CloseDialogsUntil([&] { return anna.Sees(openingDialog); }));
        }
        EXPECT_GT(TurnAllCards(anna), 0);
        TapOn(anna);
        anna.CloseDialogs({"GiftboxSellOfferV2Dialog", "GiftboxExtraRewardsDialog"});
    }
}

TEST(Giftboxes, SeveralOpenOneAfterTheOther) {
    Venue venue;
    Player anna(venue, {.level = 8});
    // Two tickets at once. The tap on the first summary leads straight to the second box, and the
    // offer follows after the second one.
    devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER2, 2);
    TurnAllCards(anna, "Giftbox_rare");
    TapOn(anna);
    TurnAllCards(anna);
    TapOn(anna);
    anna.Await("GiftboxSellOfferV2Dialog");
    anna.Pass(4);
    anna.Leave("GiftboxSellOfferV2Dialog");
    anna.Await("GiftboxExtraRewardsDialog");
    anna.Tap(anna.PlaceOf("GiftboxExtraRewardsDialog/Claim")); // meant for what lay there before
    anna.Pass(1);
    EXPECT_EQ(anna.ForemostDialog(), "GiftboxExtraRewardsDialog");
    anna.CloseDialogs();
    // Both tickets are used up, so closing the remaining dialogs must not bring out a third box.
    EXPECT_FALSE(anna.Sees(openingDialog));
    ExpectCountersToBeTrue(anna);
}

TEST(Giftboxes, ABoxWhoseAnswerComesLateIsShownAfterAll) {
    Venue venue;
    Player anna(venue, {.level = 8});
    anna.Tolerate();
    venue.Faults().calls["GiftboxesService.OpenBox"] = Mishap::Late;
    devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER2);
    anna.Await(openingDialog);
    // The dialog gives up before the answer is there and closes. The box is shown again when the
    // answer has come.
    anna.AwaitGone(openingDialog, 30);
    // The coins were credited when the server opened the box, before the player sees it. Showing
    // it late must therefore add nothing to them.
    const std::int64_t held = anna.Account().rep.Coins;
    TurnAllCards(anna);
    TapOn(anna);
    anna.CloseDialogs();
    EXPECT_EQ(anna.Account().rep.Coins, held);
    EXPECT_FALSE(anna.Sees(openingDialog));
    ExpectCountersToBeTrue(anna);
}

TEST(Giftboxes, AFailingExtraCardIsNotShownAndKeepsTheWatchedAdvert) {
    Venue venue;
    // The extra card is fixed too, so the three rounds differ in their mishap and not in their
    // luck.
    venue.Page("/debug/giftboxes/rig?collection=Emotes&item=30");
    Player anna(venue, {.level = 8});
    anna.Tolerate();
    for (const Mishap mishap : mishaps) {
        SCOPED_TRACE(static_cast<int>(mishap));
        devserver::GiveTickets(anna.Account(), GiftboxType::NORMAL_TIER1);
        TurnAllCards(anna, "Giftbox_common");
        TapOn(anna);
        anna.Await("GiftboxSellOfferV2Dialog");
        anna.Pass(1);
        anna.Back();
        // Set right before the claim, so the box itself opens undisturbed.
        venue.Faults().calls["GiftboxesService.ClaimExtraRewards"] = mishap;
        anna.Touch("GiftboxExtraRewardsDialog/Claim");
        // The server has done its part before the connection drops in the last case, so the card
        // is still shown after the next log-in. After an error or a call that never arrived there
        // is nothing to show.
        EXPECT_EQ(anna.PassUntil([&] { return anna.Sees("TAP_TO_REVEAL_TEXT"); }, 14), mishap == Mishap::DropAfter);
        Recover(venue, anna);
        if (mishap == Mishap::Error) {
            anna.Touch("GiftboxExtraRewardsDialog/Claim");
            anna.Await("TAP_TO_REVEAL_TEXT", 2); // too soon for a second advert
        }
        anna.CloseDialogs();
        ExpectCountersToBeTrue(anna);
    }
}

// The parameter is the name of the server call that goes wrong. Each of the three names runs
// through the three mishaps, which makes nine rounds.
class GiftboxMishaps : public testing::TestWithParam<const char*> {};

TEST_P(GiftboxMishaps, ShowNothingLeaveNoCounterFrozenAndEnd) {
    Venue venue;
    Player anna(venue, {.level = 8});
    anna.Tolerate();
    auto& charges = anna.Get<ChargesManager>();
    // The same player goes through the mishaps one after the other, so a counter or a dialog left
    // over from one would disturb the next.
    for (const Mishap mishap : mishaps) {
        SCOPED_TRACE(static_cast<int>(mishap));
        // Ten points are the price of a box, so the button is there in each round.
        devserver::GiveWinPoints(anna.Account(), 10);
        charges.ConsumeCharges(1); // the server is told before it opens a box
        venue.Faults().calls[GetParam()] = mishap;
        anna.Touch("GiftboxClaimButton");
        const bool isOpened = anna.PassUntil([&] { return anna.Sees("TAP_TO_OPEN"); }, 12);
        EXPECT_EQ(isOpened, mishap == Mishap::DropAfter); // the next log-in tells what was done, and all goes on
        // A failed opening isn't tried again and again.
        EXPECT_TRUE(isOpened || !anna.PassUntil([&] { return anna.Sees(openingDialog); }, 3));
        // Reached with the box open or not. Closing the dialogs ends what is left of it, and then
        // the numbers have to agree again.
        Recover(venue, anna);
        anna.CloseDialogs();
        ExpectCountersToBeTrue(anna);
    }
}
INSTANTIATE_TEST_SUITE_P(AtEachStep, GiftboxMishaps,
                         testing::Values("GiftboxesService.ClaimWinPointBox", "ChargesService.ConsumeCharge",
                                         "GiftboxesService.OpenBox"));

}
