/*
 * Reads the key as plain text, then logs it if neither the current language nor the fallback has
 * it; empty fields pass.
 */
#include "game/localization/LocalizationKeyAttribute.h"

#include "game/localization/Translator.h"

namespace kivo {

void ReadField(LocalizationKeyAttribute& field, const FieldSource& source) {
    // The cast picks the overload for strings; without it this function would call itself.
    ReadField(static_cast<std::string&>(field), source);
    if (!field.empty() && !Translator::Instance().HasKey(field))
        source.LogMissing("there is no text " + field);
}

}
