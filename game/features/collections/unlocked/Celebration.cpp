/*
 * Two helpers for the item dialogs: one starts the fireworks and their sound, the other swaps a
 * screen's own tile for one built from the template of the item's collection.
 */
#include "game/features/collections/unlocked/Celebration.h"

#include "game/foundation/audio/SoundManager2D.h"

namespace kivo {

void Celebrate(KivoBehaviour& host, const Ref<SceneObject>& fireworks, const std::shared_ptr<AudioClip>& bang) {
    fireworks->SetActive(true);
    // The bangs come at 0, 0.2, 0.4, 0.6 and 0.8 seconds; without a clip the fireworks stay
    // silent.
    for (int count = 0; bang && count < 5; ++count)
        host.RunAfter(0.2f * static_cast<float>(count), [bang] { SoundManager2D::playOneShotSound(bang, 0.6f); });
}

Ref<CollectableMenuItem> ShowInPlaceOf(const Ref<CollectableMenuItem>& own, Container& container,
                                       const TemplatePath& ofCollection, const CollectablePtr& item, bool rescale) {
    own->SetActive(false);
    const auto tile = CreateTile(container, ofCollection, own, *own->GetTransform().Parent());
    if (rescale)
        FitTileIntoParent(*tile);
    tile->SetSelectable(item, 0, item->IsKnownToClient(), false);
    // The tile is for display here, so a button is switched off where the template has one.
    if (tile->SelectableButton())
        tile->SelectableButton()->SetInteractable(false);
    return tile;
}

}
