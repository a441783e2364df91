#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"

#include <map>

namespace kivo {

// Says so when a friend comes online, but not again and again for one whose connection comes and goes.
class FriendsOnlineStateMonitor : public Initializable, public Mortal {
public:
    void Inject(Container& c) { container = &c; }
    void Initialize() override;

private:
    void OnOnlineState(const std::string& userId, bool online);

    std::map<std::string, DateTime> lastOnlineStateChange;
    Container* container = nullptr;
};

}
