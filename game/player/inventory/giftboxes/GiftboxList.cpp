/*
 * Loads the giftbox assets once, when the list is made, and finds them by type; names are
 * translated at each call.
 */
#include "game/player/inventory/giftboxes/GiftboxList.h"

#include "game/localization/Translator.h"

namespace kivo {

KIVO_ASSET(Giftbox)

void Giftbox::Describe(Fields& f) {
    // Tiers are written from 1 while Type() takes one off: tier 1 is type 0, and tier 3 is type 2.
    f("tier", tier).Required()("nameKey", NameKey)("nameKeyWithoutGiftbox", NameKeyWithoutGiftbox)("icon", Icon);
}
std::string Giftbox::LocalizedName() const {
    return Translator::T(NameKey);
}
std::string Giftbox::LocalizedNameWithoutGiftbox() const {
    return Translator::T(NameKeyWithoutGiftbox);
}

GiftboxList::GiftboxList()
    : giftboxes(Asset::LoadAll<Giftbox>("Giftbox")) {}

std::shared_ptr<const Giftbox> GiftboxList::GetByType(DataMainServer::Giftboxes::GiftboxType type) const {
    // Should two assets share a tier, the first one loaded is returned.
    const auto found = std::ranges::find(giftboxes, type, &Giftbox::Type);
    return found == giftboxes.end() ? nullptr : *found;
}

}
