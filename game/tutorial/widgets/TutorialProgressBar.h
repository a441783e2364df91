#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace kivo {

// How far the tutorial is: a row of marks and the name of the present part.
class TutorialProgressBar : public Component {
public:
    void Describe(Fields& f) override;
    void SetStageCount(int stageCount);
    void SetStage(int id, const std::string& text);

private:
    Ref<Text> stageName;
    Ref<Image> barItem; // is copied for each part
    std::shared_ptr<Sprite> itemSprite_done, itemSprite_current, itemSprite_empty;
    std::vector<Ref<Image>> items;
};

KIVO_ENUM(TutorialTintMode, FOCUS_BOARD, FOCUS_BOARD_TABLE, FOCUS_TABLE, FOCUS_BOARD_TABLE_READY, FOCUS_PLAYERS,
          FOCUS_READY, FOCUS_NONE, FOCUS_ALL, FOCUS_BOARD_READY)

// Darkens the board, the table around it, or both.
class TutorialTintController : public Component {
public:
    static constexpr float duration = 0.4f;
    void Describe(Fields& f) override { f("tintBoard", tintBoard).Required()("tintTable", tintTable).Required(); }
    void Start() override;
    void SetTintMode(TutorialTintMode tintMode);

private:
    Ref<CanvasGroup> tintBoard, tintTable;
};

}
