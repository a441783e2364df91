#pragma once
#include "engine/sound/AudioClip.h"

namespace kivo {

// Records into a clip. Without a microphone the clip stays silent.
class Microphone {
public:
    static std::vector<std::string> Devices(); // the standard one first

    // An empty name means the standard device. When the clip is full, a looping recording goes on at its beginning and
    // any other ends. Recording again on a device ends what it recorded before.
    static std::shared_ptr<AudioClip> Start(const std::string& device, bool loop, float seconds, int frequency);
    static void End(const std::string& device);
    static bool IsRecording(const std::string& device);
    static std::int64_t Position(const std::string& device); // the sample that comes next

    // For tests: recordings begin with these samples, and no device is opened. None: the devices again.
    static void Pretend(std::vector<float> samples);

private:
    struct Recording;
    static std::map<std::string, std::unique_ptr<Recording>>& All();
};

}
