/*
 * Takes the player's discards, gives its top card back, and shows by ring and tint what a held
 * card may do here. A discard comes in through DropCard, which adds it to the pile, has it moved
 * there and takes it out of the hand. A picked card stays in the list while it is dragged and
 * leaves it only in RemovedPickedCard. HoveringCard has to be called in each frame of a hold, as
 * ring and tint go out without it.
 */
#include "game/table/piles/DiscardPile.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/moves/CardMover.h"
#include "game/table/picking/GameHeldCardController.h"
#include "game/table/piles/StockPile.h"

namespace kivo {

KIVO_COMPONENT(DiscardPile)

void DiscardPile::Describe(Fields& f) {
    CardPile::Describe(f);
    f("colliderDrop", _colliderDrop).Required()("ringPointer", _ringPointer);
}

void DiscardPile::Inject(Container& c) {
    c(cardFactory, cardMover, hand, heldCards, stateTracker, stockPile);
}

void DiscardPile::Awake() {
    CardPile::Awake();
    ShowRing(false);
    heldCards->OnCardPicked.Subscribe(this, [this](const GameCardRef&) {
        // With three cards lying here the index is 3, which GetPosForCard puts four card shifts
        // from the spawn point, one above the present top.
        if (_ringPointer)
            _ringPointer->GetTransform().SetPosition(GetPosForCard(Count()));
    });
    heldCards->OnCardDropped.Subscribe(this, [this](const GameCardRef&, bool) { ShowRing(false); });
    heldCards->OnCardReverted.Subscribe(this, [this](const GameCardRef&) { ShowRing(false); });
}

void DiscardPile::Update() {
    CardPile::Update();
    if (ringFrames > 0 && --ringFrames == 0)
        ShowRing(false);
}

void DiscardPile::ShowRing(bool visible) {
    ringFrames = visible ? 2 : 0; // it goes out where nobody keeps it alight
    if (_ringPointer)
        _ringPointer->SetActive(visible);
}

// --- the cards

GameCardRef DiscardPile::AddCardToPileTop(const GameCardRef& card, bool addInstant) {
    _cards.push_back(card);
    card->ToggleShadow(CardViewShadow::SLIGHT);
    // The card is in the list by now, so its own index is Count() - 1.
    if (addInstant)
        PlaceAt(*card, GetPosForCard(Count() - 1), GetRotationForCard(Count() - 1));
    UpdateShadow();
    return card;
}

GameCardRef DiscardPile::RemoveAndGetCardFromTop() {
    // On an empty pile at() throws before anything has changed.
    const GameCardRef card = _cards.at(_cards.size() - 1);
    _cards.pop_back();
    UpdateShadow();
    CardRemoved.RaiseGuarded("discard taken", card);
    return card;
}

bool DiscardPile::IsAnyCardPicked() const {
    return std::any_of(_cards.begin(), _cards.end(), [](const GameCardRef& card) { return card->Dragged; });
}

GameCardRef DiscardPile::GetCardToPick(const Ray&) {
    // CountForShadow leaves out a card that is being dragged, so the shadow is measured again a
    // frame later, when the drag may have begun.
    RunNextFrame(Callback<>(this, [this] { UpdateShadow(); }));
    return _cards.empty() ? nullptr : _cards.back();
}

void DiscardPile::PickedCard(const GameCardRef& card) {
    card->ToggleShadow(CardViewShadow::FULL);
    UpdateShadow();
    CardPicked.RaiseGuarded("discard picked", card);
}

void DiscardPile::RemovedPickedCard(const GameCardRef& card) {
    const auto found = std::find(_cards.begin(), _cards.end(), card);
    if (found == _cards.end())
        return;
    // Forgetting the tilt lets the next card at this index get a new one. It must happen before
    // the erase, which makes the iterator invalid.
    _cachedRotations.erase(static_cast<int>(found - _cards.begin()));
    _cards.erase(found);
    UpdateShadow();
    CardRemoved.RaiseGuarded("discard taken", card);
}

GameHeldCardDropResult DiscardPile::DropCard(const GameCardRef& card, PlaceCardAnimation animation) {
    if (ContainsCard(card) || !hand->HoldsDrawnCard())
        return GameHeldCardDropResult::NOT_ACCEPT; // a card of the pile itself goes back to where it was
    AddCardToPileTop(card, false);
    cardMover->MoveCardToDiscardPile(card, animation, 0, {}, true);
    hand->RemovedPickedCard(card);
    CardDropped.RaiseGuarded("card discarded", card);
    // UpdateShadow only shapes the shadow, so the first card on an empty pile has to fade it in.
    if (Count() == 1)
        ToggleShadow(true, false);
    return GameHeldCardDropResult::ACCEPT;
}

// --- what it tells the player

void DiscardPile::UpdateHighlightStatus() {
    // Counts as refused only while a single card lies here and the tracker forbids taking it. With
    // two or more cards the pile isn't tinted by this method.
    const bool upCardRefused = Count() == 1 && !stateTracker->CanPickCardFromDiscardPile;
    if (!_allowPick && !_allowDrop && upCardRefused)
        ShowCardHighlight();
    else
        HideCardHighlight();
}

void DiscardPile::HoveringCard(const Ray& cardDropRay, const GameCardRef& card, float, Vec3) {
    // For a second after a draw from the stock the ring isn't lit, even if the card is over the
    // drop area. Otherwise each call renews its two frames, or puts it out when dropping isn't
    // allowed.
    if (IsHittingDropArea(cardDropRay) && !stockPile->HasRecentlyPickedCard())
        ShowRing(_allowDrop);
    Hover(cardDropRay, card);
}

bool DiscardPile::IsTintedByHover(const GameCardRef& card) const {
    return _allowPick && !_allowDrop && !ContainsCard(card);
}

void DiscardPile::OnHeldCardAbove(const GameCardRef& card) {
    if (ContainsCard(card))
        return;
    hand->UpdateCardsPositionWithoutHeldCard();
    if (IsTintedByHover(card))
        ShowCardHighlight();
}

void DiscardPile::OnHeldCardGone(const GameCardRef& card) {
    if (ContainsCard(card)) // on its way into the hand, which makes room for it
        return;
    // If permissions changed during the hover, their setters have already run
    // UpdateHighlightStatus and settled the tint.
    if (IsTintedByHover(card))
        HideCardHighlight();
    if (card->Dragged) // else it lies somewhere by now, and the hand is in order
        hand->UpdateCardsPositions(card);
}

}
