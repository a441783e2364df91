/*
 * Lays a text out with the style, box and scale of the Text beside it and drops the mesh, so that
 * its glyphs are ready beforehand.
 */
#include "game/ui/text/TextPreRender.h"
#include "engine/ui/Canvas.h"

namespace kivo {

KIVO_COMPONENT(TextPreRender)

void TextPreRender::Precache() {
    PrecacheGlyphs(GetComponent<Text>()->GetText());
}

void TextPreRender::PrecacheGlyphs(std::string_view text) {
    const Ref<Canvas> canvas = GetComponentInParent<Canvas>();
    TextLayout letters;
    letters.Set(text, GetComponent<Text>()->GetStyle(), GetRect().GetRect().size, canvas ? canvas->ScaleFactor() : 1);
    MeshData unseen;
    letters.Build(unseen, {0, 0}, Color());
}

}
