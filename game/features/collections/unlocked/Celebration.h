#pragma once
#include "game/features/collections/tiles/CollectableMenuItem.h"

namespace kivo {

// Lights the fireworks, with five bangs one after the other.
void Celebrate(KivoBehaviour& host, const Ref<SceneObject>& fireworks, const std::shared_ptr<AudioClip>& bang);

// Shows an item, whole and as large as the place allows, on its collection's tile instead of the screen's own.
Ref<CollectableMenuItem> ShowInPlaceOf(const Ref<CollectableMenuItem>& own, Container& container,
                                       const TemplatePath& ofCollection, const CollectablePtr& item,
                                       bool rescale = true);

}
