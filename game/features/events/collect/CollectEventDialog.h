#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/features/events/collect/UniversalEventManager.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

class FadeInOut;
class IntSlider;
class RewardViewBase;
class TutorialHandController;

// One stage: its reward, locked, ready or claimed.
class EventClaimPanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Set(const UniversalEventTier& tier);
    void Show(bool locked, bool claimed);

    Ref<Button> ClaimButton;
    Ref<RewardViewBase> Reward;

private:
    Ref<Text> unlockRequirementText;
    Ref<SceneObject> lockedObject, claimedObject;
};

// The dialog of every event in which items are collected. Its template names the event and has the counters that suit
// it; there is a panel for each of the event's stages.
class CollectEventDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    void Draw(const EventUserState& state);
    void Claim(int stage);
    void Celebrate(int stage, const UniversalEventTier& tier);
    void CheckEvent();
    void ShowPlayButton();
    void StopPointing();

    Container* scene = nullptr;
    Ref<IDialog> dialog;
    UniversalEventManager* eventManager = nullptr;
    Ref<TutorialHandController> hand;
    RewardFlights flights;

    GameEventId gameEvent{};
    Ref<FadeInOut> loadingPanel;
    Ref<SceneObject> panelTemplate, eventDisabledSection, eventOverSection, eventTimer;
    Ref<Text> collectedTotalCountText, collectedTodayCountText;
    Ref<Slider> collectedTotalBar, collectedTodayBar;
    Ref<IntSlider> rewardSlider;
    Ref<Button> dailyLimitHintButton, playButton;
    Color dailyLimitNormalColor, dailyLimitReachedColor{1, 0, 0, 1};

    std::vector<Ref<EventClaimPanel>> claimPanels;
    bool dailyLimitReachedShown = false, eventActive = false, isPointing = false, claiming = false;
};

// Finds an opponent for a game that counts in an event, at a stake that the player can bear several times.
class CollectEventPlayButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

private:
    Container* scene = nullptr;
    std::string customMatchName;
    Ref<Text> betText;
};

// In the menu while its event runs.
class CollectionEventMenuButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    const UniversalEventManager* EventManager() const { return eventManager; }

private:
    void Refresh();
    void Draw(const EventUserState& state);
    void Open();

    Ref<DialogManager> dialogManager;
    GameEventsManager* calendar = nullptr;
    UniversalEventManager* eventManager = nullptr;
    GameEventId gameEvent{};
    Ref<Button> openButton;
    Ref<SceneObject> claimRewardTip, lockedObject;
    Ref<Text> collectionCountText;
    bool showBeforeEvent = false, initialized = false;
};

// Its object stays only if the event has a reward to claim.
class EnableIfCollectionRewardsCollectable : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c.Optional(eventManager, _gameEventId); } // not all events collect
    void Start() override;

private:
    UniversalEventManager* eventManager = nullptr;
    GameEventId _gameEventId{};
};

}
