#pragma once
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A few words that flash in the middle of the table. Authored inactive.
class BroadcastText : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("text", _text).Required(); }
    void Broadcast(const std::string& text);

private:
    Ref<Text> _text;
    std::optional<Color> defaultColor;
};

}
