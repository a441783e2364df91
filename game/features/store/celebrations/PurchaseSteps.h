#pragma once

namespace kivo {

class Container;

// Enters how the store itself shows a purchase: coins, rooms, charges, piggy banks and gifts.
void EnterPurchaseSteps(Container& project);

}
