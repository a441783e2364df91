#pragma once
#include "engine/core/Container.h"
#include "protocol/records/GameService.h"

namespace kivo {

// Counts how network games end, and how often their connection breaks.
class NetworkGameAnalytics : public Initializable, public Mortal {
public:
    void Inject(Container& c) { container = &c; }
    void Initialize() override;

private:
    void OnGameWon(const DataGameServer::GameWonEvt& event);
    Container* container = nullptr;
};

}
