#pragma once
#include "game/features/collections/sets/SetRewards.h"
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

// A set in the row of a collection: its finest item, how much of it is owned, and marks for what waits in it. The part
// "SetButton" is one.
class TopSetBtn : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void Set(const std::string& collectionId, int setId, const CollectablePtr& representative); // none: the favourites
    void SetCurrent(bool current);                                                              // the others are dimmed

    Ref<kivo::Button> Button;
    int SetId = 0;
    std::string CollectionId;

private:
    void Refresh();

    Container* container = nullptr;
    ISetsNewMark* newMarks = nullptr;
    ISetRewards* rewards = nullptr;
    Ref<Text> CollectionProgressText;
    Ref<CollectableMenuItem> CollectionHeader;
    Ref<SceneObject> FakeSetSceneObject, FadeableAllInside, SelectableState, NotSelectableState;
    Ref<FadeInOutBase> NewItemsIndicator, RewardCollectableIndicator, RewardAlreadyClaimedIndicator;
    Ref<CanvasGroup> Fadeable;
    std::vector<Ref<FadeInOut>> AdditionalFades;
    std::optional<bool> isCurrent;
};

}
