/*
 * Drives the button of one set: its header, its reward and new-item marks, its progress text and
 * the look of being current. Set binds it to a collection and a set and subscribes Refresh to
 * three sources of change, so the marks follow later events without another call. SetCurrent is
 * separate and touches just the highlight.
 */
#include "game/features/collections/pages/TopSetBtn.h"

#include "game/player/inventory/items/CollectableManager.h"
#include "game/ui/effects/ColorUtils.h"

namespace kivo {

KIVO_COMPONENT(TopSetBtn)

void TopSetBtn::Describe(Fields& f) {
    f("Button", Button).Required()("CollectionHeader", CollectionHeader).Required();
    f("CollectionProgressText", CollectionProgressText)("FakeSetSceneObject", FakeSetSceneObject);
    f("SelectableState", SelectableState)("NotSelectableState", NotSelectableState)("NewItemsIndicator",
                                                                                    NewItemsIndicator);
    f("RewardCollectableIndicator", RewardCollectableIndicator)("RewardAlreadyClaimedIndicator",
                                                                RewardAlreadyClaimedIndicator);
    f("Fadeable", Fadeable)("AdditionalFades", AdditionalFades)("FadeableAllInside", FadeableAllInside);
}

void TopSetBtn::Inject(Container& c) {
    container = &c;
    c(newMarks, rewards);
}

void TopSetBtn::Set(const std::string& collectionId, int setId, const CollectablePtr& representative) {
    CollectionId = collectionId;
    SetId = setId;
    // A set without a representative shows the fake object, if there is one, instead of the
    // header.
    CollectionHeader->SetActive(representative != nullptr);
    if (representative)
        CollectionHeader->Set(representative, 0);
    if (FakeSetSceneObject)
        FakeSetSceneObject->SetActive(!representative);
    if (SelectableState)
        SelectableState->SetActive(true);
    // Looked up here rather than in Inject, since the manager depends on the collection id.
    auto* manager = container->Get<ICollectableManager>(collectionId);
    for (Event<>* change : {&newMarks->OnModified, &rewards->OnModified, &manager->OnOwnedCollectableInfoChange})
        change->Subscribe(this, &TopSetBtn::Refresh);
    // The events report later changes, so the present state is drawn once by hand.
    Refresh();
}

void TopSetBtn::Refresh() {
    // The marks are optional fields, so a missing one is skipped.
    const auto show = [](const Ref<FadeInOutBase>& mark, bool shown) {
        if (mark)
            shown ? mark->FadeIn(0.25f) : mark->FadeOut(0.25f);
    };
    const auto [state, itemCount, ownedCount] = rewards->GetProgress(CollectionId, SetId);
    show(NewItemsIndicator, newMarks->HasNewItems(CollectionId, SetId));
    show(RewardCollectableIndicator, state == ISetRewards::RewardState::CanClaim);
    show(RewardAlreadyClaimedIndicator, state == ISetRewards::RewardState::AlreadyClaimed);
    if (CollectionProgressText) {
        // Shown while a set numbered 1 or more is incomplete: 3 of 5 gives "3/5", and 5 of 5 hides
        // it.
        CollectionProgressText->SetActive(SetId >= 1 && ownedCount < itemCount);
        CollectionProgressText->SetText(Format("{0}/{1}", ownedCount, itemCount));
    }
}

void TopSetBtn::SetCurrent(bool current) {
    // Stores the new value and stops if nothing changed, so repeated calls don't restart the
    // fades.
    if (std::exchange(isCurrent, current) == current)
        return;
    if (NotSelectableState)
        NotSelectableState->SetActive(current);
    if (Fadeable) {
        Tween::Kill(Fadeable);
        Tween::Fade(Fadeable, current ? 1 : 0.5f, 0.25f);
    }
    if (FadeableAllInside && current)
        ColorUtils::RevertColorAllImagesAndParticlesInside(FadeableAllInside);
    else if (FadeableAllInside)
        ColorUtils::ColorAllImagesAndParticlesInside(FadeableAllInside, Color{0.4f, 0.4f, 0.4f});
    for (const Ref<FadeInOut>& fade : AdditionalFades)
        current ? fade->FadeIn(0.25f) : fade->FadeOut(0.25f);
}

}
