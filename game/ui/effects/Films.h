#pragma once
#include "engine/sound/VideoPlayer.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// Plays each pass of a film at another speed.
class RandomizeVideoPlaySpeed : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("SpeedOptions", SpeedOptions); }
    void Awake() override;

private:
    void ChangePlaybackSpeed();
    std::vector<float> SpeedOptions{1.0f, 1.2f, 1.4f, 1.8f};
};

// Shows a film in the picture beside it, and a still until it comes.
class TextureVideoPlayer : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    int RTWidth = 256, RTHeight = 256;
    std::string FirstFrameTexture; // a picture
    std::shared_ptr<Texture> rt;
};

// A film pauses as long as dialogs are shown.
class StopVideoPlaybackIfADialogIsOpen : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(dialogManager); }
    void Awake() override { lastShownDialogCount = dialogManager->ShownDialogCount(); }
    void Update() override;

private:
    Ref<DialogManager> dialogManager;
    int lastShownDialogCount = 0;
    bool wasPlaying = false;
};

}
