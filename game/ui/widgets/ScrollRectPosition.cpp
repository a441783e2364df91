/*
 * Moves the content of a scroll view to a child or to a normalized position, at once, animated or
 * in an endless sweep. For a child, GoalFor brings the layout up to date and asks
 * FindContentTargetLocalPosition for the place; a move that ends then goes through Finish. The
 * scroll view is looked up once by ScrollRect() and kept, and the other methods use the field
 * directly only after that call. The second component decides whether the viewport catches
 * presses.
 */
#include "game/ui/widgets/ScrollRectPosition.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

namespace kivo {

KIVO_COMPONENT(ScrollRectPosition)
KIVO_COMPONENT(AllowScrollingOnlyIfContentIsBiggerThanViewport)

Ref<ScrollView> ScrollRectPosition::ScrollRect() {
    if (!scrollRect)
        scrollRect = GetComponent<ScrollView>();
    return scrollRect;
}

Vec2 ScrollRectPosition::FindContentTargetLocalPosition(ScrollView& scrollRect, const RectTransform& child) {
    RectTransform &content = *scrollRect.Content(), &viewport = scrollRect.Viewport();
    // The rectangles read below are right only once both layouts are rebuilt.
    Layout::RebuildNow(content);
    Layout::RebuildNow(viewport);
    // A separate viewport adds its own offset; when the scroll view is its own viewport there is
    // none.
    const Vec2 ownPlace = &viewport == &scrollRect.GetRect() ? Vec2(0) : Vec2(viewport.LocalPosition());
    const Vec2 middle = ownPlace + Vec2(content.InverseTransformPoint(child.Position()));
    const Rect whole = content.GetRect(), window = viewport.GetRect();
    // This would put the child in the middle; the loop then takes back what would show empty space
    // beyond an edge.
    Vec2 target = -middle;
    for (int axis = 0; axis < 2; ++axis) {
        // Take a window from -50 to 50 and content from 0 to 300. A child at 20 gives target -20
        // and near -20, which leaves a gap of 30, so target becomes -50. A child at 290 gives
        // target -290 and far -290 + 300 - 50 = -40, so target becomes -250.
        const float near = whole.min[axis] - middle[axis];
        const float far = near + whole.size[axis] - (window.min[axis] + window.size[axis]);
        if (near - window.min[axis] > 0)
            target[axis] -= near - window.min[axis];
        if (far < 0)
            target[axis] -= far;
    }
    return target;
}

Vec3 ScrollRectPosition::GoalFor(const RectTransform& child) {
    Canvas::UpdateAll();
    const Vec2 target = FindContentTargetLocalPosition(*ScrollRect(), child);
    // An axis that does not scroll keeps its present place.
    Vec3 goal = scrollRect->Content()->LocalPosition();
    if (scrollRect->horizontal)
        goal.x = target.x;
    if (scrollRect->vertical)
        goal.y = target.y;
    return goal;
}

void ScrollRectPosition::Finish(const Callback<>& onDone) {
    // Movement left in the scroll view would otherwise carry the content off its goal.
    scrollRect->StopMovement();
    onDone();
}

void ScrollRectPosition::ScrollTo(const Ref<RectTransform>& targetChild, bool animate, Callback<> onDone, float delay,
                                  float scrollTime, Ease ease) {
    // Without a child nothing moves and onDone is not called.
    if (!targetChild)
        return;
    const Vec3 goal = GoalFor(*targetChild);
    const Ref<RectTransform> content = scrollRect->Content();
    Tween::Complete(content); // an endless sweep goes on
    if (animate) {
        Tween::LocalMove(content, goal, scrollTime)
            .Delay(delay)
            .Ease(ease)
            .OnComplete(this, [this, onDone = std::move(onDone)] { Finish(onDone); });
        return;
    }
    // Here the delay, time and ease play no part, and onDone is called before ScrollTo returns.
    content->SetLocalPosition(goal);
    Finish(onDone);
}

void ScrollRectPosition::ScrollTo(Vec2 normalizedPos, bool animate, Callback<> onDone) {
    Canvas::UpdateAll();
    // This call also fills the scrollRect field that the next lines use.
    const Vec2 now = ScrollRect()->NormalizedPosition();
    const Vec2 goal{scrollRect->horizontal ? normalizedPos.x : now.x, scrollRect->vertical ? normalizedPos.y : now.y};
    Tween::Complete(scrollRect->Content());
    if (animate) {
        Tween::Scroll(scrollRect, goal, 0.5f)
            .Ease(Ease::InOutSine)
            .OnComplete(this, [this, onDone = std::move(onDone)] { Finish(onDone); });
        return;
    }
    scrollRect->SetNormalizedPosition(goal);
    Finish(onDone);
}

void ScrollRectPosition::ScrollToAndBackLooped(const Ref<RectTransform>& targetChild, float scrollTime) {
    if (!targetChild)
        return;
    const Vec3 goal = GoalFor(*targetChild);
    const Ref<RectTransform> content = scrollRect->Content();
    // Content of 300 in a viewport of 400 gives -100: there is nothing to sweep over, so it stays
    // where it is.
    const Vec2 spare = content->GetRect().size - scrollRect->Viewport().GetRect().size;
    if ((scrollRect->horizontal && spare.x < 0) || (scrollRect->vertical && spare.y < 0))
        return;
    Tween::Complete(content);
    // The sweep runs between where the content stands now and the goal.
    Tween::LocalMove(content, goal, scrollTime).Ease(Ease::InOutSine).Loops(-1, LoopType::Yoyo);
}

void ScrollRectPosition::OnBeginDrag(PointerEvent&) {
    // A move of the content that is still under way jumps to its end, so that it does not pull
    // against the finger.
    Tween::Complete(ScrollRect()->Content());
}

void AllowScrollingOnlyIfContentIsBiggerThanViewport::OnEnable() {
    // Waits a frame so that the sizes can settle. The check is made once each time the component
    // is enabled, so content that grows later is not noticed until then.
    RunNextFrame(Callback<>(this, [this] {
        const Ref<ScrollView> scroll = GetComponent<ScrollView>();
        const Ref<Image> image = scroll->Viewport().GetComponent<Image>();
        if (!image)
            return Log::Error("_allowScrollingManually was true. Expected Image component on viewport, didnt find it.");
        image->raycastTarget =
            (scroll->vertical && scroll->IsContentLarger(1)) || (scroll->horizontal && scroll->IsContentLarger(0));
    }));
}

}
