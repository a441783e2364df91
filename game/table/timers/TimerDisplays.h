#pragma once
#include "engine/motion/Animator.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "game/foundation/audio/AudioUnit.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/interfaces/GameStages.h"

namespace kivo {

class ControllerBase;
class GameController;
class TimeoutMultiClock;

// The table's turn timer: on the side of whoever moves, filling with what is left, in another colour once the reserve
// drains.
class TurnTimerController : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void OnTurnBefore(int controllerId);
    void Rest();
    void ShowPhase(bool hard);
    void OnTimerUpdate(float soft, float hard);

    Ref<Image> progress, background;
    Ref<Animator> animator;
    Color _softTimeoutColor{106 / 255.f, 1, 66 / 255.f, 1}, _softTimeoutBackgroundColor{0, 115 / 255.f, 57 / 255.f, 1};
    Color _hardTimeoutColor{1, 47 / 255.f, 85 / 255.f, 1},
        _hardTimeoutBackgroundColor{115 / 255.f, 47 / 255.f, 85 / 255.f, 1};
    GameController* game = nullptr;
    TimeoutMultiClock* clock = nullptr;
};

// Follows the local player's timer; where two play at one screen, the one who moves.
class LocalTimerWatcher : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;

protected:
    bool IsLocal(int controllerId) const;
    virtual void TurnBegins() {}

    GameController* game = nullptr;
    TimeoutMultiClock* clock = nullptr;

private:
    ControllerBase* assigned = nullptr;
};

// The bars over the player's hand: the turn's own time, and the reserve once that is used up.
class PlayerTurnCountdownTimer : public LocalTimerWatcher {
public:
    void Describe(Fields& f) override;
    void Start() override;

private:
    void OnTimerUpdate(float soft, float hard);
    void FadeBar(float alpha);

    Ref<SceneObject> hardTimeoutParent;
    Ref<Slider> softSlider, hardSlider;
    Ref<CanvasGroup> yourTurnBar;
};

// Warns while the player's reserve drains; the sound is that of the source beside it.
class GameHardTimeoutSound : public LocalTimerWatcher {
public:
    void Start() override;

private:
    void TurnBegins() override { Stop(); }
    void Stop();

    Ref<AudioSource> source;
};

// A sound at the end of each turn.
class TurnSounds : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("doneSound", doneSound).Required()("opponentDoneSound", opponentDoneSound); }
    void Inject(Container& c) override;
    void Start() override;

private:
    void OnTurnDone(int controllerId);

    AssetRef<AudioUnit> doneSound, opponentDoneSound;
    bool sameControllerTypes = false;
    GameController* game = nullptr;
};

}
