#pragma once
#include "game/table/cards/ICardView.h"

namespace kivo {

KIVO_ENUM(GameHeldCardDropResult, ACCEPT, IGNORE, NOT_ACCEPT)

// How a card flies: each kind has a movement preset of its own.
KIVO_ENUM(PlaceCardAnimation, INSTANT, REVERT, PLAYER_DROP_TO_BOARD, CARD_MOVE, CARD_FADE, CARD_APPEAR,
          CARD_FADE_DEALING, CARD_CENTER_TO_STOCK, CARD_STOCK_TO_DISCARD, CARD_SUMMARY_MOVE, CARD_SUMMARY_SLIDE)

// A place from which cards are picked and onto which they are dropped: the hand and both piles.
class IGameCardStack {
public:
    virtual ~IGameCardStack() = default;
    virtual bool AllowDrop() const = 0;
    virtual void SetAllowDrop(bool allow) = 0;
    virtual bool AllowPick() const = 0;
    virtual void SetAllowPick(bool allow) = 0;
    virtual int Count() const = 0;
    virtual GameCardRef Peek() { Unsupported("Peek"); }
    virtual GameCardRef Pop() { Unsupported("Pop"); }
    virtual Vec3 GetPosForCard(int index) = 0;
    virtual Quat GetRotationForCard(int index) = 0;
    virtual GameCardRef GetCardToPick(const Ray& tapRay) = 0;
    virtual void RemovedPickedCard(const GameCardRef& card) = 0; // it has left for good
    virtual void PlaceCard(const GameCardRef&, bool /*setPosition*/) { Unsupported("PlaceCard"); }
    virtual GameHeldCardDropResult DropCard(const GameCardRef& card, PlaceCardAnimation animation) = 0;
    virtual bool IsHittingPickArea(const Ray& tapRay) const = 0;
    virtual bool IsHittingDropArea(const Ray& tapRay) const = 0;
    virtual void PickedCard(const GameCardRef& card) = 0;
    // Every frame while a card is held, wherever it is.
    virtual void HoveringCard(const Ray& cardDropRay, const GameCardRef& card, float holdSeconds,
                              Vec3 holdStartPosition) = 0;

private:
    [[noreturn]] static void Unsupported(const char* what) {
        throw std::logic_error(std::string(what) + " isn't for card stacks");
    }
};

}
