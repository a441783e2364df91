/*
 * Passes writes on to a text that is looked up by its tag on first use and then kept.
 */
#include "game/ui/layout/ComponentExtensions.h"

namespace kivo {

KIVO_COMPONENT(TextExtension)
KIVO_COMPONENT(RichTextTextExtension)
KIVO_COMPONENT(ButtonExtension)

Ref<Text> TextExtension::Underlying() {
    // A search that found nothing isn't remembered, so the next call searches again.
    if (!found)
        found = LookupWithTag<Text>(*this, LookupTag);
    return found;
}

void TextExtension::SetText(std::string value) {
    if (Underlying())
        found->SetText(std::move(value));
}
void TextExtension::SetColor(Color value) {
    if (Underlying())
        found->SetColor(value);
}
void TextExtension::SetFont(std::shared_ptr<Font> value) {
    if (Underlying())
        found->SetFont(std::move(value));
}

}
