/*
 * Keeps a queue of rectangles whose layout is out of date, held by the current world, and lays
 * each out in two sweeps, widths first and heights second. In each sweep the wishes are calculated
 * from the children upwards, then the controllers set sizes from the parents downwards. Mark
 * climbs to the outermost rectangle affected and queues that one; RebuildMarked works the queue
 * off, while RebuildNow and Settle run a branch at once.
 */
#include "engine/ui/Layout.h"
#include "engine/core/World.h"
#include "engine/ui/Canvas.h"

namespace kivo {

namespace {

// Runs the action for every working component of this kind on the object.
template <class T, class Action> void ForEach(const SceneObject& object, Action action) {
    const auto& components = object.Components();
    // By index, with the size read anew each time, because an action that adds components may move
    // the storage under an iterator.
    for (std::size_t i = 0; i < components.size(); ++i)
        if (components[i] && components[i]->IsActiveAndEnabled())
            if (T* fitting = dynamic_cast<T*>(components[i].Raw()))
                action(*fitting);
}

// A controller that sizes its own rectangle, such as ContentSizeFitter, does not count, so Mark
// does not climb to a parent that has no other.
bool ArrangesChildren(const SceneObject& object) {
    bool found = false;
    ForEach<LayoutController>(object, [&](LayoutController& c) { found |= !c.ControlsItself(); });
    return found;
}

template <class Action> void ForEachChild(const RectTransform& rect, Action action) {
    const auto& children = rect.Children();
    for (std::size_t i = 0; i < children.size(); ++i)
        if (children[i] && children[i]->Owner().IsActive())
            if (auto* child = dynamic_cast<RectTransform*>(children[i].Raw()))
                action(*child);
}

// Goes down only through objects with a working LayoutInput; below one without, this run
// calculates nothing. Children come first because a group adds up what they wish for.
void Calculate(RectTransform& rect, Axis axis) {
    bool asks = false;
    ForEach<LayoutInput>(rect.Owner(), [&](LayoutInput&) { asks = true; });
    if (!asks)
        return;
    ForEachChild(rect, [&](RectTransform& child) { Calculate(child, axis); });
    ForEach<LayoutInput>(rect.Owner(), [&](LayoutInput& input) {
        if (axis == Axis::Horizontal)
            input.CalculateLayoutInputHorizontal();
        else
            input.CalculateLayoutInputVertical();
    });
}

void Control(RectTransform& rect, Axis axis) {
    bool controls = false;
    // Two rounds over the same object: a fitter first sets the object's own size, then a group
    // shares that size out among the children.
    for (const bool itself : {true, false})
        ForEach<LayoutController>(rect.Owner(), [&](LayoutController& controller) {
            // Set before the test of the round, so either kind of controller lets the sweep go on
            // to the children.
            controls = true;
            if (controller.ControlsItself() != itself)
                return;
            if (axis == Axis::Horizontal)
                controller.SetLayoutHorizontal();
            else
                controller.SetLayoutVertical();
        });
    if (controls)
        ForEachChild(rect, [&](RectTransform& child) { Control(child, axis); });
}

// Wishes of 50 and 80 at priority 0 give 80; one of 30 at priority 1 replaces them and gives 30,
// in whatever order the components stand. A negative wish is skipped before its priority counts,
// so a lower priority can still answer. Without any wish the result is 0.
float Ask(const RectTransform& rect, Axis axis, float LayoutSize::*wish) {
    float value = 0;
    int priority = std::numeric_limits<int>::min();
    ForEach<LayoutInput>(rect.Owner(), [&](const LayoutInput& input) {
        const float wished = input.GetLayoutSize(axis).*wish;
        if (wished < 0 || input.LayoutPriority() < priority)
            return;
        value = input.LayoutPriority() > priority ? wished : std::max(value, wished);
        priority = input.LayoutPriority();
    });
    return value;
}

}

struct Layout::Queue {
    Queue() {
        World::Current().Hook(Phase::Layout, Callback<>([] { Canvas::UpdateAll(); }));
    }
    std::vector<Ref<RectTransform>> marked;
    // The roots that Run is working on. Mark refuses these, or the sizes set by a layout could
    // queue the same layout again.
    std::vector<const RectTransform*> running;
};

Layout::Queue& Layout::GetQueue() {
    return World::Current().Part<Queue>();
}

void Layout::Mark(RectTransform& rect) {
    Queue& queue = GetQueue(); // from the first mark on, every frame has a layout
    if (!rect.IsActiveAndEnabled())
        return;
    // Whoever arranges this rectangle may arrange everything anew, and so may whoever arranges that one.
    RectTransform* root = &rect;
    // Ends at the first parent that does not arrange its children: for a group within a group
    // within a plain panel, the outer group becomes the root.
    for (auto* above = dynamic_cast<RectTransform*>(rect.Parent()); above && ArrangesChildren(above->Owner());
         above = dynamic_cast<RectTransform*>(above->Parent()))
        root = above;
    if (root == &rect && !rect.GetComponent<LayoutController>())
        return;
    if (std::find(queue.running.begin(), queue.running.end(), root) == queue.running.end() &&
        std::find(queue.marked.begin(), queue.marked.end(), root) == queue.marked.end())
        queue.marked.push_back(root);
}

void Layout::Run(RectTransform& root) {
    const Ref<RectTransform> hold(&root);
    auto& running = GetQueue().running;
    running.push_back(&root);
    Guard("layout", [&] {
        // The whole branch gets its widths before a height is asked for, since the height of
        // wrapped text or of a flexible grid depends on the width.
        for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
            Calculate(root, axis);
            Control(root, axis);
        }
    });
    std::erase(running, &root);
}

