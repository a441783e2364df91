#pragma once
#include "game/features/collections/pages/PageDressing.h"
#include "game/features/collections/pages/RectTransformSelectedIndicator.h"
#include "game/features/collections/pages/TopSetBtn.h"
#include "game/features/collections/sets/ISetView.h"
#include "game/player/inventory/items/CollectionSets.h"
#include "game/player/inventory/items/SelectableManager.h"

namespace kivo {

class KivoHorizontalScrollSnap;
class ScrollRectPosition;

// One collection: a row of its sets, and below it the chosen one. With a scroll snap each set has a page of its own.
// The chat's choice of emotes is such a view, too.
class CollectionView : public KivoBehaviour, public ICollectionView {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Update() override;

    void Set(const std::string& collectionId, const Ref<CollectionsDialogSidePanel>& sidePanel) override;
    void Show(Direction direction, float duration) override;
    void Hide(Direction direction, float duration) override;
    void OverrideSetViewTemplate(Ref<ISetView> setView) { _setViewTemplate = std::move(setView); } // before it is shown

    const std::string& CollectionId() const { return _collectionId; }
    bool IsSet() const { return !_collectionId.empty(); }
    bool IsShownOnce() const { return _lastShownSetId.has_value(); }
    bool SupportsSetsInScrollablePages() const;
    void ShowSet(int setId, bool switchPage = true, bool switchIndicator = true, bool allowDelay = false);
    std::optional<int> NeighbourSetId(int step) const; // in the row: -1 left, 1 right
    Ref<ISetView> ViewOfSet(int setId) const;          // none before it was shown
    void OpenSetWithSelectedItem();
    CollectablePtr GetSelectedItem() const;

    Event<int> OnItemClicked, OnItemVisuallySelected; // with the item's id

private:
    void EnsureSetBtnsSpawned();
    void FitGrid(std::size_t setCount);
    CollectablePtr RepresentativeOf(const SetInfo& set) const;
    void AddSetButton(const SetInfo& set, const CollectablePtr& representative);
    void AddPages();
    void PlayInitialTopBtnScrollAnim(Direction direction);
    void RefreshTopBtnsSelectableState(RectTransformSelectedIndicator::Priority priority);
    void ShowSet_SpawnIfNeeded(int setId);
    Ref<ISetView> SpawnNewSetView(int setId);
    std::optional<std::size_t> PlaceOf(int setId) const;
    void ShowOnSidePanel(int itemId);
    void ForwardItemClicked(int itemId);

    Container* container = nullptr;
    ICollectableManager* _collectionManager = nullptr;
    ISelectableManager* _selectableManager = nullptr;
    ICollectionSets* _collectionSets = nullptr;

    Ref<TopSetBtn> _topSetBtnTemplate;
    Ref<FadeInOut> _fade;
    Ref<ScrollRectPosition> _setBtnsScroll;
    Ref<RectTransformSelectedIndicator> _rectTransformSelectedIndicator;
    Ref<RectTransform> _topBarRt;
    Ref<ISetView> _setViewTemplate;
    Ref<KivoHorizontalScrollSnap> _scrollSnap;
    Ref<SceneObject> _pageTemplate;
    Ref<Transform> _pageRoot;
    bool _forceUseOwnTopSetBtnTemplate = false, _allowIntialTopBtnAnimation = true, _addRecentMostUsedPseudoSet = false;
    PageDressing dressing;

    std::string _collectionId;
    Ref<CollectionsDialogSidePanel> _sidePanel;
    std::vector<Ref<TopSetBtn>> _setBtns;
    std::vector<Ref<SceneObject>> pages; // one for each button
    std::map<int, Ref<ISetView>> SetViewBySetId;
    std::optional<int> _lastShownSetId;
    double passingPagesUntil = 0; // on the way to a tapped set
    DelayedCall _delayedHideRoutine;
};

}
