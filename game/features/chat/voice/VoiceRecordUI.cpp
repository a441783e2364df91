/*
 * Leads the player through recording a voice message: not started, in progress, and recorded but
 * not yet sent. Stop ends the recording and waits for the encoded body, which is then offered for
 * listening or sent at once. Leave is the way back to the first state and clears up whatever the
 * current one holds; Cancel does the same and also calls off a body that is still being encoded.
 * The microphone is shared, so a recording counts as this view's own only if its start time
 * matches.
 */
#include "game/features/chat/voice/VoiceRecordUI.h"

#include "game/features/chat/ConversationPanelGetter.h"
#include "game/features/chat/voice/AudioEncodingUtils.h"
#include "game/features/chat/voice/VoiceDevices.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(VoiceRecordUI)

void VoiceRecordUI::Describe(Fields& f) {
    f("_sendButtonPulse", _sendButtonPulse).Required()("_startRecordingButton", _startRecordingButton).Required();
    f("_stopRecordingButton", _stopRecordingButton).Required();
    f("_cancelRecordingButton", _cancelRecordingButton).Required();
    f("_cancelPresendButton", _cancelPresendButton).Required();
    f("_recordingInProgressFade", _recordingInProgressFade).Required();
    f("_recordingPresendFade", _recordingPresendFade).Required();
    f("_progressFillableImage", _progressFillableImage).Required()("_progressText", _progressText).Required();
    f("_playbackVoicePlayerUI", _playbackVoicePlayerUI).Required()("_loadingSpinner", _loadingSpinner).Required();
}

void VoiceRecordUI::Inject(Container& c) {
    c(_recordingAudioTransition, _microphoneClipRecorder, _microphoneAccessRequester);
    c.Get<ConversationPanelGetter>()->OnPanelHidden.Subscribe(this, &VoiceRecordUI::Leave);
}

void VoiceRecordUI::Set(std::function<bool()> checkIfCanStartRecording, Callback<const std::string&> onRecordingSend) {
    // Where nothing can be recorded the start button disappears, and neither the callbacks nor the
    // buttons are set up.
    if (!_microphoneClipRecorder->IsSupported())
        return _startRecordingButton->SetActive(false);
    _checkIfCanStartRecording = std::move(checkIfCanStartRecording);
    _onRecordingSend = std::move(onRecordingSend);
    _startRecordingButton->OnClick(this, &VoiceRecordUI::OnStartRecordingClick);
    _stopRecordingButton->OnClick(this, [this] { Stop(false); });
    _cancelRecordingButton->OnClick(this, &VoiceRecordUI::Cancel);
    _cancelPresendButton->OnClick(this, &VoiceRecordUI::Cancel);
}

void VoiceRecordUI::OnStartRecordingClick() {
    // The permission is asked for here, before Record. StartRecording asks once more, finds it
    // granted and begins at once.
    if (!MonkeyTester::MonkeyTesterActive && _checkIfCanStartRecording())
        _microphoneAccessRequester->TryRequestMicrophoneAccess(Callback<>(this, &VoiceRecordUI::Record));
}

// The permission may come when nobody looks at this any more.
void VoiceRecordUI::Record() {
    // A recording may also have been given back in the meantime, and it must not be overwritten.
    if (_state != State::RECORDING_NOT_STARTED || !IsActiveAndEnabled())
        return;
    _microphoneClipRecorder->StartRecording();
    if (!_microphoneClipRecorder->IsRecordingNow()) // without a microphone it is as without the permission
        return;
    // Noted as the mark of this recording, by which IsRecording knows it again.
    _recordingStart = _microphoneClipRecorder->GetRecordingStartTime();
    _audioTransitionLock = _recordingAudioTransition->TransitionToAudioRecordingSnapshot(MAX_RECORDING_TIME_SECONDS);
    TransitionTo(State::RECORDING_IN_PROGRESS);
}

bool VoiceRecordUI::IsRecording() const {
    // If this view started at 10:00:00 and another one at 10:00:20, the microphone is busy but the
    // times differ, so the answer here is false.
    return _microphoneClipRecorder->IsRecordingNow() &&
        _microphoneClipRecorder->GetRecordingStartTime() == _recordingStart;
}

void VoiceRecordUI::Update() {
    // While the recording is being stopped, the display stands still and only the callback or the
    // watchdog goes on from there.
    if (_state != State::RECORDING_IN_PROGRESS || _stoppingRecordingNow)
        return;
    if (!IsRecording()) // another conversation has begun to
        return Leave();
    const double seconds = (DateTime::UtcNow() - _recordingStart).TotalSeconds();
    // Keeps text and bar in range if the clock was set back or the frame came late. The text drops
    // fractions: 12.7 seconds show as 12.
    const double shown = std::clamp<double>(seconds, 0, MAX_RECORDING_TIME_SECONDS);
    _progressText->SetText(Format("{0}/{1}", static_cast<int>(shown), MAX_RECORDING_TIME_SECONDS));
    _progressFillableImage->Set(static_cast<float>(shown / MAX_RECORDING_TIME_SECONDS), 0);
    // Running out of time never sends by itself; the recording is only offered.
    if (seconds >= MAX_RECORDING_TIME_SECONDS)
        Stop(false);
}

