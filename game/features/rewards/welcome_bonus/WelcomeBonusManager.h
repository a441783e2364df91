/*
 * Declares the shared state of the welcome bonus and the calls that change it. Views read
 * WelcomeBonus, listen to WelcomeBonusChanged and send their claims through Claim.
 */
#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "protocol/records/WelcomeBonusService.h"

namespace kivo {

using DataMainServer::WelcomeBonus::WelcomeBonusInfo;
using DataMainServer::WelcomeBonus::WelcomeBonusReward;

class ChargesManager;
class GiftboxChancesCache;
class LocalPushNotificationScheduler;
class MainServerConnection;
class UserRepStorage;

// A gift for each day of a player's first week.
class WelcomeBonusManager {
public:
    static constexpr int EXPECTED_DAYS = 7;
    struct Picks {
        // An id of -1 means that nothing was picked, and is sent to the server as it is.
        int diceId = -1, boardId = -1, frameId = -1;
    };
    void Inject(Container& c);

    // Replace it through Set, or the reminder and the listeners miss the change.
    Shared<WelcomeBonusInfo> WelcomeBonus; // none while none runs
    Event<> WelcomeBonusChanged;

    void Set(const Shared<WelcomeBonusInfo>& bonusInfo);
    bool IsActive() const { return static_cast<bool>(WelcomeBonus); }
    bool CanClaimNext() const;
    DateTime NextBonusTime() const;

    // The picks are taken by value, since they are still needed when the answer is rebuilt later.
    void Claim(Picks picks, Callback<const WelcomeBonusReward&> onSuccess, Callback<> onFail);
    static DateTime NextDayBegins(DateTime localNow); // at three in the morning

    void DEBUG_ResetWelcomeBonus();
    void DEBUG_SkipTimeToNextTier(int seconds);

private:
    MainServerConnection* mainServer = nullptr;
    UserRepStorage* user = nullptr;
    ChargesManager* charges = nullptr;
    LocalPushNotificationScheduler* reminders = nullptr;
    GiftboxChancesCache* giftboxChances = nullptr;
};

}
