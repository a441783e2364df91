/*
 * Plays through the collections screens against the development server and checks that game and
 * server agree on what exists, what is owned and what is chosen. Most tests give the account its
 * items at the server while the player is being prepared, then touch tabs, sets and tiles, and
 * look at the account, the game's own managers or the screen. Others delay answers or make calls
 * fail, to see that choices, set rewards and tables for wins still end up right. Screenshots are
 * taken along the way.
 */
#include "devserver/collections/Items.h"
#include "devserver/collections/TablesForWins.h"
#include "game/debug/monkey/AutomatedTestingUtils.h"
#include "game/features/collections/sets/SetRewards.h"
#include "game/features/table_extras/tables/TableSwitcher.h"
#include "game/player/inventory/BoardsForWins.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/ui/earning/EarningTarget.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

namespace {

// Works from the main menu as well as from the open dialog: the button is pressed only if the
// dialog isn't there yet, after which just the tab changes. The pause gives the page time to
// appear before a caller touches it.
void OpenCollection(Player& player, const std::string& collection) {
    if (!player.Sees("CollectionsMainMenuDialog"))
        player.Touch("CollectionsButton");
    player.Touch("Tab_" + collection);
    player.Pass(1.5f);
}

}

TEST(Collections, TheServerHasTheSameCatalogue) {
    Venue venue;
    Player anna(venue);
    for (const char* collection : CollectionIds::All) { // a newcomer uses only what she has
        const int active = anna.Get<ISelectableManager>(collection).ActiveSelectableId();
        EXPECT_TRUE(devserver::Owns(anna.Account(), collection, active)) << collection;
    }
    std::map<std::string, std::set<int>> sets;
    std::size_t known = 0;
    for (const std::string& collection : devserver::CollectionNames())
        known += anna.Get<ICollectableList>(collection).GetAllItems().size();
    // The loop below goes through the server's items only. Equal totals make up for that: an extra
    // item in one of these collections of the game would show here.
    EXPECT_EQ(known, devserver::Catalogue().size());
    for (const devserver::CatalogueItem& theirs : devserver::Catalogue()) {
        SCOPED_TRACE(theirs.collection + " " + std::to_string(theirs.id));
        const CollectablePtr ours = anna.Get<CollectableProvider>().Get(theirs.id, theirs.collection);
        // An assertion and not an expectation, because comparing the fields of an item that the
        // game doesn't know would only add noise.
        ASSERT_TRUE(ours->IsKnownToClient());
        EXPECT_EQ(static_cast<int>(ours->Tier), theirs.tier);
        EXPECT_EQ(ours->SetId, theirs.set);
        EXPECT_EQ(ours->IsUnlockedByDefault, theirs.ownedByAll);
        EXPECT_EQ(ours->BoundGroupId, theirs.group);
        EXPECT_EQ(ours->BoundSeasonPassNumber, theirs.season);
        sets[theirs.collection].insert(theirs.set);
    }
    // Counts distinct set numbers, however many items share one. EveryPageShows relies on a third
    // set when it touches Set_3.
    for (const auto& [collection, ids] : sets)
        EXPECT_GE(ids.size(), 3) << collection;
}

