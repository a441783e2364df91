/*
 * Holds the player's quests in info and carries each change of them to and from the server.
 * HandleQuestEvent only queues steps; Tick sends the first one, and it leaves the queue when its
 * answer comes or when Tick finds its quest complete or replaced. Claims and renewals go through
 * SendChange, with one function that applies an answer and one that rebuilds it from info if the
 * slot has changed meanwhile. Quest events are raised after info has been updated, so that
 * listeners can read the new state from the manager.
 */
#include "game/features/quests/QuestManager.h"

#include "game/foundation/configuration/Constants.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/LocKey.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/notifications/LocalPushNotificationScheduler.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/QuestsService.h"

namespace kivo {

namespace quest_wire = DataMainServer::Quests;

template <class Result>
static AnalyticsParameters QuestParameters(Result result, const Quest& quest, const UserRepStorage& player) {
    return {{"Result", result},
            {"QuestType", QuestType(quest.QuestType)},
            {"RewardCoins", std::int64_t(quest.RewardCoins)},
            {"CurrentCoinAmount", std::int64_t(player.UserRepData()->Coins)}};
}

std::string QuestDescription::Get(QuestType type) {
    // The key is built from the enumerator's name, so each QuestType needs a text under that name
    // followed by _QUEST.
    return Translator::T(EnumName(type) + "_QUEST");
}

void QuestManager::Inject(Container& c) {
    container = &c;
    c(connection, userRepStorage);
}

void QuestManager::Initialize() {
    connection->QuestsService->OnQuestsUpdated.Subscribe(this, [this](const quest_wire::QuestsUpdatedEvt& event) {
        SetUserQuestsInfo(event.QuestsInfo);
        OnQuestsUpdated.RaiseGuarded("new challenges");
    });
    // The doubled slot is stored under one key for the whole device; without this reset it would
    // apply to the next account's slot of the same number.
    container->Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, [] { SetUpgradedRewardSlot(-1); });
    // Completing and claiming both change whether something is left to claim, so both work out the
    // reminder anew.
    OnQuestComplete.Subscribe(this, [this] { RemindOfUnclaimed(); });
    OnQuestsUpdatedAfterClaim.Subscribe(this, [this] { RemindOfUnclaimed(); });
}

void QuestManager::RemindOfUnclaimed() const {
    container->Get<LocalPushNotificationScheduler>()->UpdateQuestClaimRemainder(std::ranges::any_of(
        Quests(), [](const Shared<Quest>& quest) { return QuestExtensions::IsComplete(*quest) && !quest->Claimed; }));
}

void QuestManager::SetUserQuestsInfo(const Shared<UserQuestsInfo>& newInfo) {
    // A null becomes an empty set, so info is never null and the getters can read it without a
    // check.
    info = newInfo ? newInfo : Shared(UserQuestsInfo());
}

void QuestManager::LoggedIn(const Shared<UserQuestsInfo>& newInfo) {
    // The text has to be taken before info is replaced. Equal content raises no event, yet the
    // quest objects are new ones, which is why queued steps are matched by their fields and not by
    // pointer.
    const std::string before = info->ToString();
    SetUserQuestsInfo(newInfo);
    if (info->ToString() != before)
        OnQuestsUpdated.RaiseGuarded("new challenges");
}

Shared<Quest> QuestManager::GetQuest(int slotNo) const {
    for (const Shared<Quest>& quest : Quests())
        if (quest->SlotNo == slotNo)
            return quest;
    return nullptr;
}

int QuestManager::CompleteQuestCount() const {
    return static_cast<int>(std::ranges::count_if(
        Quests(), [](const Shared<Quest>& quest) { return QuestExtensions::IsComplete(*quest); }));
}

DateTime QuestManager::NextRefillTimeUTC() const {
    // Without a time from the server the refill counts as due now.
    return info->NextRefillTimeUTC.Isset ? UtcMoment(info->NextRefillTimeUTC) : TimeGetter::UtcNow();
}