void VoiceRecordUI::Stop(bool sendAtOnce) {
    if (_stoppingRecordingNow || _state != State::RECORDING_IN_PROGRESS)
        return;
    if (!IsRecording()) {
        LogUtil::LogError("Tried to stop recording while mic was not recording anything.");
        return Cancel();
    }
    // Must come before the watchdog is set, because SetStopping stops whichever one is running.
    SetStopping(true);
    watchdog = RunAfter(10, [this] {
        LogUtil::LogError(
            "Stopping recording took more than 10 seconds. Recording will be cancelled. Most likely a bug.");
        Cancel();
    });
    // Says two things. The pointer tells whether this view still waits for that body; the value
    // tells whether anybody still wants it. Leave only lets go of the pointer, so a message on its
    // way is still sent, while Cancel sets the value to false and the body is dropped.
    coding = std::make_shared<bool>(true);
    const Callback<const std::string&> show(this, [this, sendAtOnce, mine = coding](const std::string& body) {
        if (coding != mine) // nobody waits for it here any more
            return;
        // A body with fewer than two slots can't be played, so it is neither offered nor sent.
        if (sendAtOnce || !AudioEncodingUtils::HasPlayableLength(body))
            return Leave();
        SetStopping(false);
        Offer(body);
    });
    // Holds copies of the flag and of the send callback, so it doesn't depend on members that
    // Leave resets.
    const auto encoded = [show, sendAtOnce, isWanted = coding, send = _onRecordingSend](const std::string& body) {
        if (!*isWanted)
            return;
        // Goes first, so that the view is back in its first state when the body is sent. GiveBack
        // accepts a body only in that state.
        show(body);
        if (sendAtOnce && AudioEncodingUtils::HasPlayableLength(body))
            send(body);
    };
    // Comes last, so that the flag and the watchdog are in place whenever the body arrives.
    _microphoneClipRecorder->StopRecording(encoded);
}

void VoiceRecordUI::Offer(const std::string& body) {
    _recordingBytesEncoded = body;
    TransitionTo(State::RECORDING_PRESEND);
    _playbackVoicePlayerUI->Set(body);
}

void VoiceRecordUI::GiveBack(const std::string& body) {
    // If a new recording has begun or waits to be sent, it is kept and the returned one is
    // dropped.
    if (_state == State::RECORDING_NOT_STARTED)
        Offer(body);
}

bool VoiceRecordUI::TrySendRecordedClip() {
    if (_stoppingRecordingNow || _state == State::RECORDING_NOT_STARTED)
        return false;
    // True means that sending was set off. A running recording must first be stopped and encoded,
    // and one that is too short still ends without a message.
    _state == State::RECORDING_PRESEND ? SendRecordedClip() : Stop(true);
    return true;
}

void VoiceRecordUI::SendRecordedClip() {
    // Taken out before Leave, which clears the member. Leaving before sending also lets GiveBack
    // put the body back if the callback returns it at once.
    const std::string body = std::move(_recordingBytesEncoded);
    Leave();
    _onRecordingSend(body);
}

void VoiceRecordUI::Cancel() {
    // Has to happen before Leave, which lets go of the flag.
    if (coding)
        *coding = false;
    Leave();
}

// It also runs while everything around it is taken apart.
void VoiceRecordUI::Leave() {
    // Makes repeated calls harmless, such as a hidden panel after a cancel.
    if (_state == State::RECORDING_NOT_STARTED)
        return;
    coding = nullptr;
    _recordingBytesEncoded.clear();
    // Stops only a recording of its own, and without a callback, so it is dropped. After Stop the
    // recorder has none left, so the encoding goes on undisturbed.
    if (_microphoneClipRecorder && IsRecording())
        _microphoneClipRecorder->StopRecording();
    if (_recordingAudioTransition)
        _recordingAudioTransition->TransitionBackToNormalSnapshot(std::exchange(_audioTransitionLock, 0));
    // With the parts gone there is nothing left to show; the microphone and the mixer have been
    // dealt with above.
    if (!_playbackVoicePlayerUI)
        return;
    // Ends the watchdog too, which would otherwise cancel a later recording.
    SetStopping(false);
    _playbackVoicePlayerUI->Set({});
    TransitionTo(State::RECORDING_NOT_STARTED);
}

void VoiceRecordUI::SetStopping(bool stopping) {
    _stoppingRecordingNow = stopping;
    // Stopped in both directions: an old one must not fire during a new stop, nor after the body
    // has come.
    watchdog.Stop();
    _stopRecordingButton->SetInteractable(!stopping);
    stopping ? _loadingSpinner->Show(0.35f, 0.35f) : _loadingSpinner->Hide(0.35f);
}

void VoiceRecordUI::TransitionTo(State state) {
    constexpr float seconds = 0.25f;
    _state = state;
    // Each fade belongs to one state, so RECORDING_NOT_STARTED fades both out.
    for (const auto& [fade, shownIn] : {std::pair(_recordingInProgressFade, State::RECORDING_IN_PROGRESS),
                                        std::pair(_recordingPresendFade, State::RECORDING_PRESEND)})
        state == shownIn ? fade->FadeIn(seconds) : fade->FadeOut(seconds);
    state == State::RECORDING_PRESEND ? _sendButtonPulse->StartPulse() : _sendButtonPulse->StopPulse();
}

}
