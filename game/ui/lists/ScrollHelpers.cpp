/*
 * Helpers for lists and carousels. Some calculations place a horizontal list at an element, and a
 * button component moves a scroll view through its normalized position and fades its arrows to
 * match. A scroll view variant holds drags back until the finger has travelled, a feed slides its
 * content as items come in, and a timer turns the pages of a carousel. Where slides run as tweens
 * on the scroll view or the content, the code kills the earlier one before it starts another, so
 * that two never pull at the same position.
 */
#include "game/ui/lists/ScrollHelpers.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/ui/Layout.h"

namespace kivo {

KIVO_COMPONENT(ScrollHelperButtons)
KIVO_COMPONENT(ScrollRectWithMinFingerDist)
KIVO_COMPONENT(AutoScrollableContent)
KIVO_COMPONENT(AutoPageSwitcherDynamic)

// --- to an element

float ScrollRectExtensions::CalculateHorizontalScrollPosition(const ScrollView& scrollView, Vec3 target, float offset) {
    // With content 1000 wide in a viewport of 400, 600 is hidden. A target at 700 with offset 50
    // asks for 650, is held to 600, and the content goes to -600. The inner max also keeps the
    // bounds of the clamp in order, which std::clamp requires.
    const float hidden = scrollView.Content()->GetRect().Width() - scrollView.Viewport().GetRect().Width();
    return -std::clamp(target.x - offset, 0.0f, std::max(hidden, 0.0f)); // a list that fits stays where it is
}

void ScrollRectExtensions::HorizontalScrollTo(ScrollView& scrollView, Vec3 target, float offset, bool rebuildLayout) {
    if (rebuildLayout) {
        Layout::RebuildNow(scrollView.Viewport());
        Layout::RebuildNow(*scrollView.Content());
    }
    const Ref<RectTransform>& content = scrollView.Content();
    content->SetAnchoredPosition(
        {CalculateHorizontalScrollPosition(scrollView, target, offset), content->AnchoredPosition().y});
}

void ScrollRectExtensions::HorizontalScrollTo(ScrollView& scrollView, const Component& target, float offset,
                                              bool rebuildLayout) {
    if (rebuildLayout) { // which may move the target
        Layout::RebuildNow(scrollView.Viewport());
        Layout::RebuildNow(*scrollView.Content());
    }
    // The position is read only now, after any rebuild, and false keeps the other overload from
    // rebuilding a second time.
    HorizontalScrollTo(scrollView, target.GetTransform().LocalPosition(), offset, false);
}

// --- buttons

void ScrollHelperButtons::Describe(Fields& f) {
    f("scrollRect", scrollRect).Required()("scrollForwardIndicator", scrollForwardIndicator);
    f("scrollBackwardIndicator", scrollBackwardIndicator)("scrollForwardBtn", scrollForwardBtn);
    f("scrollBackwardBtn", scrollBackwardBtn)("btnClickBehaviour", btnClickBehaviour);
    f("scrollConstantValueFactor", scrollConstantValueFactor)("scrollPercentFactor", scrollPercentFactor);
    f("scrollTimeSecs", scrollTimeSecs)("indicatorsFadeInTimeSecs", indicatorsFadeInTimeSecs);
    f("indicatorsFadeOutTimeSecs", indicatorsFadeOutTimeSecs)("onlyShowAfterSecs", onlyShowAfterSecs);
}

void ScrollHelperButtons::Start() {
    // Only one axis is ever served: with both switched on, Axis() picks the horizontal one.
    if (scrollRect->horizontal && scrollRect->vertical)
        Log::Error("This component doesnt support scroll rect being both horiz and vertical!");
    Register(scrollForwardBtn, Direction::Forward);
    Register(scrollBackwardBtn, Direction::Backward);
}

void ScrollHelperButtons::Register(const Ref<Button>& button, Direction direction) {
    if (button)
        button->OnClick(this, [this, direction] { Clicked(direction); });
}

void ScrollHelperButtons::Clicked(Direction direction) {
    // A part of 1 reaches the end from anywhere, since ScrollPercentage clamps the target. The
    // constant value is turned into a part by the content's length: 100 on a length of 2000 gives
    // 0.05.
    const float part = btnClickBehaviour == ScrollBtnClickBehaviour::ScrollAllTheWay ? 1
        : btnClickBehaviour == ScrollBtnClickBehaviour::ScrollPercent
        ? scrollPercentFactor
        : scrollConstantValueFactor / ScrollContentLength();
    ScrollPercentage(part, direction, scrollTimeSecs,
                     Callback<>(this, &ScrollHelperButtons::RefreshIndicatorVisibility));
}

void ScrollHelperButtons::OnEnable() {
    // The flag is not cleared again, so the wait holds back the polling in Update only until it
    // has first run out.
    RunAfter(onlyShowAfterSecs, Callback<>(this, [this] { initialTimeWaited = true; }));
}

void ScrollHelperButtons::Update() {
    // Polled, because the content can grow or the list be dragged without a call to this
    // component. Every 20th frame is often enough for a fade.
    if (initialTimeWaited && Time::Frame() % 20 == 0)
        RefreshIndicatorVisibility();
}

void ScrollHelperButtons::RefreshIndicatorVisibility() {
    // The normalized position is 1 at the start of the list and 0 at its end, so this turns it
    // round. At 0.99 only 0.01 has passed: the backward indicator fades out and the forward one
    // fades in. The margins of 0.02 keep an almost reached end from counting as more. Content no
    // longer than the viewport fades both out.
    const float passed = std::clamp(1 - ScrollNormalizedPosition(), 0.0f, 1.0f);
    const bool scrollable = ScrollContentLength() > ScrollViewportLength();
    const auto show = [&](const Ref<FadeInOutBase>& indicator, bool more) {
        if (indicator && more && scrollable)
            indicator->FadeIn(indicatorsFadeInTimeSecs);
        else if (indicator)
            indicator->FadeOut(indicatorsFadeOutTimeSecs);
    };
    show(scrollForwardIndicator, passed < 0.98f);
    show(scrollBackwardIndicator, passed > 0.02f);
}

void ScrollHelperButtons::ScrollPercentage(float percentageToMove, Direction direction, float timeSeconds,
                                           Callback<> onDone) {
    const int axis = Axis();
    // Forward lowers the normalized position, as 1 is the start. From 0.95, going back by 0.1 asks
    // for 1.05 and gets 1.
    const float by = direction == Direction::Forward ? -percentageToMove : percentageToMove;
    const float target = std::clamp(ScrollNormalizedPosition() + by, 0.0f, 1.0f);
    ScrollView* view = scrollRect.Get();
    const auto set = [view, axis](float part) {
        if (axis == 0)
            view->SetHorizontalNormalizedPosition(part);
        else
            view->SetVerticalNormalizedPosition(part);
    };
    // Without a duration the position is set at once and onDone runs before this returns.
    if (timeSeconds <= 0) {
        set(target);
        return onDone();
    }
    // The target was counted from where the list stands now, so a second click in mid-slide goes
    // on from there and not from the earlier target. The tween is bound to scrollRect, which is
    // how this call and OnBeginDrag find it.
    Tween::Kill(scrollRect);
    // A view with neither axis switched on is left alone, and onDone isn't called then.
    if (view->horizontal || view->vertical)
        Tween::To([view, axis] { return view->NormalizedPosition()[axis]; }, set, target, timeSeconds, scrollRect)
            .Ease(Ease::InSine)
            .OnComplete(std::move(onDone));
}

void ScrollHelperButtons::ScrollUnits(float units, Direction direction, float timeSeconds, Callback<> onDone) {
    ScrollPercentage(units / ScrollContentLength(), direction, timeSeconds, std::move(onDone));
}

void ScrollHelperButtons::OnBeginDrag(PointerEvent&) {
    // The finger takes over. A tween left running would go on setting the position against the
    // drag.
    Tween::Kill(scrollRect);
}

// --- a slow start

void ScrollRectWithMinFingerDist::Describe(Fields& f) {
    ScrollView::Describe(f);
    f("minimumScrollDistance", minimumScrollDistance);
}

void ScrollRectWithMinFingerDist::OnBeginDrag(PointerEvent& event) {
    // The base class hears of the beginning at once, even though its OnDrag is held back until the
    // distance is reached.
    ScrollView::OnBeginDrag(event);
    initialPosition = event.position;
    hasExceededMinDistance = false;
}

void ScrollRectWithMinFingerDist::OnDrag(PointerEvent& event) {
    // With a distance of 5, a finger 3 pixels away is held and one 6 away lets the drag through.
    // From then on the flag lets everything pass, even when the finger comes back to 2, until the
    // drag ends.
    if (!hasExceededMinDistance && glm::distance(event.position, initialPosition) < minimumScrollDistance)
        return StopMovement();
    hasExceededMinDistance = true;
    ScrollView::OnDrag(event);
}

void ScrollRectWithMinFingerDist::OnEndDrag(PointerEvent& event) {
    ScrollView::OnEndDrag(event);
    hasExceededMinDistance = false;
}

// --- a feed

void AutoScrollableContent::Describe(Fields& f) {
    f("direction", direction)("destroyItemsOutside", destroyItemsOutside);
    f("viewport", viewport).Required()("content", content).Required();
}

void AutoScrollableContent::AddItem(const Ref<RectTransform>& item, bool instant) {
    // The witness is the first active child other than the new item. Where it stands before and
    // after the layout tells how far the new item pushed the others, spacing included. It is
    // copied out before SetParent, which changes the list that the iterator belongs to.
    const auto& items = content->Children();
    const auto older = std::find_if(items.begin(), items.end(), [&](const Ref<Transform>& child) {
        return child && child != item && child->Owner().IsActive();
    });
    const Ref<Transform> witness = older == items.end() ? nullptr : *older;
    const auto place = [&] { return Vec2(viewport->InverseTransformPoint(witness->Position())); };
    const Vec2 before = witness ? place() : Vec2(0);

    item->SetParent(content.Get());
    if (direction == Direction::RIGHT_TO_LEFT || direction == Direction::BOTTOM_TO_TOP)
        item->SetAsLastSibling();
    else
        item->SetAsFirstSibling();
    // The layout has to be done now, since the witness, the item's size and the test for items
    // outside are all read right after it.
    Canvas::UpdateAll();
    if (instant)
        return DestroyItemsOutside();

    // What stood there already seems not to have moved; then everything slides on together.
    const Vec2 size = item->GetRect().size;
    // For a feed without a witness: one item's size, towards the end where it enters. The order
    // must match the Direction enum, whose value is the index.
    const Vec2 room[] = {{-size.x, 0}, {size.x, 0}, {0, size.y}, {0, -size.y}};
    // If an item 100 wide enters on the left and pushes the witness from 0 to 100, this is -100.
    // Should an earlier slide still have the content at -40, it starts again from -140 and nothing
    // jumps.
    const Vec2 back = witness ? before - place() : room[static_cast<int>(direction)];
    Tween::Kill(content);
    content->SetAnchoredPosition(content->AnchoredPosition() + back);
    Tween::AnchoredPosition(content, {0, 0}, 0.5f)
        .Ease(Ease::InOutSine)
        .OnComplete(this, &AutoScrollableContent::DestroyItemsOutside);
}

void AutoScrollableContent::DestroyItemsOutside() {
    if (!destroyItemsOutside)
        return;
    const Rect& view = viewport->GetRect();
    // A copy, so that destroying items can't disturb the list being walked.
    const std::vector<Ref<Transform>> items = content->Children();
    for (const Ref<Transform>& item : items) {
        const auto* rect = dynamic_cast<const RectTransform*>(item.Get());
        if (!rect)
            continue;
        const auto corners = rect->WorldCorners();
        const Vec2 lowerLeft(viewport->InverseTransformPoint(corners[0]));
        const Vec2 upperRight(viewport->InverseTransformPoint(corners[2]));
        // Only the end where items leave is tested, so one still waiting at the entrance is kept.
        // From left to right, in a view that ends at 400, an item whose left edge is at 400 goes
        // and one at 399 stays. The corners were brought into the viewport's own space to be
        // comparable with its rect.
        const bool outside = direction == Direction::LEFT_TO_RIGHT ? lowerLeft.x >= view.Max().x
            : direction == Direction::RIGHT_TO_LEFT                ? upperRight.x <= view.min.x
            : direction == Direction::TOP_TO_BOTTOM                ? upperRight.y <= view.min.y
                                                                   : lowerLeft.y >= view.Max().y;
        if (outside)
            item->Owner().Destroy();
    }
}

void AutoScrollableContent::RemoveAll() {
    // Copied for the same reason as in DestroyItemsOutside, but here every child goes, whatever
    // destroyItemsOutside says.
    const std::vector<Ref<Transform>> items = content->Children();
    for (const Ref<Transform>& item : items)
        item->Owner().Destroy();
}

// --- pages that turn themselves

void AutoPageSwitcherDynamic::Describe(Fields& f) {
    f("horizontalScrollSnap", horizontalScrollSnap).Required()("timeToChangePage", timeToChangePage);
    f("randomStartPage", randomStartPage)("pages", pages);
}

void AutoPageSwitcherDynamic::Start() {
    // The timer rests while a page change is under way and begins again from zero afterwards, so a
    // page turned by hand gets its full time too.
    horizontalScrollSnap->m_OnSelectionChangeStartEvent.Subscribe(this, &AutoPageSwitcherDynamic::StopTimer);
    horizontalScrollSnap->m_OnSelectionChangeEndEvent.Subscribe(this, &AutoPageSwitcherDynamic::StartNewTimer);
    horizontalScrollSnap->m_OnSelectionPageChangedEvent.Subscribe(this, &AutoPageSwitcherDynamic::StartNewTimer);
    if (randomStartPage)
        RunNextFrame(Callback<>(this, [this] {
            if (const int count = horizontalScrollSnap->PageCount(); count > 0)
                horizontalScrollSnap->GoToScreen(Random::Shared().Range(0, count), true);
        }));
}

void AutoPageSwitcherDynamic::Count(bool active) {
    isCounterActive = active;
    // Reset on stopping as well as on starting; time from before a change never counts towards the
    // next one.
    time = 0;
}

void AutoPageSwitcherDynamic::Update() {
    const double now = Time::RealSinceStart();
    // This stands before the early return because a turn can stop the timer through the start
    // event, and the pages must take presses again even then.
    if (pages && now > pressesCountFrom)
        pages->blocksRaycasts = true;
    if (!isCounterActive)
        return;
    time += Time::Delta();
    if (time < timeToChangePage)
        return;
    // Cleared before the turn, so the next one is a full wait away even if the carousel raises no
    // event.
    time = 0;
    SwitchToNext();
    if (!pages)
        return;
    pages->blocksRaycasts = false;
    // For half a second of real time after an automatic turn the pages take no presses. The wait
    // between turns adds up frame times instead.
    pressesCountFrom = now + 0.5;
}

void AutoPageSwitcherDynamic::SwitchToNext() {
    // The last page leads back to the first: of 4 pages, 3 gives 4 % 4 = 0. An empty carousel is
    // skipped, as the remainder by zero is undefined.
    if (const int count = horizontalScrollSnap->PageCount(); count > 0)
        horizontalScrollSnap->GoToScreen((horizontalScrollSnap->CurrentPage() + 1) % count);
}

}
