/*
 * Turns a horizontal scroll view into pages: it lays the content's children out side by side and
 * brings the content to rest on one of them. Pages must be collected first; DistributePages then
 * places them and sets childSize, on which PageForPosition and the visible range depend. Drags,
 * wheel, buttons and scrollbar set movement, and Update acts on it: it runs a glide to its goal,
 * or else follows the nearest page and starts a glide once the content is slow enough. The
 * toggles, buttons and page text follow currentPage, which during a glide is already the target.
 */
#include "game/ui/lists/KivoScrollSnap.h"
#include "engine/core/Time.h"
#include "engine/ui/Slider.h"

namespace kivo {

KIVO_COMPONENT(KivoHorizontalScrollSnap)
KIVO_COMPONENT(KivoHorizontalScrollSnap_Dynamic)
KIVO_COMPONENT(ScrollSnapScrollbar)

void KivoScrollSnapBase::Describe(Fields& f) {
    f("scrollRect", scrollRect)("StartingScreen", StartingScreen)("PageStep", PageStep)("spacing", spacing);
    f("Pagination", Pagination)("PrevButton", PrevButton)("NextButton", NextButton)("transitionSpeed", transitionSpeed);
    f("UseHardSwipe", UseHardSwipe)("UseFastSwipe", UseFastSwipe)("FastSwipeThreshold", FastSwipeThreshold);
    f("SwipeVelocityThreshold", SwipeVelocityThreshold)("UseTimeScale", UseTimeScale)("MaskArea", MaskArea);
    f("MaskBuffer", MaskBuffer)("CurrentPageText", CurrentPageText)("pageChangeSound", pageChangeSound);
    f("MinVelocityRequiredForSwipeSound", MinVelocityRequiredForSwipeSound)("JumpOnEnable", JumpOnEnable);
    f("RestartOnEnable", RestartOnEnable)("UseParentTransform", UseParentTransform)("ChildObjects", ChildObjects);
    f("changeStarted", m_OnSelectionChangeStartEvent)("pageChanged", m_OnSelectionPageChangedEvent);
    f("changeEnded", m_OnSelectionChangeEndEvent);
    f("NextScreen", &KivoScrollSnapBase::NextScreen)("PreviousScreen", &KivoScrollSnapBase::PreviousScreen);
}

// An empty text means no fault. The view may be left unset, since Awake takes the one on the same
// object in that case.
std::string KivoScrollSnapBase::FindFault() const {
    const Ref<ScrollView> view = scrollRect ? scrollRect : GetComponent<ScrollView>();
    if (!view || !view->horizontal || view->vertical)
        return "needs a scroll view that scrolls horizontally only";
    return PageStep < 0 || PageStep > 8 ? "PageStep goes from 0 to 8" : "";
}

// --- life

void KivoScrollSnapBase::Awake() {
    if (!scrollRect)
        scrollRect = GetComponent<ScrollView>();
    if (const auto& bar = scrollRect->HorizontalScrollbar(); bar && scrollRect->horizontal)
        bar->Owner().AddComponent<ScrollSnapScrollbar>()->snap = this;
    scrollRect->scrollSensitivity = 0; // the wheel turns pages
    // Only the lower end is limited here; UpdateLayout limits the upper end once there are pages.
    StartingScreen = std::max(StartingScreen, 0);
    // The copies must exist before the next line collects the content's children as pages.
    CopyChildObjects();
    InitialiseChildObjectsFromScene();
    // With a mask, pages stay hidden until the first layout, when UpdateVisible switches on those
    // in range.
    if (MaskArea && CanChangeChildrenActiveness())
        for (const Ref<SceneObject>& page : Pages)
            page->SetActive(false);
    if (NextButton)
        NextButton->GetComponent<Button>()->OnClick(this, &KivoScrollSnapBase::NextScreen);
    if (PrevButton)
        PrevButton->GetComponent<Button>()->OnClick(this, &KivoScrollSnapBase::PreviousScreen);
}

void KivoScrollSnapBase::CopyChildObjects() {
    if (ChildObjects.empty())
        return;
    if (Content().ChildCount() > 0)
        return Log::Error("The content has children of its own, so none are made of the ChildObjects");
    for (const Ref<SceneObject>& original : ChildObjects) {
        const Ref<SceneObject> page = instantiator->Instantiate(original, &Content());
        page->SetActive(true);
        if (!UseParentTransform)
            continue;
        page->GetTransform().SetLocalRotation(Quat(1, 0, 0, 0));
        page->GetTransform().SetLocalScale(Vec3(1));
    }
}

void KivoScrollSnapBase::Start() {
    started = true;
    currentPage = StartingScreen;
    UpdateLayout();
}

void KivoScrollSnapBase::OnEnable() {
    // The first enabling comes before Start, which does the first layout itself.
    if (!started)
        return;
    InitialiseChildObjectsFromScene();
    DistributePages();
    // DistributePages has scrolled back to the first page. Without this jump the glide below
    // starts from there instead of from the current page.
    if (JumpOnEnable || !RestartOnEnable)
        SetScrollContainerPosition();
    if (RestartOnEnable)
        GoToScreen(StartingScreen);
    // If StartingScreen was out of range, the call above did nothing, and this one returns to the
    // page that was current.
    GoToScreen(currentPage);
    UpdateVisible();
}

void KivoScrollSnapBase::OnRectChanged() {
    if (started)
        UpdateLayout();
}

// --- pages

void KivoScrollSnapBase::InitialiseChildObjectsFromScene() {
    Pages.clear();
    for (const Ref<Transform>& child : Content().Children())
        if (child && IsPage(child->Owner()))
            Pages.emplace_back(&child->Owner());
}

// currentPage can lie beyond the pages while the wanted one is yet to come, for example 3 with an
// empty content; the result is then null.
Ref<SceneObject> KivoScrollSnapBase::CurrentPageObject() const {
    return currentPage < PageCount() ? Pages[static_cast<std::size_t>(currentPage)] : nullptr;
}

void KivoScrollSnapBase::DistributePages() {
    const Vec2 panel = GetRect().GetRect().size;
    // The distance from one page's left edge to the next. A panel 800.6 wide with PageStep 1 and
    // spacing 20 gives 820, so pages start at 0, 820 and 1640. A PageStep of 0 counts as 3.
    childSize = spacing + std::floor(panel.x) * (PageStep == 0 ? 3 : PageStep);
    scrollRect->SetHorizontalNormalizedPosition(0);
    float next = 0, last = 0;
    for (const Ref<Transform>& child : Content().Children()) {
        auto* rect = dynamic_cast<RectTransform*>(child.Get());
        if (!rect)
            continue;
        const float y = rect->AnchoredPosition().y;
        const bool isPage = IsPage(rect->Owner());
        constexpr Vec2 left{0, 0.5f};
        rect->SetAnchors(left, left);
        rect->SetPivot(left);
        // A child that is no page shrinks to nothing and takes no step, so it leaves no gap
        // between the pages.
        rect->SetSizeDelta(isPage ? panel : Vec2(0));
        rect->SetAnchoredPosition({next, y});
        if (isPage) {
            last = next;
            next += childSize;
        }
    }
    // This uses the start of the last page, not the end of its step: 1640 for three pages 820
    // apart.
    Content().SetOffsetMax({last, 0});
}

void KivoScrollSnapBase::SetScrollContainerPosition() {
    // The position at the far left is the zero point for PageForPosition, so it has to be read
    // before the content moves to the current page.
    scrollRect->SetHorizontalNormalizedPosition(0);
    scrollStartPosition = Content().LocalPosition().x;
    // Page 2 of five lies at 2 / 4 = 0.5. A single page stays at 0, which also avoids a division
    // by zero.
    if (PageCount() > 1)
        scrollRect->SetHorizontalNormalizedPosition(static_cast<float>(currentPage) /
                                                    static_cast<float>(PageCount() - 1));
    ShowScreenChange();
}

void KivoScrollSnapBase::UpdateLayout() {
    if (PageCount() > 0) // else the wanted page is yet to come
        currentPage = std::clamp(currentPage, 0, PageCount() - 1);
    // A drag goes on through a new layout, but a glide ends, because its goal was set before the
    // pages moved.
    if (movement != Movement::Held)
        movement = Movement::Rests;
    DistributePages();
    SetScrollContainerPosition();
    UpdateVisible();
    ShowNavigation();
}

Ref<SceneObject> KivoScrollSnapBase::RemoveChild(int index, bool worldPositionStays) {
    if (index < 0 || index >= PageCount())
        return {};
    const Ref<SceneObject> page = Pages[static_cast<std::size_t>(index)];
    // The page must leave the content before the children are collected again. If it was the
    // current one at the end, UpdateLayout steps back: 4 of five pages becomes 3.
    page->GetTransform().SetParent(nullptr, worldPositionStays);
    InitialiseChildObjectsFromScene();
    UpdateLayout();
    return page;
}

void KivoHorizontalScrollSnap::AddChild(const Ref<SceneObject>& page, bool worldPositionStays) {
    page->GetTransform().SetParent(&Content(), worldPositionStays);
    InitialiseChildObjectsFromScene();
    UpdateLayout();
}

std::vector<Ref<SceneObject>> KivoHorizontalScrollSnap::RemoveAllChildren(bool worldPositionStays) {
    // A copy, because collecting the children anew clears Pages, while the caller still gets the
    // detached objects.
    const std::vector<Ref<SceneObject>> removed = Pages;
    for (const Ref<SceneObject>& page : removed)
        page->GetTransform().SetParent(nullptr, worldPositionStays);
    SetCurrentPage(0);
    InitialiseChildObjectsFromScene();
    UpdateLayout();
    return removed;
}

// Counts the content's active children directly, not the collected Pages, so a child that was
// added but not yet collected counts as well.
int KivoHorizontalScrollSnap_Dynamic::ChildrenUnderControlCountPublic() const {
    const auto& children = Content().Children();
    return static_cast<int>(std::count_if(children.begin(), children.end(), [](const Ref<Transform>& child) {
        return child && child->Owner().IsActiveSelf();
    }));
}

// --- turning them

int KivoScrollSnapBase::PageForPosition() const {
    if (childSize <= 0)
        return currentPage;
    // With a start of 0 and childSize 820, a content at -1300 gives 1.59 and so page 2. The result
    // isn't clamped: past either end it can be -1 or the page count, which SetCurrentPage refuses.
    return static_cast<int>(std::nearbyint((scrollStartPosition - Content().LocalPosition().x) / childSize));
}

void KivoScrollSnapBase::SetCurrentPage(int page) {
    // Page 0 is accepted even when there are no pages, so that the display can be reset after the
    // last one has gone.
    const bool noneLeft = page == 0 && PageCount() == 0;
    if (!noneLeft && (page < 0 || page == currentPage || page >= PageCount()))
        return;
    if (page != currentPage)
        TryPlaySwitchSound(true);
    currentPage = page;
    UpdateVisible();
    // GoToScreen raises this event itself after it has set the goal; raising it here too would
    // announce the page twice.
    if (movement != Movement::Glides)
        m_OnSelectionPageChangedEvent.Raise(currentPage);
    ShowScreenChange();
}

void KivoScrollSnapBase::Begin(Movement next) {
    // Only leaving Rests counts as a start, so a drag that interrupts a glide, or a glide that
    // follows a drag, raises no second event.
    if (std::exchange(movement, next) == Movement::Rests)
        m_OnSelectionChangeStartEvent.Raise();
}

void KivoScrollSnapBase::GoToScreen(int index, bool instant) {
    if (index < 0 || index >= PageCount())
        return;
    Begin(Movement::Glides);
    scrollRect->StopMovement();
    SetCurrentPage(index);
    goal = PositionOf(currentPage);
    // The layout puts the content on the page at once and sets movement back to Rests, so Update
    // has no glide left to run.
    if (instant)
        UpdateLayout();
    m_OnSelectionPageChangedEvent.Raise(currentPage);
}

void KivoScrollSnapBase::Turn(int by) {
    const int before = currentPage;
    GoToScreen(currentPage + by);
    // At either end GoToScreen refuses the index, the page stays the same, and there is no sound.
    if (currentPage != before)
        TryPlaySwitchSound(false);
}

void KivoScrollSnapBase::SnapTo(int page) {
    const int before = currentPage;
    Begin(Movement::Glides);
    scrollRect->StopMovement();
    // A page out of range is refused here and currentPage stays, so the goal below leads back to
    // it. That is how a content pulled past its ends returns.
    SetCurrentPage(page);
    goal = PositionOf(currentPage);
    ShowScreenChange();
    if (currentPage != before)
        TryPlaySwitchSound(false);
}

void KivoScrollSnapBase::ScrollToClosestElement() {
    SnapTo(PageForPosition());
}

void KivoScrollSnapBase::ScrollToClosestClamped() {
    if (!Pages.empty())
        SnapTo(std::clamp(currentPage, 0, PageCount() - 1));
}

void KivoScrollSnapBase::Glide() {
    const float delta = UseTimeScale ? Time::Delta() : Time::UnscaledDelta();
    Vec3 position = Content().LocalPosition();
    // Each frame covers a share of the way left: with speed 7.5 and 0.02 seconds that is 0.15, so
    // 820 units shrink to 697. The clamp keeps a long frame from overshooting.
    position.x += (goal - position.x) * std::clamp(transitionSpeed * delta, 0.0f, 1.0f);
    // The steps get ever smaller, so the last tenth of a unit is skipped to let the glide end.
    const bool arrived = std::abs(goal - position.x) < 0.1f;
    if (arrived)
        position.x = goal;
    Content().SetLocalPosition(position);
    UpdateVisible();
    if (!arrived)
        return;
    // Movement rests before the event goes out, so a listener that turns to another page begins a
    // new change, with its own start event.
    movement = Movement::Rests;
    m_OnSelectionChangeEndEvent.Raise(currentPage);
}

void KivoScrollSnapBase::Update() {
    if (Pages.empty()) // the wanted one is yet to come
        return;
    if (movement == Movement::Glides)
        return Glide();
    const float speed = std::abs(scrollRect->Velocity().x);
    const bool isHeld = movement == Movement::Held;
    const bool isInPlace = movement == Movement::Rests && DistanceTo(currentPage) < 0.5f; // others may move the content
    // A content that was let go isn't covered here even when it stands still, so it goes on to the
    // snap below. The same holds for a resting one that something has moved off its page.
    if (speed < 0.00001f && (isHeld || isInPlace))
        return;
    SetCurrentPage(PageForPosition());
    if (!isHeld && speed < static_cast<float>(SwipeVelocityThreshold))
        ScrollToClosestElement();
}

// --- drags

void KivoScrollSnapBase::OnBeginDrag(PointerEvent&) {
    Begin(Movement::Held);
    startPosition = Content().LocalPosition().x;
}

void KivoScrollSnapBase::OnDrag(PointerEvent&) {
    Begin(Movement::Held); // a finger wins over a running glide
}

void KivoScrollSnapBase::OnEndDrag(PointerEvent&) {
    // If neither swipe rule below applies, LetGo leaves it to Update to snap once the content has
    // slowed down.
    if (movement == Movement::Held)
        movement = Movement::LetGo;
    if (!scrollRect->horizontal)
        return;
    const float moved = Content().LocalPosition().x - startPosition, distance = std::abs(moved);
    const float width = GetRect().GetRect().Width();
    if (UseHardSwipe) {
        constexpr float fast = 350; // units a second
        // The speed is read before StopMovement ends the motion that it measures.
        const float speed = scrollRect->Velocity().x;
        scrollRect->StopMovement();
        // A quick flick over at most half the width turns one page, even if the nearest page is
        // still the old one. A content that moves left brings the next page.
        if (std::abs(speed) > fast && distance <= width / 2)
            return Turn(speed <= 0 ? 1 : -1);
        ScrollToClosestElement();
    } else if (UseFastSwipe && distance < width && distance >= static_cast<float>(FastSwipeThreshold)) {
        scrollRect->StopMovement();
        // With childSize 820 a drag of 200 units turns one page, though rounding alone would
        // return to the old one. A drag of 500 is 0.61 of a step, so the closest page is already
        // the next.
        if (distance <= childSize / 3)
            return Turn(moved < 0 ? 1 : -1);
        ScrollToClosestElement();
    }
}

void KivoScrollSnapBase::OnScroll(PointerEvent& event) {
    if (PageCount() < 2) { // then it is meant for a list around this
        Events::SendUp(Ref<SceneObject>(Owner().Parent()), &ScrollHandler::OnScroll, event);
        return;
    }
    // Two fingers on a touchpad send dozens of notches, of which the first one counts.
    constexpr double pause = 0.12;
    // Ignored notches restart the pause as well: with notches at 0, 0.05, 0.10 and 0.15 seconds
    // only the first turns a page, and the next can do so from 0.27 on.
    const double now = Time::RealSinceStart(), before = std::exchange(lastWheelTime, now);
    if (movement == Movement::Held || now - before < pause || DistanceTo(currentPage) > childSize / 4)
        return;
    // The stronger axis decides. The vertical one is negated, so a negative y leads to the next
    // page.
    const float along = std::abs(event.scroll.x) > std::abs(event.scroll.y) ? event.scroll.x : -event.scroll.y;
    Turn(along > 0 ? 1 : -1);
}

void KivoScrollSnapBase::HoldScrollbar() {
    Begin(Movement::Held);
}

void KivoScrollSnapBase::FollowScrollbar() {
    SetCurrentPage(PageForPosition());
}

void KivoScrollSnapBase::LetGoOfScrollbar() {
    // LetGo and not Rests, so that GoToScreen raises no second start event for the same movement.
    movement = Movement::LetGo;
    // The inner maximum keeps the clamp's upper limit from falling below 0 when there are no
    // pages; GoToScreen then ignores the index.
    GoToScreen(std::clamp(PageForPosition(), 0, std::max(PageCount() - 1, 0)));
}

// --- what stands around it

void KivoScrollSnapBase::ShowScreenChange() {
    if (Pagination) {
        // The new one first: a group doesn't let its last one go out.
        for (const bool on : {true, false}) {
            int place = 0;
            const auto switchOver = [&](const SceneObject& object) {
                // Only objects with a Toggle advance the place. For page 2 of five the first pass
                // switches on toggle 2, the second switches off 0, 1, 3 and 4.
                if (const Ref<Toggle> toggle = object.GetComponent<Toggle>(); toggle && on == (place++ == currentPage))
                    toggle->SetOnWithoutEvent(on);
                return true;
            };
            Pagination->Visit(true, std::cref(switchOver));
        }
    }
    if (PrevButton)
        PrevButton->GetComponent<Button>()->SetInteractable(currentPage > 0);
    if (NextButton)
        NextButton->GetComponent<Button>()->SetInteractable(currentPage < PageCount() - 1);
    OnPageChanged.Run("page change", currentPage);
    if (CurrentPageText)
        CurrentPageText->SetText(std::to_string(currentPage + 1) + "/" + std::to_string(PageCount()));
}

// With a single page there is nothing to turn to, so the controls vanish and the scroll view
// itself is switched off.
void KivoScrollSnapBase::ShowNavigation() {
    const bool several = PageCount() > 1;
    for (const Ref<SceneObject>& sign : {PrevButton, NextButton, Pagination})
        if (sign)
            sign->SetActive(several);
    if (CurrentPageText)
        CurrentPageText->SetActive(several);
    scrollRect->SetEnabled(several);
}

// Pages in sight, and those that a glide is about to pass.
void KivoScrollSnapBase::UpdateVisible() {
    if (!MaskArea || !CanChangeChildrenActiveness() || childSize <= 0)
        return;
    // A larger MaskBuffer makes fewer pages count as in sight. A mask 2460 wide over steps of 820
    // gives 3 with a buffer of 1, so half is 1: one page on each side.
    const float pagesInSight = MaskArea->GetRect().Width() / (childSize * (MaskBuffer > 0 ? MaskBuffer : 1));
    const int half = static_cast<int>(std::round(pagesInSight)) / 2;
    // In a glide currentPage is already the target, and the position tells which page is passing.
    // From page 0 to 4 with half 1, the range is -1 to 5 at first and narrows on the way.
    const int passing = movement == Movement::Glides ? PageForPosition() : currentPage;
    const int from = std::min(currentPage, passing) - half, to = std::max(currentPage, passing) + half;
    for (int i = 0; i < PageCount(); ++i)
        if (const Ref<SceneObject>& page = Pages[static_cast<std::size_t>(i)])
            page->SetActive(i >= from && i <= to);
        else if (i >= from && i <= to)
            LogUtil::LogError("Failed to setactive child [" + std::to_string(i) + "]");
}

// SetCurrentPage and Turn can both ask for the sound in one page turn; the pause lets only the
// first be heard. With onlyWhenFast a slow movement stays silent and doesn't start the pause.
void KivoScrollSnapBase::TryPlaySwitchSound(bool onlyWhenFast) {
    constexpr double pause = 0.15;
    const double now = Time::RealSinceStart();
    if (!pageChangeSound || now - lastSwitchSoundPlayTime < pause ||
        (onlyWhenFast && std::abs(scrollRect->Velocity().x) < MinVelocityRequiredForSwipeSound))
        return;
    lastSwitchSoundPlayTime = now;
    pageChangeSound->Play();
}

}