void Layout::RebuildNow(RectTransform& rect) {
    Queue& queue = GetQueue();
    World::Current().ReportRects();
    // Run does this work now, so a mark on the same rectangle, even one raised by the report
    // above, would only repeat it.
    std::erase_if(queue.marked, [&](const Ref<RectTransform>& marked) { return marked == &rect; });
    Run(rect);
    Settle(rect);
}

void Layout::Settle(RectTransform& rect) {
    Queue& queue = GetQueue();
    World::Current().ReportRects();
    // One root per pass, searched for from the start again, because Run and ReportRects can change
    // the queue. After 100 passes the rest stays marked.
    for (int passes = 0; passes < 100; ++passes) {
        const auto below =
            std::find_if(queue.marked.begin(), queue.marked.end(),
                         [&](const Ref<RectTransform>& marked) { return marked && marked->IsBelow(rect); });
        if (below == queue.marked.end())
            return;
        const Ref<RectTransform> next = *below;
        queue.marked.erase(below);
        Run(*next);
        World::Current().ReportRects();
    }
}

void Layout::RebuildMarked() {
    Queue& queue = GetQueue();
    World::Current().ReportRects();
    // New sizes inside may call for another pass; what never settles goes on in the next frame.
    for (int pass = 0; pass < 8 && !queue.marked.empty(); ++pass) {
        // The reference is copied out of the queue because a mark during Run may make the vector
        // grow and move its entries.
        for (std::size_t i = 0, count = queue.marked.size(); i < count; ++i)
            if (const Ref<RectTransform> root = queue.marked[i]; root && root->IsActiveAndEnabled())
                Run(*root);
        // Cleared before the report, so that marks raised by the new sizes stay and bring the next
        // pass.
        queue.marked.clear();
        World::Current().ReportRects();
    }
}

float Layout::MinimumSize(const RectTransform& rect, Axis axis) {
    return Ask(rect, axis, &LayoutSize::minimum);
}
// A minimum of 100 with a preferred size of 60 gives 100, so the result is not below the minimum.
float Layout::PreferredSize(const RectTransform& rect, Axis axis) {
    return std::max(MinimumSize(rect, axis), Ask(rect, axis, &LayoutSize::preferred));
}
float Layout::FlexibleSize(const RectTransform& rect, Axis axis) {
    return Ask(rect, axis, &LayoutSize::flexible);
}

}
