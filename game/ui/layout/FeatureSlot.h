#pragma once
#include "engine/core/Container.h"

namespace kivo {

// A place in a screen that also runs without the features above it, as the table does. When it first wakes, it takes
// in the templates that features have entered for it:
//
//   <Object anchor="stretch"><FeatureSlot slot="Table"/></Object>
//   FillSlot(project, "Table", "UI/TableExtras/Chat");
class FeatureSlot : public Component {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Awake() override;

private:
    std::string slot;
    Container* container = nullptr;
};

void FillSlot(Container& project, std::string slot, std::string templatePath);

}
