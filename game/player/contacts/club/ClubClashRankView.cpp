/*
 * Turns the rank number of a club into its picture. The asset holds one sprite for each rank, and
 * the rank is simply the index.
 */
#include "game/player/contacts/club/ClubClashRankView.h"

#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_ASSET(ClubClashRankImages)
KIVO_COMPONENT(ClubClashRankView)

void ClubClashRankImages::Describe(Fields& f) {
    // The position is the rank: 0 is the unknown one, 4 is Sprite_silver_1 and 15 is
    // Sprite_diamond_3. Changing the order changes which picture a rank gets.
    static constexpr const char* names[] = {
        "UnknownRankSprite", "Sprite_broze_1",   "Sprite_broze_2",   "Sprite_broze_3",
        "Sprite_silver_1",   "Sprite_silver_2",  "Sprite_silver_3",  "Sprite_gold_1",
        "Sprite_gold_2",     "Sprite_gold_3",    "Sprite_plat_1",    "Sprite_plat_2",
        "Sprite_plat_3",     "Sprite_diamond_1", "Sprite_diamond_2", "Sprite_diamond_3"};
    // Runs to the number of sprites, so the table needs at least as many names.
    for (std::size_t rank = 0; rank < sprites.size(); ++rank)
        f(names[rank], sprites[rank]).Required();
}

std::shared_ptr<Sprite> ClubClashRankImages::Get(int rank) const {
    const bool known = rank >= 0 && rank < std::ssize(sprites);
    if (!known)
        LogUtil::LogError("Tried to get sprite of club rank {0}.", rank);
    // A rank that is negative or too high, such as -1, gets the sprite at 0 after the error is
    // logged, so no index leaves the array.
    return sprites[known ? rank : 0].Load<Sprite>();
}

void ClubClashRankView::Describe(Fields& f) {
    f("_rankImage", _rankImage).Required();
}

}
