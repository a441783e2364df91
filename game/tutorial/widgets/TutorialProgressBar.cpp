#include "game/tutorial/widgets/TutorialProgressBar.h"
#include "engine/motion/Tween.h"
#include "game/tutorial/widgets/HostessUI.h"

namespace kivo {

KIVO_COMPONENT(TutorialProgressBar)
KIVO_COMPONENT(TutorialTintController)

void TutorialProgressBar::Describe(Fields& f) {
    f("stageName", stageName).Required()("barItem", barItem).Required();
    f("itemSprite_done", itemSprite_done).Required()("itemSprite_current", itemSprite_current).Required();
    f("itemSprite_empty", itemSprite_empty).Required();
}

void TutorialProgressBar::SetStageCount(int stageCount) {
    barItem->SetActive(false);
    for (int i = 0; i < stageCount; ++i) {
        const Ref<SceneObject> copy = barItem->Owner().Clone();
        copy->Enter(barItem->GetTransform().Parent());
        copy->SetActive(true);
        items.push_back(copy->GetComponent<Image>());
    }
    for (const Ref<Image>& item : items)
        item->SetSprite(itemSprite_empty);
}

void TutorialProgressBar::SetStage(int id, const std::string& text) {
    stageName->SetText(text);
    for (int i = 0; i < static_cast<int>(items.size()); ++i)
        items[static_cast<std::size_t>(i)]->SetSprite(i < id ? itemSprite_done
                                                          : i == id ? itemSprite_current : itemSprite_empty);
}

void TutorialTintController::Start() {
    const bool roomForTints = !IsScreen4To3();
    tintBoard->SetActive(roomForTints);
    tintTable->SetActive(roomForTints);
}

void TutorialTintController::SetTintMode(TutorialTintMode tintMode) {
    struct Tints {
        float board, table;
    };
    static constexpr Tints tints[] = {{0, 1}, {0, 0}, {1, 0}, {0, 0}, {1, 1}, {1, 1}, {1, 1}, {0, 0}, {0, 1}};
    const auto mode = static_cast<std::size_t>(tintMode);
    if (mode >= std::size(tints))
        return;
    Tween::Fade(tintBoard, tints[mode].board, duration);
    Tween::Fade(tintTable, tints[mode].table, duration);
}

}
