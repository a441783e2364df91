/*
 * Small views that follow QuestManager: a badge with a count, a tip about the first claim, a feed
 * of other players' claims and the pause menu's slots. They keep no quests of their own; on an
 * event they ask the manager again and redraw from its present state. What depends on the player's
 * level is read once, when the view starts.
 */
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/features/quests/QuestSlotView.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocKey.h"
#include "game/localization/Translator.h"
#include "game/player/portraits/views/RecentClaimUserItem.h"
#include "game/ui/lists/LiveFeed.h"

namespace kivo {

// On a badge: how many challenges wait to be claimed.
class QuestNotificationCountText : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("countText", countText).Required(); }
    void Inject(Container& c) override { c(questManager); }
    void Awake() override {
        questManager->OnQuestsUpdated.Subscribe(this, &QuestNotificationCountText::Refresh);
        questManager->OnQuestsUpdatedAfterClaim.Subscribe(this, &QuestNotificationCountText::Refresh);
        questManager->OnQuestComplete.Subscribe(this, &QuestNotificationCountText::Refresh);
        // The events only report later changes, so the first count has to be read here.
        Refresh();
    }

private:
    void Refresh() {
        countText->SetText(std::to_string(questManager->CompleteQuestCount()));
        // At zero the badge switches itself off; one of the subscriptions made in Awake has to
        // bring it back.
        SetActive(questManager->CompleteQuestCount() > 0);
    }

    Ref<Text> countText;
    QuestManager* questManager = nullptr;
};
KIVO_COMPONENT(QuestNotificationCountText)

// Points at a completed challenge, until the player has claimed one.
class ClaimChallengeTip : public KivoBehaviour {
public:
    static constexpr char WAS_QUEST_CLAIMED_KEY[] = "WAS_QUEST_CLAIMED_KEY";

    void Describe(Fields& f) override { f("cloud", cloud).Required()("hideButton", hideButton).Required(); }
    void Inject(Container& c) override { c(questManager); }
    void Start() override {
        // After a claim on this device the tip subscribes to nothing, so no later event can show
        // it.
        if (WasClaimed())
            return SetActive(false);
        // The hidden pose, from which the first Show fades and grows the cloud.
        cloud->alpha = 0;
        cloud->GetTransform().SetLocalScale(Vec3(hiddenScale));
        // Hiding by hand isn't stored: the next event shows the tip again while a completed
        // challenge is waiting.
        hideButton->OnClick(this, [this] { Show(false); });
        questManager->OnQuestsUpdated.Subscribe(this, &ClaimChallengeTip::Refresh);
        questManager->OnQuestComplete.Subscribe(this, &ClaimChallengeTip::Refresh);
        questManager->OnQuestsUpdatedAfterClaim.Subscribe(this, [this] {
            // The flag must be set before Refresh, which reads it. A claim then hides the tip even
            // if another challenge is complete.
            KivoPlayerPrefs::SetBool(WAS_QUEST_CLAIMED_KEY, true);
            KivoPlayerPrefs::Save();
            Refresh();
        });
        RunAfter(1, {this, &ClaimChallengeTip::Refresh});
    }

private:
    static constexpr float hiddenScale = 0.4f;
    static bool WasClaimed() { return KivoPlayerPrefs::GetBool(WAS_QUEST_CLAIMED_KEY); }
    void Refresh() { Show(!WasClaimed() && questManager->CompleteQuestCount() > 0); }

    void Show(bool shown) {
        // A repeated request for the same state returns here, so several events in a row don't
        // restart the tweens.
        if (std::exchange(isShown, shown) == shown)
            return;
        cloud->SetActive(true);
        Tween::Fade(cloud, shown ? 1 : 0, 0.25f).Ease(Ease::OutCubic);
        // On completion isShown is read afresh and not the captured shown. If the tip is shown
        // again while it shrinks, a late end of the shrinking leaves the cloud on.
        Tween::Scale(&cloud->GetTransform(), shown ? 1 : hiddenScale, 0.25f)
            .Ease(Ease::OutCubic)
            .OnComplete(this, [this] { cloud->SetActive(isShown); });
    }

    Ref<CanvasGroup> cloud; // authored inactive
    Ref<Button> hideButton;
    QuestManager* questManager = nullptr;
    bool isShown = false;
};
KIVO_COMPONENT(ClaimChallengeTip)

// Who has just claimed a challenge.
class QuestsRecentClaims : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(questManager); }
    void Start() override {
        using Claim = DataMainServer::Quests::BroadcastQuestClaimedEvt;
        // Below the required level the feed is never followed, and reaching the level later
        // doesn't start it for this view.
        if (questManager->HasMinRequiredLevel())
            GetComponent<LiveFeedView>()->Follow<Claim, RecentClaimUserItem>(
                "questsClaimed", 6,
                [](const Claim& claim, RecentClaimUserItem& row) { row.Show(claim.UserRep, claim.RewardCoins); });
    }

private:
    QuestManager* questManager = nullptr;
};
KIVO_COMPONENT(QuestsRecentClaims)

// A challenge in the pause menu: only to look at.
class PauseMenuQuestSlot : public QuestSlotView {
public:
    void Awake() override {
        ShowCurrent();
        // Both events lead to a new look at the view's own slot, so it doesn't matter which slot's
        // challenge has moved.
        questManager->OnQuestsUpdated.Subscribe(this, [this] { ShowCurrent(); });
        questManager->OnQuestProgress.Subscribe(this, [this] { ShowCurrent(); });
    }
};
KIVO_COMPONENT(PauseMenuQuestSlot)

// The slots of the pause menu, or the level at which they open.
class PauseMenuQuests : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("slots", slots)("levelSlot", levelSlot)("levelText", levelText); }
    void Inject(Container& c) override { c(questManager); }
    void Awake() override {
        const bool open = questManager->HasMinRequiredLevel();
        for (const Ref<SceneObject>& slot : slots)
            slot->SetActive(open);
        // The slots and the level hint exclude each other: exactly one of the two is switched on.
        levelSlot->SetActive(!open);
        levelText->SetText(
            Translator::T(LocKey::CHALLENGES_REQUIRED_LEVEL_DIALOG_TEXT, Constants::QUESTS_MIN_REQUIRED_LEVEL));
    }

private:
    std::vector<Ref<SceneObject>> slots;
    Ref<SceneObject> levelSlot;
    Ref<Text> levelText;
    QuestManager* questManager = nullptr;
};
KIVO_COMPONENT(PauseMenuQuests)

}
