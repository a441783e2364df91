/*
 * Builds the meshes of the deck on the first request and hands out the same ones from then on.
 * Each suit is a list whose index is the card's number less one, so every number needs an entry,
 * even one whose picture is missing.
 */
#include "game/table/cards/CardMeshGenerator.h"
#include "game/table/cards/CardSurface.h"

namespace kivo {

KIVO_COMPONENT(CardMeshGenerator)

void CardMeshGenerator::Describe(Fields& f) {
    f("materialDefault", materialDefault)("blank", blank)("pictures", pictures)("fourColorPictures", fourColorPictures);
}

CardMeshGenerator::Meshes CardMeshGenerator::MakeSuit(std::string_view suit) const {
    constexpr int numbers = 13;
    const bool fourColors = !settings->CheckerColor();
    Meshes meshes;
    for (int number = 1; number <= numbers; ++number) {
        const std::string name = std::string(suit) + "_" + std::to_string(number);
        std::shared_ptr<Sprite> picture;
        if (fourColors && (suit == "Diamonds" || suit == "Clubs")) // the other two keep their colour
            picture = Sprite::Load(fourColorPictures + name);
        // A picture missing from the four-colour set falls back to the classic one; if that is
        // missing too, the error is logged and a mesh without a picture keeps the later numbers in
        // place.
        if (!picture)
            picture = Sprite::Load(pictures + name);
        if (!picture)
            Log::Error("there is no picture " + pictures + name);
        meshes.push_back(CardSurface::Flat(picture));
    }
    return meshes;
}

std::shared_ptr<Mesh> CardMeshGenerator::GetMeshForCard(const Card& card) {
    // The blank mesh stands for the whole deck being built. The colour setting is read during this
    // build, so a later change does not reach these meshes.
    if (!blankMesh) {
        blankMesh = CardSurface::Flat(blank);
        clubsMeshes = MakeSuit("Clubs");
        diamondsMeshes = MakeSuit("Diamonds");
        heartsMeshes = MakeSuit("Hearts");
        spadesMeshes = MakeSuit("Spades");
    }
    // An ace becomes index 0. Number 0 wraps to a huge index, which makes at() throw for a real
    // suit; any other suit gets the blank mesh.
    const auto place = static_cast<std::size_t>(card.Number) - 1;
    switch (card.Suit) {
    case CardSuit::Clubs:
        return clubsMeshes.at(place);
    case CardSuit::Diamonds:
        return diamondsMeshes.at(place);
    case CardSuit::Hearts:
        return heartsMeshes.at(place);
    case CardSuit::Spades:
        return spadesMeshes.at(place);
    default:
        return blankMesh;
    }
}

}