TEST(Collections, EveryPageShows) {
    Venue venue;
    Player anna(venue,
                {.level = 12, .prepare = [](auto& p) {
                     // Uneven amounts make the pages differ: items 1, 4 and 7 get two pieces,
                     // items 2, 3, 5 and 6 get four. Items that don't drop get none.
                     for (const auto& item : devserver::Catalogue())
                         if (item.drops)
                             devserver::GivePieces(p, item.collection, item.id, item.id % 3 == 1 ? 2 : 4);
                     // One cup is given twice, so that the trophy page also has a duplicate to
                     // show.
                     for (const char* trophy : {"arena_cup_a", "arena_cup_a", "arena_cup_d", "ring_star", "ring_fire"})
                         devserver::GiveTrophy(p, trophy);
                 }});
    for (const std::string& collection : devserver::CollectionNames()) {
        // The dialog has to be open before its tabs can be looked for. OpenCollection then finds
        // it open and doesn't press the button again.
        if (!anna.Sees("CollectionsMainMenuDialog"))
            anna.Touch("CollectionsButton");
        anna.Pass(1);
        // The server may name a collection that has no tab here; it is passed over.
        if (!anna.Sees("Tab_" + collection))
            continue;
        OpenCollection(anna, collection);
        anna.Shoot("Collections_" + collection);
        anna.Touch("Set_3");
        anna.Pass(1.5f);
        anna.Shoot("Collections_" + collection + "_3");
        if (collection == "Boards") {
            anna.Touch("WhatGiftsHold"); // the gift of a set that isn't complete
            anna.Leave("GiftboxChancesDialog");
        }
    }
    OpenCollection(anna, "Trophy");
    anna.Pass(3);
    anna.Shoot("Collections_Trophies");
    anna.Touch("RING_arena_cup_a");
    anna.Await("TrophyPreviewDialog");
    anna.Pass(2);
    anna.Back();
    anna.Touch("Chances");
    anna.Await("GiftboxChancesItem");
    anna.Pass(1);
    anna.Shoot("GiftboxChancesDialog");
    anna.Back();
    anna.Touch("Explanation");
    anna.Await("CollectionsPopupDialog");
}

TEST(Collections, AStrokeOverTheTilesTurnsToTheNextSet) {
    Venue venue;
    Player anna(venue, {.level = 8});
    OpenCollection(anna, "Tables");
    anna.Touch("Set_1");
    anna.Pass(1);
    // The stroke starts on a tile, where a finger would land, and goes 200 to the left. It has to
    // turn the page although the tile could take the touch for itself.
    const Vec2 tile = anna.PlaceOf("Item_3");
    anna.Drag(tile, tile - Vec2(200, 0), 0.2f);
    anna.Pass(1);
    EXPECT_FALSE(anna.Sees("Item_3"));
}

TEST(Collections, WhatIsChosenStandsOnTheTable) {
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 1'000, .prepare = [](auto& p) {
                            for (const char* collection : {"Boards", "AvatarFrames"})
                                devserver::GivePieces(p, collection, 6);
                            devserver::GivePieces(p, "Tables", 11);
                        }});
    // The sets must fit the items, as a tile can be touched only on its own page: item 6 is on the
    // first, item 11 on the second.
    for (const auto& [collection, set, item] :
         {std::tuple("Boards", 1, 6), {"AvatarFrames", 1, 6}, {"Tables", 2, 11}}) {
        OpenCollection(anna, collection);
        anna.Touch("Set_" + std::to_string(set));
        anna.Touch("Item_" + std::to_string(item));
        anna.Pass(1);
        anna.Shoot(std::string("Collections_chosen") + collection);
    }
    anna.Leave("CollectionsMainMenuDialog");
    EXPECT_EQ(anna.Get<ISelectableManager>("Boards").ActiveSelectableId(), 6);
    EXPECT_EQ(anna.Get<ISelectableManager>("AvatarFrames").ActiveSelectableId(), 6);
    EXPECT_EQ(anna.Get<ISelectableManager>("Tables").ActiveSelectableId(), 11);
    GoToRoom(anna, firstRoom);
    anna.Touch(firstRoom);
    anna.Touch("useOwnTable");
    AwaitDeal(anna);
    PlayTurn(anna);
    anna.Pass(6);
    anna.Shoot("Game_ownThings");
    // The chosen table has to reach the running game, not just the manager that was asked above.
    EXPECT_TRUE(anna.Find<TableSwitcher>()->IsAlreadyQueuedOrDisplayed(11));
    auto& charges = anna.Get<ChargesManager>();
    // Using up the whole total leaves no charge, which is what brings up the text; it must then
    // appear exactly once.
    charges.ConsumeCharges(charges.TotalCharges());
    anna.Await("DICE_GAME_BUTTON_OUT_OF_CHARGES_TEXT");
    EXPECT_EQ(sight::FindAll("DICE_GAME_BUTTON_OUT_OF_CHARGES_TEXT").size(), 1u);
    anna.Pass(1);
    anna.Shoot("Game_noCharges");
}

