#pragma once
#include "engine/motion/Ease.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Beside a scroll view: brings a child of its content into view.
class ScrollRectPosition : public KivoBehaviour, public BeginDragHandler {
public:
    Ref<ScrollView> ScrollRect();
    Vec2 NormalizedPosition() { return ScrollRect()->NormalizedPosition(); }
    void SetNormalizedPosition(Vec2 position) { ScrollRect()->SetNormalizedPosition(position); }

    void ScrollTo(const Ref<RectTransform>& targetChild, bool animate, Callback<> onDone = {}, float delay = 0,
                  float scrollTime = 0.5f, Ease ease = Ease::InOutSine);
    void ScrollTo(Vec2 normalizedPos, bool animate, Callback<> onDone = {});
    void ScrollToAndBackLooped(const Ref<RectTransform>& targetChild, float scrollTime); // for ever

    // Where the content stands when the child is in the middle, or as near to it as the content's edges allow.
    static Vec2 FindContentTargetLocalPosition(ScrollView& scrollRect, const RectTransform& child);

    void OnBeginDrag(PointerEvent& event) override;

private:
    Vec3 GoalFor(const RectTransform& child);
    void Finish(const Callback<>& onDone);
    Ref<ScrollView> scrollRect;
};

// Lets presses on a list fall through to what lies behind it as long as there is nothing to scroll.
class AllowScrollingOnlyIfContentIsBiggerThanViewport : public KivoBehaviour {
public:
    void OnEnable() override;
};

}
