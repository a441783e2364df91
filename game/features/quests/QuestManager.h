#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "protocol/records/QuestsService.h"

#include <deque>

namespace kivo {

class MainServerConnection;
class OpenChange;
class UserRepStorage;

using DataMainServer::Quests::Quest;
using DataMainServer::Quests::QuestType;
using DataMainServer::Quests::RenewSlotResult;
using DataMainServer::Quests::UserQuestsInfo;
using DataMainServer::Quests::WeeklyQuestsState;

struct QuestExtensions {
    static bool IsComplete(const Quest& quest) { return quest.ProgressCurrent >= quest.ProgressTarget; }
};
struct QuestDescription {
    static std::string Get(QuestType type);
};

// Hears that the player has done something that a challenge may ask for.
class IQuestEventHandler {
public:
    virtual ~IQuestEventHandler() = default;
    virtual void HandleQuestEvent(QuestType type) = 0;
};

// The player's challenges, one in each slot from 1 on. Their steps reach the server one after the other.
class QuestManager : public IQuestEventHandler, public Initializable, public Tickable, public Mortal {
public:
    static constexpr char QUEST_BONUS_TICKETS_KEY[] = "QUEST_BONUS_TICKETS_KEY";
    static constexpr int QUEST_BONUS_MULTIPLIER = 2;
    enum class RenewType { RefillAlreadyCompletedEarlier, RenewNotYetCompleted };
    using Claimed = Callback<const Shared<Quest>& /* the next one, or none */, std::int64_t /* coins */>;
    using Renewed = Callback<RenewSlotResult, const Shared<Quest>&>;

    void Inject(Container& c);
    void Initialize() override;
    void Tick() override;

    void SetUserQuestsInfo(const Shared<UserQuestsInfo>& newInfo);
    void LoggedIn(const Shared<UserQuestsInfo>& newInfo); // whoever shows the old ones hears of it
    const std::vector<Shared<Quest>>& Quests() const { return info->Slots; }
    Shared<Quest> GetQuest(int slotNo) const; // none for an empty slot
    int CompleteQuestCount() const;
    bool CanRenewForFree() const { return info->CanRenewForFree; }
    int QuestRenewChargesPrice() const { return info->RenewChargesCost; }
    DateTime NextRefillTimeUTC() const;
    bool HasMinRequiredLevel() const;

    // The slot whose doubled reward was earned with an advert and not yet paid; -1 for none. It survives a restart.
    static int UpgradedRewardSlot();
    static void SetUpgradedRewardSlot(int slotNo);

    void HandleQuestEvent(QuestType type) override;
    void ClaimQuest(int slotNo, int multiplier, Claimed onSuccess, Callback<> onFail);
    // A refill is paid by the caller. After a failure by time-out the answer may still come.
    void RenewSlot(int slotNo, Renewed onAnswer, Callback<> onFail, RenewType type);
    void RemoveQuest(int slotNo);
    void AddQuest(const Shared<Quest>& quest);

    Event<const Shared<Quest>&> OnQuestProgress, OnQuestComplete;
    Event<> OnQuestsUpdated, OnCanRenewChanged;
    Event<int> OnQuestsUpdatedAfterClaim; // the slot
    Event<const Shared<WeeklyQuestsState>&, const Shared<DataMainServer::ClaimableReward::Reward>&>
        OnWeeklyQuestProgress; // with a reward only where the claim has reached one

private:
    Shared<Quest> PresentStateOf(const Quest& queued) const;
    void SendStep(const Quest& quest);
    void EndStep();
    void OnStepTaken(int progress, bool completed);
    void Announce(const Shared<Quest>& completed);
    bool HasLeft(int slotNo, const Shared<Quest>& before) const;
    void TakeClaim(int slotNo, const Shared<Quest>& quest, int multiplier,
                   const DataMainServer::Quests::ClaimQuestRes& answer);
    void RemindOfUnclaimed() const;

    Container* container = nullptr;
    MainServerConnection* connection = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    Shared<UserQuestsInfo> info = UserQuestsInfo();

    std::deque<Shared<Quest>> steps;                     // each as its quest was when the step was made
    std::optional<int> sentProgress;                     // of the first of them
    std::map<int, std::shared_ptr<OpenChange>> renewals; // by slot
    bool isSending = false;
    double sendAgainAt = 0;
};

}
