/*
 * Checks the menu's carousel of adverts: where its pages lead, which of them are kept, and which
 * table a page chooses. Most steps wait for a page to turn into view before touching it. One test
 * takes the pages out of the carousel and lays them on sheets, so that those it would leave out
 * are pressed too, and the choice of a stake is tested as a plain function without a venue.
 */
#include "engine/core/Templates.h"
#include "game/menu/MainMenuUI.h"
#include "game/menu/carousel/AdvertRooms.h"
#include "game/ui/lists/KivoScrollSnap.h"
#include "tests/play/player/Album.h"
#include "tests/play/player/AllEvents.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

static Ref<KivoHorizontalScrollSnap> AdvertsInView() {
    return sight::FindAll("AdvertCarousel").at(0)->GetComponent<KivoHorizontalScrollSnap>();
}

// The pages turn by themselves.
static void TouchAdvert(Player& anna, const std::string& button) {
    // ASSERT_TRUE returns from this helper alone, so after a failure the calling test still runs
    // on.
    ASSERT_TRUE(anna.PassUntil([&] { return anna.CanTouch(button); }, 30)) << button;
    anna.Touch(button);
}

TEST(Carousel, LeadsToTheTournamentAndTheArena) {
    Venue venue;
    Player anna(venue, {.level = 30, .coins = 50'000});
    TouchAdvert(anna, "PlayTournamentPage");
    anna.Await("TournamentScreen");
    Scenes::Load("MainMenu");
    anna.Pass(1);
    anna.CloseDialogs();
    TouchAdvert(anna, "PlayArenaPage");
    anna.Await("ArenaScreen");
}

TEST(Carousel, APageThatHasJustTurnedTakesNoPress) {
    Venue venue;
    Player anna(venue, {.level = 30, .coins = 50'000});
    for (int turn = 0; turn < 4; ++turn) {
        const int before = AdvertsInView()->CurrentPage();
        ASSERT_TRUE(anna.PassUntil([&] { return AdvertsInView()->CurrentPage() != before; }));
        // The tap comes 0.2 seconds after the turn, when a press meant for the old page would hit
        // the new one. Half a second then gives a wrongly opened screen time to show.
        anna.Pass(0.2f);
        anna.Tap(sight::OnScreen(AdvertsInView()->Owner()).Center());
        anna.Pass(0.5f);
        EXPECT_EQ(Scenes::ActiveName(), "MainMenu");
        EXPECT_EQ(anna.ForemostDialog(), "");
        EXPECT_FALSE(anna.Sees("ArenaScreen") || anna.Sees("TournamentScreen"));
    }
}

TEST(Carousel, ASeasonsPageStartsAGameAtItsTable) {
    Venue venue;
    venue.Page("/debug/events/start?kind=WINTER_ROOM_DYNAMICBET_1");
    Player anna(venue, {.level = 30, .coins = 4'000});
    TouchAdvert(anna, "WinterRoomAdvert");
    AwaitDeal(anna);
    anna.Shoot("Table_winter");
}

TEST(Carousel, KeepsTheFourPagesThatMatterMostAndNoneIsDead) {
    Venue venue;
    StartAllEvents(venue);
    Player anna(venue, {.level = 11, .coins = 50'000});
    EXPECT_EQ(AdvertsInView()->PageCount(), 4);
    EXPECT_FALSE(anna.Sees("HalloweenRoomAdvert") || anna.Sees("ArenaAdvert"));

    std::vector<std::string> pages = Content::List("UI/Carousel", ".xml", false);
    std::erase_if(pages, [](const std::string& path) {
        return !Content::ReadText(Content::FileOf(path, ".xml")).starts_with("<Use template=\"UI/Carousel/Page\"");
    });
    ASSERT_GE(pages.size(), 28u);
    Transform& canvas = anna.Find<MainMenuUI>()->GetComponentInParent<Canvas>()->GetTransform();
    constexpr std::size_t onASheet = 8;
    for (std::size_t first = 0; first < pages.size(); first += onASheet) {
        std::vector<Ref<SceneObject>> sheet;
        for (std::size_t i = 0; i < onASheet && first + i < pages.size(); ++i) {
            sheet.push_back(Scenes::Current()->Instantiate(pages[first + i], &canvas));
            // Four columns and two rows around the centre: x is -660, -220, 220 or 660, and y is
            // 270 for the first four pages and -270 for the rest.
            sheet.back()->GetTransform().SetLocalPosition({440.0f * (i % 4) - 660, i < 4 ? 270 : -270, 0});
        }
        anna.Pass(0.3f);
        album::KeepPicture("Carousel_" + std::to_string(first / onASheet));
        for (const Ref<SceneObject>& page : sheet) {
            // These lead to no dialog, or only with an offer that this player hasn't got.
            if (std::ranges::any_of(std::array{"Arena", "Tournament", "Golden", "Diamond"},
                                    [&](const char* word) { return page->Name().find(word) != std::string::npos; }))
                continue;
            page->GetComponentsInChildren<Button>().back()->Press();
            EXPECT_TRUE(anna.PassUntil([&] { return !anna.ForemostDialog().empty(); }, 2)) << page->Name();
            anna.Pass(0.6f);
            // Clears whatever the page has opened, at most six dialogs deep. One left behind would
            // make the next page's check pass without its own doing.
            for (int i = 0; i < 6 && !anna.ForemostDialog().empty(); ++i)
                anna.Back(), anna.Pass(0.6f);
        }
        for (const Ref<SceneObject>& page : sheet)
            page->Destroy();
    }
}

TEST(Carousel, ChoosesTheDearestStakeThatFitsWhateverTheOrder) {
    std::vector<Shared<RoomInfoBet>> rooms;
    for (const auto& [bet, level] : {std::pair{250, 1}, {1'000, 9}, {500, 1}, {100, 1}, {200, 1}}) {
        RoomInfoBet room;
        room.BetCoins = bet;
        room.MinLevel = level;
        rooms.push_back(room);
    }
    // Being able to pay a stake isn't enough: 2'000 coins get 500 although the 1'000 room is open
    // at level 9. Too few coins still get the lowest stake that the minimum allows, as 100 and
    // even -8 show. With 10'000'000 coins the level decides, 1'000 at level 9 and 500 at level 8.
    const struct {
        std::int64_t coins, level, minimum, bet;
    } cases[] = {
        {2'000, 9, 0, 500}, {100, 9, 0, 100}, {-8, 9, 250, 250}, {10'000'000, 9, 0, 1'000}, {10'000'000, 8, 0, 500}};
    for (const auto& c : cases)
        EXPECT_EQ(std::int64_t(AdvertRooms::FindBetRoom(rooms, c.coins, int(c.level), c.minimum)->BetCoins), c.bet);
    // Level 0 is below the MinLevel of all five rooms, so none is found.
    EXPECT_FALSE(AdvertRooms::FindBetRoom(rooms, 100, 0, 0));
}

}
