#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/lists/KivoScrollSnap.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

// Scrolls a horizontal list so that one of its elements stands at a distance from the left edge, as far as the ends
// allow.
class ScrollRectExtensions {
public:
    static void HorizontalScrollTo(ScrollView& scrollView, Vec3 target, float offset, bool rebuildLayout);
    static void HorizontalScrollTo(ScrollView& scrollView, const Component& target, float offset, bool rebuildLayout);
    static float CalculateHorizontalScrollPosition(const ScrollView& scrollView, Vec3 target, float offset);
    static float CalculateHorizontalScrollPosition(const ScrollView& scrollView, const Component& target,
                                                   float offset) {
        return CalculateHorizontalScrollPosition(scrollView, target.GetTransform().LocalPosition(), offset);
    }
};

// Beside a scroll view: shows whether there is more of the list before and behind, and moves it by buttons. Forward is
// down, and on a horizontal list to the left.
class ScrollHelperButtons : public KivoBehaviour, public BeginDragHandler {
public:
    enum class Direction { Forward, Backward };
    enum class ScrollBtnClickBehaviour { ScrollAllTheWay, ScrollPercent, ScrollConstantValue };

    void Describe(Fields& f) override;
    void Start() override;
    void OnEnable() override;
    void Update() override;

    void ScrollPercentage(float percentageToMove, Direction direction, float timeSeconds, Callback<> onDone = {});
    void ScrollUnits(float units, Direction direction, float timeSeconds, Callback<> onDone = {});
    void RefreshIndicatorVisibility();
    float ScrollNormalizedPosition() const { return scrollRect->NormalizedPosition()[Axis()]; }
    float ScrollContentLength() const { return scrollRect->Content()->GetRect().size[Axis()]; }
    float ScrollViewportLength() const { return scrollRect->Viewport().GetRect().size[Axis()]; }

    void OnBeginDrag(PointerEvent& event) override;

private:
    int Axis() const { return scrollRect->horizontal ? 0 : 1; }
    void Register(const Ref<Button>& button, Direction direction);
    void Clicked(Direction direction);

    Ref<ScrollView> scrollRect;
    Ref<FadeInOutBase> scrollForwardIndicator, scrollBackwardIndicator;
    Ref<Button> scrollForwardBtn, scrollBackwardBtn;
    ScrollBtnClickBehaviour btnClickBehaviour = ScrollBtnClickBehaviour::ScrollAllTheWay;
    float scrollConstantValueFactor = 100, scrollPercentFactor = 0.1f, scrollTimeSecs = 0.35f;
    float indicatorsFadeInTimeSecs = 0.1f, indicatorsFadeOutTimeSecs = 0.5f, onlyShowAfterSecs = 0;
    bool initialTimeWaited = false;
};
KIVO_ENUM_TABLE(ScrollHelperButtons::Direction, Forward, Backward)
KIVO_ENUM_TABLE(ScrollHelperButtons::ScrollBtnClickBehaviour, ScrollAllTheWay, ScrollPercent, ScrollConstantValue)

// Stays where it is until the finger has gone some way.
class ScrollRectWithMinFingerDist : public ScrollView {
public:
    void Describe(Fields& f) override;
    float MinimumScrollDistance() const { return minimumScrollDistance; } // pixels
    void SetMinimumScrollDistance(float pixels) { minimumScrollDistance = std::max(pixels, 0.0f); }

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

private:
    float minimumScrollDistance = 5;
    Vec2 initialPosition{0, 0};
    bool hasExceededMinDistance = false;
};

// A feed: new items slide in at one end and push the others out at the other. Its content carries a layout.
class AutoScrollableContent : public KivoBehaviour {
public:
    enum class Direction { LEFT_TO_RIGHT, RIGHT_TO_LEFT, TOP_TO_BOTTOM, BOTTOM_TO_TOP };
    void Describe(Fields& f) override;
    const Ref<RectTransform>& Content() const { return content; }
    void AddItem(const Ref<RectTransform>& item, bool instant);
    void DestroyItemsOutside();
    void RemoveAll();

private:
    Direction direction = Direction::LEFT_TO_RIGHT;
    bool destroyItemsOutside = false;
    Ref<RectTransform> viewport, content;
};
KIVO_ENUM_TABLE(AutoScrollableContent::Direction, LEFT_TO_RIGHT, RIGHT_TO_LEFT, TOP_TO_BOTTOM, BOTTOM_TO_TOP)

// Turns a carousel's page every few seconds that nobody else does.
class AutoPageSwitcherDynamic : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Update() override;
    void SwitchToNext();
    void StopTimer() { Count(false); }
    void StartNewTimer() { Count(true); }

private:
    void Count(bool active);
    Ref<KivoScrollSnapBase> horizontalScrollSnap;
    Ref<CanvasGroup> pages; // where set, they take no press that was meant for the page before
    double pressesCountFrom = 0;
    float timeToChangePage = 5, time = 0;
    bool randomStartPage = false, isCounterActive = true;
};

}
