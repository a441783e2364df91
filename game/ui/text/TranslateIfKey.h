#pragma once
#include "game/localization/Translator.h"

namespace kivo {

// For texts of templates that may be keys or written out.
inline std::string TranslateIfKey(const std::string& text) {
    return Translator::Instance().HasKey(text) ? Translator::T(text) : text;
}

}
