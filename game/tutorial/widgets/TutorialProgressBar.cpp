/*
 * Builds a row of stage items by copying a template and gives each the picture for done, current
 * or still to come.
 */
#include "game/tutorial/widgets/TutorialProgressBar.h"
#include "engine/core/Container.h"

namespace kivo {

KIVO_COMPONENT(TutorialProgressBar)

void TutorialProgressBar::Describe(Fields& f) {
    f("stageName", stageName).Required()("barItem", barItem).Required()("stageCount", stageCount);
    f("itemSprite_done", itemSprite_done).Required()("itemSprite_current", itemSprite_current).Required();
    f("itemSprite_empty", itemSprite_empty).Required();
}

void TutorialProgressBar::Awake() {
    // Copies items through the container, so Inject must have run before.
    SetStageCount(stageCount);
}

void TutorialProgressBar::SetStageCount(int count) {
    barItem->SetActive(false);
    // Adds to the items already there: after 3 from the template, a call with 2 makes 5. The loop
    // below then resets all of them to empty.
    for (int i = 0; i < count; ++i) {
        const Ref<SceneObject> item = container->Instantiate(&barItem->Owner(), barItem->GetTransform().Parent());
        item->SetActive(true);
        items.push_back(item->GetComponent<Image>());
    }
    for (const Ref<Image>& item : items)
        item->SetSprite(itemSprite_empty);
}

void TutorialProgressBar::SetStage(int id, const std::string& text) {
    stageName->SetText(text);
    // Stages count from 0: with 3 items, id 1 gives done, current, empty. An id of 3 or more shows
    // all as done, a negative one all as empty.
    for (int i = 0; i < static_cast<int>(items.size()); ++i)
        items[static_cast<std::size_t>(i)]->SetSprite(i < id        ? itemSprite_done
                                                          : i == id ? itemSprite_current
                                                                    : itemSprite_empty);
}

}
