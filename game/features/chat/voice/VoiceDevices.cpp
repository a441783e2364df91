/*
 * Gets the permission for the microphone, records from it and codes voice messages both ways.
 * Recording goes from StartRecording through the permission to Capture; StopRecording takes the
 * clip, cuts it to the time that has passed and has it encoded. Encoding and decoding run on a
 * thread of their own, and a routine looks for the result and calls back. Objects of the engine
 * other than the clip that is being made stay off that thread.
 */
#include "game/features/chat/voice/VoiceDevices.h"

#include "engine/core/Repeatable.h"
#include "engine/phone/Device.h"
#include "engine/phone/Phone.h"
#include "engine/sound/Microphone.h"
#include "game/features/chat/voice/AudioEncodingUtils.h"
#include "game/foundation/logging/LogUtil.h"

#include <future>

namespace kivo {

KIVO_COMPONENT(MicrophoneAccessRequester)
KIVO_COMPONENT(MicrophoneClipRecorder)
KIVO_COMPONENT(MicrophoneAccessRequesterWebGl)
KIVO_COMPONENT(MicrophoneClipRecorderWebGl)
KIVO_COMPONENT(AudioClipPlayer)

// The callback stays on this thread all the while.
template <class Result> static Routine DeliverWhenCoded(std::future<Result> coding, Callback<const Result&> onDone) {
    // Waiting for zero seconds only asks for the state, so no frame is held up.
    const auto isCoded = [&] { return coding.wait_for(std::chrono::seconds(0)) == std::future_status::ready; };
    co_await Until([&] { return Repeatable::IsDone(isCoded); });
    // If the coding threw, get() throws it again here and the callback isn't called.
    onDone(coding.get());
}

// --- permission

bool MicrophoneAccessRequester::HasAccess() const {
    return Phone::Current().permissions.IsGranted(Permissions::microphone);
}

void MicrophoneAccessRequester::TryRequestMicrophoneAccess(Callback<> onSuccess, Callback<> onFailed) {
    if (request.IsRunning())
        return;
    // With the permission already there the callback runs inside this call. VoiceRecordUI::Record
    // depends on it when it looks for a running recording right after starting one.
    if (HasAccess())
        return onSuccess();
    Phone::Current().permissions.Request(Permissions::microphone);
    request = StartRoutine(WaitForAccess(std::move(onSuccess), std::move(onFailed)));
}

Routine MicrophoneAccessRequester::WaitForAccess(Callback<> onSuccess, Callback<> onFailed) {
    // The answer is found by asking again and again. After 15 seconds without the permission the
    // request counts as failed.
    const DateTime end = DateTime::UtcNow().AddSeconds(15);
    co_await Until([&] { return HasAccess() || DateTime::UtcNow() >= end; });
    // Cleared before the callbacks, so that one of them can open a new request instead of having
    // it ignored.
    request = {};
    HasAccess() ? onSuccess() : onFailed();
}

// --- recording

bool MicrophoneClipRecorder::IsSupported() const {
    return Device::Current().platform != Platform::Android;
}

void MicrophoneClipRecorder::StartRecording() {
    if (IsSupported())
        _microphoneAccessRequester->TryRequestMicrophoneAccess(Callback<>(this, &MicrophoneClipRecorder::Capture), [] {
            LogUtil::LogError("Tried to get microphone access without success. Recording will not start.");
        });
}

void MicrophoneClipRecorder::Capture() {
    const std::vector<std::string> devices = Microphone::Devices();
    _microphoneDeviceId = devices.empty() ? std::string() : devices.front();
    LogUtil::Log("Found {0} microphone devices after micr request: {1}", std::ssize(devices), _microphoneDeviceId);
    const auto clip = Microphone::Start(_microphoneDeviceId, true, AudioEncodingUtils::LONGEST_SECONDS,
                                        AudioEncodingUtils::FREQUENCY);
    // _mic is set only once the device really records, so after a failure IsRecordingNow stays
    // false.
    if (!Microphone::IsRecording(_microphoneDeviceId))
        return LogUtil::LogError("There is no microphone. Recording will not start.");
    LogUtil::Log("Started recording with mic.");
    _recordingTimeStart = DateTime::UtcNow();
    _mic = clip;
}

void MicrophoneClipRecorder::StopRecording(OnEncoded onRecordingEncoded) {
    // Emptied first, so a second stop, or the one in OnDestroy, finds nothing to do. In that case
    // the callback isn't called either.
    const std::shared_ptr<AudioClip> clip = std::exchange(_mic, nullptr);
    if (!clip)
        return;
    LogUtil::Log("Stopped recording with mic.");
    Microphone::End(_microphoneDeviceId);
    if (!onRecordingEncoded)
        return;

    std::vector<float> samples = clip->Samples();
    const double seconds = (DateTime::UtcNow() - _recordingTimeStart).TotalSeconds();
    // The clip has room for the longest recording, so only the part that has passed is kept: 9 of
    // 45 seconds are a share of 0.2. The clamp covers a clock that was changed meanwhile.
    const double share = std::clamp(seconds / AudioEncodingUtils::LONGEST_SECONDS, 0.0, 1.0);
    samples.resize(static_cast<std::size_t>(std::nearbyint(share * static_cast<double>(samples.size()))));
    // The samples move into the closure, so the thread works on data of its own and doesn't need
    // this object.
    auto encode = [samples = std::move(samples)] { return AudioEncodingUtils::EncodeSamples(samples); };
    // A future from std::async waits for its thread when it is destroyed, so ending the routine
    // early can block.
    StartRoutine(DeliverWhenCoded(std::async(std::launch::async, std::move(encode)), std::move(onRecordingEncoded)));
}

// --- playing

void AudioClipPlayer::Decode(std::string body, OnDecoded onDataDecoded) {
    auto decode = [body = std::move(body)]() -> std::shared_ptr<AudioClip> {
        std::vector<float> samples = AudioEncodingUtils::DecodeToSamples(body);
        // An empty result stands for damaged data and reaches the callback as a null clip.
        if (samples.empty())
            return nullptr;
        return AudioClip::FromSamples("AudioMicrophoneHelper", std::move(samples), AudioEncodingUtils::CHANNELS,
                                      AudioEncodingUtils::FREQUENCY);
    };
    StartRoutine(DeliverWhenCoded(std::async(std::launch::async, std::move(decode)), std::move(onDataDecoded)));
}

}
