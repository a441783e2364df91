#include "game/player/inventory/items/CollectableManager.h"
#include "game/player/inventory/items/SelectableManager.h"

namespace kivo {

// On the menu's button: there is something in a collection that the player hasn't looked at yet.
class NewCollectablesBadge : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("badge", badge).Required(); }
    void Inject(Container& c) override { c(collections); }
    void Start() override { StartRoutine(Watch()); }

private:
    Routine Watch() {
        const auto managers = collections->ResolveAll<ISelectableManager>();
        for (;;) {
            badge->SetActive(std::ranges::any_of(managers, &ISelectableManager::HasNewKnownSelectable));
            co_await Seconds(0.5f);
        }
    }

    AllCollectionResolver* collections = nullptr;
    Ref<SceneObject> badge;
};
KIVO_COMPONENT(NewCollectablesBadge)

}
