#pragma once
#include "engine/core/DateTime.h"
#include "game/net/ServerChange.h"
#include "game/services/calendar/GameEventsManager.h"
#include "protocol/records/InAppPurchaseService.h"
#include "protocol/records/KeyGameEventService.h"

namespace kivo {

using DataMainServer::KeyGameEvent::KeyGameEventInfo;
using DataMainServer::KeyGameEvent::KeyGameEventUserState;
using DataMainServer::KeyGameEvent::OpenLockRes;

class ChargesManager;
class ICollectableManager;
class NetworkGameData;

// The winter calendar: won games bring keys, keys open doors, and the doors hold coins, charges, and pieces of
// giftboxes and of the event's own dice. In its last days the doors stay shut, and the dice can be had for charges.
class KeyGameEvent : public Initializable, public Mortal {
public:
    using Record = DataMainServer::KeyGameEvent::KeyGameEventInfoPerUser;
    static constexpr int CHARGES_COST_LAST_DAY_DICE = 200;
    static DataMainServer::InAppPurchase::PersonalizedIapRewards SpecialGiftboxOfferRewards();

    void Inject(Container& c);
    void Initialize() override;

    Shared<Record> KeyGameEventInfoPerUser; // may be none
    Event<> OnInfoChanged, OnRewardsCollectedNormal, OnRewardsCollectedDouble, OnDiceForChargesPurchase;
    Event<int, int> OnKeysAdded; // before, earned

    void Set(const Shared<Record>& record);
    void Set(const Shared<KeyGameEventUserState>& state);
    bool IsSet() const;
    const KeyGameEventInfo& Rules() const { return *KeyGameEventInfoPerUser->EventInfo; } // these two need IsSet
    const KeyGameEventUserState& State() const { return *KeyGameEventInfoPerUser->UserState; }

    Shared<GameEvent> TryGetEvent() const;
    std::optional<TimeSpan> TryGetTimeTillLastMomentWhenCanUnlock() const; // none once it has passed
    std::optional<TimeSpan> TryGetTimeTillEventEnd() const;
    static int KeysEarnedOn(DateTime utcDay, const KeyGameEventUserState& state);
    int GetKeysEarnedToday() const { return KeysEarnedOn(DateTime::UtcNow(), State()); }

    // Doors count from 0 here, and from 1 on the wire.
    int DoorCount() const; // those whose contents are known
    bool IsOpen(int door) const;
    int CostOf(int door) const { return State().RewardsInEachItem.at(door)->KeysCost; }
    std::optional<int> FirstUnlockableDoor() const;
    bool HasUnlockableItems() const { return FirstUnlockableDoor().has_value(); }
    bool IsDeliveryPending() const;
    int DiceId() const;
    bool OwnsDice() const;

    void AddKey(Callback<const DataMainServer::KeyGameEvent::AddKeyRes&> onComplete = {}, Callback<> onFail = {});
    RpcEventDistributor<OpenLockRes> OpenLock(int lockNumber, bool doubleRewards); // the answer is stored here
    void SettleEarlierPurchase(); // at every log-in: one before the game's last end
    void SpendChargesAndEarnDice(Callback<> onComplete, Callback<> onFail);
    void DEBUG_AddKeys(int count);

    int LastRequestedLockNumber = -1;
    std::optional<int> UnlockedDiceId; // won by a door, and not shown yet

private:
    void GameWon(const std::string& winnerId, const NetworkGameData& game);
    void DeliveryCancelled();
    void TryMarkAsComplete();
    std::string OrderedDiceKey() const;
    bool HasOrderedDice() const;
    void PayForDice();

    Container* project = nullptr;
    MainServerConnection* mainServer = nullptr;
    GameEventsManager* calendar = nullptr;
    UserRepStorage* user = nullptr;
    ChargesManager* charges = nullptr;
    ICollectableManager* dice = nullptr;
    std::shared_ptr<OpenChange> order; // of the dice
};

class KeyGameEventAnalytics : public Initializable, public Mortal {
public:
    void Inject(Container& c) { c(event); }
    void Initialize() override;

private:
    KeyGameEvent* event = nullptr;
    std::optional<bool> hadDelivery;
};

}
