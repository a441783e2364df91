#pragma once
#include "engine/motion/Tween.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class CanvasGroup;

// The menu's first appearance in a run: the room comes forward and the bars slide in.
class InitialMainMenuAnim : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Play(Callback<> onDone = {});
    bool IsPlaying() const { return arrival.IsActive(); }

private:
    Ref<RectTransform> topBar, bottomBar, roomName;
    Ref<CanvasGroup> content;
    Tween arrival; // of what comes last
};

}
