/*
 * Shows the week's quest count as a bar with rewards along it, and plays rewards that have been
 * earned. State comes from the server, either loaded at the start or sent along with quest
 * progress, and both ways end in SetState. A reward that arrives with progress is parked on its
 * item until the claim button or the closing of the dialog plays it, once. Coins fly to the
 * counter, while a giftbox opens in a dialog of its own. Closing is put off while parked rewards
 * are played.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/giftboxes/opening/GiftboxOpeningDialog.h"
#include "game/features/quests/QuestManager.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/earning/EarningAnimatorManager.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "game/ui/rewards/RewardViewBase.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/WeeklyQuestsProgressionService.h"

namespace kivo {

using WeeklyReward = Shared<DataMainServer::ClaimableReward::Reward>;

// What so many challenges in a week bring.
class WeeklyQuestRewardItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("QuestNumberText", QuestNumberText)("CompletionIndicator", CompletionIndicator)("RewardFade", RewardFade);
        f("_rewardView", _rewardView)("ClaimButton", ClaimButton);
    }

    // Swaps the reward for the completion mark or back. Going back removes the mark at once, while
    // taking a reward fades both.
    void ShowTaken(bool taken) {
        taken ? CompletionIndicator->FadeIn(0.25f) : CompletionIndicator->FadeOut(0);
        taken ? RewardFade->FadeOut(0.12f) : RewardFade->FadeIn(0.1f);
    }

    Ref<Text> QuestNumberText;
    Ref<FadeInOut> CompletionIndicator, RewardFade;
    Ref<RewardViewBase> _rewardView;
    Ref<Button> ClaimButton;
    // Stays -1 until a reward is assigned, which keeps the item out of the search in OnProgress.
    int QuestNumber = -1;
    // Null when there is nothing to play. PlayReward empties it as it starts, so a reward is
    // played once however often it is asked for.
    WeeklyReward earnedButNotYetAnimated;
};
KIVO_COMPONENT(WeeklyQuestRewardItem)

// The week's count of challenges. The server pays a reward with the claim that reaches it; the panel only plays it,
// when its button is pressed or the dialog is closed.
class WeeklyQuests : public KivoBehaviour, public IGiftboxTicketHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;
    bool OnTicketReceived() override { return giftboxManager->HasTicket(); }

private:
    void Load();
    void SetState(const Shared<WeeklyQuestsState>& state, bool firstTime);
    void OnProgress(const Shared<WeeklyQuestsState>& state, const WeeklyReward& reward);
    void PlayReward(WeeklyQuestRewardItem& item);
    void OpenGiftbox(GiftboxType type, const WeeklyQuestRewardItem& item);
    void CloseClick();
    void DEBUG_SET(int points);
    void DEBUG_INCREMENT(int amount) { DEBUG_SET(pointsShown + amount); }

    Ref<FadeInOut> loading, content;
    Ref<Text> countText;
    Ref<KivoFillableImage> fill;
    Ref<DateTimeTimer_Above1dayDH_Under1dayHMS> resetTimer;
    Ref<SceneObject> clickBlocker, debugButtons;
    Ref<Button> closeButton, backgroundButton;
    std::vector<Ref<WeeklyQuestRewardItem>> _rewardViews;

    Container* container = nullptr;
    MainServerConnection* connection = nullptr;
    GiftboxManager* giftboxManager = nullptr;
    EarningAnimatorManager* earnings = nullptr;
    EarningKinds* kinds = nullptr;
    Ref<IDialog> dialog;
    // hasState tells whether the items have been laid out yet; isClosing lets the first close
    // press count and keeps the click blocker up from then on.
    bool hasState = false, isClosing = false;
    int pointsShown = 0;
};
KIVO_COMPONENT(WeeklyQuests)

void WeeklyQuests::Describe(Fields& f) {
    f("loading", loading)("content", content)("fill", fill)("resetTimer", resetTimer)("_rewardViews", _rewardViews);
    f("clickBlocker", clickBlocker)("closeButton", closeButton)("backgroundButton", backgroundButton);
    f("countText", countText)("debugButtons", debugButtons)("DEBUG_SET", &WeeklyQuests::DEBUG_SET);
    f("DEBUG_INCREMENT", &WeeklyQuests::DEBUG_INCREMENT);
}

void WeeklyQuests::Inject(Container& c) {
    container = &c;
    c(connection, giftboxManager, earnings, kinds, dialog);
}

void WeeklyQuests::Start() {
    for (const Ref<WeeklyQuestRewardItem>& item : _rewardViews)
        item->ClaimButton->OnClick(this, [this, item = item.Get()] { PlayReward(*item); });
    for (const Ref<Button>& button : {closeButton, backgroundButton}) {
        button->click.bound.clear(); // the frame would close at once
        button->OnClick(this, &WeeklyQuests::CloseClick);
    }
    giftboxManager->AddHandler(this, 5);
    dialog->OnFadeOutComplete.Subscribe(this, [this] { giftboxManager->StopHolding(this); });
    container->Get<QuestManager>()->OnWeeklyQuestProgress.Subscribe(this, &WeeklyQuests::OnProgress);
    debugButtons->SetActive(KivoDebugCheck::IsDebugWeakCheck());
    // Comes after the subscriptions, so progress that arrives before the loaded state is not
    // missed. Whichever comes first lays out the items, as both pass !hasState.
    Load();
}

void WeeklyQuests::OnDestroy() {
    giftboxManager->RemoveHandler(this);
    // Ends the pause that claiming a quest puts on the coin counter and leaves in place once the
    // coins have played. Without it the counter would stand still after the dialog has closed.
    earnings->TogglePause(&kinds->Coins, false);
}

void WeeklyQuests::Load() {
    loading->FadeIn(0);
    // After a failure the whole load starts again five seconds later, for as long as the panel
    // exists. The loading sign stays up meanwhile, since SetState is what fades it out.
    connection->WeeklyQuestsProgressionService->GetWeeklyQuestsState(DataMainServer::Quests::GetWeeklyQuestsStateReq())
        .SetTarget(this)
        .DelayUntilAuthenticated()
        .RetryUponFailure(1)
        .OnComplete([this](const DataMainServer::Quests::GetWeeklyQuestsStateRes& answer) {
            SetState(answer.State, !hasState);
        })
        .OnFailed([this] {
            RunAfter(5, {this, &WeeklyQuests::Load});
        });
}

// The count and the bar follow each state, but the items are laid out only when firstTime is set.
void WeeklyQuests::SetState(const Shared<WeeklyQuestsState>& state, bool firstTime) {
    const auto& rewards = state->QuestRewards;
    if (KivoDebugCheck::IsDebugWeakCheck() && rewards.size() != _rewardViews.size())
        LogUtil::LogError("_rewardViews.Count({0}) != state.QuestRewards.Count({1}) FAIL. Should be the same.",
                          _rewardViews.size(), rewards.size());
    hasState = true;
    pointsShown = state->PointsUserHas;
    countText->SetText(Translator::T("WEEKLY_REWARDS", pointsShown));
    content->FadeIn(0.15f);
    loading->FadeOut(0.15f);
    resetTimer->SetTimestampUTC(state->NextResetTimeTicksUtc);

    // Starting at 1 keeps the division below valid when there are no rewards. With rewards at 5,
    // 10 and 20 quests, most becomes 20: ten points fill half the bar, and the reward for 5 sits
    // at a quarter.
    int most = 1;
    for (const auto& reward : rewards)
        most = std::max<int>(most, reward->QuestCountRequired);
    const auto shareOf = [most](int points) { return static_cast<float>(points) / static_cast<float>(most); };
    fill->Set(shareOf(pointsShown), 0.2f);

    // Later states leave the items alone. Otherwise a reward reached just now would be marked as
    // taken before it had been played.
    for (std::size_t i = 0; firstTime && i < _rewardViews.size(); ++i) {
        WeeklyQuestRewardItem& item = *_rewardViews[i];
        // Views beyond the number of rewards are hidden.
        item.SetActive(i < rewards.size());
        if (i >= rewards.size())
            continue;
        item.QuestNumber = rewards[i]->QuestCountRequired;
        item.QuestNumberText->SetText(std::to_string(item.QuestNumber));
        const Vec2 onTheBar{shareOf(item.QuestNumber), 0};
        // Setting both anchors to the same point ties the item to a fraction of the bar's width,
        // whatever that width is.
        item.GetRect().SetAnchors(onTheBar, onTheBar);
        // A reward already reached when the panel is laid out has been paid earlier, so it shows
        // as taken with nothing left to play.
        item.ShowTaken(pointsShown >= item.QuestNumber);
        Guard("showing a weekly reward", [&] { item._rewardView->Set(rewards[i]->Reward); });
    }
}

void WeeklyQuests::OnProgress(const Shared<WeeklyQuestsState>& state, const WeeklyReward& reward) {
    if (!state)
        return;
    // Has to come before the search, which reads pointsShown and the QuestNumber values that the
    // first call fills in.
    SetState(state, !hasState);
    // Searches from the back for the furthest reward reached: with items at 5, 10 and 20 and 10
    // points, 20 fails and 10 is found. This relies on the rewards being in ascending order.
    const auto reached = std::find_if(_rewardViews.rbegin(), _rewardViews.rend(), [this](const auto& item) {
        return item->QuestNumber >= 0 && item->QuestNumber <= pointsShown;
    });
    if (!reward || reached == _rewardViews.rend())
        return;
    (*reached)->earnedButNotYetAnimated = reward;
    (*reached)->ClaimButton->SetActive(true);
    (*reached)->ClaimButton->SetInteractable(true);
}

void WeeklyQuests::PlayReward(WeeklyQuestRewardItem& item) {
    const WeeklyReward reward = std::exchange(item.earnedButNotYetAnimated, nullptr);
    if (!reward)
        return;
    if (reward->CoinReward)
        earnings->PlayEarning({.earningKind = &kinds->Coins,
                               .count = reward->CoinReward->CoinAmount,
                               .sourceScreenPosition = RectTransformUtils::GetRectCenterScreenPosition(item.GetRect()),
                               .animationToUse = container->Get<EarningAnimations>()->SmallCircleCoinsAnimation(),
                               .unpauseAfterAnim = true});
    // The reward only says that a giftbox is due; which type to open comes from a ticket the
    // manager holds. Without a ticket no giftbox dialog opens.
    const auto ticket = reward->GiftboxTier2TicketsReward > 0 ? giftboxManager->GetAnyTicket() : std::nullopt;
    if (ticket)
        OpenGiftbox(*ticket, item);
    // Done even if neither coins nor a giftbox could be played, so the button can't be pressed
    // again for a reward that is used up. That case leaves an error in the log.
    item.ClaimButton->SetInteractable(false);
    item.ShowTaken(true);
    if (!reward->CoinReward && !ticket)
        LogUtil::LogError("anyRewardPlayed was false: {0} -- {1}", *reward, item.QuestNumber);
}

void WeeklyQuests::OpenGiftbox(GiftboxType type, const WeeklyQuestRewardItem& item) {
    // Blocks presses during the 0.7 seconds in which the reward bounces and before the giftbox
    // dialog covers the panel.
    clickBlocker->SetActive(true);
    Tween::PunchScale(&item._rewardView->GetTransform(), Vec3(0.6f), 0.5f, 6).Delay(0.1f);
    RunAfter(0.7f, [this, type] {
        // Lifts the blocker unless the panel is closing, in which case it has to stay until the
        // dialog is gone.
        clickBlocker->SetActive(isClosing);
        container->Get<DialogManager>()->CreateDialog<GiftboxOpeningDialog>()->Set(type, true);
    });
}

void WeeklyQuests::CloseClick() {
    if (std::exchange(isClosing, true))
        return;
    clickBlocker->SetActive(true);
    // With nothing parked the dialog closes at once.
    if (std::ranges::none_of(_rewardViews, [](const auto& item) { return bool(item->earnedButNotYetAnimated); }))
        return dialog->CloseDialog();
    for (const Ref<WeeklyQuestRewardItem>& item : _rewardViews)
        PlayReward(*item);
    // Leaves time for the rewards to start: a giftbox opens 0.7 seconds after PlayReward, well
    // before the 1.5 seconds are over.
    RunAfter(1.5f, [this] { dialog->CloseDialog(); });
}

void WeeklyQuests::DEBUG_SET(int points) {
    DataMainServer::Quests::DEBUG_SetQuestWeeklyPointsReq request;
    request.PointsToSet = points;
    // Passes true so that the marks are worked out anew. Points can be set lower here, and rewards
    // shown as taken have to become open again.
    connection->WeeklyQuestsProgressionService->DEBUG_SetQuestWeeklyPoints(request).SetTarget(this).OnComplete(
        [this](const DataMainServer::Quests::DEBUG_SetQuestWeeklyPointsRes& answer) { SetState(answer.State, true); });
}

}
