#pragma once
#include "engine/sound/AudioSource.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "game/ui/motion/Appearances.h"
#include "game/ui/motion/KivoFillableImage.h"

namespace kivo {

class IAudioClipDecoder;

// Plays one voice message, which it unpacks at the first press. The rest of the game is quiet meanwhile.
class VoicePlayerUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void OnDisable() override { StopAudioIfSet(); }

    void Set(std::string body); // empty for none
    void StopAudioIfSet();
    static std::string GetRoundedSecondsStr(float seconds);
    static float GetRemainingTimeSeconds(const AudioSource& source);

private:
    void OnPlayPauseClick();
    void Decoded(const std::shared_ptr<AudioClip>& clip);
    void Play();
    void ReleaseMixer();

    Ref<Button> _playPauseButton;
    Ref<Image> _playPauseImage;
    std::shared_ptr<Sprite> _playSprite, _pauseSprite, _damagedSprite;
    Ref<Text> _playbackProgressText;
    Ref<KivoFillableImage> _playbackFillableImage;
    Ref<ImageFadeOutFadeIn> _loadingSpinner;
    Ref<AudioSource> _recordedAudioSource;

    std::string _recordingBytesEncoded;
    int wish = 0; // grows whenever a clip that is being unpacked is no longer wanted
    AudioRecordingLock _audioTransitionLock = 0;
    Ref<RecordingAudioTransition> _recordingAudioTransition;
    IAudioClipDecoder* _audioClipPlayer = nullptr;
};

}