TEST(Collections, AChoiceOutlivesTheLateAnswerToTheOneBefore) {
    Venue venue;
    Player anna(venue, {.level = 8, .prepare = [](auto& p) {
                            devserver::GivePieces(p, "AvatarFrames", 1);
                            devserver::GivePieces(p, "AvatarFrames", 7);
                        }});
    auto& frames = anna.Get<ISelectableManager>("AvatarFrames");
    OpenCollection(anna, "AvatarFrames");
    anna.Touch("Set_1");
    anna.Touch("Item_1");
    // Set after the first touch and before the second, so the choice of item 7 is made while
    // answers are slow.
    venue.Faults().answerDelay = 5;
    anna.Touch("Set_2");
    anna.Touch("Item_7");
    // Item 7 has been touched by now, yet item 1 is still expected to be active for a while.
    EXPECT_TRUE(anna.PassUntil([&] { return frames.ActiveSelectableId() == 1; }));
    venue.Faults().answerDelay = 0;
    anna.Pass(1);
    anna.Touch("Set_1");
    // The later choice has to win in the end, even with the page of the earlier one open again.
    EXPECT_TRUE(anna.PassUntil([&] { return frames.ActiveSelectableId() == 7; }));
}

TEST(Collections, ItemsAndWholeSetsAreSold) {
    Venue venue;
    Player anna(venue, {.level = 8});
    OpenCollection(anna, "Boards");
    anna.Touch("Set_2");
    anna.Touch("Item_12");
    anna.Pass(2);
    anna.Touch("PurchaseCollectableItemDialog/Buy");
    EXPECT_TRUE(anna.PassUntil([&] { return devserver::Owns(anna.Account(), "Boards", 12); }));
    anna.Pass(2);
    anna.Shoot("Collections_itemBought");
    anna.Leave("CollectionItemUnlockedDialog");
    anna.Leave("CollectionsMainMenuDialog");
    OpenCollection(anna, "Boards");
    anna.Touch("Set_2");
    anna.Touch("BuySet");
    anna.Await("SetBought");
    anna.Pass(1);
    anna.Shoot("Collections_setBought");
    // Item 7 was never bought by itself, unlike item 12, so it can only have come with the set.
    EXPECT_TRUE(devserver::Owns(anna.Account(), "Boards", 7));
    anna.Touch("ClaimSet");
    anna.Await("SetRewardOpening/Continue");

    // A tab that was pressed just as the darkness fell ends the show.
    AutomatedTestingUtils::SimulateButtonClick(sight::FindAll("Tab_Trophy").at(0)->GetComponent<Selectable>());
    anna.Touch("Tab_Boards");
    anna.Touch("Set_2");
    EXPECT_FALSE(anna.Sees("SetRewardOpening"));
}

TEST(Collections, AFailingClaimOfASetPaysOnceOrNotAtAll) {
    using Mishap = devserver::Faults::Mishap;
    Venue venue;
    Player anna(venue, {.level = 8, .coins = 0, .prepare = [](auto& p) { devserver::GiveSet(p, "AvatarFrames", 1); }});
    anna.Tolerate();
    // DropAfter has to come last: it is the one round that pays, and a set that has been claimed
    // couldn't be claimed again. The two rounds before it must leave the coins at 0 and the set
    // unclaimed.
    for (const Mishap mishap : {Mishap::Error, Mishap::DropBefore, Mishap::DropAfter}) {
        SCOPED_TRACE(static_cast<int>(mishap));
        venue.Faults().calls["SetsService.ClaimRewardForCollectingSet"] = mishap;
        anna.Touch("CollectionsButton");
        anna.Touch("Tab_AvatarFrames");
        anna.Touch("Set_1"); // a complete set is claimed as it is shown
        const bool paid = mishap == Mishap::DropAfter;
        // For the rounds that don't pay, the wait has to run out, which shows that no reward turns
        // up late within that time.
        EXPECT_EQ(anna.PassUntil([&] { return anna.Sees("SetRewardOpening/Continue"); }, 5), paid);
        if (paid)
            anna.Touch("SetRewardOpening/Continue");
        else
            anna.AwaitGone("CollectionsMainMenuDialog");
        anna.Pass(3);
        anna.CloseDialogs({"CollectionsMainMenuDialog"});
        EXPECT_EQ(anna.Account().rep.Coins > 0, paid);
        EXPECT_EQ(anna.Get<ClaimedSetsInfoRepStorage>().IsClaimed("AvatarFrames", 1), paid);
        // Whatever happened to the claim, no counter may go on showing an amount other than the
        // one it stands for.
        for (const auto& counter : World::Current().FindAll<EarningTarget>())
            EXPECT_EQ(counter->VisibleCurrency(), counter->Currency()) << counter->Name();
    }
}

