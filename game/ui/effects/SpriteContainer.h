#pragma once
#include "engine/core/Templates.h"
#include "engine/draw/Sprite.h"

namespace kivo {

// Pictures found by their names.
class SpriteContainer : public Asset {
public:
    void Describe(Fields& f) override { f("sprites", sprites); }
    std::shared_ptr<Sprite> GetSprite(std::string_view name) const; // with or without its folder

private:
    std::vector<std::shared_ptr<Sprite>> sprites;
};

}
