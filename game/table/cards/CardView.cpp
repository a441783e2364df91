/*
 * Connects a card's data to what is seen of it: mesh and material from the generator, highlight,
 * shadows and layer. The face-up view extends the common base by calling it first and then
 * treating its own bulb and shadow, while the card back takes no picture.
 */
#include "game/table/cards/CardView.h"

namespace kivo {

KIVO_COMPONENT(CardView)
KIVO_COMPONENT(CardBackView)
KIVO_COMPONENT(CardViewMock)

void CardViewBase::SetLayer(CardLayer layer) {
    // Checked first, since any value but RAISED would otherwise pass as the default layer.
    if (layer != CardLayer::DEFAULT && layer != CardLayer::RAISED)
        throw std::invalid_argument("there is no card layer " + std::to_string(static_cast<int>(layer)));
    Owner().SetLayer(layer == CardLayer::RAISED ? "RaisedCards" : "Default", true);
}

bool CardViewBase::CheckCollision(const Ray& ray) const {
    const std::optional<float> hit = _collider->Hit(ray);
    // No hit counts as a miss, and a hit exactly at the reach still counts.
    return hit && *hit <= reach;
}

void CardView::Describe(Fields& f) {
    CardViewBase::Describe(f);
    f("face", meshRenderer).Required()("bulb", _bulbRenderer);
    f("fullShadow", _fullShadowObject)("slightShadow", _slightShadowObject);
    f("raisedShadowPosition", raisedShadowPosition);
}

void CardView::Awake() {
    if (_bulbRenderer)
        _bulbRenderer->color = TRANSPARENT_WHITE;
    if (_fullShadowObject)
        lyingShadowPosition = _fullShadowObject->GetTransform().LocalPosition();
    ClearCardHighlight(true, 0);
}

void CardView::SetLayer(CardLayer layer) {
    CardViewBase::SetLayer(layer);
    const bool raise = layer == CardLayer::RAISED;
    // The shadow moves when the raised state changes, so repeating a layer does not restart its
    // tween.
    if (!_fullShadowObject || std::exchange(raised, raise) == raise)
        return;
    Tween::Kill(_fullShadowObject);
    Tween::LocalMove(_fullShadowObject, raise ? raisedShadowPosition : lyingShadowPosition, 0.12f);
}

void CardView::SetCard(const Card& shown) {
    card = shown;
    meshRenderer->mesh = cardMeshGenerator->GetMeshForCard(card);
    currentMaterial = cardMeshGenerator->GetMaterialForCard(card);
    meshRenderer->SetSharedMaterial(currentMaterial);
}

void CardView::SetIndicateFlashEffect(bool on) {
    indicateFlashOn = on;
    // The keyword goes on this renderer's own material, so other cards do not flash along.
    // Switching it off puts the shared material back.
    meshRenderer->OwnMaterial().SetKeyword(INDICATE_FLASH_ON, on);
    TryRevertToSharedMaterial();
}

void CardView::TryRevertToSharedMaterial() {
    if (!indicateFlashOn)
        meshRenderer->SetSharedMaterial(currentMaterial);
}

void CardView::ClearCardHighlight(bool instant, float delay) {
    CardViewBase::ClearCardHighlight(instant, delay);
    CardHighlight::FadeOut(_bulbRenderer, instant, delay);
}

// At most one shadow is active; any other value turns both off.
void CardView::ToggleShadow(CardViewShadow shadow) {
    if (_fullShadowObject)
        _fullShadowObject->SetActive(shadow == CardViewShadow::FULL);
    if (_slightShadowObject)
        _slightShadowObject->SetActive(shadow == CardViewShadow::SLIGHT);
}

void CardBackView::SetCard(const Card& card) {
    // A real card is reported in the log but changes nothing on the view.
    if (!card.IsFakeCard())
        Log::Error("Setting a non-fake card for CardBackView - this is likely a bug.");
}

}
