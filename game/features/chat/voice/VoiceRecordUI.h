#pragma once
#include "game/features/chat/voice/VoicePlayerUI.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/Pulses.h"

namespace kivo {

class IMicrophoneAccessRequester;
class IMicrophoneClipRecorder;

// Records a voice message and lets the player hear it before it is sent. What was sent while it was recorded goes its
// way also when nobody looks at this any more; only the bin takes it back. Where the platform can't record, it hides.
class VoiceRecordUI : public KivoBehaviour {
public:
    static constexpr int MAX_RECORDING_TIME_SECONDS = 43;
    enum class State { RECORDING_NOT_STARTED, RECORDING_IN_PROGRESS, RECORDING_PRESEND };

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Update() override;
    void OnDisable() override { Leave(); }

    void Set(std::function<bool()> checkIfCanStartRecording, Callback<const std::string&> onRecordingSend);
    bool TrySendRecordedClip();             // whether the press of the send button was meant for a recording
    void GiveBack(const std::string& body); // unsent: it waits as if just recorded, unless another one has begun
    bool StoppingRecordingNow() const { return _stoppingRecordingNow; }

private:
    void OnStartRecordingClick();
    void Record();
    bool IsRecording() const; // for this conversation
    void Stop(bool sendAtOnce);
    void Offer(const std::string& body);
    void SendRecordedClip();
    void Cancel();
    void Leave();
    void SetStopping(bool stopping);
    void TransitionTo(State state);

    Ref<PulseScale> _sendButtonPulse;
    Ref<Button> _startRecordingButton, _stopRecordingButton, _cancelRecordingButton, _cancelPresendButton;
    Ref<FadeInOut> _recordingInProgressFade, _recordingPresendFade;
    Ref<KivoFillableImage> _progressFillableImage;
    Ref<Text> _progressText;
    Ref<VoicePlayerUI> _playbackVoicePlayerUI;
    Ref<ImageFadeOutFadeIn> _loadingSpinner;

    State _state = State::RECORDING_NOT_STARTED;
    DateTime _recordingStart;
    std::string _recordingBytesEncoded;
    bool _stoppingRecordingNow = false;
    std::shared_ptr<bool> coding; // the last one: whether it is still wanted
    DelayedCall watchdog;
    AudioRecordingLock _audioTransitionLock = 0;
    std::function<bool()> _checkIfCanStartRecording;
    Callback<const std::string&> _onRecordingSend;

    Ref<RecordingAudioTransition> _recordingAudioTransition;
    Ref<IMicrophoneClipRecorder> _microphoneClipRecorder;
    IMicrophoneAccessRequester* _microphoneAccessRequester = nullptr;
};

}
