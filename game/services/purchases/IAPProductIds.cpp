/*
 * Lists the product ids and tests ids against them: by prefix, by a word inside, or by the whole
 * id when a field is read.
 */
#include "game/services/purchases/IAPProductIds.h"
#include "engine/core/Fields.h"

#include <algorithm>

namespace kivo {

// Only the first letter is lowered, so the prefix or word must be written in lower case to match.
static bool IsSameLetter(char any, char lower) {
    return std::tolower(static_cast<unsigned char>(any)) == lower;
}

std::vector<std::string> IAPProductIdList::GetAllProductIds(std::optional<ProductType> filter) {
    if (filter && filter != ProductType::Consumable)
        return {};
#define KIVO_PRODUCT(Name, id) Name,
    return {KIVO_PRODUCTS(KIVO_PRODUCT)};
#undef KIVO_PRODUCT
}

bool IAPProductIdPrefixes::Begins(std::string_view id, std::string_view prefix) {
    // An id shorter than the prefix gives a shorter range, which is never equal.
    return std::ranges::equal(id.substr(0, prefix.size()), prefix, IsSameLetter);
}

bool IAPProductIdPrefixes::MentionsGiftbox(std::string_view id) {
    return !std::ranges::search(id, std::string_view("giftbox"), IsSameLetter).empty();
}

void ReadField(IAPProductId& field, const FieldSource& source) {
    field.ProductId = source.Text();
    // An empty id passes as "no product"; any other must match exactly, case included.
    if (!field.ProductId.empty() && std::ranges::count(IAPProductIdList::GetAllProductIds(), field.ProductId) == 0)
        source.Fail("there is no product " + field.ProductId);
}

}
