#pragma once
#include "engine/ui/Events.h"

namespace kivo {

class InputModule;

// Turns input into events for what stands on the canvases. One of each scene's objects carries it, beside an input
// module. Runs at the beginning of the frame, right after the input was read.
class EventSystem : public Component {
public:
    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;

    static Ref<EventSystem> Current(); // the oldest one unless told otherwise; none between two scenes
    void MakeCurrent();

    // Graphics of all interactive canvases at a point of the window, topmost first.
    static UIHit HitAt(Vec2 screen);
    static std::vector<UIHit> HitsAt(Vec2 screen);
    static bool IsPointerOverUI(); // where the mouse or the first finger is now

    const Ref<SceneObject>& Selected() const { return selected; }
    void SetSelected(const Ref<SceneObject>& object);

    Ref<SceneObject> firstSelected; // when keys are used before anything was selected
    // Arrows walk from button to button, and Return presses. They don't see what lies above a button: not for screens
    // with dialogs.
    bool sendNavigationEvents = false;
    int dragThreshold = 0; // pixels before a press becomes a drag; 0: after the display's density
    float DragThreshold() const;
    bool HasFocus() const;
    Ref<InputModule> Module() const { return module; }

private:
    void Process();

    static inline std::vector<EventSystem*> all;
    Ref<SceneObject> selected;
    Ref<InputModule> module;
    bool selecting = false, hooked = false;
};

}
