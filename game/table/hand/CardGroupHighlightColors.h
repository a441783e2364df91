#pragma once
#include "engine/core/Templates.h"

namespace kivo {

// The colours that mark the melds of the hand, one after the other and round again.
class CardGroupHighlightColors : public Asset {
public:
    void Describe(Fields& f) override { f("colors", _colors).Required(); }
    Color GetColor(int groupNumber) const { return _colors.at(static_cast<std::size_t>(groupNumber) % _colors.size()); }

private:
    std::vector<Color> _colors;
};

}
