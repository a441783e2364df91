#pragma once
#include "engine/ui/Button.h"
#include "game/features/store/shop/StoreButtons.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

class WatchAdEarnCoinsManager;

// In the menu: has a watched advert paid, and flies its coins to the counter.
class WatchAdEarnCoinsProcessor : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Update() override;

private:
    void ShowCoins(std::int64_t coinsEarned);

    WatchAdEarnCoinsManager* watchAdEarnCoinsManager = nullptr;
    Ref<Transform> coinAnimSourceTransform;
    RewardFlights flights;
};

class WatchAdEarnCoinsButton : public StoreButtonAction {
public:
    void Describe(Fields& f) override;
    void Start() override;

private:
    void OnButtonClick() override;
    std::string analyticsLocationId;
};

// Takes a button away once no advert may be watched.
class WatchAdEarnCoinsButtonEnabler : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

private:
    WatchAdEarnCoinsManager* watchAdEarnCoinsManager = nullptr;
    Ref<SceneObject> watchAdButton;
};

// In the coin store, if the remote configuration wants it: the same offer, or the time until the next.
class StoreDialogWatchAdOfferPanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Update() override;

private:
    void UpdateState();

    WatchAdEarnCoinsManager* watchAdEarnCoinsManager = nullptr;
    Ref<SceneObject> watchAdPanel;
    Ref<Button> watchAdButton;
    Ref<Text> timeLimitText, watchAdText;
};

}
