/*
 * Hands over the collectables that a sold product declares: a whole set, a single item, or both.
 */
#include "devserver/collections/Items.h"
#include "devserver/store/Products.h"

namespace kivo::devserver {

namespace {

const Seller itemsSeller([](Sale& sale) {
    if (const auto& set = sale.declared.AllItemsFromSet)
        GiveSet(sale.player, set->CollectionId, set->SetId);
    // An item that can't drop is passed over without an error.
    if (const auto& wanted = sale.declared.SpecificItemFromCollection)
        if (const CatalogueItem& item = ItemOf(wanted->CollectionId, wanted->CollectableId); item.drops)
            GivePieces(sale.player, item.collection, item.id);
});

}

}
