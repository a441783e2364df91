/*
 * Plays the voice message given to Set. Nothing is decoded until the first press; the clip then
 * stays in the audio source, so later presses only pause and go on. Update draws the button, the
 * time and the bar from the source's own state. The counter wish makes late decoding results
 * harmless, and the mixer's lock is held from Play until a pause, a stop or the next Play.
 */
#include "game/features/chat/voice/VoicePlayerUI.h"

#include "game/features/chat/ConversationPanelGetter.h"
#include "game/features/chat/voice/AudioEncodingUtils.h"
#include "game/features/chat/voice/VoiceDevices.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(VoicePlayerUI)

void VoicePlayerUI::Describe(Fields& f) {
    f("_playPauseButton", _playPauseButton).Required()("_playPauseImage", _playPauseImage).Required();
    f("_playSprite", _playSprite)("_pauseSprite", _pauseSprite)("_damagedSprite", _damagedSprite);
    f("_playbackProgressText", _playbackProgressText).Required();
    f("_playbackFillableImage", _playbackFillableImage).Required()("_loadingSpinner", _loadingSpinner).Required();
    f("_recordedAudioSource", _recordedAudioSource).Required();
}

void VoicePlayerUI::Inject(Container& c) {
    c(_recordingAudioTransition, _audioClipPlayer);
    c.Get<ConversationPanelGetter>()->OnPanelHidden.Subscribe(this, &VoicePlayerUI::StopAudioIfSet);
}

void VoicePlayerUI::Start() {
    _playPauseButton->OnClick(this, &VoicePlayerUI::OnPlayPauseClick);
}

void VoicePlayerUI::Set(std::string body) {
    // Comes first, because it also raises wish: a clip still being unpacked for the old body can't
    // end up under the new one.
    StopAudioIfSet();
    _recordingBytesEncoded = std::move(body);
    // No clip means not unpacked yet. Update then leaves the display as it is set here, and the
    // next press decodes.
    _recordedAudioSource->clip = nullptr;
    _playbackFillableImage->Set(0, 0);
    _playPauseImage->SetSprite(_playSprite);
    _playPauseButton->SetInteractable(!_recordingBytesEncoded.empty());
    // The -1 stands for no message and gives an empty text.
    _playbackProgressText->SetText(GetRoundedSecondsStr(
        _recordingBytesEncoded.empty() ? -1 : AudioEncodingUtils::EstimateTimeSeconds(_recordingBytesEncoded)));
}

std::string VoicePlayerUI::GetRoundedSecondsStr(float seconds) {
    if (seconds < 0)
        return {};
    // Rounded up above one second, so 1.2 shows as 2s; from there down with one decimal, so 0.5
    // shows as 0.5s.
    return seconds > 1 ? Format("{0}s", static_cast<int>(std::ceil(seconds))) : Format("{0:0.0}s", seconds);
}

float VoicePlayerUI::GetRemainingTimeSeconds(const AudioSource& source) {
    // The play time may run a little past the length, which would give a negative rest.
    return source.clip ? std::max(source.clip->Length() - source.PlayTime(), 0.0f) : 0;
}

void VoicePlayerUI::Update() {
    const AudioSource& source = *_recordedAudioSource;
    // This also keeps the damaged sprite in place, as a failed decoding leaves no clip.
    if (!source.clip)
        return;
    // Asked of the source in each frame, so the play sprite returns by itself when the clip runs
    // out.
    _playPauseImage->SetSprite(source.IsPlaying() ? _pauseSprite : _playSprite);
    _playbackProgressText->SetText(GetRoundedSecondsStr(GetRemainingTimeSeconds(source)));
    _playbackFillableImage->Set(source.PlayTime() / source.clip->Length(), 0);
}

void VoicePlayerUI::OnPlayPauseClick() {
    if (!_recordedAudioSource->clip) {
        _loadingSpinner->Show(0.35f, 0.35f);
        // Each press takes a new number. If two presses come during unpacking, they hold 1 and 2,
        // wish is 2, and only the second result is used.
        _audioClipPlayer->Decode(_recordingBytesEncoded, {this, [this, mine = ++wish](const auto& clip) {
                                                              if (mine == wish)
                                                                  Decoded(clip);
                                                          }});
    } else if (_recordedAudioSource->IsPlaying()) {
        ReleaseMixer();
        _recordedAudioSource->Pause();
    } else
        Play();
}

void VoicePlayerUI::Decoded(const std::shared_ptr<AudioClip>& clip) {
    _loadingSpinner->Hide(0.35f);
    _recordedAudioSource->clip = clip;
    if (clip)
        return Play();
    LogUtil::LogWarning("A voice message is damaged and won't be played.");
    _playPauseImage->SetSprite(_damagedSprite);
    // Stays off until Set gets another message, since decoding the same body again would fail
    // again.
    _playPauseButton->SetInteractable(false);
}

void VoicePlayerUI::Play() {
    // A clip that ran to its end has left its lock here, so that one is given back before the next
    // is taken.
    ReleaseMixer();
    _recordedAudioSource->Play();
    // Only the rest counts: resumed at 3 of 10 seconds, the others are quiet for 7.
    _audioTransitionLock =
        _recordingAudioTransition->TransitionToAudioRecordingSnapshot(GetRemainingTimeSeconds(*_recordedAudioSource));
}

void VoicePlayerUI::StopAudioIfSet() {
    // A clip that is still being unpacked must not begin to play after the stop.
    ++wish;
    ReleaseMixer();
    // OnDisable leads here as well, when the parts may not be there, hence the checks.
    if (_loadingSpinner)
        _loadingSpinner->Hide(0);
    if (_recordedAudioSource)
        _recordedAudioSource->Stop();
}

void VoicePlayerUI::ReleaseMixer() {
    // The exchange leaves 0, which means no lock, so each lock is given back once however often
    // this is called.
    if (const AudioRecordingLock lock = std::exchange(_audioTransitionLock, 0); lock && _recordingAudioTransition)
        _recordingAudioTransition->TransitionBackToNormalSnapshot(lock);
}

}
