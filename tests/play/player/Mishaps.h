#pragma once
#include "tests/play/player/Errands.h"

namespace kivo::play {

using Mishap = devserver::Faults::Mishap;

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
    player.Pass(30); // its repetitions fail as well
    venue.Faults().calls.clear();
    AwaitLogin(player);
    player.CloseDialogs({"AdventCalendarEventDialog", "ChargesOfferDialog", "SpinTheWheelContainerDialog",
                         "ScratchCardsContainerDialog", "WelcomeBonusDialog", "HourlyBonusChoiceDialog",
                         "SeasonPassDialog", "HeartCollectionEventDialog"});
    ExpectTrueCounter(player);
    return CoinsOf(player.Account()) - before;
}

}
