/*
 * Keeps pairs of slot name and template path in the container, and builds the matching ones under
 * a slot as it wakes.
 */
#include "game/ui/layout/FeatureSlot.h"

namespace kivo {

KIVO_COMPONENT(FeatureSlot)

namespace {

struct SlotFilling {
    std::string slot, templatePath;
};

}

void FeatureSlot::Describe(Fields& f) {
    f("slot", slot).Required();
}

void FeatureSlot::Awake() {
    // Several fillings for one slot are all built; one bound later isn't noticed here.
    for (const SlotFilling* filling : container->GetAll<SlotFilling>())
        if (filling->slot == slot)
            container->Instantiate(filling->templatePath, &GetTransform());
}

void FillSlot(Container& project, std::string slot, std::string templatePath) {
    project.Bind<SlotFilling>().With(SlotFilling{std::move(slot), std::move(templatePath)});
}

}
