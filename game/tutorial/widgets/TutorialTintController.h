#pragma once
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// What stays bright: the board is the felt with piles and hand, the table what lies around it.
KIVO_ENUM(TutorialTintMode, FOCUS_BOARD, FOCUS_BOARD_TABLE, FOCUS_TABLE, FOCUS_BOARD_TABLE_READY, FOCUS_PLAYERS,
          FOCUS_READY, FOCUS_NONE, FOCUS_ALL, FOCUS_BOARD_READY)

// Two layers of darkness over the card table. On screens of the old shape there is no room for them.
class TutorialTintController : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/Tutorial/TutorialTint";
    static constexpr float duration = 0.4f;

    void Describe(Fields& f) override;
    void Start() override;
    void SetTintMode(TutorialTintMode tintMode);

private:
    Ref<CanvasGroup> tintBoard, tintTable;
};

}
