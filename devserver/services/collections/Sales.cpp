#include "devserver/Products.h"
#include "devserver/services/collections/Items.h"

namespace kivo::devserver {

namespace {

// The game declares what it wants; what it has paid must be that thing's price.
const Seller itemsSeller([](Sale& sale) {
    const auto paid = [&](int tier) { return sale.item.ItemId == "pelrando.personalized.tier" + std::to_string(tier); };
    if (const auto& set = sale.declared.AllItemsFromSet; set && paid(10))
        GiveSet(sale.player, set->CollectionId, set->SetId);
    if (const auto& wanted = sale.declared.SpecificItemFromCollection) {
        const CatalogueItem& item = ItemOf(wanted->CollectionId, wanted->CollectableId);
        if (item.drops && paid(item.tier == 3 ? 10 : item.tier))
            GivePieces(sale.player, item.collection, item.id);
    }
});

}

}
