#pragma once
#include "game/localization/LocKey.h"
#include "game/localization/Translator.h"

namespace kivo {

// The texts that TextKeys.inc names, in the current language: LocText::YES_BUTTON(). Texts with arguments go through
// Translator::T.
class LocText {
public:
#define KEY(name)                                                                                                      \
    static std::string name() {                                                                                        \
        return Translator::T(LocKey::name);                                                                            \
    }
#include "game/localization/TextKeys.inc"
#undef KEY
};

}
