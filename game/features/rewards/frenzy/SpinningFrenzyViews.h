/*
 * Keeps the state of the views around the spinning frenzy. The display decides when the event's
 * data is ready and starts the earning view, which sends numbers back through SetPoints. Between a
 * claim and its animation the prize waits in fields of the earning view. The other two components
 * work on their own, one as it starts and one as it is destroyed.
 */
#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

class CurrentVisisbleWheelProvider;
class DialogManager;
class GenericRewardWheel;
class ICollectableList;
class ICollectableManager;
class KivoFillableImage;
class SpinningFrenzyEvent;
class SpinningFrenzyPointsEarning;
class StartSequence;

// The bar of points beside the wheels.
class SpinningFrenzyPointsDisplay : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    // Ignored until Initialize has found the event's data, since the maximum comes from EventInfo.
    void SetPoints(int points);

private:
    void Initialize();

    SpinningFrenzyEvent* frenzy = nullptr;
    Ref<Text> _pointsText;
    Ref<KivoFillableImage> _pointsFillableImage;
    Ref<CanvasGroup> _fade;
    Ref<SpinningFrenzyPointsEarning> _spinningFrenzyPointsEarning;
    bool _isInitialized = false;
};

// After a spin its points fly to the bar; when they fill it, the prize comes forward.
class SpinningFrenzyPointsEarning : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    // Reads EventInfo and UserState without a check, so the display calls it only after
    // IsEventSet.
    void Initialize();

private:
    void Follow(const Ref<GenericRewardWheel>& newWheel);
    void ChooseDiceOrCoins();
    void RewardsShown();
    void ShowPrize();
    void BringDiceBack();

    Container* instantiator = nullptr;
    CurrentVisisbleWheelProvider* visibleWheel = nullptr;
    SpinningFrenzyEvent* frenzy = nullptr;
    ICollectableManager* dice = nullptr;
    ICollectableList* diceList = nullptr;
    RewardFlights flights;

    Ref<SpinningFrenzyPointsDisplay> pointsBar;
    Ref<Transform> particlesTarget;
    TemplatePath particles;
    Ref<Image> dicePicture;
    Ref<RectTransform> movableDice, earnedTarget;
    Ref<SceneObject> fireworks, coinsReward;
    Ref<Text> coinsText;
    Ref<CanvasGroup> glow;

    // The wheel whose OnRewardsShown is subscribed; it is kept for unsubscribing and as the source
    // of the flights.
    Ref<GenericRewardWheel> wheel;
    std::shared_ptr<Sprite> defaultPicture;
    Vec2 home{0, 0};
    // An id of 0 means that no dice waits to be shown, as 0 does for _earnedCoins.
    int _lastKnownPoints = 0, _unlockedDiceId = 0;
    std::int64_t _earnedCoins = 0;
    // Set once ShowPrize moves the dice, so that BringDiceBack animates only when there is
    // something to undo.
    bool diceMoved = false;
};

// The event's announcement: whoever owns all dice gets coins instead.
class SpinningFrenzyPromise : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("promise", promise).Required(); }
    void Inject(Container& c) override;
    void Start() override;

private:
    ICollectableManager* dice = nullptr;
    Ref<Text> promise;
};

// Dice won at the wheels are presented once the wheels are left.
class SpinningFrenzyDiceUnlockedShower : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void OnDestroy() override;

private:
    SpinningFrenzyEvent* frenzy = nullptr;
    Ref<StartSequence> startSequence;
    Ref<DialogManager> dialogManager;
};

}
