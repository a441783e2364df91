#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class GameController;
class HandCardsController;

// The player's deadwood against the limit for knocking.
class DeadwoodDisplay : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void Refresh();

    Ref<Text> _deadwoodAmountText;
    Color _ginColor{0, 1, 0, 1}, _knockColor{0.7f, 1, 0, 1}, _overLimitColor{1, 0.7f, 0, 1};
    HandCardsController* hand = nullptr;
};

// A part of the screen that is there while a round runs.
class ShowOnlyDuringRound : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("appearDelay", _appearDelay); }
    void Inject(Container& c) override;
    void Start() override;

private:
    void Show();
    void Hide();

    float _appearDelay = 0.5f; // seconds
    GameController* game = nullptr;
    Ref<CanvasGroup> group;
};

// Counts down to the next round.
class NextRoundTimer : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("timerText", _timerText).Required(); }
    void OnEnable() override;
    void Update() override;
    void SetTimeToNextRound(float seconds);

private:
    void UpdateTimer(int s);

    Ref<Text> _timerText;
    float _remainingTime = -1; // seconds
};

// The stock has run out: nobody wins this round.
class OutOfCardsPrompt : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void OnDisable() override;
    void Show();
    void Hide();

private:
    Ref<CanvasGroup> _fadeGroup;
    std::vector<Ref<Image>> _dots;
    float _fadedDotOpacity = 0.5f;
};

}
