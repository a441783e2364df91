/*
 * Marks things in the lesson: cards by a flash effect, places in the world by copies of a hidden
 * template. Each class keeps a list of what it has marked, so that clearing undoes just that.
 * Place markers are looked up by position, and a new one replaces the one at the same position.
 * The tile version adds a fade, after which it removes its marker by the same lookup.
 */
#include "game/tutorial/widgets/TutorialIndicators.h"
#include "engine/core/Container.h"
#include "engine/draw/Mesh.h"
#include "engine/motion/Tween.h"

namespace kivo {

KIVO_COMPONENT(TutorialCheckerIndicator)
KIVO_COMPONENT(TutorialTargetSlotIndicatorController)
KIVO_COMPONENT(TutorialTileIndicator)

void TutorialCheckerIndicator::HighlightChecker(const GameCardRef& gameChecker) {
    // Keeps each card in the list once, however often it is highlighted.
    if (std::find(highlightedCheckers.begin(), highlightedCheckers.end(), gameChecker) != highlightedCheckers.end())
        return;
    gameChecker->CardView->SetIndicateFlashEffect(true);
    highlightedCheckers.push_back(gameChecker);
}

void TutorialCheckerIndicator::ClearHighlights() {
    for (const GameCardRef& card : std::exchange(highlightedCheckers, {}))
        card->CardView->SetIndicateFlashEffect(false);
}

// --- places

void TutorialTargetSlotIndicatorController::Describe(Fields& f) {
    f("targetSlotIndicatorSprite", targetSlotIndicatorSprite).Required();
}

void TutorialTargetSlotIndicatorController::Awake() {
    targetSlotIndicatorSprite->SetActive(false);
}

Ref<SceneObject> TutorialTargetSlotIndicatorController::Place(Vec3 worldPos) {
    RemoveIndicators(worldPos);
    const Ref<SceneObject> marker = container->Instantiate(&targetSlotIndicatorSprite->Owner());
    // The template is switched off in Awake, so a copy has to be switched on after it is placed.
    marker->GetTransform().SetPosition(worldPos);
    marker->SetActive(true);
    activeIndicators.emplace_back(worldPos, marker);
    return marker;
}

void TutorialTargetSlotIndicatorController::AddIndicators(Vec3 worldPos) {
    Place(worldPos);
}

void TutorialTargetSlotIndicatorController::RemoveIndicators(Vec3 worldPos) {
    // Found by comparing positions, so pass the one the marker was added with; for a place without
    // a marker nothing happens.
    const auto found = std::find_if(activeIndicators.begin(), activeIndicators.end(),
                                    [worldPos](const auto& entry) { return entry.first == worldPos; });
    if (found == activeIndicators.end())
        return;
    found->second->Destroy();
    activeIndicators.erase(found);
}

void TutorialTargetSlotIndicatorController::ClearIndicators() {
    for (const auto& [place, marker] : std::exchange(activeIndicators, {}))
        marker->Destroy();
}

void TutorialTileIndicator::AddIndicators(Vec3 worldPos) {
    const Ref<SpriteRenderer> picture = Place(worldPos)->GetComponentInChildren<SpriteRenderer>();
    // The marker stays full for 0.8 seconds and fades for 0.5, so it is removed about 1.3 seconds
    // after it was added.
    Tween::Fade(picture, 0, 0.5f).Delay(0.8f).OnComplete(this, [this, worldPos] { RemoveIndicators(worldPos); });
}

}