bool QuestManager::HasMinRequiredLevel() const {
    const UserRepRef& player = userRepStorage->UserRepData();
    return player && player->Level >= Constants::QUESTS_MIN_REQUIRED_LEVEL;
}

int QuestManager::UpgradedRewardSlot() {
    return KivoPlayerPrefs::GetInt(QUEST_BONUS_TICKETS_KEY, -1);
}

void QuestManager::SetUpgradedRewardSlot(int slotNo) {
    KivoPlayerPrefs::SetInt(QUEST_BONUS_TICKETS_KEY, slotNo);
    KivoPlayerPrefs::Save();
}

void QuestManager::RemoveQuest(int slotNo) {
    std::erase_if(info->Slots.Edit(), [slotNo](const Shared<Quest>& quest) { return quest->SlotNo == slotNo; });
}

void QuestManager::AddQuest(const Shared<Quest>& quest) {
    // A null quest adds nothing, so a renewal answered without one leaves its slot empty.
    if (quest)
        info->Slots.push_back(quest);
}

// --- progress

void QuestManager::HandleQuestEvent(QuestType type) {
    if (!HasMinRequiredLevel())
        return;
    // Completeness is tested as of now, so more steps can be queued than the quest needs. At 4 of
    // 5, three quick events queue three steps; the first reaches 5, and Tick drops the other two
    // unsent and unannounced.
    for (const Shared<Quest>& quest : Quests())
        if (quest->QuestType == type && !QuestExtensions::IsComplete(*quest))
            steps.push_back(quest);
}

// None if its slot has got another one since.
Shared<Quest> QuestManager::PresentStateOf(const Quest& queued) const {
    const Shared<Quest> quest = GetQuest(queued.SlotNo);
    // The slot number alone isn't enough, as a slot is filled again after a claim; type and time
    // of acquisition tell the old quest from the new.
    const bool isSame =
        quest && quest->QuestType == queued.QuestType && quest->AcquireTimestamp == queued.AcquireTimestamp;
    return isSame ? quest : nullptr;
}

void QuestManager::Tick() {
    // One step is under way at a time, so each number is built on the progress the previous answer
    // has left.
    if (steps.empty() || isSending || Time::UnscaledNow() < sendAgainAt || !connection->IsAuthenticated())
        return;
    // Looked up afresh, because a log-in may have replaced info since the step was queued.
    const Shared<Quest> quest = PresentStateOf(*steps.front());
    if (quest && !QuestExtensions::IsComplete(*quest))
        return SendStep(*quest);
    // Must be read before EndStep clears sentProgress. Say 5 of 5 was sent and its answer lost:
    // the log-in brings the quest back complete, OnStepTaken never ran, and so the completion is
    // announced here.
    const bool wasItsLast = quest && sentProgress; // only the answer was lost
    EndStep();
    if (wasItsLast)
        Announce(quest);
}

void QuestManager::EndStep() {
    steps.pop_front();
    // The number belongs to the step just removed; kept, it would be sent for the next one.
    sentProgress.reset();
    isSending = false;
}

// A step is repeated with the same number: if only its answer was lost, the log-in since has counted it already.
void QuestManager::SendStep(const Quest& quest) {
    // At 2 of 5 the first try sends 3. If the log-in then brings 3, the repeat still sends 3,
    // where ProgressCurrent + 1 would make it 4.
    const int progress = sentProgress.value_or(quest.ProgressCurrent + 1);
    sentProgress = progress;
    quest_wire::SetSlotProgressReq request;
    request.SlotNo = quest.SlotNo;
    request.Progress = progress;
    isSending = true;
    connection->QuestsService->SetSlotProgress(request)
        .NotSettingTargetOnPurpose()
        .OnComplete(
            this,
            [this, progress](const quest_wire::SetSlotProgressRes& answer) { OnStepTaken(progress, answer.Completed); })
        .OnFailed(this, [this] {
            // The step and its number stay in place; only the pause of 1 keeps Tick from repeating
            // it on the next frame.
            isSending = false;
            sendAgainAt = Time::UnscaledNow() + 1;
        });
}

