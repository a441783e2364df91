// Whatever happens to a match, the player is back at the table with the same cards, or is told how it ended.
#include "devserver/tables/Tables.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/piles/StockPile.h"
#include "tests/play/player/Matches.h"
#include "tests/play/player/OtherPlayer.h"

namespace kivo::play {

namespace {

std::string Spelled(CardList cards) {
    std::ranges::sort(cards, {}, &Card::Uid);
    std::string text;
    for (const Card& card : cards)
        text += card.ToString() + " ";
    return text;
}

// "end", "menu", or the cards with which it is the player's turn.
std::string WhereIs(Player& me) {
    const auto isInMenu = [&] { return me.Sees("MainMenuUI"); };
    EXPECT_TRUE(me.PassUntil([&] { return IsOnTurn(me) || SeesTheEnd(me) || isInMenu(); }, 200)) << sight::Describe();
    if (!IsOnTurn(me))
        return SeesTheEnd(me) ? "end" : "menu";
    CardList cards;
    for (const GameCardRef& card : me.Get<HandCardsController>().GetAllCards())
        cards.push_back(card->card);
    return Spelled(cards);
}

void LiftCard(Player& me) {
    if (!IsOnTurn(me))
        return;
    auto& stock = me.Get<StockPile>();
    const Vec2 at = me.Get<Camera>("MainCamera").WorldToScreen(stock.GetPosForCard(stock.Count() - 1));
    me.Finger(TouchPhase::Began, at);
    me.Finger(TouchPhase::Moved, at - Vec2(0, 60));
}

int FromEnvironment(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

// The seed decides the cards and the mishaps: KIVO_SEED=3 KIVO_MATCHES=50 for a long run.
struct Survival : testing::Test {
    static devserver::Options ShortMatches() {
        devserver::Options options = Venue::Quiet();
        options.seed = FromEnvironment("KIVO_SEED", 1);
        options.targetPoints = 10;
        options.timing.thinking = 0.2;
        options.timing.reserve = 3'600; // a few stalls in one round would use up the usual minute, and lose the match
        return options;
    }
    static constexpr std::int64_t startingCoins = 100'000;

    int Below(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }

    void Mishap() {
        const int kind = Below(3);
        story += "csk"[kind];
        switch (kind) {
        case 0:
            venue.Page("/debug/drop");
            venue.Pass(0.1f);
            break;
        case 1:
            venue.Page("/debug/faults?stall=1");
            venue.Pass(static_cast<float>(2 + Below(25)));
            venue.Page("/debug/faults?stall=0");
            venue.Pass(20); // whoever has given the connection up meanwhile is back
            break;
        default:
            ben.Kill();
            venue.Pass(static_cast<float>(Below(8)));
            ben.Start();
            ben.Do([](Player& me) { me.Tolerate(); });
        }
        if (Below(4) > 0)
            return;
        story += '+'; // on the way back
        for (int frames = Below(20); frames > 0; --frames)
            venue.Frame();
        Mishap();
    }

    // Checks the cards against the server's, and answers whether the match goes on.
    bool IsBackAtTable() {
        const std::string place = ben.Do([](Player& me) { return WhereIs(me); });
        const devserver::Table* table = devserver::TableOf(ben.Account());
        if (place == "end" || place == "menu") {
            EXPECT_FALSE(table) << "the match goes on without the player, who is at the " << place;
            return false;
        }
        if (!table)
            return true; // its end is on the way
        const int seat = table->GetSetup().seats[0].userId == ben.Account().Id() ? 0 : 1;
        const rummy::Round* round = table->GetMatch().CurrentRound();
        EXPECT_EQ(place, round ? Spelled(round->Hand(seat)) : "between two rounds");
        return true;
    }

    void PlayTroubledMatch() {
        ben.Do([](Player& me) {
            me.CloseDialogs();
            GoToRoom(me, firstRoom);
            me.Touch(firstRoom);
            me.AwaitScene("Game");
        });
        venue.Pass(static_cast<float>(Below(60)) / 10); // in the deal
        if (Below(2) == 0)
            Mishap();
        for (int turn = 0; turn < 300 && !HasFailure() && IsBackAtTable(); ++turn) {
            if (Below(24) == 0) {
                story += '^';
                ben.Do([](Player& me) { LiftCard(me); });
                Mishap();
                ben.Do([](Player& me) { me.Finger(TouchPhase::Ended, {5, 5}); });
                continue;
            }
            story += '.';
            ben.Do([](Player& me) { PlayTurn(me); });
            const devserver::Table* table = devserver::TableOf(ben.Account());
            const rummy::Round* round = table ? table->GetMatch().CurrentRound() : nullptr;
            const bool isInSummary = !round || round->GetPhase() == rummy::Phase::Over;
            if (Below(isInSummary ? 2 : 16) == 0) {
                venue.Pass(static_cast<float>(Below(50)) / 10);
                Mishap();
            }
        }
        if (Below(2) == 0) { // in front of the end dialog
            Mishap();
            IsBackAtTable();
        }
        ben.Do([](Player& me) { LeaveTable(me); });
    }

    Venue venue{ShortMatches()};
    OtherPlayer ben{venue, {.level = 3, .coins = startingCoins}};
    std::mt19937 random{venue.Server().options.seed};
    std::string story; // of the match: a dot for a turn, ^ for a lifted card, each cut, stall and kill, + between two
};

}

TEST_F(Survival, MatchesOutliveCutsStallsAndKills) {
    const int matches = FromEnvironment("KIVO_MATCHES", 3);
    ben.Do([](Player& me) {
        me.Tolerate();
        KivoPlayerPrefs::SetBool("GIFTBOXES_TUTORIAL_CLAIM_SHOWN", true); // else the tenth win brings the hostess
        KivoPlayerPrefs::Save();
    });
    for (int match = 0; match < matches && !HasFailure(); ++match) {
        SCOPED_TRACE(Format("match {0} with KIVO_SEED={1}", match, venue.Server().options.seed));
        ben.Do([](Player& me) { me.CloseDialogs(); });
        const std::int64_t before = ben.Account().rep.Coins;
        const int level = ben.Account().rep.Level;
        PlayTroubledMatch();

        const devserver::MatchReport& report = venue.Server().Get<devserver::Tables>().finished.back();
        EXPECT_FALSE(report.wasResigned);
        const bool won = report.request.players[report.winner] == &ben.Account();
        if (level == ben.Account().rep.Level) { // a new level has coins of its own
            EXPECT_EQ(ben.Account().rep.Coins, before + (won ? 1 : -1) * report.request.bet);
        }
        EXPECT_EQ(ben.Do([](Player& me) { return +me.Get<UserRepStorage>().UserRepData()->Coins; }),
                  ben.Account().rep.Coins);
        std::printf("match %d is %s: %s\n", match + 1, won ? "won" : "lost", std::exchange(story, {}).c_str());
        std::fflush(stdout);
    }
}

// Nobody says that the line is dead: only the missing answers tell.
TEST(SilentServer, IsGivenUpAndFoundAgain) {
    Venue venue;
    Player anna(venue, {.level = 3});
    anna.Tolerate();
    auto& server = anna.Get<MainServerConnection>();
    venue.Faults().stall = true;
    EXPECT_TRUE(anna.PassUntil([&] { return !server.IsConnected(); }, 25));
    venue.Faults().stall = false;
    EXPECT_TRUE(anna.PassUntil([&] { return server.IsConnected() && server.IsAuthenticated(); }, 40));
}

TEST(ServersEnd, PaysTheStakeBack) {
    devserver::Options options = Venue::Quiet();
    options.dataFile = "world";
    Venue venue(options);
    Player anna(venue, {.level = 3, .coins = 1'000});
    anna.Tolerate();
    SitDown(anna);
    PlayTurn(anna);
    venue.StopServer();
    anna.Await("GameReconnectDialog", 60);
    anna.Pass(5);
    // As when it had to take another port while the game was closed.
    anna.Get<NetworkGameDataProvider>().Data.GameJoinData()->GameServerURL = "ws://127.0.0.1:1/game";
    venue.StartServer();
    anna.AwaitScene("MainMenu", 90);
    EXPECT_EQ(anna.Account().rep.Coins, 1'000);
}

}
