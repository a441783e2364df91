#pragma once
#include "engine/core/Container.h"

namespace kivo {

// The privacy dialog may be accepted before there is an account, and a device may log in to several: each hears of it
// after its log-in.
class GdprAcceptanceReporter : public Initializable, public Mortal {
public:
    void Inject(Container& c) { project = &c; }
    void Initialize() override;

private:
    void Report();
    Container* project = nullptr;
};

}
