#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Counts bought shields. Their product may sell other things as well, so a recent declaration must say what it was.
class ClubClashAnalyticReporter : public Initializable, public Mortal {
public:
    void Inject(Container& c) { project = &c; }
    void Initialize() override;

private:
    Container* project = nullptr;
};

}
