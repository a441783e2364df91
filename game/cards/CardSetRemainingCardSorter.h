#pragma once
#include "game/cards/Card.h"

namespace kivo::CardSetRemainingCardSorter {

// Deadwood as it is shown: by number, and where numbers one or two apart share a suit, its cards side
// by side, so that a card which would make them a run is easy to see.
CardList SortRemainingCards(const CardList& remainigCards);

} // namespace kivo::CardSetRemainingCardSorter
