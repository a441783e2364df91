/*
 * Keeps a stack of card backs with a counter on top, and turns the top back into a real card when
 * the player draws. SpawnFakeStack builds the stack, and SetNextCard must announce a card before
 * GetCardToPick can hand one out. PickedCard then uses up that announcement, removes one back and
 * notes the time. The counter, its text and the shadow follow each change in the number of backs.
 */
#include "game/table/piles/StockPile.h"
#include "engine/core/Time.h"
#include "engine/motion/Tween.h"

namespace kivo {

KIVO_COMPONENT(StockPile)

void StockPile::Describe(Fields& f) {
    CardPile::Describe(f);
    f("remainingCardCanvas", _remainingCardCanvas).Required();
    f("remainingCardCanvasGroup", _remainingCardCanvasGroup).Required();
    f("remainingCardText", _remainingCardText).Required();
    f("canvasBasePosition", _canvasBasePosition)("textNoDropColor", _textNoDropColor);
}

void StockPile::Awake() {
    // Setting the field directly leaves out the UpdateHighlightStatus that SetAllowDrop would run.
    _allowDrop = false;
    CardPile::Awake();
    ToggleCardCount(false, true);
}

// --- the cards

void StockPile::PlaceCounter(int cards) {
    _remainingCardCanvas->SetLocalPosition(_canvasBasePosition + GetPositionShift(cards));
}

const GameCards& StockPile::SpawnFakeStack(int count) {
    ClearCards();
    _cachedRotations.clear();
    for (int i = 0; i < count; ++i) {
        const GameCardRef card = cardFactory->CreateBack();
        card->transform->SetParent(_cardSpawnPosition.Get(), false);
        card->transform->SetLocalPosition(_cardStackShift * static_cast<float>(i));
        // The position is local to the spawn point, but the rotation is set in the world, as
        // GetRotationForCard already includes the spawn point's own.
        card->transform->SetRotation(GetRotationForCard(i));
        _cards.push_back(card);
    }
    _cachedRotations.clear(); // the tilts of the backs are theirs alone
    // The counter floats one shift beyond the number of cards: for 31 cards it is placed at 32.
    PlaceCounter(count + 1);
    _remainingCardText->SetText(std::to_string(count));
    UpdateShadow();
    return _cards;
}

GameCardRef StockPile::RemoveAndGetCardFromFakeStack() {
    const GameCardRef top = _cards.at(_cards.size() - 1);
    // Called before the card is taken off, so Count() is still one more than what remains. From 31
    // cards it uses 31, which is the 30 left plus one, the same rule as in SpawnFakeStack.
    PlaceCounter(Count());
    _cards.pop_back();
    _remainingCardText->SetText(std::to_string(Count()));
    UpdateShadow();
    if (_cards.empty())
        ToggleCardCount(false, true);
    return top;
}

GameCardRef StockPile::GetCardToPick(const Ray&) {
    // Without an announced card nothing can be drawn, even if backs are left.
    if (!_nextCard || _cards.empty())
        return nullptr;
    const GameCardRef card = cardFactory->Create(*_nextCard);
    // The new card is laid at the place of the top back, which stays in the stack until
    // PickedCard.
    PlaceAt(*card, GetPosForCard(Count() - 1), GetRotationForCard(Count() - 1));
    return card;
}

void StockPile::PickedCard(const GameCardRef& card) {
    // One announcement serves one draw; another needs a new SetNextCard.
    _nextCard.reset();
    cardFactory->Despawn(RemoveAndGetCardFromFakeStack());
    _lastPickedCardTime = Time::Now();
    CardRemoved.RaiseGuarded("card drawn from the stock", card);
}

bool StockPile::HasRecentlyPickedCard() const {
    // False as long as nothing has been drawn.
    return _lastPickedCardTime && *_lastPickedCardTime + RECENT_CARD_PICK_TIME > Time::Now();
}

// --- looks

void StockPile::ToggleCardCount(bool visible, bool instant) {
    Tween::Kill(_remainingCardCanvasGroup);
    const Tween fade = Tween::Fade(_remainingCardCanvasGroup, visible ? 1 : 0, 0.5f);
    // Completing the fade at once jumps to its final value.
    if (instant)
        fade.Complete();
}

void StockPile::UpdateHighlightStatus() {
    if (!_allowPick && !_allowDrop && stateTracker->PassEnabled())
        ShowCardHighlight();
    else
        HideCardHighlight();
}

void StockPile::ShowCardHighlight() {
    CardPile::ShowCardHighlight();
    Tween::Kill(_remainingCardText);
    Tween::Color(_remainingCardText, _textNoDropColor, 0.3f);
}

void StockPile::HideCardHighlight() {
    CardPile::HideCardHighlight();
    Tween::Kill(_remainingCardText);
    Tween::Color(_remainingCardText, Color::White(), 0.3f);
}

void StockPile::LiftHighestCard() {
    CardPile::LiftHighestCard();
    if (!_cards.empty())
        Nudge(_remainingCardCanvas);
}

Vec3 StockPile::CalculateFinalShadowPosition() const {
    // ShadowPositionFor already adds the current offset, so taking it off again gives the place of
    // the full-grown shadow at rest, even while the stack is in flight.
    return ShadowPositionFor(1) - _shadowPositionDelta;
}

void StockPile::MoveShadow(Vec3 offset, const Quat& rotation) {
    _shadowPositionDelta = offset;
    _shadowRenderer->GetTransform().SetRotation(rotation);
    UpdateShadow();
}

void StockPile::OnHeldCardAbove(const GameCardRef& card) {
    // The tint is for a card from elsewhere held over a pile that only gives.
    if (_allowPick && !_cards.empty() && card != _cards.back())
        ShowCardHighlight();
}

void StockPile::OnHeldCardGone(const GameCardRef&) {
    if (_allowPick)
        HideCardHighlight();
}

}
