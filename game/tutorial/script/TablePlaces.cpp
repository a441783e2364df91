/*
 * Works out where the piles and the hand's cards are seen on the screen. Each place is asked of
 * the table as a position in the world and then projected by the main camera, so the answer holds
 * for the moment of the call.
 */
#include "game/tutorial/script/TablePlaces.h"
#include "engine/draw/Camera.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"

namespace kivo {

static Vec2 OnScreen(Container& scene, Vec3 world) {
    return Vec2(scene.Get<Camera>("MainCamera")->WorldToScreen(world));
}

// A little above the middle of a card, where less of it is covered by its neighbours.
template <class Which> static Vec2 InHand(Container& scene, const Which& which) {
    // Takes a card or an index. The offset is turned with the card, so in a fanned hand it runs
    // along the card's own length.
    auto* hand = scene.Get<HandCardsController>();
    return OnScreen(scene, hand->GetPosForCard(which) + hand->GetRotationForCard(which) * Vec3(0, 0, 0.1f));
}

Vec2 TablePlaces::DiscardPile(Container& scene) {
    // Inside this class the plain name means the method, so the pile's type needs its namespace.
    return OnScreen(scene, scene.Get<kivo::DiscardPile>()->GetPosForCard(0));
}
Vec2 TablePlaces::StockPile(Container& scene) {
    return OnScreen(scene, scene.Get<kivo::StockPile>()->GetPosForCard(0));
}
Vec2 TablePlaces::HandCard(Container& scene, const Card& card) {
    return InHand(scene, card);
}
Vec2 TablePlaces::BetweenHandCards(Container& scene, int left) {
    return (InHand(scene, left) + InHand(scene, left + 1)) * 0.5f;
}
Vec2 TablePlaces::BehindLastHandCard(Container& scene) {
    // Counting starts at 0, so 10 is the eleventh place: the free one behind a hand of ten, as the
    // player holds before drawing.
    return InHand(scene, 10);
}

}
