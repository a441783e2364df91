#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// One thing to choose, with a mark that shows that it is chosen.
class ItemInSelectableGroup : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("selectedIndicator", selectedIndicator)("icon", icon)("Btn", Btn); }
    bool IsSelected() const { return selectedIndicator->IsActiveSelf(); }
    void SetSelected(bool selected) { selectedIndicator->SetActive(selected); }
    void SetSprite(std::shared_ptr<Sprite> sprite) { icon->SetSprite(std::move(sprite)); }
    Ref<Button> Btn;

private:
    Ref<SceneObject> selectedIndicator;
    Ref<Image> icon;
};

// Makes an item of each record, beside the template; a click chooses one.
class SelectItemFromGroup : public KivoBehaviour {
public:
    struct ItemData {
        std::shared_ptr<Sprite> Icon;
        Callback<> onSelected;
        bool IsSelectedOnStart = false;
    };
    void Describe(Fields& f) override { f("template", original); }
    void Inject(Container& c) override { instantiator = &c; }
    void Set(const std::vector<ItemData>& itemDatas);
    void SelectItem(const Ref<ItemInSelectableGroup>& itemToSetSelected);

private:
    Container* instantiator = nullptr;
    Ref<ItemInSelectableGroup> original;
    std::vector<Ref<ItemInSelectableGroup>> spawnedItems;
};

}
