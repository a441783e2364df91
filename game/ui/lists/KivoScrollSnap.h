#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/foundation/audio/AudioUnit.h"

namespace kivo {

// Beside a scroll view whose content's children are pages: it always comes to rest on one of them. It lays the pages
// out side by side, turns them by drags, flicks, the wheel, buttons and code, and keeps buttons, toggles and the page
// number in step.
//
// The content stretches over the viewport in its template; the scroll view scrolls horizontally only.
class KivoScrollSnapBase : public KivoBehaviour,
                           public BeginDragHandler,
                           public DragHandler,
                           public EndDragHandler,
                           public ScrollHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void Update() override;
    void OnRectChanged() override;
    std::string FindFault() const override;

    int CurrentPage() const { return currentPage; }
    int PageCount() const { return static_cast<int>(Pages.size()); }
    Ref<SceneObject> CurrentPageObject() const;
    std::vector<Ref<SceneObject>> Pages; // in their order

    void GoToScreen(int index) { GoToScreen(index, false); }
    void GoToScreen(int index, bool instant);
    void NextScreen() { Turn(1); }
    void PreviousScreen() { Turn(-1); }
    void ScrollToClosestElement();
    void ScrollToClosestClamped();

    void UpdateLayout(); // after pages came, went or changed
    void InitialiseChildObjectsFromScene();
    void DistributePages();
    void SetScrollContainerPosition();
    // Takes a page out of the content and answers it; nothing for a page that isn't there.
    Ref<SceneObject> RemoveChild(int index, bool worldPositionStays = false);

    WidgetEvent<> m_OnSelectionChangeStartEvent;
    WidgetEvent<int> m_OnSelectionPageChangedEvent; // not while it glides to a page
    WidgetEvent<int> m_OnSelectionChangeEndEvent;   // it rests
    Callback<int> OnPageChanged;                    // whenever the signs around it are set

    int StartingScreen = 0;
    float PageStep = 1; // panel widths from page to page; 0 means 3
    float transitionSpeed = 7.5f;
    bool UseHardSwipe = false; // a fast release always turns one page
    bool UseFastSwipe = false; // so does a short flick
    int FastSwipeThreshold = 100, SwipeVelocityThreshold = 100;
    bool UseTimeScale = true, JumpOnEnable = false, RestartOnEnable = false, UseParentTransform = true;

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override; // a notch is a page

    // For the scroll view's scrollbar: while it is held, pages go by; let go, the nearest one comes.
    void HoldScrollbar();
    void FollowScrollbar();
    void LetGoOfScrollbar();

protected:
    virtual bool IsPage(const SceneObject&) const { return true; } // of the content's children
    virtual bool CanChangeChildrenActiveness() const { return true; }
    RectTransform& Content() const { return *scrollRect->Content(); }
    void SetCurrentPage(int page);

private:
    enum class Movement { Rests, Held, LetGo, Glides }; // let go, it runs out and then glides to the nearest page

    void CopyChildObjects();
    void Turn(int by);
    void Begin(Movement next);
    void Glide();
    void SnapTo(int page);
    void ShowScreenChange();
    void ShowNavigation();
    void UpdateVisible();
    void TryPlaySwitchSound(bool onlyWhenFast);
    int PageForPosition() const;
    float PositionOf(int page) const { return scrollStartPosition - childSize * static_cast<float>(page); }
    float DistanceTo(int page) const { return std::abs(Content().LocalPosition().x - PositionOf(page)); }

    Container* instantiator = nullptr;
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> Pagination, PrevButton, NextButton;
    Ref<RectTransform> MaskArea; // where set, pages outside of it are switched off
    Ref<Text> CurrentPageText;
    AssetRef<AudioUnit> pageChangeSound;
    std::vector<Ref<SceneObject>> ChildObjects; // copied as pages into an empty content
    float spacing = 0, MaskBuffer = 1, MinVelocityRequiredForSwipeSound = 3000;

    float scrollStartPosition = 0, childSize = 0, goal = 0, startPosition = 0; // all along the content
    int currentPage = 0;
    Movement movement = Movement::Rests;
    bool started = false;
    double lastSwitchSoundPlayTime = -1, lastWheelTime = -1;
};

class KivoHorizontalScrollSnap : public KivoScrollSnapBase {
public:
    void AddChild(const Ref<SceneObject>& page, bool worldPositionStays = false);
    std::vector<Ref<SceneObject>> RemoveAllChildren(bool worldPositionStays = false);
};

// Its pages are the children that are switched on; whoever switches them calls UpdateLayout, or leaves that to the
// component below.
class KivoHorizontalScrollSnap_Dynamic : public KivoScrollSnapBase {
public:
    int ChildrenUnderControlCountPublic() const; // as of now
    void InitialiseChildObjectsFromScenePublic() { InitialiseChildObjectsFromScene(); }

protected:
    bool IsPage(const SceneObject& child) const override { return child.IsActiveSelf(); }
    bool CanChangeChildrenActiveness() const override { return false; }
};

// Tells when an object gets or loses active children.
class ChildrenRemovedAddedNotifier : public KivoBehaviour {
public:
    void Start() override { lastKnownChildren = ActiveChildren(); }
    void Update() override;
    Event<const std::vector<Ref<RectTransform>>&> OnChildrenAdded, OnChildrenRemoved;

private:
    std::vector<Ref<RectTransform>> ActiveChildren() const;
    std::vector<Ref<RectTransform>> lastKnownChildren;
};

// Follows the pages that a screen switches on and off, with one indicator for each.
class KivoHorizontalScrollSnap_DynamicWithPaginationAndAutoRefresh : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    void Start() override;
    void Update() override;
    void TryRefreshUi(bool force);
    void DisableAutoRefresh() { allowAutoRefresh = false; }

private:
    void SetDirty() { childrenDirty = true; }
    void RefreshIndicators();
    Container* instantiator = nullptr;
    Ref<Transform> pageIndicatorContainer;
    Ref<SceneObject> pageIndicatorItemTemplate;
    Ref<KivoHorizontalScrollSnap_Dynamic> scrollSnap;
    Ref<ChildrenRemovedAddedNotifier> childrenRemovedAddedNotifier;
    bool childrenDirty = true, allowAutoRefresh = true;
};

// On the scrollbar of such a view; the view puts it there.
class ScrollSnapScrollbar : public KivoBehaviour,
                            public PointerDownHandler,
                            public PointerUpHandler,
                            public BeginDragHandler,
                            public DragHandler,
                            public EndDragHandler {
public:
    Ref<KivoScrollSnapBase> snap;
    void OnPointerDown(PointerEvent&) override { snap->HoldScrollbar(); }
    void OnPointerUp(PointerEvent&) override { snap->LetGoOfScrollbar(); }
    void OnBeginDrag(PointerEvent&) override { snap->HoldScrollbar(); }
    void OnDrag(PointerEvent&) override { snap->FollowScrollbar(); }
    void OnEndDrag(PointerEvent&) override { snap->LetGoOfScrollbar(); }
};

}
