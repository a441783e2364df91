/*
 * Checks the rules by which the store makes its offers: when the piggy bank opens by itself, how
 * large the premium one is, and when the next advert may be watched. The piggy rules are pure
 * functions tried with tables of cases. The advert rule depends on the clock, which the test sets
 * by hand and only moves forward.
 */
#include "game/features/store/free_coins/WatchAdEarnCoinsManager.h"
#include "game/features/store/piggy_bank/PiggyBankDialog.h"
#include "game/features/store/piggy_bank/PremiumPiggyManager.h"
#include "tests/foundation/Fixture.h"

namespace kivo {

using StoreRules = FoundationTest;

TEST_F(StoreRules, ThePiggyShowsItselfMoreOftenTheFullerItIs) {
    const struct {
        PiggyBankDialog::Occasion
            occasion; // level, coins, earned, base, total, full, ever shown, fresh, visits, starts
        bool shown;
    } cases[] = {{{5, 2'000, 10, 10, 3'000, false, false, false, 1, 1}, true},
                 {{4, 2'000, 10, 10, 3'000, false, false, true, 0, 1}, false},
                 {{5, 2'000, 9, 10, 3'000, false, false, true, 0, 1}, false},
                 {{5, 2'000, 10, 10, 3'000, false, true, true, 0, 18}, true},
                 {{5, 2'000, 10, 10, 3'000, false, true, true, 0, 12}, false},
                 {{5, 9'000, 10, 10, 3'000, true, true, false, 10, 1}, true},
                 {{5, 9'000, 10, 10, 3'000, true, true, false, 11, 1}, false},
                 {{5, 0, 10, 10, 3'000, false, true, true, 0, 1}, true},
                 {{5, 0, 0, 0, 0, false, false, true, 0, 1}, false}};
    for (const auto& one : cases)
        EXPECT_EQ(PiggyBankDialog::ShouldShowPiggyBankDialog(one.occasion), one.shown) << &one - cases;
}

TEST_F(StoreRules, TheGoldenPiggyIsSizedByTheBrokenOne) {
    // The offer isn't a fixed multiple: small banks are offered more than they held, 5,000,000
    // gets the same amount, and 50,000,000 gets only 10,000,000.
    const std::pair<std::int64_t, std::int64_t> sizes[] = {{30'000, 100'000},
                                                           {300'000, 600'000},
                                                           {1'500'000, 2'000'000},
                                                           {5'000'000, 5'000'000},
                                                           {50'000'000, 10'000'000}};
    for (const auto& [broken, offered] : sizes)
        EXPECT_EQ(PremiumPiggyManager::FirstOfferCoins(broken), offered);
}

TEST_F(StoreRules, AdvertsForCoinsWaitAnHourAndAtTheLimitUntilMidnight) {
    WatchAdEarnCoinsManager adverts;
    const auto goTo = [](int day, int hour) {
        // The hours are local and converted for the clock, so the midnight below is the player's
        // own.
        Time::SetUtc(DateTime(2030, 1, day, hour, 0, 0, DateKind::Local).ToUtc().Ticks());
    };
    goTo(10, 14);
    EXPECT_TRUE(adverts.CanShow());
    adverts.AdWatched();
    EXPECT_EQ(adverts.RemainingTimeForAd().TotalHours(), 1);
    // Starts at 1 because one advert has been watched already.
    for (int more = 1; more < WatchAdEarnCoinsManager::DAILY_LIMIT_DEFAULT; ++more)
        adverts.AdWatched();
    // At the limit the wait is no longer an hour but runs from 14:00 to midnight.
    EXPECT_EQ(adverts.RemainingTimeForAd().TotalHours(), 10);
    goTo(11, 2);
    EXPECT_TRUE(adverts.CanShow());
    goTo(11, 15);
    adverts.AdWatched();
    // The count begins anew on the next day instead of adding to yesterday's.
    EXPECT_EQ(adverts.AdsWatchedTodayCount(), 1);
}

}
