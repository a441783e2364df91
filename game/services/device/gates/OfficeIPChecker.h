#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Finds out, once a run, whether the device is in its makers' network. Who gets no answer is neither inside nor
// outside.
class OfficeIPChecker : public Initializable, public Mortal {
public:
    enum class CheckingState { NotChecked, CheckedIsInsideOffice, CheckedIsOutsideOffice };

    // Whether testers' tools may show and work. KivoDebugCheck::IsDebugWeakCheck answers at once; this adds the office.
    static bool IsDebug();

    void Initialize() override;

    CheckingState State() const { return state; }
    bool IsInsideOffice() const { return state == CheckingState::CheckedIsInsideOffice; }
    bool IsOutsideOffice() const { return state == CheckingState::CheckedIsOutsideOffice; }
    void RunAfterChecked(Callback<bool> action); // inside?

private:
    void StartIpCheck(int attemptsLeft);
    void SetState(bool inside);

    CheckingState state = CheckingState::NotChecked;
    std::vector<Callback<bool>> scheduledAfterIPCheckExecs;
};

}
