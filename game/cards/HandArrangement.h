#pragma once
#include "game/cards/Card.h"

namespace kivo {

// The order that the sort button gives a hand: melds first, the highest in front, then the deadwood.
CardList ArrangeHand(const CardList& hand);

// Whether sorting would leave less deadwood than the hand shows now, and no worse a knock.
bool WillSortLowerDeadwood(const CardList& hand);

} // namespace kivo
