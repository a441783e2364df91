#include "game/player/inventory/items/CollectableManager.h"
#include "game/player/inventory/items/SelectableManager.h"

namespace kivo {

// On the menu's button: the player owns something that he hasn't looked at yet. What another account on this device
// has won is remembered as new, too.
class NewCollectablesBadge : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("badge", badge).Required(); }
    void Inject(Container& c) override { container = &c; }
    void Start() override { StartRoutine(Watch()); }

private:
    Routine Watch() {
        for (;;) {
            badge->SetActive(std::ranges::any_of(CollectionIds::All, [this](const char* id) { return HasNews(id); }));
            co_await Seconds(0.5f);
        }
    }

    bool HasNews(const std::string& collectionId) const {
        const auto* active = container->Get<ISelectableManager>(collectionId);
        const auto* owned = container->Get<ICollectableManager>(collectionId);
        return std::ranges::any_of(
            container->Get<ICollectableList>(collectionId)->GetAllItems(),
            [&](const auto& item) { return active->IsNewForClient(item->Id) && owned->IsUnlocked(item->Id); });
    }

    Container* container = nullptr;
    Ref<SceneObject> badge;
};
KIVO_COMPONENT(NewCollectablesBadge)

}
