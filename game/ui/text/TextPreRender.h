#pragma once
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Draws letters before they are seen, so that none appears late.
class TextPreRender : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("Precache", &TextPreRender::Precache); }
    void Precache();
    void PrecacheGlyphs(std::string_view text);
};

}
