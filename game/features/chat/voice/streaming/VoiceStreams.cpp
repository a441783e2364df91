/*
 * Sends coded frames back to their speaker and plays what a buffer holds. The playback takes mixed
 * frames at the pace of real time, tells the processor of each one, and passes them to the audio
 * source in joined clips. Play has to come before PlayFrame, as it sets the format and the
 * history.
 */
#include "game/features/chat/voice/streaming/VoiceStreams.h"

namespace kivo::Sonvarro {

KIVO_COMPONENT(AudioPlayback)

AudioProcessor::AudioProcessor(std::string name, const AudioFormat& format, bool aec)
    : Format(format)
    , Aec(aec)
    , name(std::move(name)) {
    VoiceChatUtils::Log(VoiceChatUtils::LogType::VerboseInfo, "Created " + ToString());
}

std::string AudioProcessor::ToString() const {
    // The namespace is spelled out because the member Format hides the function here.
    return kivo::Format("{0}[denoise:{1}, agc:{2}, vad:{3}, aec:{4}, format:{5}]", name, Denoise, Agc, Vad, Aec,
                        Format.ToString());
}

// The frame is taken by value since the routine outlives the call; the processor itself must last
// until the wait is over.
Routine AudioProcessor::RegisterPlayedFrameDelayed(Frame frame, int delayMs) {
    co_await RealSeconds(static_cast<float>(delayMs) / 1000);
    RegisterPlayedFrame(frame);
}

// --- carrying

VoiceChatNetworkModule::VoiceChatNetworkModule(std::string_view name, int id, std::string serverUrl,
                                               std::shared_ptr<AudioCodec> codec)
    : Id(id)
    , ServerUrl(std::move(serverUrl))
    , codec(std::move(codec))
    , description(Format("{0}[id:{1}, serverUri:{2}, codec:{3}]", name, Id, ServerUrl, this->codec->ToString())) {
    VoiceChatUtils::Log(VoiceChatUtils::LogType::VerboseInfo, "Created " + description);
}

void LocalVoiceChatNetworkModule::SendFrame(const Frame& frame, bool newCodecState) {
    if (newCodecState)
        codec->Reset();
    // Without a buffer the frame still goes through the codec and is then dropped.
    Frame heard = codec->Decode(codec->Encode(frame, 0), 0);
    if (buffer)
        buffer->AddFrameToBuffer(std::move(heard), Id);
}

// --- playing

void AudioPlayback::Play(const AudioFormat& newFormat, std::shared_ptr<AudioFrameBuffer> frameBuffer,
                         std::shared_ptr<AudioProcessor> newProcessor) {
    draining.Stop();
    format = newFormat;
    processor = std::move(newProcessor);
    // Thirty silent frames, so that GetLastPlayedFrame can reach back from the start. PlayFrame
    // drops one for each it adds, which keeps the length.
    written.assign(3 * _delayFrames, Frame(static_cast<std::size_t>(newFormat.SamplesPerFrame)));
    unheard = 0;
    if (frameBuffer)
        draining = StartRoutine(Drain(std::move(frameBuffer)));
}

Routine AudioPlayback::Drain(std::shared_ptr<AudioFrameBuffer> frameBuffer) {
    const float frameSeconds = static_cast<float>(format->SamplesPerFrame) / static_cast<float>(format->SamplingRate);
    // What is left of a frame's time carries over: after 30 ms, a 20 ms frame is played and 10 ms
    // remain. A long stall is cut to ten frames' time.
    for (float due = 0;; due = std::min(due + Time::UnscaledDelta(), _delayFrames * frameSeconds)) {
        for (; due >= frameSeconds; due -= frameSeconds)
            PlayFrame(frameBuffer->GetNextFrameFromBuffer(muted));
        co_await NextFrame();
    }
}

void AudioPlayback::PlayFrame(const Frame& frame) {
    // Throws when Play hasn't set a format, before the empty history could be popped.
    const int rate = format.value().SamplingRate;
    if (processor)
        processor->RegisterPlayedFrame(frame);
    written.pop_front();
    written.push_back(frame);
    // Nine frames only wait; the tenth sends all ten as one clip and the count starts again.
    if (++unheard < _delayFrames)
        return;
    Frame sound;
    for (auto one = written.end() - std::exchange(unheard, 0); one != written.end(); ++one)
        sound.insert(sound.end(), one->begin(), one->end());
    GetComponent<AudioSource>()->PlayOneShot(
        AudioClip::FromSamples("voice_chat_clip", VoiceChatUtils::ShortToFloat(sound), 1, rate));
}

Frame AudioPlayback::GetLastPlayedFrame() const {
    return written.empty() ? Frame() : written[written.size() - _delayFrames - 5];
}

}
