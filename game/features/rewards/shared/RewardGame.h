#pragma once
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/audio/AudioUnit.h"
#include "game/ui/dialogs/DialogSimple.h"
#include "game/ui/dialogs/KeyInputHandler.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

class DialogManager;
class IFrameRateControl;

// One wheel or one card: it is played once, then its dialog shows the next.
class RewardGame : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnDestroy() override { flights.Release(); }

    Event<> Requested, Started, Failed, Complete; // the server is asked, has answered, hasn't; all has been shown
    Event<> InterfaceStateChange, OnRewardsShown;

    bool ShowCloseButton() const { return showCloseButton; }
    bool AllowClosing() const { return allowClosing; }
    bool HasBegun() const { return hasBegun; } // its prize is on the way: whoever left now wouldn't see it

    bool Prepare() { return isPrepared = isPrepared || LoadPrizes(); } // before it is shown
    virtual bool LoadPrizes() = 0;                                     // false if what the server sent makes no game
    virtual void ConfirmClose(Callback<> close) { close(); }
    void FadeIn();
    void FadeOut(); // and is gone

protected:
    void SetClosing(bool showButton, bool allowed);
    void Begin();
    void Fail();
    Routine StateEnded(std::string state);

    Ref<Animator> animator;
    RewardFlights flights;

private:
    Routine Leave();

    bool showCloseButton = false, allowClosing = false, isPrepared = false, hasBegun = false;
};

// Shows such games one after the other, for as long as the player goes on.
class RewardGameDialog : public KivoBehaviour, public IKeyInputHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Update() override;
    bool KeyDown(Key keycode) override;

    Event<> OnGameShown;

protected:
    template <class Game> Ref<Game> Create(const TemplatePath& path) {
        const Ref<SceneObject> game = instantiator->Instantiate(path.Path(), gamesParent.Get());
        game->SetActive(false);
        return game->GetComponent<Game>();
    }
    void Show(const Ref<RewardGame>& game); // in place of the present one
    void Close();

    virtual Ref<RewardGame> CreateNext() = 0;
    virtual float PauseBetweenGames() const { return 0.1f; } // in seconds
    virtual void OnGameStarted() {}
    virtual void OnClosing() {} // the dialog still stands

    Ref<DialogFadeTo> dialog;
    Ref<RewardGame> current;

private:
    void RequestClose();
    void UpdateInterface();
    void ShowLoadingPanel();
    void HideLoadingPanel();

    Container* instantiator = nullptr;
    IFrameRateControl* frameRateControl = nullptr;
    Ref<DialogManager> dialogManager;
    Ref<KeyInputHandler> keys;
    Ref<CanvasGroup> loadingGroup;
    Ref<Button> closeButton, clickOutsideButton;
    Ref<RectTransform> gamesParent;
    bool isClosing = false;
};

}
