/*
 * Declares a star that reports presses through OnCLick but does not select itself: its look
 * changes when the owner calls Select or Deselect.
 */
#pragma once
#include "engine/ui/Events.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class Image;

// A finger that is dragged over the stars presses each that it passes.
class RateUsStar : public KivoBehaviour,
                   public PointerDownHandler,
                   public PointerEnterHandler,
                   public PointerExitHandler {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Update() override;
    void OnPointerDown(PointerEvent&) override;
    void OnPointerEnter(PointerEvent&) override { isEntered = true; }
    // Clearing isClicked here lets a finger that leaves and comes back, still held down, press the
    // star again.
    void OnPointerExit(PointerEvent&) override { isEntered = isClicked = false; }

    void Select(float delay);
    void Deselect(float delay);
    void SetGlowActive(bool on);

    // Set by the owner; it also determines the pitch of the sounds.
    int Index = 0;
    // The state last asked for, which runs ahead of the picture while a delay is pending.
    bool IsShown = false;
    Event<RateUsStar&> OnCLick;

private:
    void Sound(const SoundManager2D::Clip& clip) const;

    Ref<Image> glowImage, selectionImage;
    Ref<SceneObject> selectionParticleSystem;
    SoundManager2D::Clip selectSound, deselectSound;
    DelayedCall change;
    bool isEntered = false, isClicked = false;
};

}
