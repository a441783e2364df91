#pragma once
#include "game/features/chat/voice/AudioCodec.h"

#include <deque>
#include <mutex>
#include <set>

namespace kivo::Sonvarro {

// What several speakers have said and nobody has heard yet. One thread may fill it while another takes from it.
class AudioFrameBuffer {
public:
    using Speakers = std::set<int>;

    explicit AudioFrameBuffer(const AudioFormat& format);

    void SetBufferSizeMs(int targetMs);
    int MaxFramesInBuffer() const;
    std::vector<int> GetUsers() const;
    int Count() const; // of the longest queue
    int Count(int id) const;

    void AddFrameToBuffer(Frame frame, int id); // whoever is too far ahead loses their oldest frames
    // The sum of everybody's oldest frame; those of the excluded are dropped. Answers whether anybody is in it.
    bool GetNextFrameFromBuffer(Frame& combinedFrame, const Speakers& excludeIds);
    Frame GetNextFrameFromBuffer(const Speakers& excludeIds);
    void DumpBuffers(const std::string& folder); // empties it into a file for each speaker, and one of all

private:
    const AudioFormat format;
    mutable std::mutex lock;
    std::map<int, std::deque<Frame>> queues;
    int maxFrames = 10;
};

// The latest frames, in slots that are used again. One slot always stays free.
class RingBuffer {
public:
    RingBuffer(int frames, const AudioFormat& format)
        : slots(static_cast<std::size_t>(frames), Frame(static_cast<std::size_t>(format.SamplesPerFrame))) {}

    Frame& AddFrame(); // the slot to fill; when all are taken, the oldest frame goes
    int Count() const { return VoiceChatUtils::CircularDistanceTo(_oldestFrame, _newestFrame, Size()); }
    bool IsFull() const { return StepForward(_newestFrame) == _oldestFrame; }
    int StepForward(int index) const { return (index + 1) % Size(); }
    int StepBack(int index) const { return (index + Size() - 1) % Size(); }

    // Both leave it empty.
    std::vector<Frame> DumpFrames();        // the newest first
    std::vector<Frame> DumpFramesReverse(); // the oldest first

private:
    int Size() const { return static_cast<int>(slots.size()); }

    std::vector<Frame> slots;
    int _newestFrame = 0, _oldestFrame = 0;
};

}
