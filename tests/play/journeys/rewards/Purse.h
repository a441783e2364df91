#pragma once
#include "devserver/Client.h"
#include "devserver/Rewards.h"
#include "tests/play/journeys/store/Shopping.h"

namespace kivo::play {

inline std::int64_t NumberIn(std::string text) {
    std::erase_if(text, [](unsigned char letter) { return !std::isdigit(letter); });
    return text.empty() ? -1 : std::stoll(text);
}

// The menu's counter comes to rest at what the server holds.
inline void ExpectTrueCounter(Player& player) {
    const auto shown = [&] { return NumberIn(player.TextOf("CoinStoreButton/amount")); };
    player.PassUntil([&] { return shown() == CoinsOf(player.Account()); });
    EXPECT_EQ(shown(), CoinsOf(player.Account()));
}

inline void WinSpins(devserver::Player& account, int count) {
    DataMainServer::ClaimableReward::Reward spins;
    spins.BaseSpinTheWheelSpinTickets = count;
    Pay(account, spins);
}

inline void StartEvent(Venue& venue, const std::string& kind) {
    venue.Page("/debug/events/start?kind=" + kind);
}

// Some of the server's pages end the connection, since only a log-in tells the game of their change.
inline void AwaitLogin(Player& player) {
    player.Pass(1);
    EXPECT_TRUE(player.PassUntil([&] { return player.Account().client != nullptr; }, 60));
    player.Pass(2);
}

inline void LogInAgain(Player& player) {
    player.Account().client->Drop();
    AwaitLogin(player);
}

// Notes whether something was on the screen in any frame of its life.
class Lookout : Venue::Guest {
public:
    Lookout(Venue& venue, std::string name)
        : venue(venue)
        , name(std::move(name)) {
        venue.Enter(*this);
    }
    ~Lookout() override { venue.Leave(*this); }
    bool HasSeen() const { return seen; }

private:
    void Frame(std::int64_t) override { seen = seen || !sight::FindAll(name).empty(); }

    Venue& venue;
    std::string name;
    bool seen = false;
};

// The ways in which a claim goes wrong. After the last two the server has paid: after a lost connection the log-in
// tells what, and the player sees it; a late answer is only taken.
inline constexpr Mishap allMishaps[] = {Mishap::Error, Mishap::DropBefore, Mishap::DropAfter, Mishap::Late};
inline constexpr std::span<const Mishap> untilPaid{allMishaps, 3}; // one after the other, for the same reward

// For journeys that need a new player for each of them.
class WithMishap : public testing::TestWithParam<Mishap> {
public:
    static std::string Name(const testing::TestParamInfo<Mishap>& info) {
        static constexpr const char* names[] = {"Error", "DropBefore", "DropAfter", "Late"};
        return names[static_cast<int>(info.param)];
    }
    static bool ServerPaid() { return GetParam() == Mishap::DropAfter || GetParam() == Mishap::Late; }
    static bool IsSeen() { return GetParam() == Mishap::DropAfter; }
};

// Lets `claim` run into the mishap, and leaves all dialogs. Answers what the server has paid.
inline std::int64_t ClaimWithMishap(Venue& venue, Player& player, const char* call, Mishap mishap,
                                    const std::function<void()>& claim) {
    const std::int64_t before = CoinsOf(player.Account());
    player.Tolerate();
    venue.Faults().calls[call] = mishap;
    claim();
    player.Pass(25); // its repetitions fail as well
    venue.Faults().calls.clear();
    AwaitLogin(player);
    player.CloseDialogs({"AdventCalendarEventDialog", "ChargesOfferDialog", "SpinTheWheelContainerDialog",
                         "ScratchCardsContainerDialog", "WelcomeBonusDialog", "HourlyBonusChoiceDialog",
                         "SeasonPassDialog", "HeartCollectionEventDialog"});
    ExpectTrueCounter(player);
    return CoinsOf(player.Account()) - before;
}

}
