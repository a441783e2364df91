/*
 * Keeps a scroll view's pages and page indicators in step with children that are switched on and
 * off. The notifier compares the number of active children with the last known one and raises an
 * event, which merely marks the refresher dirty, so that several changes end in one refresh a
 * little later. The refresh collects and lays out the pages first, because the indicators are
 * counted from them, and scrolls last.
 */
#include "engine/core/Time.h"
#include "engine/ui/Layout.h"
#include "game/ui/lists/KivoScrollSnap.h"

namespace kivo {

KIVO_COMPONENT(ChildrenRemovedAddedNotifier)
KIVO_COMPONENT(KivoHorizontalScrollSnap_DynamicWithPaginationAndAutoRefresh)

static bool IsActiveRect(const Ref<Transform>& child) {
    return child && child->Owner().IsActive() && dynamic_cast<RectTransform*>(child.Raw());
}

std::vector<Ref<RectTransform>> ChildrenRemovedAddedNotifier::ActiveChildren() const {
    std::vector<Ref<RectTransform>> active;
    for (const Ref<Transform>& child : GetTransform().Children())
        if (IsActiveRect(child))
            active.emplace_back(dynamic_cast<RectTransform*>(child.Raw()));
    return active;
}

void ChildrenRemovedAddedNotifier::Update() {
    const auto& children = GetTransform().Children();
    const auto count = static_cast<std::size_t>(std::count_if(children.begin(), children.end(), IsActiveRect));
    if (count == lastKnownChildren.size())
        return;
    const std::vector<Ref<RectTransform>> now = ActiveChildren(), before = std::exchange(lastKnownChildren, now);
    // With A, B and C known and only A and C active now, the older list is the longer one, so B is
    // found missing and reported as removed.
    const bool added = now.size() > before.size();
    // Compared by identity: what was destroyed meanwhile counts as removed, too.
    const auto& longer = added ? now : before;
    const auto& shorter = added ? before : now;
    std::vector<Ref<RectTransform>> changed;
    for (const Ref<RectTransform>& child : longer)
        if (std::none_of(shorter.begin(), shorter.end(), [&](const auto& other) { return other.Raw() == child.Raw(); }))
            changed.push_back(child);
    (added ? OnChildrenAdded : OnChildrenRemoved).RaiseGuarded("children changed", changed);
}

using AutoRefresh = KivoHorizontalScrollSnap_DynamicWithPaginationAndAutoRefresh;

void AutoRefresh::Describe(Fields& f) {
    f("pageIndicatorContainer", pageIndicatorContainer)("pageIndicatorItemTemplate", pageIndicatorItemTemplate);
    f("scrollSnap", scrollSnap)("childrenRemovedAddedNotifier", childrenRemovedAddedNotifier);
}

void AutoRefresh::Start() {
    pageIndicatorItemTemplate->SetActive(false);
    // The template leaves the indicator container, where RefreshIndicators would destroy it along
    // with the old indicators.
    pageIndicatorItemTemplate->GetTransform().SetParent(&GetTransform());
    childrenRemovedAddedNotifier->OnChildrenAdded.Subscribe(this, &AutoRefresh::SetDirty);
    childrenRemovedAddedNotifier->OnChildrenRemoved.Subscribe(this, &AutoRefresh::SetDirty);
}

void AutoRefresh::Update() {
    if (allowAutoRefresh && childrenDirty && Time::Frame() % 30 == 0)
        TryRefreshUi(false);
}

void AutoRefresh::TryRefreshUi(bool force) {
    // The exchange stands first so that a forced call clears the mark, too, and no second refresh
    // follows for the same change.
    if (!std::exchange(childrenDirty, false) && !force)
        return;
    scrollSnap->InitialiseChildObjectsFromScenePublic();
    scrollSnap->UpdateLayout();
    RefreshIndicators();
    scrollSnap->ScrollToClosestClamped();
}

void AutoRefresh::RefreshIndicators() {
    // A copy, as destroying an indicator may change the container's own list of children during
    // the loop.
    const std::vector<Ref<Transform>> old = pageIndicatorContainer->Children();
    for (const Ref<Transform>& indicator : old)
        indicator->Owner().Destroy();
    for (int i = 0; i < scrollSnap->PageCount(); ++i)
        instantiator->Instantiate(pageIndicatorItemTemplate, pageIndicatorContainer.Get())->SetActive(true);
    if (auto* above = dynamic_cast<RectTransform*>(pageIndicatorContainer->Parent()))
        Layout::RebuildNow(*above);
}

}
