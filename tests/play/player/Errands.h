#pragma once
#include "devserver/Client.h"
#include "devserver/Rewards.h"
#include "engine/phone/Phone.h"
#include "game/features/rewards/scratch_cards/ScratchCardScratcher.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/localization/Translator.h"
#include "game/services/account/UserRepStorage.h"
#include "tests/play/player/OtherPlayer.h"

// What journeys through the store, the rewards and the events have in common: coins, and ways back to the menu.
namespace kivo::play {

inline std::int64_t CoinsOf(devserver::Player& account) {
    return account.rep.Coins;
}

// However the language groups them.
inline std::string DigitsOf(std::string text) {
    std::erase_if(text, [](char letter) { return letter < '0' || letter > '9'; });
    return text;
}

inline std::int64_t NumberIn(const std::string& text) {
    const std::string digits = DigitsOf(text);
    return digits.empty() ? -1 : std::stoll(digits);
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

inline void SetRemote(const std::string& key, const std::string& value) {
    FirebaseRemoteConfigOverrideStorage::SetOverride(key, value);
}

// The menu's opening may show others first.
inline bool CloseAllUpTo(Player& player, const std::string& dialog) {
    return player.CloseDialogsUntil([&] { return player.Sees(dialog); });
}

inline void RubOff(Player& player, const ScratchableItem& square) {
    const Rect place = sight::OnScreen(square.Owner());
    for (const float height : {0.25f, 0.0f, -0.25f})
        player.Drag(place.Center() + place.size * Vec2(-0.42f, height),
                    place.Center() + place.size * Vec2(0.42f, height - 0.08f), 0.15f);
}

// As a player who comes back from a game.
inline void ReopenMenu(Player& player) {
    Scenes::Load("MainMenu");
    player.Pass(1);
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

inline double SecondsToMidnight() {
    return 86'400 - static_cast<double>(Venue::UtcTicks() % devserver::ticksOfDay) / Time::ticksPerSecond;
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

}
