#pragma once
#include "engine/core/SceneObject.h"
#include "engine/draw/Camera.h"
#include "game/cards/GameCard.h"

namespace kivo {

KIVO_ENUM(CardHighlightType, NONE, EDGE, BORDER, SOLID)

// How one card looks and where it can be touched.
class ICardView {
public:
    static constexpr Color TRANSPARENT_WHITE{1, 1, 1, 0}; // the colour of no highlight
    static constexpr Vec2 SIZE{0.22f, 0.308f};            // of a card as the templates draw it, in the world

    virtual ~ICardView() = default;
    virtual void SetCard(const Card& card) = 0;
    virtual void SetIndicateFlashEffect(bool on) = 0;
    virtual void SetLayer(CardLayer layer) = 0; // raised cards are drawn over the table and everything on it
    virtual SceneObject& GetSceneObject() const = 0;
    virtual bool CheckCollision(const Ray& ray) const = 0;
    virtual void SetCardHighlight(Color color, CardHighlightType highlightType, bool instant) = 0;
    virtual void FlashCardHighlight(Color color) = 0; // once; what was there before comes back
    virtual void ClearCardHighlight(bool instant, float delay) = 0;
    virtual bool HasActiveHighlight() const = 0;
    virtual Color GetHighlightColor() const = 0;
    virtual void ToggleShadow(CardViewShadow shadow) = 0;
};

// A card on the table. Table cards are told apart by identity.
using GameCard = BasicGameCard<Ref<ICardView>, Ref<SceneObject>, Ref<Transform>>;
using GameCardRef = std::shared_ptr<GameCard>;
using GameCards = std::vector<GameCardRef>;

inline void PlaceAt(const GameCard& card, Vec3 position, const Quat& rotation) {
    card.transform->SetPosition(position);
    card.transform->SetRotation(rotation);
}

}
