#pragma once
#include "engine/ui/Selectable.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

#include <atomic>

namespace kivo {

class DebugConsoleEnabler;

KIVO_ENUM(TestingKind, SMART_MONKEY, DUMB_MONKEY, CUSTOM_MONKEY)
KIVO_ENUM(TestingSpeed, X1, X2, X3, x8)

// Plays by itself through all scenes, until the first error, the key F6 or the console's panel. The rest of the game
// sees it through MonkeyTester.
class Monkey : public KivoBehaviour {
public:
    static Ref<Monkey> StartTester(Container& project, TestingSpeed speed, TestingKind kind); // never on production
    static inline std::function<void()> CustomClickAttempt;

    TestingSpeed Speed = TestingSpeed::X2;
    TestingKind Kind = TestingKind::SMART_MONKEY;

    void Start() override;
    void Update() override;
    void OnDestroy() override;

    // One that was never clicked, else the one whose click lies furthest back. The history has the newest first.
    static std::size_t Choose(const std::vector<std::string>& paths, const std::deque<std::string>& history);

private:
    Routine Smart();
    Routine Dumb();
    Routine Custom();
    bool ClickAButton();
    void Stop(const char* why);

    DebugConsoleEnabler* enabler = nullptr;
    std::deque<std::string> _objectPathClickHistory;
    std::shared_ptr<void> listening;
    std::atomic<bool> sawError = false;
};

}
