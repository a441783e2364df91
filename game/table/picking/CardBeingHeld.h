#pragma once
#include "engine/core/Time.h"
#include "game/table/cards/IGameCardStack.h"

namespace kivo {

// The card under the player's finger, and the way back for it.
struct CardBeingHeld {
    explicit CardBeingHeld(GameCardRef card)
        : Card(std::move(card)) {}

    GameCardRef Card;
    Vec3 HoldStartPosition{0, 0, 0};
    const IGameCardStack* PickupSource = nullptr; // what it counts as coming from
    std::function<void()> OnRemoveFromSource;     // it was accepted elsewhere
    std::function<bool()> OnRevert;               // it has to go back; answers whether that worked

    float HoldSeconds() const { return static_cast<float>(Time::Now() - time); }

private:
    double time = Time::Now();
};

}
