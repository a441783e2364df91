/*
 * Lists the key names by including TextKeys.inc once more; the array is static, so the span stays
 * valid.
 */
#include "game/localization/LocKey.h"

namespace kivo {

std::span<const std::string_view> LocKey::All() {
    static constexpr std::string_view all[] = {
#define KEY(name) LocKey::name,
#include "game/localization/TextKeys.inc"
#undef KEY
    };
    return all;
}

}
