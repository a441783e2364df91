#pragma once
#include "game/features/battle_pass/BattlePassSeasons.h"
#include "game/features/battle_pass/PassProgress.h"
#include "game/features/quests/QuestSlotView.h"
#include "game/net/rpc/RpcCall.h"
#include "game/player/inventory/BattlePassRepresentation.h"
#include "protocol/records/shared/GameEvents.h"

namespace kivo {

class BattlePassHelper;
class GameEventsManager;
class NetworkGameData;

// Notices that the season is over. If the pass can't be shown any more, it stays hidden for the rest of the run; if a
// log-in has brought the next season meanwhile, only what was open of the last one goes.
class BattlePassEndedInformer : public Tickable {
public:
    void Inject(Container& c);
    void Tick() override;
    void Forget() { ShouldHideAllDialogs = false, shownSeason.clear(); } // for another account

    bool ShouldHideAllDialogs = false;
    Event<> OnEnded;

private:
    BattlePassHelper* helper = nullptr;
    std::string shownSeason; // its event's id; empty while none can be shown
};

// The season's pass for this player: whether it is shown, what earns points, and the claims.
class BattlePassHelper : public PassProgress, public IQuestPassPoints, public Initializable, public Mortal {
public:
    static constexpr int REQUIRED_LVL = 5;
    enum class CantDisplayReason { NullEventInfo, HighSeasonNumber, TooLowLvl, EventEndedAfterAppLaunch };
    struct ClaimData {
        Shared<DataMainServer::BattlePassService::ClaimRewardRes> Reward;
        int LevelNumber;
        bool IsPaidPass;
    };

    void Inject(Container& c);
    void Initialize() override;

    const Shared<BattlePassFullInfo>& FullInfo() const override { return representation->FullInfo; }
    bool CanDisplayEvent() const override { return !WhyNotDisplayed(); }
    std::optional<CantDisplayReason> WhyNotDisplayed() const;
    const BattlePassSeasonData& GetCurrentSeasonData() const;
    std::string SeasonName() const; // "Season 3"

    Shared<DataMainServer::GameEvents::GameEvent> Season() const; // the running event of this pass, or none
    DateTime GetEventEndTime() const;                             // the first day of the calendar without one
    bool IsSeasonRunning() const { return GetEventEndTime() > DateTime::UtcNow(); } // seen by this player or not
    bool IsFirstWeek() const;
    bool WillEndWithinNext2Weeks() const;

    // One at a time: a second is dropped. Give the callbacks their owner.
    void ClaimReward(int level, PassType passType, Callback<const ClaimData&> onComplete, Callback<> onFailed = {});
    // Waits for the connection and tries again, for a claim that may have cost an advert.
    RpcEventDistributor<ClaimData> ClaimReward(int level, PassType passType, bool watchedAd);

    void EarnPoints(int points);
    void ReportGameWon(int extraPoints);
    void ReportGameLost();
    void ReportChallengeCompleted(int slotNo);
    static int GetPassPointsForChallengeCompletion(int slotNo);
    std::optional<int> PassPointsOfSlot(int slotNo) override;

private:
    void Claim(const RpcCall<DataMainServer::BattlePassService::ClaimRewardRes>& call,
               const DataMainServer::BattlePassService::ClaimRewardReq& request, Callback<const ClaimData&> onComplete,
               Callback<> onFailed);
    void HandleNetworkGameWon(const std::string& winnerUserId, const NetworkGameData& game);
    int HotBoardPoints(const NetworkGameData& game) const;

    Container* container = nullptr;
    MainServerConnection* connection = nullptr;
    BattlePassRepresentation* representation = nullptr;
    BattlePassSeasonList* seasons = nullptr;
    BattlePassEndedInformer* informer = nullptr;
    GameEventsManager* calendar = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    bool _isClaimRpcInProgress = false;
};

}
