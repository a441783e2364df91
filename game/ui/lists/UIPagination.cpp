/*
 * Keeps a list of sibling pages and an index into it, and slides from one page to the next. Every
 * switch, by name, by step or by drag, ends in the SwitchTo that takes an index, which refuses
 * while a slide runs. It sets the index, starts the slide and then raises OnPageChange, from which
 * the indicators read the new index.
 */
#include "game/ui/lists/UIPagination.h"
#include "engine/core/Time.h"
#include "engine/draw/Screen.h"

namespace kivo {

KIVO_COMPONENT(UIPage)
KIVO_COMPONENT(UIPagination)
KIVO_COMPONENT(UIPageIndicators)
KIVO_COMPONENT(UITouchPageSwitch)

void UIPage::Reset() {
    RectTransform& rect = GetRect();
    // Both anchors meet in the middle, so the size delta is the size itself. It doesn't follow the
    // parent by itself, which is why OnRectChanged calls this again.
    rect.SetAnchors(Vec2(0.5f), Vec2(0.5f));
    rect.SetPivot(Vec2(0.5f));
    if (const auto* parent = dynamic_cast<const RectTransform*>(rect.Parent()))
        rect.SetSizeDelta(parent->GetRect().size);
}

void UIPagination::Describe(Fields& f) {
    f("SwitchToNext", &UIPagination::SwitchToNext)("SwitchToPrevious", &UIPagination::SwitchToPrevious);
}

void UIPagination::Awake() {
    // Collected once; the order found here is what the indices mean.
    pages = GetComponentsInChildren<UIPage>(true);
}

void UIPagination::OnEnable() {
    for (const Ref<UIPage>& page : pages)
        page->SetActive(page == Current());
    // Current() throws on an empty list.
    if (!pages.empty())
        Current()->GetRect().SetAnchoredPosition({0, 0});
}

void UIPagination::OnRectChanged() {
    for (const Ref<UIPage>& page : pages)
        if (page)
            page->Reset();
}

int UIPagination::GetPageIndex(std::string_view pageName) const {
    // Of several pages with the same name the first is found. The -1 for none is turned down by
    // SwitchTo.
    const auto found =
        std::find_if(pages.begin(), pages.end(), [&](const Ref<UIPage>& page) { return page->PageName == pageName; });
    if (found != pages.end())
        return static_cast<int>(found - pages.begin());
    Log::Warning("Page not found: " + std::string(pageName));
    return -1;
}

bool UIPagination::SwitchTo(std::string_view pageName, Transition transition) {
    return SwitchTo(GetPageIndex(pageName), transition);
}

bool UIPagination::SwitchTo(int index, Transition transition) {
    if (sliding.IsRunning() || index == currentIndex || index < 0 || index >= TotalPages())
        return false;
    // Taken before the index changes, since Current() follows the index.
    const Ref<UIPage> from = Current();
    currentIndex = index;
    sliding = StartRoutine(Slide(from, Current(), transition));
    OnPageChange.RaiseGuarded("page change");
    return true;
}

void UIPagination::Turn(int by, Transition transition) {
    if (TotalPages() > 1)
        SwitchTo((currentIndex + by + TotalPages()) % TotalPages(), transition);
}

Routine UIPagination::Slide(Ref<UIPage> from, Ref<UIPage> to, Transition transition) {
    to->SetActive(true);
    from->Deactivate();
    if (transition != Transition::NONE) {
        // Forward, the old page leaves to the left and the new one starts a full width to the
        // right.
        const float side = transition == Transition::FORWARD ? -1.0f : 1.0f;
        const Vec2 away(side * from->GetRect().GetRect().Width(), 0);
        RectTransform &leaving = from->GetRect(), &coming = to->GetRect();
        coming.SetAnchoredPosition({-side * coming.GetRect().Width(), 0});
        // Each frame covers a share of what is left: at 60 frames a second 15 / 60 = 0.25, so 1920
        // shrinks below 1 after 27 frames. The clamp keeps a long frame from overshooting, and the
        // line after the loop removes the last remainder.
        while (glm::length(coming.AnchoredPosition()) > 1) {
            constexpr float speed = 15;
            const float part = std::clamp(Time::Delta() * speed, 0.0f, 1.0f);
            leaving.SetAnchoredPosition(glm::mix(leaving.AnchoredPosition(), away, part));
            coming.SetAnchoredPosition(coming.AnchoredPosition() * (1 - part));
            co_await NextFrame();
        }
    }
    to->GetRect().SetAnchoredPosition({0, 0});
    to->Activate();
    from->SetActive(false);
}

void UIPageIndicators::OnEnable() {
    // Changes made while this was disabled went unheard, so it catches up first.
    Show();
    pagination->OnPageChange.Subscribe(this, &UIPageIndicators::Show);
}

void UIPageIndicators::Show() {
    for (std::size_t i = 0; i < pageIndicators.size(); ++i)
        pageIndicators[i]->SetActive(static_cast<int>(i) == pagination->CurrentIndex());
}

void UITouchPageSwitch::Describe(Fields& f) {
    f("tresholdDistance", tresholdDistance)("referenceScreenWidth", referenceScreenWidth);
}

void UITouchPageSwitch::OnBeginDrag(PointerEvent& event) {
    downPosition = event.position;
}

void UITouchPageSwitch::OnDrag(PointerEvent& event) {
    // The distance scales with the screen: 30 at a width of 1920 becomes 15 at 960.
    const float enough = static_cast<float>(Screen::Width()) / referenceScreenWidth * tresholdDistance;
    const float distance = event.position.x - downPosition.x;
    if (event.button != PointerButton::Left || switched || std::abs(distance) < enough)
        return;
    // Stays set until the drag ends, so one drag turns at most one page however far it goes.
    switched = true;
    const Ref<UIPagination> pagination = GetComponent<UIPagination>();
    if (distance < 0)
        pagination->SwitchToNext();
    else
        pagination->SwitchToPrevious();
}

}
