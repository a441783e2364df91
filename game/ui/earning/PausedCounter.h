#pragma once
#include "game/ui/earning/EarningAnimatorManager.h"

namespace kivo {

// A counter that stands still while the server is asked. Either a flight sets it going again, or Release does.
class PausedCounter {
public:
    void Pause(EarningAnimatorManager& newEarnings, EarningKind& newKind) {
        earnings = &newEarnings;
        life = newEarnings.LifeToken();
        kind = &newKind;
        earnings->TogglePause(kind, true);
    }

    bool IsPaused() const { return !life.expired(); }

    void Fly(Earning earning) {
        if (std::exchange(life, {}).expired())
            return;
        earning.unpauseAfterAnim = true;
        earnings->PlayEarning(std::move(earning));
    }

    void Release() { // nothing once it has flown
        if (!std::exchange(life, {}).expired())
            earnings->TogglePause(kind, false);
    }

private:
    EarningAnimatorManager* earnings = nullptr;
    EarningKind* kind = nullptr;
    std::weak_ptr<void> life; // of the scene's manager, while the counter stands still
};

}
