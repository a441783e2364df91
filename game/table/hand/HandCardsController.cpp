/*
 * Keeps the order of the cards in the player's hand and moves the card objects to match it. The
 * order in _cards is the truth, and the layout methods derive each card's slot from it.
 * _pickedCardIndex is shared by nearly all of them: it is the index of the held card, or of the
 * gap for a card from elsewhere, or -1. A drag runs from PickedCard through HoveringCard to
 * DropCard or RemovedPickedCard, and the events of the held card controller finally close the gap.
 */
#include "game/table/hand/HandCardsController.h"
#include "engine/motion/Tween.h"
#include "game/cards/GameCardGroupHelper.h"
#include "game/foundation/behaviours/Run.h"
#include "game/table/game/JustGinHelper.h"
#include "game/table/moves/CardMover.h"
#include "game/table/picking/GameHeldCardController.h"

namespace kivo {

KIVO_ASSET(CardGroupHighlightColors)

void HandCardsController::Inject(Container& c) {
    c(cardFactory, positions, cardMover, heldCards, colors, audio, justGin);
}

void HandCardsController::Initialize() {
    // Room for ten cards and the drawn one, so that a usual hand never reallocates.
    _cards.reserve(11);
    heldCards->OnCardDropped.Subscribe(this, [this](const GameCardRef& card, bool) { OnHeldCardGone(card); });
    heldCards->OnCardReverted.Subscribe(this, [this](const GameCardRef& card) { OnHeldCardGone(card); });
}

void HandCardsController::Dispose() {
    EndLife(); // the handlers go with it
}

// Whatever became of the held card, the others close up.
void HandCardsController::OnHeldCardGone(const GameCardRef& card) {
    // Cleared before the layout, which skips the card at this index. The card itself is passed
    // along to be skipped, so that a movement it is in isn't killed.
    _pickedCardIndex = -1;
    UpdateCardsPositions(card);
    UpdateCardsHighlights();
}

void HandCardsController::PlaySound(const AssetRef<AudioUnit>& (IInGameAudioPlayer::*unit)() const) {
    (audio->*unit)()->Play();
}

int HandCardsController::FindIndex(const GameCardRef& card) const {
    const auto found = std::find(_cards.begin(), _cards.end(), card);
    return found == _cards.end() ? -1 : static_cast<int>(found - _cards.begin());
}

// --- the cards

const GameCards& HandCardsController::SpawnInitialCards(const CardList& cards) {
    DespawnCards();
    const int count = static_cast<int>(cards.size());
    for (int i = 0; i < count; ++i) {
        const GameCardRef card = cardFactory->Create(cards[static_cast<std::size_t>(i)]);
        PlaceAt(*card, positions->GetPositionForCard(count, i), positions->GetRotationForCard(count, i));
        _cards.push_back(card);
    }
    OnCardsUpdated.RaiseGuarded("hand dealt");
    return _cards;
}

void HandCardsController::DespawnCards() {
    for (const GameCardRef& card : _cards)
        cardFactory->Despawn(card);
    _cards.clear();
}

// The card joins at the end but counts as held at once, so the layout leaves it in the player's
// fingers while the others make room for it.
void HandCardsController::AddHeldCardToHand(const GameCardRef& card) {
    _cards.push_back(card);
    _pickedCardIndex = Count() - 1;
    OnCardsUpdated.RaiseGuarded("card drawn");
}

void HandCardsController::CardReturned() {
    // Checked against the present size, since the index may be -1 or point past a hand that has
    // shrunk.
    const bool held = _pickedCardIndex >= 0 && _pickedCardIndex < Count();
    if (held && ForceCardToLastPosition) {
        // Moves the held card to the end and keeps the order of the rest: with A B C D and index 1
        // the hand becomes A C D B and the index 3.
        std::rotate(_cards.begin() + _pickedCardIndex, _cards.begin() + _pickedCardIndex + 1, _cards.end());
        _pickedCardIndex = Count() - 1;
        cardMover->RevertCardToHand(_cards.back(), PlaceCardAnimation::PLAYER_DROP_TO_BOARD, 0);
    }
    // Fetched before the index is cleared, because the listeners of both events should already see
    // a hand with nothing held.
    const GameCardRef returned = held ? _cards[static_cast<std::size_t>(_pickedCardIndex)] : nullptr;
    _pickedCardIndex = -1;
    OnCardsUpdated.RaiseGuarded("card returned");
    if (returned)
        CardDropped.RaiseGuarded("card returned", returned);
}

// Looks for the same card by value, not for the same object, and returns null if there is none.
// The card isn't despawned here; that is left to the caller. A removal also lifts the limit set by
// SetCardAllowedToPick.
GameCardRef HandCardsController::RemoveCard(const Card& card) {
    const auto found =
        std::find_if(_cards.begin(), _cards.end(), [&](const GameCardRef& c) { return c->card.SameCardAs(card); });
    if (found == _cards.end())
        return nullptr;
    const GameCardRef removed = *found;
    _cards.erase(found);
    _cardAllowedToPickSet = false;
    _cardAllowedToPick.reset();
    return removed;
}

// --- as a stack

void HandCardsController::SetCardAllowedToPick(const std::optional<Card>& card) {
    // The flag is separate from the card because an empty card has a meaning of its own: with the
    // flag set it allows no card at all.
    _cardAllowedToPickSet = true;
    _cardAllowedToPick = card;
}

// What jumps or shakes in its place is taken where it lies; else a press on its edge would take its neighbour.
GameCardRef HandCardsController::GetCardToPick(const Ray& tapRay) {
    const GameCardRef seen = FindCardAt(tapRay);
    Tween::Complete(*this); // the tag of these movements
    // A press that hits nothing once the cards have settled still gets the card it met while they
    // moved.
    const GameCardRef lying = FindCardAt(tapRay);
    return lying ? lying : seen;
}

GameCardRef HandCardsController::FindCardAt(const Ray& tapRay) const {
    for (auto card = _cards.rbegin(); card != _cards.rend(); ++card) { // later ones lie on top
        const bool eligible =
            !_cardAllowedToPickSet || (_cardAllowedToPick && _cardAllowedToPick->SameCardAs((*card)->card));
        if (eligible && (*card)->CardView->CheckCollision(tapRay))
            return *card;
    }
    return nullptr;
}

void HandCardsController::PickedCard(const GameCardRef& card) {
    // Becomes -1 for a card that isn't in the hand; HoveringCard then opens a gap for it.
    _pickedCardIndex = FindIndex(card);
    UpdateCardsHighlights();
}

void HandCardsController::RemovedPickedCard(const GameCardRef& card) {
    _pickedCardIndex = -1;
    std::erase(_cards, card);
    _cardAllowedToPickSet = false;
    _cardAllowedToPick.reset();
    UpdateCardsPositions();
    UpdateCardsHighlights();
    OnCardsUpdated.RaiseGuarded("card left the hand");
}

void HandCardsController::HoveringCard(const Ray& cardDropRay, const GameCardRef& card, float, Vec3) {
    const std::optional<Vec3> hit = positions->HitPickArea(cardDropRay);
    if (!hit)
        return;
    const int held = FindIndex(card);
    int slot = positions->CalculateBestCardIndexForPosition(Count(), *hit);
    // With five cards and the held one at 1, a point between slots 2 and 3 gives 3. Erasing the
    // held card shifts the others down, so it goes in at 2, between the same two neighbours.
    if (held >= 0 && slot > held)
        --slot; // counted without itself: it passes a neighbour in the neighbour's middle, on either side
    // Hovering over the same slot must not start the movements anew, as PlaceInSlot would kill and
    // restart them each time.
    if (slot == _pickedCardIndex)
        return;
    if (held < 0) { // from the discard pile
        // Only the gap moves; the card joins _cards when DropCard accepts it.
        _pickedCardIndex = slot;
        UpdateCardsPositionWithPhantom(slot);
        return;
    }
    _cards.erase(_cards.begin() + held);
    _cards.insert(_cards.begin() + slot, card);
    _pickedCardIndex = slot;
    UpdateCardsPositions();
}

GameHeldCardDropResult HandCardsController::DropCard(const GameCardRef& card, PlaceCardAnimation) {
    const bool contained = FindIndex(card) >= 0;
    if (!contained) {
        // The index may equal Count(), as a gap can lie behind the last card. Without a usable
        // gap, or when the last position is forced, the card goes to the end.
        const bool hasSlot = !ForceCardToLastPosition && _pickedCardIndex >= 0 && _pickedCardIndex <= Count();
        _pickedCardIndex = hasSlot ? _pickedCardIndex : Count();
        _cards.insert(_cards.begin() + _pickedCardIndex, card);
        card->ToggleShadow(CardViewShadow::FULL);
    }
    const float seconds = cardMover->RevertCardToHand(card, PlaceCardAnimation::PLAYER_DROP_TO_BOARD, 0);
    if (!contained)
        _pickedCardIndex = -1;
    OnCardsUpdated.RaiseGuarded("card dropped into the hand");
    CardDropped.RaiseGuarded("card dropped into the hand", card);
    // Waits until the card has arrived before the improved hand is heard.
    Run::After(seconds, Callback<>(this, &HandCardsController::PlaySoundIfGotLessDeadwoodCards));
    // A card that was already here has only changed its place, so it isn't accepted as a new one.
    return contained ? GameHeldCardDropResult::NOT_ACCEPT : GameHeldCardDropResult::ACCEPT;
}

// --- where cards lie

int HandCardsController::FindSlotOf(const Card& card, const char* what) const {
    // A card that isn't found gets the middle slot, which is 5 for ten cards.
    for (std::size_t i = 0; i < _cards.size(); ++i)
        if (_cards[i]->card.SameCardAs(card))
            return static_cast<int>(i);
    Log::Warning("Card not found - " + card.ToString() + ". Returning " + what + " from center of hand instead.");
    return Count() / 2;
}

Vec3 HandCardsController::GetPosForCard(const Card& card) {
    return GetPosForCard(FindSlotOf(card, "position"));
}
Quat HandCardsController::GetRotationForCard(const Card& card) {
    return GetRotationForCard(FindSlotOf(card, "rotation"));
}

void HandCardsController::PlaceInSlot(const GameCardRef& card, int slots, int slot) {
    constexpr float seconds = 0.3f;
    // Ends the card's earlier movements, so that two of them don't pull at the same transform.
    Tween::Kill(card->transform);
    Tween::Move(card->transform, positions->GetPositionForCard(slots, slot), seconds);
    Tween::Rotate(card->transform, positions->GetRotationForCard(slots, slot), seconds);
}

// Skipped cards still count as slots, so a held card leaves its gap open. The callback runs once,
// however many cards move.
void HandCardsController::UpdateCardsPositions(const GameCardRef& cardToIgnore, bool instant, Callback<> onDone) {
    bool first = true;
    for (int i = 0; i < Count(); ++i) {
        const GameCardRef card = _cards[static_cast<std::size_t>(i)];
        if (card == cardToIgnore || i == _pickedCardIndex)
            continue;
        card->CardView->SetLayer(CardLayer::DEFAULT);
        PlaceInSlot(card, Count(), i);
        // An empty movement as long as the real ones carries the callback. It belongs to the first
        // moved card's transform, so completing that card for an instant layout completes it too.
        if (std::exchange(first, false) && onDone)
            Tween::Progress([](float) {}, 0.3f, card->transform).OnComplete(onDone);
        if (instant)
            Tween::Complete(card->transform);
    }
    // No card had to move, so nothing would ever complete and the callback runs now.
    if (first && onDone)
        onDone.Run("hand laid out");
}

// Lays the cards out as if there were one more: three cards with a gap at 1 take slots 0, 2 and 3
// of four.
void HandCardsController::UpdateCardsPositionWithPhantom(int phantomIndex) {
    for (int i = 0; i < Count(); ++i)
        PlaceInSlot(_cards[static_cast<std::size_t>(i)], Count() + 1, i < phantomIndex ? i : i + 1);
}

// The opposite of the gap: of four cards with index 1 held, the others take slots 0, 1 and 2 of
// three.
void HandCardsController::UpdateCardsPositionWithoutHeldCard() {
    if (_pickedCardIndex < 0)
        return;
    for (int i = 0; i < Count(); ++i)
        if (i != _pickedCardIndex)
            PlaceInSlot(_cards[static_cast<std::size_t>(i)], Count() - 1, i < _pickedCardIndex ? i : i - 1);
}

void HandCardsController::FollowPositions() {
    // An index whose held card isn't in _cards marks a gap, which has to stay open. Otherwise the
    // cards jump to their places at once, so they don't trail behind the hand.
    const bool hasGap = _pickedCardIndex >= 0 && FindIndex(heldCards->HeldCard()) < 0; // for a card from a pile
    if (hasGap)
        UpdateCardsPositionWithPhantom(_pickedCardIndex);
    else
        UpdateCardsPositions(nullptr, true);
}

}
