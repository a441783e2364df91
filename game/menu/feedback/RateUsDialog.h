#pragma once
#include "engine/ui/Events.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <limits>

namespace kivo {

class Animator;
class Button;
class CanvasGroup;
class IDialog;
class Image;
class INativeAppStoreUrlOpener;
class LocalStatsService;
class TutorialHandController;

// A finger that is dragged over the stars presses each that it passes.
class RateUsStar : public KivoBehaviour,
                   public PointerDownHandler,
                   public PointerEnterHandler,
                   public PointerExitHandler {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Update() override;
    void OnPointerDown(PointerEvent&) override;
    void OnPointerEnter(PointerEvent&) override { isEntered = true; }
    void OnPointerExit(PointerEvent&) override { isEntered = isClicked = false; }

    void Select(float delay);
    void Deselect(float delay);
    void SetGlowActive(bool on);

    int Index = 0;
    bool IsShown = false;
    Event<RateUsStar&> OnCLick;

private:
    void Sound(const SoundManager2D::Clip& clip) const;

    Ref<Image> glowImage, selectionImage;
    Ref<SceneObject> selectionParticleSystem;
    SoundManager2D::Clip selectSound, deselectSound;
    DelayedCall change;
    bool isEntered = false, isClicked = false;
};

class RateUsOnStorePanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Show(Callback<> onRate, Callback<> onNotNow);

private:
    Ref<CanvasGroup> canvasGroup;
    Ref<Button> rateOnStoreOKButton, rateOnStoreNotNowButton;
    Callback<> OnRateOnStore, OnNotNow;
};

// Asks a player who is winning for stars. Who gives all of them is led to the store, everybody else to us.
class RateUsDialog : public KivoBehaviour {
public:
    static constexpr int NOT_SELECTED = -1;

    // A fresh launch is counted off the waiting time.
    static bool ShouldShow(LocalStatsService& stats, bool freshLaunch);
    // How many launches pass before the question comes again. `stars` is 0 where none were sent.
    static int NextCountdown(bool ratedOnStore, int stars, int earlierShows);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    struct Mood {
        Ref<Button> button;
        Ref<Animator> animator;
        SoundManager2D::Clip sound;
        float minDelay = 2, volume = 1;
        double lastSoundTime = std::numeric_limits<float>::lowest();
        void Describe(Fields& f);
    };

    void Star_OnClick(RateUsStar& star);
    void Voice(Mood& mood, float delay);
    void OnSubmitClick();
    void RateOnStore();
    void Leave(const char* event);
    void SetAppStartCountdown();

    Ref<IDialog> dialogBase;
    Container* container = nullptr;
    Ref<TutorialHandController> tutorialHand;
    LocalStatsService* localStatsService = nullptr;
    INativeAppStoreUrlOpener* nativeAppStoreUrlOpener = nullptr;

    std::vector<Ref<RateUsStar>> stars;
    Mood happy, sad;
    Ref<Button> submitButton, closeButton;
    Ref<RateUsOnStorePanel> rateUsOnStoreV1, rateUsOnStoreV2, rateUsOnStore;
    SoundManager2D::Clip hostessHeySound;
    Ref<SceneObject> mainPanel;

    bool selectionMade = false;
    int selectedIndex = NOT_SELECTED, rateUsShowCount = 0;
};

}
