#pragma once
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"

namespace kivo {

// What it costs in charges to send more than words. Prices may change from afar, so they are read at each use.
class ChargesCostProvider {
public:
    int MediaChargesCost() const { return FirebaseRemote::Int(FirebaseRemoteKeys::ChatMediaChargesCost, 2); }
    int ChatAnimatedEmoteCost() const { return MediaChargesCost(); }
    int DiceRollCost() const { return 0; }
};

}
