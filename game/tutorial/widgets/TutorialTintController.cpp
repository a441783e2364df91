/*
 * Darkens the board and the table separately by fading one layer over each to the values of the
 * chosen mode.
 */
#include "game/tutorial/widgets/TutorialTintController.h"
#include "engine/motion/Tween.h"
#include "game/tutorial/widgets/IsScreen4To3.h"

namespace kivo {

KIVO_COMPONENT(TutorialTintController)

void TutorialTintController::Describe(Fields& f) {
    f("tintBoard", tintBoard).Required()("tintTable", tintTable).Required();
}

void TutorialTintController::Start() {
    // On 4:3 screens both layers are off, so later modes still fade them but nothing is seen.
    for (const Ref<CanvasGroup>& layer : {tintBoard, tintTable})
        layer->SetActive(!IsScreen4To3());
}

void TutorialTintController::SetTintMode(TutorialTintMode tintMode) {
    struct Darkness {
        float board, table;
    };
    // One row for each TutorialTintMode, in the order of the enum; 1 is dark. FOCUS_TABLE is 2 and
    // gives {1, 0}: the board darkens and the table stays clear.
    static constexpr Darkness modes[] = {{0, 1}, {0, 0}, {1, 0}, {0, 0}, {1, 1}, {1, 1}, {1, 1}, {0, 0}, {0, 1}};
    const auto mode = static_cast<std::size_t>(tintMode);
    if (mode >= std::size(modes))
        return;
    for (const auto& [layer, alpha] :
         {std::pair(tintBoard, modes[mode].board), std::pair(tintTable, modes[mode].table)}) {
        // Ends a fade still running from the previous mode, which would pull the same layer
        // towards another value.
        Tween::Kill(layer);
        Tween::Fade(layer, alpha, duration);
    }
}

}
