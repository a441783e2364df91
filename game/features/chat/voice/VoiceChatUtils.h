#pragma once
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

namespace kivo::Sonvarro {

using Frame = std::vector<std::int16_t>;

// Samples in their three forms, and the log of the voice package. All of it may run on any thread.
class VoiceChatUtils {
public:
    enum class LogType { Info, VerboseInfo, Warning };
    using LogMsgReceivedDelegate = std::function<void(LogType, const std::string&)>;

    static void Log(LogType type, const std::string& message); // goes nowhere until somebody listens
    static int AddLogHandler(LogMsgReceivedDelegate handler);  // answers the number by which it is removed
    static void RemoveLogHandler(int handler);
    static int EnableEngineLogging(bool verbose);

    static Frame FloatToShort(std::span<const float> samples); // what lies beyond -1 to 1 is clipped
    static std::vector<float> ShortToFloat(std::span<const std::int16_t> samples);
    static std::string ToByteStream(std::span<const std::int16_t> samples);
    static Frame FromByteStream(std::string_view bytes);

    // The same into room that is there already and large enough.
    static void FloatToShort(std::span<const float> samples, std::span<std::int16_t> to);
    static void ShortToFloat(std::span<const std::int16_t> samples, std::span<float> to);
    static void ToByteStream(std::span<const std::int16_t> samples, std::span<char> to);
    static void FromByteStream(std::string_view bytes, std::span<std::int16_t> to);

    static int CircularDistanceTo(int from, int to, int circumference) {
        return to >= from ? to - from : to + circumference - from;
    }
};

}
