#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// The extra rewards of a giftbox.
void opening::ExtraGiftboxRewards(MenuOpening&) {}

// A giftbox, unless the pass has just claimed them all.
void opening::Giftbox(MenuOpening&) {}

// Those that come later join the queue.
void opening::ListenForGiftboxes(MenuOpening&) {}

// Introduces the collections.
void opening::CollectionsPopupDialog(MenuOpening&) {}

}
