#pragma once
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <limits>

namespace kivo {

class Animator;
class Button;
class IDialog;
class LocalStatsService;
class RateUsOnStorePanel;
class RateUsStar;
class TutorialHandController;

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
