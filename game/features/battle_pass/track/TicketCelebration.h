#pragma once
#include "engine/sound/AudioClip.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class CanvasGroup;

// The ticket that was just bought comes to the middle of the dialog, and goes back. The fireworks die away.
class TicketCelebration : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Play();
    void Shine();

private:
    Routine Celebrate();

    Ref<RectTransform> ticket, target;
    Ref<CanvasGroup> backgroundFade;
    Ref<SceneObject> fireworks, shine;
    std::shared_ptr<AudioClip> fireworkSound, cheerSound, whooshSound;
    RoutineHandle playing;
};

}
