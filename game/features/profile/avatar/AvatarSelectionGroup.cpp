#include "game/features/profile/avatar/AvatarSelectionGroup.h"
#include "engine/core/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(AvatarElementSelector)
KIVO_COMPONENT(AvatarSelectionGroup)

void AvatarElementSelector::Describe(Fields& f) {
    f("itemImage", itemImage)("selectionDot", selectionDot)("elementName", elementName);
}

void AvatarSelectionGroup::Describe(Fields& f) {
    f("itemTemplate", itemTemplate).Required()("fixedItem", fixedItem);
}

void AvatarSelectionGroup::Awake() {
    scrollRect = GetComponent<ScrollView>();
    if (fixedItem)
        Enter(fixedItem);
}

void AvatarSelectionGroup::Add(int elementName, std::shared_ptr<Sprite> sprite) {
    const Ref<SceneObject> object = container->Instantiate(itemTemplate, scrollRect->Content().Get());
    const Ref<AvatarElementSelector> item = object->GetComponent<AvatarElementSelector>();
    item->elementName = elementName;
    item->itemImage->SetSprite(std::move(sprite));
    object->SetName(Format("{0}_{1}", Name(), elementName));
    object->SetActive(true);
    Enter(item);
}

void AvatarSelectionGroup::Enter(const Ref<AvatarElementSelector>& item) {
    items.push_back(item);
    item->GetComponent<Button>()->OnClick(this, [this, name = item->elementName] { OnElementSelected.Raise(name); });
}

void AvatarSelectionGroup::FindElementOfTypeAndMoveDot(int elementName) {
    const auto found = std::ranges::find_if(items, [&](const auto& item) { return item->elementName == elementName; });
    if (found == items.end())
        return LogUtil::LogError("NOT found {0}", elementName);
    if (marked)
        marked->selectionDot->SetActive(false);
    marked = *found;
    marked->selectionDot->SetActive(true);
}

void AvatarSelectionGroup::ScrollToDot() {
    if (!marked)
        return;
    RectTransform& content = *scrollRect->Content();
    Layout::RebuildNow(content);
    const float window = scrollRect->Viewport().GetRect().Width();
    const float furthest = std::max(0.0f, content.GetRect().Width() - window);
    const float shift = std::clamp(marked->GetRect().LocalPosition().x - window / 2, 0.0f, furthest);
    content.SetAnchoredPosition({-shift, content.AnchoredPosition().y});
}

}
