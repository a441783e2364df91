/*
 * Holds the thrown cards in a list and offers them to the code that drags cards: some methods hand
 * out a card and later remove it, others test for a drop, accept it or react to a card held above.
 * Events report picks, removals and the local player's discards. Picking and dropping are tested
 * against separate colliders.
 */
#pragma once
#include "game/table/piles/CardPile.h"

namespace kivo {

class CardMover;
class GameHeldCardController;
class HandCardsController;
class StockPile;

// The cards that were thrown, face up.
class DiscardPile : public CardPile {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Update() override;

    GameCardRef AddCardToPileTop(const GameCardRef& card, bool addInstant); // not instantly: the caller flies it there
    GameCardRef AddCardToPileTop(const Card& card, bool addInstant) {
        return AddCardToPileTop(cardFactory->Create(card), addInstant);
    }
    GameCardRef RemoveAndGetCardFromTop();
    bool ContainsCard(const GameCardRef& card) const {
        return std::find(_cards.begin(), _cards.end(), card) != _cards.end();
    }
    // A dragged card still belongs to the pile until RemovedPickedCard takes it out.
    bool IsAnyCardPicked() const;
    // CardPicked leaves the list as it was; CardRemoved is raised after the card has left it.
    // ClearCards raises neither.
    Event<GameCardRef> CardPicked, CardRemoved;
    Event<GameCardRef> CardDropped; // the local player's discard

    // --- as a stack
    Vec3 GetPosForCard(int index) override { return _cardSpawnPosition->Position() + StackShift(index + 1); }
    GameCardRef GetCardToPick(const Ray& tapRay) override;
    void PickedCard(const GameCardRef& card) override;
    void RemovedPickedCard(const GameCardRef& card) override;
    bool IsHittingDropArea(const Ray& tapRay) const override { return Hits(_colliderDrop, tapRay); }
    GameHeldCardDropResult DropCard(const GameCardRef& card, PlaceCardAnimation animation) override;
    void HoveringCard(const Ray& cardDropRay, const GameCardRef& card, float holdSeconds,
                      Vec3 holdStartPosition) override;

    void UpdateHighlightStatus() override;

protected:
    // The lowest card lies straight, the others are turned by up to 9 degrees either way.
    float SpreadOfRotation(int index) const override { return index == 0 ? 0 : 9; }
    // Five cards with one of them dragged cast the shadow of four.
    int CountForShadow() const override { return Count() - (IsAnyCardPicked() ? 1 : 0); }
    void OnHeldCardAbove(const GameCardRef& card) override;
    void OnHeldCardGone(const GameCardRef& card) override;

private:
    void ShowRing(bool visible);
    bool IsTintedByHover(const GameCardRef& card) const; // the pile gives now and takes nothing

    Ref<Collider> _colliderDrop;
    Ref<SceneObject> _ringPointer; // marks the place of the next card
    // Frames until the ring goes out; ShowRing(true) sets it to 2 and Update counts it down.
    int ringFrames = 0;

    CardMover* cardMover = nullptr;
    HandCardsController* hand = nullptr;
    GameHeldCardController* heldCards = nullptr;
    StockPile* stockPile = nullptr;
};

}