void QuestManager::OnStepTaken(int progress, bool completed) {
    // The front is still the step that was sent, since Tick removes nothing while isSending is
    // set. It has to be looked up before EndStep takes it off.
    const Shared<Quest> quest = PresentStateOf(*steps.front());
    EndStep();
    if (!quest || QuestExtensions::IsComplete(*quest))
        return;
    // Set to the number sent and not raised by one, so a step that a log-in has already counted
    // isn't counted twice.
    quest->ProgressCurrent = progress;
    OnQuestProgress.RaiseGuarded("a challenge's progress", quest);
    if (completed)
        Announce(quest);
}

void QuestManager::Announce(const Shared<Quest>& completed) {
    Banners::DisplayNotification(
        Translator::T(LocKey::NOTIFICATION_QUEST_COMPLETED, QuestDescription::Get(completed->QuestType)));
    OnQuestComplete.RaiseGuarded("a completed challenge", completed);
}

// --- claims and renewals

// Whether a slot holds another challenge than before, or none.
bool QuestManager::HasLeft(int slotNo, const Shared<Quest>& before) const {
    const Shared<Quest> now = GetQuest(slotNo);
    // Two empty slots count as unchanged. The time is compared only where both quests exist, so
    // before isn't null there.
    return !now != !before || (now && now->AcquireTimestamp != before->AcquireTimestamp);
}

void QuestManager::ClaimQuest(int slotNo, int multiplier, Claimed onSuccess, Callback<> onFail) {
    using Answer = quest_wire::ClaimQuestRes;
    quest_wire::ClaimQuestReq request;
    request.SlotNo = slotNo;
    request.RewardMultiplier = multiplier;
    request.CanHandleWeeklyQuests = true;
    // Kept from before the request: recall compares the slot with it, and its coins are needed
    // after info has moved on.
    const Shared<Quest> quest = GetQuest(slotNo);
    const auto recall = [=, this] {
        // With the same quest still in the slot there is no sign that the claim went through, so
        // no answer is made up.
        if (!HasLeft(slotNo, quest))
            return Shared<Answer>();
        Answer answer;
        answer.Result = quest_wire::ClaimQuestResult::SUCCESS;
        // The new info no longer holds the claimed quest, so the sum comes from the old one: 50
        // coins at multiplier 2 give 100.
        answer.RewardCoins = quest ? quest->RewardCoins * multiplier : 0;
        answer.NewQuest = GetQuest(slotNo);
        answer.QuestsInfo = info;
        return Shared<Answer>(answer);
    };
    const auto tellWeek = [this](const Answer& answer) {
        if (answer.WeeklyQuestState)
            OnWeeklyQuestProgress.RaiseGuarded("the week's challenges", answer.WeeklyQuestState,
                                               answer.ClaimedWeeklyProgressionReward);
    };
    const auto completed = [onSuccess, onFail, tellWeek](const Answer& answer) {
        // A refusal by the server reaches the caller as onFail, the same as a failed request.
        if (answer.Result != quest_wire::ClaimQuestResult::SUCCESS)
            return onFail();
        onSuccess.Run("a claimed challenge", answer.NewQuest, answer.RewardCoins);
        tellWeek(answer);
    };
    connection->SendChange(connection->QuestsService->ClaimQuest(request).RetryUponFailure(1),
                           {[=, this](const Answer& answer) { TakeClaim(slotNo, quest, multiplier, answer); }, recall,
                            completed, onFail, tellWeek});
}

