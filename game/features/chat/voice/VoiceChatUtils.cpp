/*
 * Converts samples between floats, 16-bit numbers and raw bytes, and passes log messages to
 * whoever has registered. The overloads that return a container size it and let the ones with
 * given room do the work. The conversions share no state; the log handlers are shared and kept
 * under one lock.
 */
#include "game/features/chat/voice/VoiceChatUtils.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <mutex>

namespace kivo::Sonvarro {

namespace {

// Used in both directions, so 1 and -1 become 32767 and -32767.
constexpr float loudestSample = 32767;

std::mutex handlersLock;
std::map<int, VoiceChatUtils::LogMsgReceivedDelegate> onLogMsgReceived;
int lastHandler = 0;

}

void VoiceChatUtils::Log(LogType type, const std::string& message) {
    std::unique_lock lock(handlersLock);
    // The handlers run on a copy, without the lock, so a handler may itself log, add or remove
    // handlers without a deadlock. One that is removed in the meantime may still get this message.
    const auto handlers = onLogMsgReceived;
    lock.unlock();
    for (const auto& [number, handler] : handlers)
        handler(type, message);
}

int VoiceChatUtils::AddLogHandler(LogMsgReceivedDelegate handler) {
    const std::lock_guard lock(handlersLock);
    // Numbers start at 1 and count up, so removing a handler doesn't free its number for another.
    onLogMsgReceived[++lastHandler] = std::move(handler);
    return lastHandler;
}

void VoiceChatUtils::RemoveLogHandler(int handler) {
    const std::lock_guard lock(handlersLock);
    onLogMsgReceived.erase(handler);
}

int VoiceChatUtils::EnableEngineLogging(bool verbose) {
    // Warnings and plain messages pass in either case; verbose ones only if they were asked for.
    return AddLogHandler([verbose](LogType type, const std::string& message) {
        if (type == LogType::Warning)
            kivo::Log::Warning(message);
        else if (type == LogType::Info || verbose)
            kivo::Log::Info(message);
    });
}

void VoiceChatUtils::FloatToShort(std::span<const float> samples, std::span<std::int16_t> to) {
    std::ranges::transform(samples, to.begin(), [](float sample) {
        // NaN would pass through the clamp, and casting it to a whole number is undefined, so it
        // becomes silence. The cast drops the fraction: 0.5 gives 16383.
        return static_cast<std::int16_t>(std::isnan(sample) ? 0 : std::clamp(sample, -1.0f, 1.0f) * loudestSample);
    });
}

void VoiceChatUtils::ShortToFloat(std::span<const std::int16_t> samples, std::span<float> to) {
    std::ranges::transform(samples, to.begin(), [](std::int16_t sample) { return sample / loudestSample; });
}

void VoiceChatUtils::ToByteStream(std::span<const std::int16_t> samples, std::span<char> to) {
    // Copies no more than the shorter side holds; what is left of the target stays as it was.
    std::copy_n(reinterpret_cast<const char*>(samples.data()), std::min(samples.size_bytes(), to.size()), to.data());
}

void VoiceChatUtils::FromByteStream(std::string_view bytes, std::span<std::int16_t> to) {
    constexpr std::size_t width = sizeof(std::int16_t);
    // Rounded down to whole samples: of 5 bytes 4 are copied.
    std::copy_n(bytes.data(), std::min(bytes.size() / width * width, to.size_bytes()),
                reinterpret_cast<char*>(to.data()));
}

Frame VoiceChatUtils::FloatToShort(std::span<const float> samples) {
    // The frame needs its full size beforehand, because the other overload writes through an
    // iterator and doesn't grow it.
    Frame frame(samples.size());
    FloatToShort(samples, frame);
    return frame;
}

std::vector<float> VoiceChatUtils::ShortToFloat(std::span<const std::int16_t> samples) {
    std::vector<float> floats(samples.size());
    ShortToFloat(samples, floats);
    return floats;
}

std::string VoiceChatUtils::ToByteStream(std::span<const std::int16_t> samples) {
    std::string bytes(samples.size_bytes(), '\0');
    ToByteStream(samples, bytes);
    return bytes;
}

Frame VoiceChatUtils::FromByteStream(std::string_view bytes) {
    Frame frame(bytes.size() / sizeof(std::int16_t));
    FromByteStream(bytes, frame);
    return frame;
}

}
