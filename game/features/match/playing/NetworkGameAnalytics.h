#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Counts how network games end, and how often their connection breaks.
class NetworkGameAnalytics : public Initializable, public Mortal {
public:
    void Inject(Container& c) { container = &c; }
    void Initialize() override;

private:
    void OnGameWon();
    Container* container = nullptr;
};

}
