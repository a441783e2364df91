/*
 * Ties a reaction's button and name to the layout, which must supply both.
 */
#include "game/features/table_extras/chat/EmoteUI.h"

namespace kivo {

KIVO_COMPONENT(EmoteUI)

void EmoteUI::Describe(Fields& f) {
    f("Button", button).Required()("EmoteName", EmoteName).Required();
}

}
