#pragma once
#include <algorithm>

namespace kivo {

// Against floods: each message locks its sender twice as long as the last one, and each second of silence after that
// takes a second off again.
class ChatCooldown {
public:
    static constexpr float shortest = 3, longest = 20;

    float SecondsLeft() const { return emoteSentTimer; }

    void Lock(float longestNext = longest) {
        emoteSentTimer = emoteCooldown;
        emoteCooldown = std::min(emoteCooldown * 2, longestNext);
    }

    void Pass(float seconds) {
        if (emoteSentTimer > 0)
            emoteSentTimer = std::max(emoteSentTimer - seconds, 0.0f);
        else if (emoteCooldown > shortest)
            emoteCooldown = std::max(emoteCooldown - seconds, shortest);
    }

private:
    float emoteCooldown = shortest, emoteSentTimer = 0;
};

}
