#pragma once
#include "game/cards/Card.h"
#include "game/tutorial/engine/TutorialStage.h"

namespace kivo {

// Points of the screen, in pixels, at which the tutorial's cards lie. They are asked for when a step begins.
class TablePlaces {
public:
    static Vec2 DiscardPile(Container& scene);
    static Vec2 StockPile(Container& scene);
    static Vec2 HandCard(Container& scene, const Card& card);
    static Vec2 BetweenHandCards(Container& scene, int left); // this one and the next
    static Vec2 BehindLastHandCard(Container& scene);
};

}
