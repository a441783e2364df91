/*
 * Fills a scrolling row with selectable items and keeps the dot on one of them. Items enter the
 * list from the layout or through Add, and a press raises OnElementSelected with the item's
 * number. The press itself doesn't move the dot: whoever listens calls
 * FindElementOfTypeAndMoveDot, and ScrollToDot if the marked item should come into view. Frame
 * items also set their lock and visibility by what the player owns.
 */
#include "game/features/profile/avatar/AvatarSelectionGroup.h"
#include "engine/core/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/ui/lists/ScrollHelpers.h"

namespace kivo {

KIVO_COMPONENT(AvatarElementSelector)
KIVO_COMPONENT(AvatarFrameElementSelector)
KIVO_COMPONENT(AvatarSelectionGroup)

void AvatarElementSelector::Describe(Fields& f) {
    f("itemImage", itemImage)("selectionDot", selectionDot)("elementName", elementName);
}

void AvatarFrameElementSelector::Describe(Fields& f) {
    // The base fields come first; without this call the image, dot and number of a frame item
    // would not be described.
    AvatarElementSelector::Describe(f);
    f("lockObj", _lockObj).Required();
}

// Needs the injected container. An owned frame can be pressed and has no lock; one not owned can't
// be pressed, even where it is visible.
void AvatarFrameElementSelector::SetCollectable(const Collectable& frame) {
    const bool isOwned = container->Get<ICollectableManager>(CollectionIds::AvatarFrames)->IsUnlocked(frame.Id);
    _lockObj->SetActive(!isOwned);
    GetComponent<Button>()->SetInteractable(isOwned);
    SetActive(isOwned || frame.DisplayAsIfCanDropFromGiftbox());
}

void AvatarSelectionGroup::Describe(Fields& f) {
    f("itemTemplate", itemTemplate).Required()("fixedItem", fixedItem);
}

// Must run before Add, which puts new items into the scroll view found here. A fixed item becomes
// the first in the list.
void AvatarSelectionGroup::Awake() {
    scrollRect = GetComponent<ScrollView>();
    if (fixedItem)
        Enter(fixedItem);
}

Ref<AvatarElementSelector> AvatarSelectionGroup::Add(int elementName, std::shared_ptr<Sprite> sprite) {
    const Ref<SceneObject> object = container->Instantiate(itemTemplate, scrollRect->Content().Get());
    const Ref<AvatarElementSelector> item = object->GetComponent<AvatarElementSelector>();
    // The number has to be set before Enter, whose click handler takes a copy of it.
    item->elementName = elementName;
    item->itemImage->SetSprite(std::move(sprite));
    object->SetName(Format("{0}_{1}", Name(), elementName));
    object->SetActive(true);
    Enter(item);
    return item;
}

void AvatarSelectionGroup::Enter(const Ref<AvatarElementSelector>& item) {
    items.push_back(item);
    // The number is captured by value, so changing elementName later would alter what the search
    // finds but not what a press reports.
    item->GetComponent<Button>()->OnClick(this, [this, name = item->elementName] { OnElementSelected.Raise(name); });
}

// With an unknown number the old mark stays and an error is logged. If two items share a number,
// the one entered first gets the dot.
void AvatarSelectionGroup::FindElementOfTypeAndMoveDot(int elementName) {
    const auto found = std::ranges::find_if(items, [&](const auto& item) { return item->elementName == elementName; });
    if (found == items.end())
        return LogUtil::LogError("NOT found {0}", elementName);
    // The old dot goes off before the new one comes on, so marking the same item again leaves it
    // lit.
    if (marked)
        marked->selectionDot->SetActive(false);
    marked = *found;
    marked->selectionDot->SetActive(true);
}

void AvatarSelectionGroup::ScrollToDot() {
    if (!marked)
        return;
    ScrollRectExtensions::HorizontalScrollTo(*scrollRect, *marked, scrollRect->Viewport().GetRect().Width() / 2, true);
}

}