void QuestManager::TakeClaim(int slotNo, const Shared<Quest>& quest, int multiplier,
                             const quest_wire::ClaimQuestRes& answer) {
    const quest_wire::ClaimQuestResult result = answer.Result;
    if (quest) {
        AnalyticsParameters parameters = QuestParameters(result, *quest, *userRepStorage);
        Analytics::Event("QuestClaim", parameters);
        // Added after QuestClaim was sent, so only the second event carries the multiplier.
        if (multiplier > 1)
            parameters.emplace_back("Multiplier", multiplier);
        Analytics::Event(multiplier > 1 ? "QuestRewardRewardedReceived" : "QuestRewardNormalReceived", parameters);
    }
    const bool isPaid = result == quest_wire::ClaimQuestResult::SUCCESS;
    const Shared<Quest> now = GetQuest(slotNo);
    // The mark stays only if the claim was refused and the slot still holds a complete quest; the
    // doubling is then still owed.
    if (multiplier > 1 && (isPaid || !now || !QuestExtensions::IsComplete(*now)))
        SetUpgradedRewardSlot(-1); // the slot's next challenge isn't doubled too
    if (!isPaid)
        return;
    SetUserQuestsInfo(answer.QuestsInfo);
    OnQuestsUpdatedAfterClaim.RaiseGuarded("a claimed challenge", slotNo);
}

void QuestManager::RenewSlot(int slotNo, Renewed onAnswer, Callback<> onFail, RenewType type) {
    using Answer = quest_wire::RenewSlotRes;
    // Read once, so the amount checked here is the amount consumed later, even if info has a new
    // price by then.
    const int cost = QuestRenewChargesPrice();
    const bool isSwap = type == RenewType::RenewNotYetCompleted;
    ChargesManager* charges = container->Get<ChargesManager>();
    // Only a swap is checked against charges and consumes them here.
    if (isSwap && charges->TotalCharges() < cost) {
        LogUtil::Log("Failing because not enough charges. You have {0}. Required is {1}", charges->TotalCharges(),
                     cost);
        return onFail();
    }
    if (const auto& earlier = renewals[slotNo]; earlier && earlier->IsOpen()) // it may have renewed the slot
        return onFail();

    quest_wire::RenewSlotReq request;
    request.SlotNo = slotNo;
    request.PaidRenew = true;
    request.AllowModifyLastRenewDate = isSwap;
    request.AllowModifyRenewPriceTier = isSwap;
    const Shared<Quest> replaced = GetQuest(slotNo);
    const auto take = [=, this](const Answer& answer) {
        const RenewSlotResult result = answer.Result;
        if (replaced)
            Analytics::Event(cost < 1 ? "QuestRenew" : "QuestRenewPaid",
                             QuestParameters(result, *replaced, *userRepStorage));
        if (result != RenewSlotResult::SUCCESS)
            return;
        // The old quest goes first, which keeps one quest to a slot and GetQuest unambiguous.
        RemoveQuest(slotNo);
        AddQuest(answer.Quest);
        if (isSwap) {
            info->CanRenewForFree = false;
            // The next price is for the next swap: with a cost of 3 and an answer of 5, 3 charges
            // are consumed below and 5 is shown from now on.
            info->RenewChargesCost = answer.NextRenewChargesCost;
            if (cost > 0)
                charges->ConsumeCharges(cost);
        }
        OnCanRenewChanged.RaiseGuarded("a renewed challenge");
    };
    const auto recall = [=, this] {
        if (!HasLeft(slotNo, replaced))
            return Shared<Answer>();
        Answer answer;
        answer.Result = RenewSlotResult::SUCCESS;
        answer.Quest = GetQuest(slotNo);
        answer.NextRenewChargesCost = info->RenewChargesCost;
        return Shared<Answer>(answer);
    };
    // A refusal goes to onAnswer with its result, unlike in ClaimQuest, so the caller has to check
    // the result.
    const auto completed = [onAnswer](const Answer& answer) { onAnswer(answer.Result, answer.Quest); };
    // Remembered by slot for the check above, which turns away a second renewal while this one is
    // open.
    renewals[slotNo] = connection->SendChange(connection->QuestsService->RenewSlot(request),
                                              {take, recall, completed, std::move(onFail), completed});
}

}
