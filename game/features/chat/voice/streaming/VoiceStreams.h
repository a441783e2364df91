#pragma once
#include "engine/sound/AudioSource.h"
#include "game/features/chat/voice/streaming/FrameBuffers.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

// Voices as they are spoken: a module carries coded frames into a buffer, and the playback empties that.
// Voice messages need none of it.

namespace kivo::Sonvarro {

// Cleans what a microphone hears. To take the echo out, it has to be told what the loudspeaker played.
class AudioProcessor {
public:
    virtual ~AudioProcessor() = default;
    std::string ToString() const;

    // They answer whether somebody speaks in the frame.
    virtual bool ProcessFrame(const Frame& frame, Frame& output) = 0;
    virtual bool ProcessFrame(const Frame& frame, const Frame& echo, Frame& output) = 0;
    virtual void RegisterPlayedFrame(const Frame& frame) = 0;
    Routine RegisterPlayedFrameDelayed(Frame frame, int delayMs);

    const AudioFormat Format;
    bool Denoise = false, Agc = false, Vad = false, Aec;

protected:
    AudioProcessor(std::string name, const AudioFormat& format, bool aec);

private:
    std::string name;
};

class VoiceChatNetworkModule {
public:
    virtual ~VoiceChatNetworkModule() = default;
    const std::string& ToString() const { return description; }

    virtual void StartListenForFrames(std::shared_ptr<AudioFrameBuffer> frameBuffer) = 0;
    virtual void StopListenForFrames() = 0;
    virtual void SendFrame(const Frame& frame, bool newCodecState) = 0;

    const int Id;
    const std::string ServerUrl;

protected:
    VoiceChatNetworkModule(std::string_view name, int id, std::string serverUrl, std::shared_ptr<AudioCodec> codec);

    const std::shared_ptr<AudioCodec> codec;
    std::shared_ptr<AudioFrameBuffer> buffer;

private:
    std::string description;
};

// Gives speakers their own voice back, as others would hear it.
class LocalVoiceChatNetworkModule : public VoiceChatNetworkModule {
public:
    LocalVoiceChatNetworkModule(int id, std::shared_ptr<AudioCodec> codec)
        : VoiceChatNetworkModule("Sonvarro.LocalVoiceChatNetworkModule", id, {}, std::move(codec)) {}

    void StartListenForFrames(std::shared_ptr<AudioFrameBuffer> frameBuffer) override { buffer = frameBuffer; }
    void StopListenForFrames() override {}
    void SendFrame(const Frame& frame, bool newCodecState) override;
};

// Beside an audio source: plays a buffer's speakers, ten frames at a time and so that many frames late.
class AudioPlayback : public KivoBehaviour {
public:
    void Play(const AudioFormat& format, std::shared_ptr<AudioFrameBuffer> frameBuffer,
              std::shared_ptr<AudioProcessor> processor);
    void PlayFrame(const Frame& frame); // for whoever plays without a buffer
    void Mute(int id) { muted.insert(id); }
    void Unmute(int id) { muted.erase(id); }
    Frame GetLastPlayedFrame() const; // five before the one that sounds

private:
    static constexpr int _delayFrames = 10;
    Routine Drain(std::shared_ptr<AudioFrameBuffer> frameBuffer);

    std::optional<AudioFormat> format;
    std::shared_ptr<AudioProcessor> processor;
    AudioFrameBuffer::Speakers muted;
    std::deque<Frame> written; // the latest last
    int unheard = 0;           // so many of them aren't with the source yet
    RoutineHandle draining;
};

}
