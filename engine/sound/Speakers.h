#pragma once
#include "engine/core/Math.h"
#include "engine/sound/AudioClip.h"

#include <condition_variable>
#include <thread>

namespace kivo {

// What one loudspeaker voice shall do. Another play number begins another sound; no clip is silence.
struct SpeakerOrder {
    std::uint64_t play = 0;
    std::shared_ptr<AudioClip> clip;
    double start = 0; // seconds into the clip
    std::chrono::steady_clock::time_point begun{};
    float gain = 1, pitch = 1;
    Vec3 direction{0, 0, -1}; // from the listener's view
    bool loop = false;
    bool operator==(const SpeakerOrder&) const = default;
};

// The sound card, on a thread of its own: it opens the device, reads files, and keeps long sounds fed while the game
// is busy. Without a device the orders go unheard; one that was lost is looked for again.
class Speakers {
public:
    static constexpr int count = 64;
    using Orders = std::array<SpeakerOrder, count>;

    Speakers();
    ~Speakers();
    void Send(const Orders& orders);

private:
    class Device;
    void Run();

    std::mutex lock;
    std::condition_variable news;
    Orders orders;
    bool changed = false, ending = false;
    std::thread thread;
};
using SpeakerOrders = Speakers::Orders;

}
