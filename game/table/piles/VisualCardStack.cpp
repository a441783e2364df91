/*
 * Computes places for cards in rows and groups, starting from this object's own position, and puts
 * the cards there with its rotation and, if wanted, its scale. MockCardStack instead spawns 52
 * backs as children of itself.
 */
#include "game/table/piles/VisualCardStack.h"

namespace kivo {

KIVO_COMPONENT(VisualCardStack)
KIVO_COMPONENT(MockCardStack)

void VisualCardStack::Place(const GameCardRef& card, Vec3 position) const {
    // An empty entry moves nothing, yet both callers still advance past its place.
    if (!card)
        return;
    PlaceAt(*card, position, GetTransform().Rotation());
    if (_applyScale)
        card->transform->SetLocalScale(GetTransform().LocalScale());
}

void VisualCardStack::ArrangeCards(const GameCards& cards) const {
    for (std::size_t i = 0; i < cards.size(); ++i)
        Place(cards[i], GetTransform().Position() + _cardShift * static_cast<float>(i));
}

void VisualCardStack::ArrangeGroups(const std::vector<GameCards>& groups) const {
    Vec3 at = GetTransform().Position();
    for (const GameCards& group : groups) {
        for (const GameCardRef& card : group) {
            Place(card, at);
            at += _cardShift;
        }
        at += _groupShift;
    }
}

Vec3 VisualCardStack::GetCardPosition(float shiftX, float shiftY, int group, int groupSize) const {
    // Swapping x and z turns the row's direction into the one down the table. The negative y
    // lowers each step by 3.5 card heights: with a height of 0.0025 that is 0.00875.
    const Vec3 down(_cardShift.z, -3.5f * _cardShift.y, _cardShift.x);
    return GetTransform().Position() + _groupShift * static_cast<float>(group) +
        _cardShift * (static_cast<float>(group * groupSize) + shiftX) + down * shiftY;
}

Vec2 VisualCardStack::GetAreaSizeOnTable(Vec2 cardSize, int cards) const {
    const float step = std::abs(_cardShift.x) / GetTransform().LocalScale().x;
    return {cardSize.x + step * static_cast<float>(cards - 1), cardSize.y};
}

void MockCardStack::Start() {
    constexpr int deck = 52;
    for (int i = 0; i < deck; ++i) {
        const GameCardRef card = cardFactory->CreateBack();
        card->cardSceneObject->SetName("Card " + std::to_string(i));
        card->transform->SetParent(&GetTransform(), false);
        card->transform->SetLocalPosition(_cardStackShift * static_cast<float>(i));
    }
}

}
