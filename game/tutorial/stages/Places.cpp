/*
 * Turns lookups of elements into targets that are resolved when asked for, not when written; the
 * provider has to find an element by then, since its answer is dereferenced at once.
 */
#include "game/tutorial/stages/Places.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

ScreenTarget ScreenTarget::Element(Provider<Ref<RectTransform>> element) {
    return Found([element = std::move(element)](Container& scene) {
        return RectTransformUtils::GetRectCenterScreenPosition(*element(scene)); // wherever it is held
    });
}

ScreenTarget ScreenTarget::Bound(std::string id) {
    return Element([id = std::move(id)](Container& scene) { return Named<RectTransform>(scene, id); });
}

}
