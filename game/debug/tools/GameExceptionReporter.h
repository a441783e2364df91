#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Shows what went wrong on the game server, which only a test server tells.
class GameExceptionReporter : public Initializable, public Mortal {
public:
    void Inject(Container& c) { scene = &c; }
    void Initialize() override;

private:
    void OnGameServerException(const std::string& message, const std::string& stackTrace);

    Container* scene = nullptr;
};

}
