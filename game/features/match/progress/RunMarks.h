#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/audio/AudioUnit.h"

// How far a run has come, and what the last game did to it: after a match, and again in the menu.
namespace kivo {

// The points of a tournament's rank, a box for each: the part "RankPoints".
class RankPointsRow : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }

    void Show(int requiredPoints, int pointsBefore, bool won); // the boxes come, then a point is won or lost
    void RestorePoint(int index, Callback<> onDone);

private:
    Ref<CanvasGroup> MarkOf(int index) const;
    void AppendWin(int index);

    Ref<SceneObject> pointTemplate, pointWinEffect;
    float wonFromScale = 4, wonSeconds = 0.65f, lostToScale = 4, lostSeconds = 0.8f;
    AssetRef<AudioUnit> boxAnimSound, pointSound;
    std::vector<Ref<SceneObject>> pointViews;
    TweenSequence sequence;
    Container* container = nullptr;
};

// One game of an arena: won, lost or still to come.
class ArenaCheckboxView : public Component {
public:
    void Describe(Fields& f) override;

    void SetCheckmark() { Show(true, false); }
    void SetXMark() { Show(false, true); }
    void SetEmpty() { Show(false, false); }

    Ref<CanvasGroup> checkmark, xMark;

private:
    void Show(bool won, bool lost);
};

// The three games of an arena: the part "ArenaMarks".
class ArenaMarksRow : public KivoBehaviour {
public:
    void Describe(Fields& f) override;

    void Show(int winsBefore, bool won);
    void TakeCrossBack(int index, Callback<> onDone);

private:
    std::vector<Ref<ArenaCheckboxView>> games;
    TweenSequence sequence;
};

}
