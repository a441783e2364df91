#pragma once
#include "game/net/NetworkGameData.h"
#include "game/services/calendar/GameEventsManager.h"
#include "protocol/records/CollectForRewardsEventService.h"

namespace kivo {

using DataMainServer::CollectForRewardsEvent::EventUserState;

// What so many collected items are worth.
struct UniversalEventTier {
    int Threshold = 0, CoinsEarned = 0;
    std::string TrophyId = {};
    int GiftboxTier1Tickets = 0;
    bool HasWheelSpin = false;

    bool ContainsCoins() const { return CoinsEarned > 0; }
    bool ContainsTrophy() const { return !TrophyId.empty(); }
    bool ContainsWheelSpin() const { return HasWheelSpin; }
    bool ContainsGiftboxes() const { return GiftboxTier1Tickets > 0; }
};

struct UniversalEventAnalytics {
    bool ItemReceived = true, StageClaimed = true;
};

// One event in which items are collected: hearts, candy canes, eggs, points. Each is bound under its kind.
class UniversalEventManager : public Initializable, public Mortal {
public:
    struct Rules {
        kivo::GameEventId kind;
        std::string dialogName;
        int dailyLimit;
        std::vector<UniversalEventTier> tiers; // ascending
        UniversalEventAnalytics analytics = {};
        std::function<bool(const MatchData&)> customCondition = {}; // which won games earn an item; none: all
    };
    // A new kind also needs: its number in protocol/schema/shared/GameEvents.thrift; the server's half of its line here
    // (devserver/events/CollectForRewardsEventService.cpp) and a place in the server's plan (EventPlan.cpp beside it);
    // its dialog in content/ui/events; its button in content/scenes/MainMenu.xml; its page in
    // content/ui/carousel/Panel.xml; and for the notice at the table a template in
    // content/ui/events/gameendeventnotifications and a file that names it in "data" there.
    static std::vector<Rules> AllEvents();

    explicit UniversalEventManager(Rules rules);
    void Inject(Container& c);
    void Initialize() override;
    void LoggedIn(const std::string& userId);

    kivo::GameEventId GameEventId() const { return rules.kind; }
    const std::string& DialogName() const { return rules.dialogName; }
    int DailyLimit() const { return rules.dailyLimit; }
    int TotalLimit() const { return rules.tiers.empty() ? 0 : rules.tiers.back().Threshold; }
    int GetTotalTiers() const { return static_cast<int>(rules.tiers.size()); }
    const UniversalEventTier& GetTier(int stage) const { return rules.tiers.at(stage); }

    bool IsEventActive() const { return calendar->IsEventActive(rules.kind); }
    bool IsEventUpcoming() const { return calendar->IsEventUpcoming(rules.kind); }
    bool IsEventActiveOrUpcoming() const { return calendar->IsEventActiveOrUpcoming(rules.kind); }
    bool CanEarnItem(const MatchData& match) const { return !rules.customCondition || rules.customCondition(match); }

    bool IsClaimed(int stage) const;
    bool HasCoinsToClaim() const { return HasToClaim(&UniversalEventTier::ContainsCoins); }
    bool HasTrophyToClaim() const { return HasToClaim(&UniversalEventTier::ContainsTrophy); }
    bool HasWheelSpinToClaim() const { return HasToClaim(&UniversalEventTier::ContainsWheelSpin); }
    bool HasGiftboxesToClaim() const { return HasToClaim(&UniversalEventTier::ContainsGiftboxes); }
    bool HasRewardToClaim() const;

    Shared<EventUserState> CachedState; // of the last answer; none before the first
    Event<const EventUserState&> OnStateReceived, OnCollectionItemReceived;
    Event<const EventUserState&, const UniversalEventTier&> OnRewardClaimed;

    void ReceiveEventProgressRequest(Callback<const EventUserState&> onSuccess = {}, Callback<> onFail = {});
    void SendEarnCollectionItemRequest(int points = 1, Callback<const EventUserState&> onSuccess = {},
                                       Callback<> onFail = {});
    // A refusal is a failure, though it brings a state as well.
    void ClaimRequest(int stage, Callback<const UniversalEventTier&> onSuccess = {}, Callback<> onFail = {});

private:
    bool HasToClaim(bool (UniversalEventTier::*contains)() const) const;
    const EventUserState& Keep(const Shared<EventUserState>& state);
    void RepeatLostEarning();

    Rules rules;
    MainServerConnection* mainServer = nullptr;
    GameEventsManager* calendar = nullptr;
    std::string owner;

    struct Earning {
        int points, before;
    };
    std::optional<Earning> lostEarning; // sent without an answer: the next state tells whether it has counted
};

}
