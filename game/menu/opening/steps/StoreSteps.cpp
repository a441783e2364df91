#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// Back from a game, an advert may come first.
void opening::InterstitialWithPostOffer(MenuOpening&) {}

// The store that was asked for after an advert; nothing follows it (`endsHere`).
void opening::StoreAfterAdvert(MenuOpening&) {}

// A doubled reward whose advert was watched.
void opening::WatchedAdToDouble(MenuOpening&) {}

// Asks whether adverts may follow the player.
void opening::IDFA(MenuOpening&) {}

// The piggy bank, when it is worth a look.
void opening::PiggyBank(MenuOpening&) {}

// The starter pack, on every third visit.
void opening::StarterPack(MenuOpening&) {}

// Coins for an advert.
void opening::WatchAdOffer(MenuOpening&) {}

}
