#pragma once
#include "engine/motion/Ease.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/audio/AudioUnit.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class DialogManager;

// An offer to the player at the table: it jumps up, and goes once it was taken or withdrawn. Authored inactive. The
// second half of a double click that has closed a dialog above it doesn't count.
class TableButton : public KivoBehaviour, public HitFilter {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    bool IsHit(Vec2 screen, const Camera* camera) const override;
    void OnDisable() override { leaving = false; }

    void Appear(); // again: it stays, and can be clicked again
    void Withdraw();
    void HideAtOnce();
    void ShowTaken(); // the player has clicked it
    bool IsOffered() const { return Owner().IsActiveSelf() && !leaving; }

private:
    void ShowEffects(bool visible);
    void Leave(float seconds, Ease ease);

    Ref<Button> button;
    Ref<SceneObject> effects; // glow around the button
    AssetRef<AudioUnit> appearSound;
    bool leaving = false;
    DialogManager* dialogs = nullptr;
};

// Plays a sound as soon as a finger comes down.
class KnockGinButtonDownSoundPlayer : public KivoBehaviour, public PointerDownHandler {
public:
    void Describe(Fields& f) override { f("buttonPressedDown", _buttonPressedDown).Required(); }
    void OnPointerDown(PointerEvent&) override { _buttonPressedDown->Play(); }

private:
    AssetRef<AudioUnit> _buttonPressedDown;
};

}
