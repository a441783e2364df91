#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/table/queues/ShowQueue.h"

namespace kivo {

// Base of the pop-ups that slide in at the table's left side with points that were earned. Each takes its turn in the
// table's queue. The panel's parent is what is shown and hidden, so this component stands above that.
class GamePointsDisplay : public KivoBehaviour, public IShowable, public IHideable {
public:
    struct ShowData {
        int OldTotalPoints = 0, OffsetPoints = 0;
        bool UsePremiumColor = false, AddPlusSignToPoints = false, PlayStandardPointsEarningAnimation = true;
        bool DisableSelfInsteadOfParent = false;
        float AdditonalStayShownTime = 0; // seconds
        Callback<> RunAtStart{};
    };

    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(_leftShowQueue); }
    void Start() override;
    void OnDestroy() override;

    void ScheduleDisplay(ShowData data);

    float GetHeightForDisplay(const std::any& showData) const override;
    void Show(const std::any& showData) override;
    bool IsAbleToShow() const override { return IsAlive(); }
    void Hide() override;

protected:
    virtual void PostStart() = 0;
    virtual void PostDestroy() {}

    Ref<SceneObject> _panelSceneObject;
    Ref<Text> _fullPointsText, _newPointsText;

private:
    Ref<CanvasGroup> _newPointsFade;
    Ref<Button> _closeButton;
    Color _normalPointsColor{1, 1, 1, 1}, _premiumPointsColor{1, 0.92156863f, 0.015686275f, 1};

    IShowQueue* _leftShowQueue = nullptr;
    Vec2 _rectStartPos{0, 0}, _bgStartPos{0, 0}, _bgEndPos{0, 0};
    TweenSequence _pointUpSeq;
};

}
