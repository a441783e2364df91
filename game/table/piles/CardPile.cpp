/*
 * Runs what the piles share: permissions, the tilt of the cards, tints, the watch for a held card,
 * and the shadow. Changing a permission ends in UpdateHighlightStatus, where the derived pile
 * chooses its tint. Hover and Update share a small countdown that turns repeated hover calls into
 * one arrival and one departure. The shadow's colour and shape are handled apart: ToggleShadow
 * fades it, while UpdateShadow sizes and places it by the number of cards.
 */
#include "game/table/piles/CardPile.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"

namespace kivo {

static constexpr float tintSeconds = 0.3f;

void CardPile::Describe(Fields& f) {
    f("colliderPick", _colliderPick).Required()("cardSpawnPosition", _cardSpawnPosition).Required();
    f("cardStackShift", _cardStackShift)("editorCardBack", _editorCardBack);
    f("cardNoDropColor", _cardNoDropColor)("cardInvalidActionColor", _cardInvalidActionColor);
    f("shadowRenderer", _shadowRenderer).Required()("shadowColor", _shadowColor);
    f("smallestShadowCardCount", _smallestShadowCardCount)("largestShadowCardCount", _largestShadowCardCount);
    f("smallestShadowTransform", _smallestShadowTransform).Required();
    f("largestShadowTransform", _largestShadowTransform).Required();
    f("smallestShadowSpriteSize", _smallestShadowSpriteSize)("largestShadowSpriteSize", _largestShadowSpriteSize);
}

void CardPile::Awake() {
    if (_editorCardBack)
        _editorCardBack->Destroy();
    // The shadow starts out transparent. UpdateShadow can hide it but never shows it, so laying
    // the first card has to go with a call of ToggleShadow(true, ...).
    ToggleShadow(false, true);
    stateTracker->PassStateChanged.Subscribe(this, [this](bool) { UpdateHighlightStatus(); });
}

void CardPile::SetAllowDrop(bool allow) {
    _allowDrop = allow;
    UpdateHighlightStatus();
}
void CardPile::SetAllowPick(bool allow) {
    _allowPick = allow;
    UpdateHighlightStatus();
}

// The angle is drawn once per index and then kept, so asking again gives the same answer. A spread
// of 9 yields something from -9 to 9 degrees, about the spawn point's own y axis.
Quat CardPile::GetRotationForCard(int index) {
    const auto known = _cachedRotations.find(index);
    if (known != _cachedRotations.end())
        return known->second;
    const float spread = SpreadOfRotation(index);
    const float angle = Random::Shared().Range(-spread, spread);
    const Quat rotation = _cardSpawnPosition->Rotation() * glm::angleAxis(glm::radians(angle), Vec3(0, 1, 0));
    return _cachedRotations.emplace(index, rotation).first->second;
}

bool CardPile::Hits(const Ref<Collider>& area, const Ray& ray) {
    constexpr float reach = 1000;
    const std::optional<float> hit = area->Hit(ray);
    return hit && *hit <= reach;
}

void CardPile::ClearCards() {
    for (const GameCardRef& card : _cards)
        cardFactory->Despawn(card);
    // The cached tilts stay; a caller who wants fresh ones clears them too, as SpawnFakeStack
    // does.
    _cards.clear();
}

// --- tints

void CardPile::ShowCardHighlight() {
    for (const GameCardRef& card : _cards)
        card->CardView->SetCardHighlight(_cardNoDropColor, CardHighlightType::SOLID, false);
}

void CardPile::HideCardHighlight() {
    for (const GameCardRef& card : _cards)
        card->CardView->ClearCardHighlight(false, 0);
}

void CardPile::ShowInvalidHighlight() {
    for (const GameCardRef& card : _cards) {
        card->CardView->SetCardHighlight(card->CardView->GetHighlightColor(), CardHighlightType::SOLID, false);
        card->CardView->FlashCardHighlight(_cardInvalidActionColor);
    }
}

void CardPile::Hover(const Ray& cardDropRay, const GameCardRef& card) {
    if (!IsHittingPickArea(cardDropRay))
        return;
    // Zero means that no card was above, so only the first call of a visit reports an arrival.
    // This has to be read before the next line renews the count. Starting from 2 keeps the visit
    // alive whether Update runs before or after Hover within a frame; from 1, an Update right
    // after Hover would end it at once.
    const bool came = above.framesLeft == 0;
    above = {card, 2};
    if (came)
        OnHeldCardAbove(card);
}

void CardPile::Update() {
    // The stored reference is emptied before the derived pile hears of the departure.
    if (above.framesLeft > 0 && --above.framesLeft == 0)
        OnHeldCardGone(std::exchange(above.card, nullptr));
}

void CardPile::Nudge(const Ref<Transform>& thing) const {
    constexpr float seconds = 0.27f;
    // The second punch starts at 0.27 seconds, just as the first one ends, so the thing hops
    // twice.
    for (const float delay : {0.0f, seconds})
        Tween::PunchPosition(thing, StackShift(7), seconds, 0, 0).Ease(Ease::InOutExpo).Delay(delay);
}

void CardPile::LiftHighestCard() {
    if (!_cards.empty())
        Nudge(_cards.back()->transform);
}

// --- the shadow

void CardPile::ToggleShadow(bool toggle, bool instant) {
    const Color target = toggle ? _shadowColor : _shadowColor.WithAlpha(0);
    // A fade still running would go on overwriting the colour set below.
    Tween::Kill(_shadowRenderer);
    if (instant)
        _shadowRenderer->color = target;
    else
        Tween::Color(_shadowRenderer, target, tintSeconds);
}

Vec3 CardPile::ShadowPositionFor(float growth) const {
    return glm::mix(_smallestShadowTransform->Position(), _largestShadowTransform->Position(), growth);
}

void CardPile::UpdateShadow() {
    const int count = CountForShadow();
    if (count < _smallestShadowCardCount)
        return ToggleShadow(false, true);
    const float growth = std::clamp(
        static_cast<float>(count - _smallestShadowCardCount) / static_cast<float>(_largestShadowCardCount), 0.0f, 1.0f);
    _shadowRenderer->size = glm::mix(_smallestShadowSpriteSize, _largestShadowSpriteSize, growth);
    _shadowRenderer->GetTransform().SetPosition(ShadowPositionFor(growth));
}

}
