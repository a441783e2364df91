#pragma once
#include "engine/ui/Events.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// One of several pages as large as their parent.
class UIPage : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("pageName", PageName); }
    void OnEnable() override { Reset(); }
    void Reset(); // fills the parent again
    virtual void Activate() {}
    virtual void Deactivate() {}
    std::string PageName;
};

// Shows one of the pages below it and slides to others.
class UIPagination : public KivoBehaviour {
public:
    enum class Transition { FORWARD, BACK, NONE };
    void Describe(Fields& f) override;
    void Awake() override;
    void OnEnable() override;      // ends a slide that was interrupted
    void OnRectChanged() override; // its pages follow

    int TotalPages() const { return static_cast<int>(pages.size()); }
    int CurrentIndex() const { return currentIndex; }
    const Ref<UIPage>& Current() const { return pages.at(static_cast<std::size_t>(currentIndex)); }
    // False for the page that is shown, for one that isn't there, and while another one is on its way.
    bool SwitchTo(int index, Transition transition);
    bool SwitchTo(std::string_view pageName, Transition transition);
    void SwitchToNext() { Turn(1, Transition::FORWARD); }
    void SwitchToPrevious() { Turn(-1, Transition::BACK); }
    int GetPageIndex(std::string_view pageName) const; // -1 if there is none
    Event<> OnPageChange;                              // already when it sets out

private:
    void Turn(int by, Transition transition);
    Routine Slide(Ref<UIPage> from, Ref<UIPage> to, Transition transition);
    std::vector<Ref<UIPage>> pages;
    int currentIndex = 0;
    RoutineHandle sliding;
};

class UIPageIndicators : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("pagination", pagination).Required()("pageIndicators", pageIndicators); }
    void OnEnable() override;
    void OnDisable() override { pagination->OnPageChange.Unsubscribe(this, &UIPageIndicators::Show); }

private:
    void Show();
    Ref<UIPagination> pagination;
    std::vector<Ref<SceneObject>> pageIndicators;
};

// Beside the pages: a horizontal drag turns one.
class UITouchPageSwitch : public KivoBehaviour, public BeginDragHandler, public DragHandler, public EndDragHandler {
public:
    void Describe(Fields& f) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override { switched = false; }

private:
    float tresholdDistance = 30, referenceScreenWidth = 1920; // pixels, on a screen so wide
    Vec2 downPosition{0, 0};
    bool switched = false;
};

}
