/*
 * Gives a player seven daily welcome bonuses, one after the other. The log-in begins the week,
 * ClaimWelcomeBonus hands out the current day through Give and moves on, and NextMorning sets when
 * the following day opens. The state is one WelcomeWeek record per player, which the class reaches
 * through Week() so that the opening time is kept in bounds. The debug calls and the page at the
 * end change the same record.
 */
#include "protocol/server/WelcomeBonusService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/accounts/UserService.h"
#include "devserver/collections/Charges.h"
#include "devserver/collections/Giftboxes.h"
#include "devserver/collections/Items.h"
#include "engine/core/DateTime.h"

namespace kivo::devserver {

namespace welcome = DataMainServer::WelcomeBonus;

namespace {

// The game's dialog shows the same week.
constexpr struct {
    // Zero means none. The giftbox tier counts from 1, one above the GiftboxType that is handed
    // out.
    int coins, charges, giftboxTier;
    // The collection that the player may choose one item from on this day, or null.
    const char* pick;
} welcomeDays[] = {{500, 0, 0, nullptr},    {750, 20, 0, nullptr},         {1'000, 0, 0, "Dice"}, {0, 0, 1, nullptr},
                   {2'000, 0, 0, "Boards"}, {3'000, 0, 0, "AvatarFrames"}, {0, 0, 2, nullptr}};

struct WelcomeWeek {
    // Index of the next day to claim; 7, the length of the list, means that the week is used up.
    int day = 0;
    std::int64_t opens = 0;
    bool begun = false;
    KIVO_KEPT(WelcomeWeek, day, opens, begun)
};

class WelcomeBonus : public Service<DevServer::MainServer::WelcomeBonusServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        // A quiet world begins no new weeks but goes on showing those already begun. The opening
        // time lies a minute back, so the first day can be claimed at once.
        if (!Week().begun && !GetWorld().options.isQuiet)
            Week() = {0, World::UtcTicks(-60), true};
        if (Week().begun)
            answer.WelcomeBonusInfo = Info();
    }

    welcome::ClaimWelcomeBonusRes ClaimWelcomeBonus(const welcome::ClaimWelcomeBonusReq& request) override {
        WelcomeWeek& week = Week();
        welcome::ClaimWelcomeBonusRes answer;
        answer.Result = welcome::WelcomeBonusResult::FAIL;
        const DateTime now(World::UtcTicks(1), DateKind::Utc); // a second's grace for a clock that is ahead
        // The test of the day also guards the index that Give uses.
        if (week.begun && week.day < std::ssize(welcomeDays) && week.opens <= now.Ticks()) {
            // Must come before the day is advanced, as Give reads the current one. If it throws
            // over a wrong pick, day and opening time stay as they were, and the player can choose
            // again.
            answer.Reward = Give(request);
            answer.Result = welcome::WelcomeBonusResult::SUCCESS;
            ++week.day;
            week.opens = NextMorning(now).Ticks();
        }
        answer.Info = Info();
        return answer;
    }

    // A day begins at 3:00 by the clock on the wall. The game expects the same moment, but could name any.
    static DateTime NextMorning(const DateTime& now) {
        const DateTime local = now.ToLocal();
        // At 2:30 the next day opens half an hour later; at 3:00 or 14:00 it opens at 3:00
        // tomorrow. The sum is done in local time and only then turned into UTC, so it stays at
        // 3:00 when the clocks change.
        return local.Date().AddDays(local.Hour() < 3 ? 0 : 1).AddHours(3).ToUtc();
    }

    welcome::WelcomeBonusReward Give(const welcome::ClaimWelcomeBonusReq& request) const {
        Player& player = GetPlayer();
        const auto& day = welcomeDays[Week().day];
        welcome::WelcomeBonusReward reward;
        // Gives -1 for a collection that isn't today's, so at most one of the three calls below
        // hands out an item. They stand before the coins, so a refused item leaves nothing half
        // given.
        const auto pick = [&](const std::string& collection, int id) {
            if (!day.pick || collection != day.pick || id < 0)
                return -1;
            if (const CatalogueItem& item = ItemOf(collection, id); item.tier != 1 || item.season >= 0)
                throw std::invalid_argument("only a common item can be picked");
            GivePieces(player, day.pick, id);
            return id;
        };
        reward.DiceId = pick("Dice", request.RequestedDiceId);
        reward.BoardId = pick("Boards", request.RequestedBoardId);
        reward.FrameId = pick("AvatarFrames", request.RequestedFrameId);
        reward.Coins = day.coins;
        reward.Charges = day.charges;
        if (day.coins > 0)
            ChangeCoins(player, day.coins, DataMainServer::CoinChangeReason::WELCOME_BONUS);
        if (day.charges > 0)
            GiveCharges(player, day.charges);
        // Tier 1 in the table becomes the GiftboxType with value 0.
        if (day.giftboxTier > 0)
            GiveTickets(player, static_cast<DataMainServer::Giftboxes::GiftboxType>(day.giftboxTier - 1));
        return reward;
    }

    welcome::DEBUG_SkipTimeToNextTierRes
    DEBUG_SkipTimeToNextTier(const welcome::DEBUG_SkipTimeToNextTierReq& request) override {
        Week().opens = World::UtcTicks(request.SecondsToNextTier);
        welcome::DEBUG_SkipTimeToNextTierRes answer;
        answer.Info = Info();
        return answer;
    }

    welcome::DEBUG_ResetWelcomeBonusRes DEBUG_ResetWelcomeBonus(const welcome::DEBUG_ResetWelcomeBonusReq&) override {
        Week() = {0, World::UtcTicks(-60), true};
        welcome::DEBUG_ResetWelcomeBonusRes answer;
        answer.Info = Info();
        return answer;
    }

    WelcomeWeek& Week() const {
        auto& week = GetPlayer().Get<WelcomeWeek>();
        // The longest regular wait is 25 hours, when the clocks go back; a tighter limit would
        // open that day too early.
        World::BringWithin(25 * 3600, week.opens); // a day in autumn
        return week;
    }

    welcome::WelcomeBonusInfo Info() const {
        welcome::WelcomeBonusInfo info;
        info.NextClaimedTier = Week().day;
        info.NextBonusTimestampUTC = Week().opens;
        return info;
    }
};

const MainService<WelcomeBonus> welcomeBonus;

const Page welcomeDayPage("/debug/welcome", "everybody's welcome bonus is ready: ?day=3 (1 to 7)",
                          [](World& world, const HttpRequest& request) {
                              // The page counts from 1 and the record from 0, so day=3 stores 2.
                              // An 8 is let through as well and stores 7, a finished week.
                              const int day =
                                  static_cast<int>(std::clamp(QueryNumber(request, "day", 1), 1.0, 8.0)) - 1;
                              for (const auto& player : world.Players()) {
                                  player->Get<WelcomeWeek>() = {day, World::UtcTicks(-60), true};
                                  if (player->client) // only a log-in tells the game
                                      player->client->Drop();
                              }
                          });

}

}
