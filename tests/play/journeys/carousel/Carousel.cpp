#include "engine/core/Templates.h"
#include "game/menu/carousel/AdvertRooms.h"
#include "game/ui/lists/KivoScrollSnap.h"
#include "tests/play/player/Matches.h"

namespace kivo::play {

static Ref<KivoHorizontalScrollSnap> AdvertsInView() {
    return sight::FindAll("AdvertCarousel").at(0)->GetComponent<KivoHorizontalScrollSnap>();
}

// The pages turn by themselves.
static void TouchAdvert(Player& anna, const std::string& button) {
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

TEST(Carousel, ASeasonsPageStartsAGameAtItsTable) {
    Venue venue;
    venue.Page("/debug/events/start?kind=WINTER_ROOM_DYNAMICBET_1");
    Player anna(venue, {.level = 30, .coins = 4'000});
    TouchAdvert(anna, "WinterRoomAdvert");
    AwaitDeal(anna);
    anna.Shoot("Table_winter");
}

TEST(Carousel, KeepsTheFourPagesThatMatterMost) {
    Venue venue;
    for (const std::string kind : {"HALLOWEEN", "SCRATCH_CARD", "SPINOMANIA", "PIGGY_SECRET_PRIZE"})
        venue.Page("/debug/events/start?kind=" + kind);
    Player anna(venue, {.level = 30});
    EXPECT_EQ(AdvertsInView()->PageCount(), 4);
    EXPECT_FALSE(anna.Sees("HalloweenRoomAdvert") || anna.Sees("ArenaAdvert"));
    for (const char* button : {"EmailLoginAdvert", "LuckyScratchAdvert", "SpinomaniaAdvert", "SecretPiggyAdvert"}) {
        TouchAdvert(anna, button);
        EXPECT_TRUE(anna.PassUntil([&] { return !anna.ForemostDialog().empty(); })) << button;
        anna.CloseDialogs();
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
    const struct {
        std::int64_t coins, level, minimum, bet;
    } cases[] = {
        {2'000, 9, 0, 500}, {100, 9, 0, 100}, {-8, 9, 250, 250}, {10'000'000, 9, 0, 1'000}, {10'000'000, 8, 0, 500}};
    for (const auto& c : cases)
        EXPECT_EQ(std::int64_t(AdvertRooms::FindBetRoom(rooms, c.coins, int(c.level), c.minimum)->BetCoins), c.bet);
    EXPECT_FALSE(AdvertRooms::FindBetRoom(rooms, 100, 0, 0));
}

}
