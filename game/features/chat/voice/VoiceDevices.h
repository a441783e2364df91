/*
 * Puts permission, recording and unpacking behind three interfaces, so that the chat's views
 * needn't know the platform. The first two have one version for devices and one for web pages;
 * unpacking has a single one. The recorder asks for the permission itself through the requester.
 * Results come by callback, so a caller has to be ready for them some frames later.
 */
#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "engine/sound/AudioClip.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

// What makes and unpacks voice messages. The coding runs beside the frames; its result comes in one of them.

namespace kivo {

class IMicrophoneAccessRequester {
public:
    virtual ~IMicrophoneAccessRequester() = default;
    // While a request is open, another one is ignored.
    virtual void TryRequestMicrophoneAccess(Callback<> onSuccess, Callback<> onFailed = {}) = 0;
    // Only looks; it doesn't ask the player for anything.
    virtual bool HasAccess() const = 0;
};

class IMicrophoneClipRecorder {
public:
    using OnEncoded = Callback<const std::string&>;

    virtual ~IMicrophoneClipRecorder() = default;
    // Failure isn't reported to the caller, who has to look at IsRecordingNow. If the permission
    // was there before, the answer is settled when this returns.
    virtual void StartRecording() = 0;
    virtual void StopRecording(OnEncoded onRecordingEncoded = {}) = 0; // without a callback the recording is dropped
    virtual bool IsRecordingNow() const = 0;
    // Also tells one recording from another: VoiceRecordUI compares it with the time it noted. It
    // keeps its value after the recording has ended.
    virtual DateTime GetRecordingStartTime() const = 0; // by the device's own clock
    // To be asked first, since where this is false the other calls may throw.
    virtual bool IsSupported() const = 0;
};

class IAudioClipDecoder {
public:
    using OnDecoded = Callback<const std::shared_ptr<AudioClip>&>; // none for damaged data

    virtual ~IAudioClipDecoder() = default;
    // The body is taken by value because it moves on to the decoding thread.
    virtual void Decode(std::string body, OnDecoded onDataDecoded) = 0;
};

class MicrophoneAccessRequester : public KivoBehaviour, public IMicrophoneAccessRequester {
public:
    void TryRequestMicrophoneAccess(Callback<> onSuccess, Callback<> onFailed) override;
    bool HasAccess() const override;

private:
    Routine WaitForAccess(Callback<> onSuccess, Callback<> onFailed);
    // The wait that is under way. While it runs, further requests are dropped without either
    // callback.
    RoutineHandle request;
};

class MicrophoneClipRecorder : public KivoBehaviour, public IMicrophoneClipRecorder {
public:
    void Inject(Container& c) override { c(_microphoneAccessRequester); }
    // The empty callback switches the microphone off and drops what was recorded.
    void OnDestroy() override { StopRecording({}); }

    void StartRecording() override;
    void StopRecording(OnEncoded onRecordingEncoded) override;
    bool IsRecordingNow() const override { return _mic != nullptr; }
    DateTime GetRecordingStartTime() const override { return _recordingTimeStart; }
    bool IsSupported() const override;

private:
    void Capture();

    IMicrophoneAccessRequester* _microphoneAccessRequester = nullptr;
    // Kept from the start, so that the stop ends the same device even if the list has changed
    // since.
    std::string _microphoneDeviceId;
    DateTime _recordingTimeStart;
    // Held only while recording; this pointer alone decides what IsRecordingNow says.
    std::shared_ptr<AudioClip> _mic;
};

// In a web page, which has no microphone.
class MicrophoneAccessRequesterWebGl : public KivoBehaviour, public IMicrophoneAccessRequester {
public:
    void TryRequestMicrophoneAccess(Callback<>, Callback<> onFailed) override { onFailed(); }
    bool HasAccess() const override { return false; }
};

// The two questions IsSupported and IsRecordingNow can be asked here; everything else throws.
// VoiceRecordUI::Set asks the first and then hides its start button.
class MicrophoneClipRecorderWebGl : public KivoBehaviour, public IMicrophoneClipRecorder {
public:
    void StartRecording() override { Refuse(); }
    void StopRecording(OnEncoded) override { Refuse(); }
    bool IsRecordingNow() const override { return false; }
    // Needs no return value, because Refuse never returns.
    DateTime GetRecordingStartTime() const override { Refuse(); }
    bool IsSupported() const override { return false; }

private:
    [[noreturn]] static void Refuse() { throw std::logic_error("nothing is recorded in a web page"); }
};

class AudioClipPlayer : public KivoBehaviour, public IAudioClipDecoder {
public:
    void Decode(std::string body, OnDecoded onDataDecoded) override;
};

}
