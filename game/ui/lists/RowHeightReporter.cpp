#include "engine/ui/Layout.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A layout runs through all rows of a list whenever one of them changes. Where rows are intricate, their inside stands
// below a plain object, which ends that run, and lays itself out. This, on the inside, tells the row its height.
class RowHeightReporter : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("row", row).Required(); }
    void OnRectChanged() override { row->SetPreferredHeight(GetRect().GetRect().Height()); }

private:
    Ref<LayoutElement> row;
};

KIVO_COMPONENT(RowHeightReporter)

}
