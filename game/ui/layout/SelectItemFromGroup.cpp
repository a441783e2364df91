/*
 * Fills a group with copies of a template, one for each record. A click marks the clicked copy and
 * unmarks the others before it runs the record's own callback.
 */
#include "game/ui/layout/SelectItemFromGroup.h"

namespace kivo {

KIVO_COMPONENT(ItemInSelectableGroup)
KIVO_COMPONENT(SelectItemFromGroup)

void SelectItemFromGroup::Set(const std::vector<ItemData>& itemDatas) {
    spawnedItems.clear();
    SceneObject& pattern = original->Owner();
    for (const ItemData& data : itemDatas) {
        const Ref<SceneObject> object = instantiator->Instantiate(&pattern, pattern.GetTransform().Parent());
        // The template may be inactive from an earlier Set, which hides it at the end, so the copy
        // is switched on explicitly.
        object->SetActive(true);
        const Ref<ItemInSelectableGroup> item = object->GetComponent<ItemInSelectableGroup>();
        item->SetSelected(data.IsSelectedOnStart);
        item->SetSprite(data.Icon);
        item->Btn->OnClick(this, [this, item, onSelected = data.onSelected] {
            SelectItem(item);
            onSelected();
        });
        spawnedItems.push_back(item);
    }
    pattern.SetActive(false);
}

void SelectItemFromGroup::SelectItem(const Ref<ItemInSelectableGroup>& itemToSetSelected) {
    for (const Ref<ItemInSelectableGroup>& item : spawnedItems)
        item->SetSelected(item == itemToSetSelected);
}

}
