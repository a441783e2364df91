/*
 * Keeps a marker on the selected target: it jumps there after being enabled, slides on a later
 * change, and otherwise takes over the target's position and size each frame. SetSelected records
 * the target and starts the slide; LateUpdate leaves the marker alone while that runs.
 */
#include "game/features/collections/pages/RectTransformSelectedIndicator.h"

#include "engine/ui/Layout.h"

namespace kivo {

KIVO_COMPONENT(RectTransformSelectedIndicator)

void RectTransformSelectedIndicator::Describe(Fields& f) {
    f("_selectedItemIndicator", _selectedItemIndicator).Required();
}

void RectTransformSelectedIndicator::SetSelected(const Ref<RectTransform>& target, Priority priority) {
    // A Low request is dropped, not queued, while a High slide runs.
    if (target == selected || (slide.IsActive() && slidePriority == Priority::High && priority == Priority::Low))
        return;
    selected = target;
    slidePriority = priority;
    if (!jumps)
        Slide();
}

void RectTransformSelectedIndicator::LateUpdate() {
    if (!selected || slide.IsActive())
        return;
    if (std::exchange(jumps, false)) {
        _selectedItemIndicator->SetAsFirstSibling();
        // The layout is rebuilt before the target is read, as its size and position may not be up
        // to date yet.
        Layout::RebuildNow(selected->Parent()->GetRect());
    }
    _selectedItemIndicator->SetSize(selected->GetRect().size);
    _selectedItemIndicator->SetLocalPosition(selected->LocalPosition());
}

void RectTransformSelectedIndicator::Slide() {
    constexpr float seconds = 0.5f;
    const Vec3 goal = selected->LocalPosition(), way = goal - _selectedItemIndicator->LocalPosition();
    // The overshoot is 0.5% of the way, at most 12 units: a way of 1000 gives 5, one of 4000 gives
    // 12. The max avoids a division by zero when the marker is already there.
    const Vec3 overshoot = way * std::min(0.005f, 12 / std::max(glm::length(way), 1.f));
    slide.Kill();
    slide =
        Tween::Sequence()
            .Append(Tween::LocalMove(_selectedItemIndicator, goal + overshoot, 0.92f * seconds).Ease(Ease::OutBack))
            .Append(Tween::LocalMove(_selectedItemIndicator, goal, 0.08f * seconds).Ease(Ease::OutBack))
            .Insert(0, Tween::SizeDelta(_selectedItemIndicator, selected->GetRect().size, seconds).Ease(Ease::OutBack))
            .LinkTo(*this);
}

}
