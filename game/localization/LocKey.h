#pragma once
#include <span>
#include <string_view>

namespace kivo {

// The names of the texts in TextKeys.inc. LocKey::YES_BUTTON is "YES_BUTTON", to be handed to Translator::T together
// with arguments.
class LocKey {
public:
#define KEY(name) static constexpr std::string_view name = #name;
#include "game/localization/TextKeys.inc"
#undef KEY

    static std::span<const std::string_view> All(); // in the order of TextKeys.inc
};

}
