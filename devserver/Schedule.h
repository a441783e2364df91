#pragma once
#include <functional>
#include <memory>

namespace kivo::devserver {

// Dropping it cancels what it would do.
using Timer = std::shared_ptr<void>;

// The server's clock. Everything runs on one thread.
class Schedule {
public:
    virtual ~Schedule() = default;
    virtual double Now() const = 0; // seconds
    [[nodiscard]] virtual Timer After(double seconds, std::function<void()> action) = 0;

    // For what nobody cancels.
    void Later(double seconds, std::function<void()> action) {
        auto timer = std::make_shared<Timer>();
        *timer = After(seconds, [timer, action = std::move(action)] { action(); });
    }
};

}
