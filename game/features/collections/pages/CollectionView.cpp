/*
 * Shows one collection as a row of set buttons with the items of the chosen set below it. Set must
 * come first, as it names the collection and fetches its services; Show and Hide throw without it.
 * The first Show builds the buttons and, with a scroll snap, one page for each. After that all
 * choices, whether by button, page, swipe or arrow, run through ShowSet, which creates a set's
 * view at its first use and hides the one before. _lastShownSetId holds the current choice and
 * also marks that the row has been built.
 */
#include "game/features/collections/pages/CollectionView.h"

#include "engine/ui/Layout.h"
#include "game/features/collections/pages/CollectionsDialogSidePanel.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/player/inventory/BattlePassRepresentation.h"
#include "game/ui/input/Gestures.h"
#include "game/ui/lists/KivoScrollSnap.h"
#include "game/ui/widgets/ScrollRectPosition.h"

namespace kivo {

KIVO_COMPONENT(CollectionView)

using IndicatorPriority = RectTransformSelectedIndicator::Priority;

void CollectionView::Describe(Fields& f) {
    f("_topSetBtnTemplate", _topSetBtnTemplate).Required()("_fade", _fade).Required()("_setBtnsScroll", _setBtnsScroll);
    f("_rectTransformSelectedIndicator", _rectTransformSelectedIndicator)("_topBarRt", _topBarRt);
    f("_setViewTemplate", _setViewTemplate)("_forceUseOwnTopSetBtnTemplate", _forceUseOwnTopSetBtnTemplate);
    f("_allowIntialTopBtnAnimation", _allowIntialTopBtnAnimation)("_addRecentMostUsedPseudoSet",
                                                                  _addRecentMostUsedPseudoSet);
    f("_scrollSnap", _scrollSnap)("_pageTemplate", _pageTemplate)("_pageRoot", _pageRoot);
    f("OpenSetWithSelectedItem", &CollectionView::OpenSetWithSelectedItem);
    dressing.Describe(f);
}

bool CollectionView::SupportsSetsInScrollablePages() const {
    // The presence of the scroll snap alone decides between pages and a single place for all
    // views.
    return static_cast<bool>(_scrollSnap);
}

void CollectionView::Set(const std::string& collectionId, const Ref<CollectionsDialogSidePanel>& sidePanel) {
    _collectionId = collectionId;
    _sidePanel = sidePanel;
    container->WithId(_collectionManager, collectionId)
        .WithId(_selectableManager, collectionId)
        .WithId(_collectionSets, collectionId);
    if (sidePanel && _topBarRt) {
        // Leaves room for the panel at the right: a panel 300 wide gives an offset of -300, and
        // without one it is 0. The vertical offset is kept.
        const bool besidePanel = _collectionManager->Config()->CollectionDialog_DisplayRightSidePanel;
        _topBarRt->SetOffsetMax({besidePanel ? -sidePanel->GetRect().GetRect().Width() : 0, _topBarRt->OffsetMax().y});
    }
    dressing.Remember();
}

void CollectionView::Show(Direction direction, float duration) {
    if (!IsSet())
        throw std::logic_error("Show called before Set");
    // A fade-out still waiting from Hide would otherwise make the view vanish again after it was
    // shown.
    _delayedHideRoutine.Stop();
    _fade->FadeIn(duration);
    // From the second Show on, this finds the same set as current and only pings its view. At the
    // first Show there is no set yet, and EnsureSetBtnsSpawned chooses one.
    if (_lastShownSetId)
        ShowSet_SpawnIfNeeded(*_lastShownSetId);
    EnsureSetBtnsSpawned();
    dressing.SlideIn(direction, duration);
    // Must follow EnsureSetBtnsSpawned, because the animation reads _lastShownSetId without
    // checking it.
    PlayInitialTopBtnScrollAnim(direction);
    const CollectableConfigData& config = *_collectionManager->Config();
    dressing.Colour(config.BackgroundColor, config.BackgroundSprite());
    if (_sidePanel && config.CollectionDialog_DisplayRightSidePanel)
        _sidePanel->ShowPanelWithItem(GetSelectedItem());
    else if (_sidePanel)
        _sidePanel->HidePanel();
}

void CollectionView::Hide(Direction direction, float duration) {
    if (!IsSet())
        throw std::logic_error("Hide called before Set");
    _delayedHideRoutine.Stop();
    // The fade waits until the sliding delay is over. Without a delay, or on an inactive object,
    // it starts at once.
    if (dressing.SlidingDelay() > 0 && Owner().IsActive())
        _delayedHideRoutine = RunAfter(dressing.SlidingDelay(), [this, duration] { _fade->FadeOut(duration); });
    else
        _fade->FadeOut(duration);
    dressing.SlideOut(direction, duration);
}

// --- the row of sets

void CollectionView::EnsureSetBtnsSpawned() {
    // A chosen set means that the row exists, so later calls do nothing.
    if (_lastShownSetId)
        return;
    std::vector<SetInfo> sets =
        _addRecentMostUsedPseudoSet ? _collectionSets->GetAllSets() : _collectionSets->GetAllRealSets();
    // In descending order true comes before false, so the pseudo set leads, followed by the real
    // sets from the highest id down: pseudo, 3, 2, 1.
    std::ranges::sort(sets, std::greater(), [](const SetInfo& set) { return std::pair(!set.IsRealSet, set.Id); });
    FitGrid(sets.size());
    for (const SetInfo& set : sets) {
        // A set without items has no representative and gets no button, and so no page either.
        if (const CollectablePtr representative = RepresentativeOf(set))
            AddSetButton(set, representative);
        else
            LogUtil::LogError("Failed to find representative for set {0}(id={1}) in {2}", _setBtns.size(), set.Id,
                              _collectionId);
    }
    // The templates are hidden only now, as the buttons were copied from the first one.
    _topSetBtnTemplate->SetActive(false);
    _setViewTemplate->ViewObject().SetActive(false);
    // Pages are counted by the buttons and the first view is placed on its page, so the order must
    // be buttons, pages, ShowSet.
    if (_scrollSnap)
        AddPages();
    ShowSet(_addRecentMostUsedPseudoSet ? SetInfo::FakeSetId : GetSelectedItem()->SetId);
}

void CollectionView::FitGrid(std::size_t setCount) {
    const CollectableConfigData& config = *_collectionManager->Config();
    const auto grid = _setViewTemplate->ViewObject().GetComponentInChildren<GridLayout>(true);
    if (_sidePanel && config.CollectionDialog_RemoveSetRowAndMakeSetViewBigger) {
        // The row is removed only when there is at most one set. With more, it has to stay as the
        // means of switching, and the setting is merely logged as an error.
        if (setCount > 1)
            LogUtil::LogError("You probably shouldnt be using "
                              "_collectionManager.Config.CollectionDialog_RemoveSetRowAndMakeSetViewBigger"
                              "==true if your collection has >1 sets, user wont be able to switch sets.");
        else {
            _topSetBtnTemplate->GetTransform().Parent()->SetActive(false);
            GetRect().FillParent();
            grid->cell = Vec2(405);
        }
    }
    // Comes last, so a configured cell size wins over the 405 set above.
    if (grid && config.CollectionDialog_OverrideCellSize())
        grid->cell = config.CollectionDialog_OverrideCellSizeVector;
}

// The item of the running season, else the rarest that giftboxes hold, else the rarest that the player has.
CollectablePtr CollectionView::RepresentativeOf(const SetInfo& set) const {
    const int season = container->Get<BattlePassRepresentation>()->CurrentSeasonNumber();
    const auto worth = [&](const CollectablePtr& item) {
        // Only the default set follows the season. The check for a negative season keeps it from
        // matching items that carry the same negative number.
        const bool ofSeason =
            set.Id == Collectable::DefaultSetId && season >= 0 && item->BoundSeasonPassNumber == season;
        const bool drops = item->DisplayAsIfCanDropFromGiftbox();
        // Tuples compare from left to right, so tier decides only between items equal in all else.
        // An unlocked item that doesn't drop loses to one that drops, even if its tier is higher.
        // For dropping items the third value is true in any case, so being unlocked gives them no
        // advantage.
        return std::tuple(ofSeason, drops, drops || _collectionManager->IsUnlocked(item->Id), item->HasIcon(),
                          item->Tier);
    };
    // The result of max_element on an empty set must not be dereferenced.
    return set.Items.empty() ? nullptr : *std::ranges::max_element(set.Items, {}, worth);
}

void CollectionView::AddSetButton(const SetInfo& set, const CollectablePtr& representative) {
    const TemplatePath& special = _collectionManager->Config()->TemplateForCollectionsMenu_TopSetBtn;
    // The view's own template is used if that is forced or if the collection's config names no
    // other.
    const bool own = _forceUseOwnTopSetBtnTemplate || special.IsEmpty();
    const Ref<SceneObject> object =
        container->Instantiate(own ? Ref<SceneObject>(&_topSetBtnTemplate->Owner()) : special.Load(),
                               _topSetBtnTemplate->GetTransform().Parent());
    object->SetName(set.IsRealSet ? Format("Set_{0}", set.Id) : "Favourites");
    object->SetActive(true);
    const auto button = object->GetComponent<TopSetBtn>();
    // The pseudo set stands for no single item, so its button gets none.
    button->Set(_collectionId, set.Id, set.IsRealSet ? representative : nullptr);
    button->Button->OnClick(this, [this, setId = set.Id] {
        ShowSet(setId);
        // On the way to a distant page the scroll snap may report the pages between. For half a
        // second ShowSet ignores such reports, otherwise the choice would jump from set to set.
        passingPagesUntil = Time::Now() + 0.5;
    });
    _setBtns.push_back(button);
}

void CollectionView::AddPages() {
    _pageTemplate->SetActive(false);
    // One page per button in the same order, so that a page number is also an index into _setBtns.
    while (pages.size() < _setBtns.size()) {
        pages.push_back(container->Instantiate(_pageTemplate, _pageRoot.Get()));
        pages.back()->SetActive(true);
        _scrollSnap->AddChild(pages.back());
    }
    _scrollSnap->GoToScreen(0, true);
    // Subscribed after the jump to page 0, so that a change reported during that call doesn't
    // choose a set.
    _scrollSnap->m_OnSelectionPageChangedEvent.Subscribe(
        this, [this](int page) { ShowSet(_setBtns.at(page)->SetId, false, false, true); });
}

std::optional<std::size_t> CollectionView::PlaceOf(int setId) const {
    const auto found = std::ranges::find(_setBtns, setId, [](const auto& button) { return button->SetId; });
    // Empty for a set that has no button.
    return found == _setBtns.end() ? std::nullopt : std::optional<std::size_t>(found - _setBtns.begin());
}

std::optional<int> CollectionView::NeighbourSetId(int step) const {
    const auto place = _lastShownSetId ? PlaceOf(*_lastShownSetId) : std::nullopt;
    // A step of -1 from place 0 wraps around to a huge unsigned number, which fails the comparison
    // just as place 3 of 3 does. One test thus covers both ends of the row.
    return place && *place + step < _setBtns.size() ? std::optional(_setBtns[*place + step]->SetId) : std::nullopt;
}

// A row that is too long runs past the player's eyes to the chosen set.
void CollectionView::PlayInitialTopBtnScrollAnim(Direction direction) {
    if (!_allowIntialTopBtnAnimation || !_setBtnsScroll || !Owner().IsActive())
        return;
    // Starts at the left end when the view moves to the right, and at the right end otherwise.
    _setBtnsScroll->SetNormalizedPosition({direction == Direction::ToRight ? 0 : 1, 0});
    // The widths are compared a frame later, when the new buttons can have been laid out. A row
    // that fits its frame isn't scrolled.
    RunNextFrame([this] {
        const auto place = PlaceOf(*_lastShownSetId);
        if (place &&
            _setBtnsScroll->ScrollRect()->Content()->GetRect().Width() > _setBtnsScroll->GetRect().GetRect().Width())
            _setBtnsScroll->ScrollTo(&_setBtns[*place]->GetRect(), true, {}, 0, 0.6f, Ease::InSine);
    });
}

void CollectionView::RefreshTopBtnsSelectableState(IndicatorPriority priority) {
    for (const auto& button : _setBtns) {
        // While no set is chosen, the empty optional equals no id and no button is marked.
        button->SetCurrent(button->SetId == _lastShownSetId);
        if (button->SetId == _lastShownSetId && _rectTransformSelectedIndicator)
            _rectTransformSelectedIndicator->SetSelected(&button->GetRect(), priority);
    }
}

void CollectionView::Update() {
    // Repeats the marking every tenth frame with low priority, apart from the calls that ShowSet
    // makes.
    if (Time::Frame() % 10 == 0)
        RefreshTopBtnsSelectableState(IndicatorPriority::Low);
}

// --- the chosen set

void CollectionView::ShowSet(int setId, bool switchPage, bool switchIndicator, bool allowDelay) {
    // Only reports from the scroll snap ask for this check. One that names the set already chosen
    // passes.
    if (allowDelay && Time::Now() < passingPagesUntil && setId != _lastShownSetId)
        return;
    ShowSet_SpawnIfNeeded(setId);
    // Must follow the line above, which updates _lastShownSetId, as the buttons are marked by it.
    RefreshTopBtnsSelectableState(switchIndicator ? IndicatorPriority::High : IndicatorPriority::Low);
    // A change that came from the scroll snap itself doesn't send it to a page again.
    if (!_scrollSnap || !switchPage)
        return;
    if (const auto place = PlaceOf(setId))
        _scrollSnap->GoToScreen(static_cast<int>(*place));
    else
        LogUtil::LogError("Failed for {0}", setId);
}

Ref<ISetView> CollectionView::ViewOfSet(int setId) const {
    // Null for a set that hasn't been shown yet, since views are created on demand.
    return SetViewBySetId.contains(setId) ? SetViewBySetId.at(setId) : nullptr;
}

void CollectionView::ShowSet_SpawnIfNeeded(int setId) {
    // The new id is stored first, so whatever runs while the view is created or shown already sees
    // the new choice.
    const std::optional<int> before = std::exchange(_lastShownSetId, setId);
    // A set that was chosen before has its view in the map, which is why at() can be used here and
    // below.
    if (before == setId)
        return SetViewBySetId.at(setId)->Ping();
    if (before)
        SetViewBySetId.at(*before)->Hide();
    // Each set gets its view once; when chosen again, the same view returns.
    if (!SetViewBySetId.contains(setId))
        SetViewBySetId[setId] = SpawnNewSetView(setId);
    SetViewBySetId[setId]->Show();
}

Ref<ISetView> CollectionView::SpawnNewSetView(int setId) {
    SceneObject& original = _setViewTemplate->ViewObject();
    const auto place = _scrollSnap ? PlaceOf(setId) : std::nullopt;
    // With pages the view goes onto the page of its set and fills it. Otherwise it is put next to
    // the template, where the views take turns.
    const Ref<SceneObject> object =
        container->Instantiate(&original, place ? &pages[*place]->GetTransform() : original.GetTransform().Parent());
    if (place)
        object->GetRect().FillParent();
    const auto view = object->GetComponent<ISetView>();
    // Both events are connected before Set, so that nothing the view raises while it is being
    // filled is lost.
    view->OnItemVisuallySelected.Subscribe(this, [this](int itemId) {
        ShowOnSidePanel(itemId);
        OnItemVisuallySelected.Raise(itemId);
    });
    view->OnUnlockedItemClicked.Subscribe(this, &CollectionView::ForwardItemClicked);
    view->Set(_collectionId, setId);
    return view;
}

CollectablePtr CollectionView::GetSelectedItem() const {
    // An item on the side panel takes precedence if it belongs to this collection. Otherwise it is
    // the one that the player has active.
    if (_sidePanel && _sidePanel->CurrentItem && _sidePanel->CurrentItem->CollectionId == _collectionId)
        return _sidePanel->CurrentItem;
    return container->Get<CollectableProvider>()->Get(_selectableManager->ActiveSelectableId(), _collectionId);
}

void CollectionView::OpenSetWithSelectedItem() {
    // Skips the call when that set is already on show, so its view isn't pinged for nothing.
    if (const int setId = GetSelectedItem()->SetId; setId != _lastShownSetId)
        ShowSet(setId);
}

// A page that is leaving has no say any more.
void CollectionView::ShowOnSidePanel(int itemId) {
    if (_sidePanel && _sidePanel->CurrentItem && _sidePanel->CurrentItem->CollectionId == _collectionId)
        _sidePanel->ShowPanelWithItem(container->Get<CollectableProvider>()->Get(itemId, _collectionId));
}

// Where the server keeps the choice, a click is a selection and is told as that.
void CollectionView::ForwardItemClicked(int itemId) {
    if (dynamic_cast<SelectableManager*>(_selectableManager))
        return;
    // A locked item leaves the side panel as it is, but the click is still passed on.
    if (_collectionManager->IsUnlocked(itemId))
        ShowOnSidePanel(itemId);
    OnItemClicked.Raise(itemId);
}

// Strokes and arrows lead to the neighbouring sets.
class SwipeToChangeSets : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("_collectionView", view).Required()("_swipeDetector", detector)("_openLeftBtn", left)("_openRightBtn", right);
    }
    void Start() override {
        if (detector) {
            // A stroke to the left leads to the next set, as the right arrow does.
            detector->OnLeftSwipe.Subscribe(this, [this] { Open(1); });
            detector->OnRightSwipe.Subscribe(this, [this] { Open(-1); });
        }
        // The detector and each arrow may be missing. The step is copied into the handler, because
        // the array from Arrows() lives only as long as this loop.
        for (const auto& [arrow, step] : Arrows())
            if (arrow)
                arrow->OnClick(this, [this, step = step] { Open(step); });
    }
    void Update() override {
        // Checked every frame, so an arrow goes dead at its end of the row and wakes again once
        // there is a neighbour.
        for (const auto& [arrow, step] : Arrows())
            if (arrow)
                arrow->SetInteractable(view->NeighbourSetId(step).has_value());
    }

private:
    std::array<std::pair<Ref<Button>, int>, 2> Arrows() const { return {{{left, -1}, {right, 1}}}; }
    void Open(int step) {
        // A swipe at the end of the row finds no neighbour and does nothing.
        if (const auto setId = view->NeighbourSetId(step))
            view->ShowSet(*setId);
    }

    Ref<CollectionView> view;
    Ref<SwipeDetector> detector;
    Ref<Button> left, right;
};
KIVO_COMPONENT(SwipeToChangeSets)

}
