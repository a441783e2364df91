/*
 * Keeps the container when injected and fetches the store from it only in Initialize.
 */
#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Counts purchases by their kind.
class InAppPurchaseAnalytics : public Initializable, public Mortal {
public:
    void Inject(Container& c) { project = &c; }
    void Initialize() override;

private:
    Container* project = nullptr;
};

}