TEST(Collections, WinsInEveryRoomEarnTheTable) {
    Venue venue;
    Player anna(venue, {.level = 12, .coins = 1'000});
    const auto& rooms = anna.Get<RoomInfosRepresentation>();
    for (int win = 0; win < 3; ++win) {
        // The first round starts at bet 1, the others at bet 0, which makes 2 + 3 + 3 = 8 of the 9
        // bet wins. The missing one, in the lowest bet room, is won in the game below.
        for (int bet = win == 0 ? 1 : 0; bet < 3; ++bet) // one is left to be played
            devserver::CountWinForTable(anna.Account(), rooms.FindBetRoomInfo(0, bet)->RoomId);
        if (const auto arena = rooms.FindArenaInfo(0))
            devserver::CountWinForTable(anna.Account(), arena->RoomId);
    }
    GoToRoom(anna, firstRoom);
    anna.Touch("TableForWinsButton");
    anna.Pass(3);
    anna.Shoot("RoomGroupUnlockedDialog_oneWinLeft");
    anna.Touch("PlayBetButton");
    AwaitDeal(anna);
    Win(anna);
    anna.Await("TableForWinsPopout");
    anna.Pass(0.9f);
    anna.Shoot("Game_tableForWins");
    anna.Pass(2);
    anna.Shoot("Game_tableWon");
    const auto table = anna.Get<BoardsForWinsHelper>().TableOf(0);
    EXPECT_TRUE(devserver::Owns(anna.Account(), "Tables", table->Id));
    EXPECT_TRUE(anna.Get<BoardsForWinsHelper>().IsOwned(*table));

    // The next group is complete when the game first hears of it.
    anna.Tolerate();
    // Keeps the game from claiming the second table while the wins are being counted. A claim that
    // succeeded early would break the check that it isn't owned yet.
    venue.Faults().calls["BoardsForWinsService.ClaimBoard"] = devserver::Faults::Mishap::Error;
    for (int win = 0; win < 3; ++win) {
        for (int bet = 0; bet < 3; ++bet)
            devserver::CountWinForTable(anna.Account(), rooms.FindBetRoomInfo(1, bet)->RoomId);
        devserver::CountWinForTable(anna.Account(), rooms.FindArenaInfo(1)->RoomId);
    }
    anna.Pass(0.5f);
    // From here on a claim can succeed, so this has to happen before the progress is announced.
    venue.Faults().calls.clear();
    auto& progress = anna.Get<BoardsForWinsRepStorage>();
    // Puts empty progress in place of the real one, so that the event reports a single step from
    // nothing to complete. The real progress is put back only after the listeners have run.
    const auto complete = std::exchange(progress.Data, Shared<BoardsForWinsProgress>::New());
    progress.OnProgressMade.Raise(1, progress.Data, complete);
    progress.Data = complete;
    const auto& tables = anna.Get<BoardsForWinsHelper>();
    // Right after the event the table isn't owned yet; it becomes so only as the game runs on.
    EXPECT_FALSE(tables.IsOwned(*tables.TableOf(1)));
    EXPECT_TRUE(anna.PassUntil([&] { return tables.IsOwned(*tables.TableOf(1)); }));
}

}
