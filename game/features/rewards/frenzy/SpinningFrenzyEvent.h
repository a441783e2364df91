#pragma once
#include "engine/core/Container.h"
#include "protocol/records/SpinningFrenzyEventService.h"

namespace kivo {

class GameEventsManager;
class ICollectableManager;
class MainServerConnection;
class UserRepStorage;

// While the spinning frenzy runs, every field of a wheel carries points. A full bar of them is worth dice, or coins for
// a player who has all dice.
class SpinningFrenzyEvent : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;
    void LoggedIn(const std::string& userId);

    Shared<DataMainServer::SpinningFrenzyEvent::SpinningFrenzyEventInfo> EventInfo;
    Shared<DataMainServer::SpinningFrenzyEvent::SpinningFrenzyUserState> UserState;
    std::vector<int> UnlockedUnshownDiceIds;

    Event<int, int> OnPointsAdded; // before, added
    Event<int> OnDiceClaimed;
    Event<std::int64_t> OnCoinsClaimed;

    bool IsEventActive() const;
    bool IsEventSet() const { return EventInfo && UserState; }
    void GetEventInfo(Callback<> onSuccess = {}, Callback<> onFail = {});

    int GetBasicWheelPoints(int slot) const;
    int GetDeluxeWheelPoints(int slot, int tier) const;
    static const std::vector<int>&
    PointsOfTier(const DataMainServer::SpinningFrenzyEvent::SpinningFrenzyEventInfo& info, int tier);

    void AddPoints(int points, Callback<> onSuccess = {}); // and claims what a full bar is worth
    // A refusal is a failure.
    void ClaimDice(int diceId, Callback<> onComplete = {}, Callback<> onFail = {});
    void ClaimCoins(Callback<std::int64_t> onComplete = {}, Callback<> onFail = {});
    void MarkDiceAsShowed() { UnlockedUnshownDiceIds.clear(); }

private:
    void Refresh();
    void ClaimFullBar();
    std::pair<int, int> Progress() const; // points and claims

    // Nobody knows whether they have arrived. The next state from the server tells, and else they are sent again.
    struct SentPoints {
        int points;
        std::pair<int, int> before;
    };
    std::optional<SentPoints> unanswered;

    MainServerConnection* mainServer = nullptr;
    GameEventsManager* calendar = nullptr;
    UserRepStorage* user = nullptr;
    ICollectableManager* dice = nullptr;
    std::string owner;
};

}
