#pragma once
#include "engine/core/Container.h"
#include "game/foundation/storage/ExpiringValue.h"

namespace kivo {

class GameLaunchSettings;
class NetworkGameDataProvider;

// What the player's next change of the table costs: more with each one in a round. A restart doesn't make it cheaper.
class TableSwitchChargesCost : public Initializable, public Mortal {
public:
    static int InitialRollCost(); // of bringing one's own table to a match

    void Inject(Container& c);
    void Initialize() override;

    int Get();
    void MarkSwitch() { Counter().Set(SwitchesNumberInRound() + 1); }
    int SwitchesNumberInRound() { return Counter().Get(); }

private:
    IGetSetWrapper<int>& Counter();

    Container* scene = nullptr;
    NetworkGameDataProvider* network = nullptr;
    int _lastUsedRoundNumber = -1;
    std::optional<GetSetWrapperWithPrefsAndTimeouting<int>> _switchesNumberInGame;
};

}
