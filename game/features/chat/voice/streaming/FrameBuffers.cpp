/*
 * Holds a queue of frames for each speaker id and hands them out mixed, one frame of everybody at
 * a time. The queues and their limit share one mutex that can't be taken twice by the same thread,
 * so a method that calls another locking one does so without holding it. A speaker's queue appears
 * with the first frame and stays listed when it runs empty. The ring below has no mutex and tells
 * its state by two indices alone.
 */
#include "game/features/chat/voice/streaming/FrameBuffers.h"

#include "game/features/chat/voice/streaming/SaveWav.h"

namespace kivo::Sonvarro {

static void MixInto(Frame& sum, const Frame& frame) {
    for (std::size_t i = 0; i < std::min(sum.size(), frame.size()); ++i)
        sum[i] = static_cast<std::int16_t>(sum[i] + frame[i]);
}

AudioFrameBuffer::AudioFrameBuffer(const AudioFormat& format)
    : format(format) {
    // Frames of 20 ms give a limit of 500 / 20 = 25; frames longer than 100 ms keep the default of
    // ten.
    if (format.MillisecondsPerFrame <= 100)
        SetBufferSizeMs(500);
}

void AudioFrameBuffer::SetBufferSizeMs(int targetMs) {
    // A smaller target would divide down to a limit of zero, so the old limit stays.
    if (targetMs < format.MillisecondsPerFrame)
        return VoiceChatUtils::Log(VoiceChatUtils::LogType::Warning, "The given target is less than a single frame!");
    const std::lock_guard guard(lock);
    maxFrames = targetMs / format.MillisecondsPerFrame;
}

int AudioFrameBuffer::MaxFramesInBuffer() const {
    const std::lock_guard guard(lock);
    return maxFrames;
}

std::vector<int> AudioFrameBuffer::GetUsers() const {
    const std::lock_guard guard(lock);
    std::vector<int> ids;
    for (const auto& [id, queue] : queues)
        ids.push_back(id);
    return ids;
}

int AudioFrameBuffer::Count() const {
    int longest = 0;
    // The lock is free between these calls, so a queue may grow or shrink meanwhile and the answer
    // is only a snapshot.
    for (const int id : GetUsers())
        longest = std::max(longest, Count(id));
    return longest;
}

int AudioFrameBuffer::Count(int id) const {
    const std::lock_guard guard(lock);
    return queues.contains(id) ? static_cast<int>(queues.at(id).size()) : 0;
}

void AudioFrameBuffer::AddFrameToBuffer(Frame frame, int id) {
    std::unique_lock guard(lock);
    const bool isNew = !queues.contains(id);
    std::deque<Frame>& queue = queues[id];
    // A queue can hold one more than the limit. With a limit of 10, a frame that finds 11 waiting
    // leaves the newest 5 and becomes the sixth, which gives some room before the next cut.
    const bool isFull = std::ssize(queue) > maxFrames;
    if (isFull)
        queue.erase(queue.begin(), queue.end() - maxFrames / 2);
    queue.push_back(std::move(frame));
    guard.unlock();

    if (isNew || isFull)
        VoiceChatUtils::Log(VoiceChatUtils::LogType::VerboseInfo,
                            isNew ? Format("Created a new buffer for user: {0}", id)
                                  : Format("Buffer for user {0} is full! Skipping frames.", id));
}

bool AudioFrameBuffer::GetNextFrameFromBuffer(Frame& combinedFrame, const Speakers& excludeIds) {
    const std::lock_guard guard(lock);
    // Neither this nor MixInto changes the length, so the caller's frame must arrive in full size.
    std::ranges::fill(combinedFrame, 0);
    bool anybodySpeaks = false;
    for (auto& [id, queue] : queues) {
        if (queue.empty())
            continue;
        if (!excludeIds.contains(id)) {
            MixInto(combinedFrame, queue.front());
            anybodySpeaks = true;
        }
        // Popped for the excluded as well, so they stay in step and no old speech is heard once
        // they are let in again.
        queue.pop_front();
    }
    return anybodySpeaks;
}

Frame AudioFrameBuffer::GetNextFrameFromBuffer(const Speakers& excludeIds) {
    Frame frame(static_cast<std::size_t>(format.SamplesPerFrame));
    GetNextFrameFromBuffer(frame, excludeIds);
    return frame;
}

void AudioFrameBuffer::DumpBuffers(const std::string& folder) {
    const std::lock_guard guard(lock);
    const auto save = [&](const std::string& name, const Frame& sound) {
        SaveWav::Save((std::filesystem::path(folder) / name).string(), format, VoiceChatUtils::ShortToFloat(sound));
    };
    Frame combined;
    for (auto& [id, queue] : queues) {
        Frame sound;
        for (const Frame& frame : std::exchange(queue, {}))
            sound.insert(sound.end(), frame.begin(), frame.end());
        save("buffer_" + std::to_string(id), sound);
        combined.resize(std::max(combined.size(), sound.size()));
        MixInto(combined, sound);
    }
    save("buffer_combined", combined);
}

// --- the ring

Frame& RingBuffer::AddFrame() {
    _newestFrame = StepForward(_newestFrame);
    // Equal indices mean empty, so the oldest has to move on. With 4 slots the fourth frame lands
    // on index 0 and pushes the oldest to 1, which leaves 3 frames.
    if (_newestFrame == _oldestFrame)
        _oldestFrame = StepForward(_oldestFrame);
    return slots[static_cast<std::size_t>(_newestFrame)];
}

std::vector<Frame> RingBuffer::DumpFrames() {
    std::vector<Frame> frames;
    // The slot at the oldest index is the free one and is left out: newest 2 and oldest 0 give
    // slots 2 and 1.
    for (; _newestFrame != _oldestFrame; _newestFrame = StepBack(_newestFrame))
        frames.push_back(slots[static_cast<std::size_t>(_newestFrame)]);
    return frames;
}

std::vector<Frame> RingBuffer::DumpFramesReverse() {
    std::vector<Frame> frames = DumpFrames();
    std::ranges::reverse(frames);
    return frames;
}

}
