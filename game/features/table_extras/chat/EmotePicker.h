#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/player/inventory/items/Collectable.h"

namespace kivo {

class CollectionView;

// The player's emotes, set by set with the favourites first: "UI/TableExtras/EmotePicker". Conversations use it too.
class EmotePicker : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Start() override;

    Event<const CollectableEmote&> OnEmoteSelected; // only one that the player owns

private:
    void EmoteItemSelected(int id);

    Container* container = nullptr;
    Ref<CollectionView> collectionView;
};

}
