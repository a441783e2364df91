/*
 * Looks up the active board among the player's collectables and spawns a mesh with its texture
 * under the table's spawn root.
 */
#include "game/features/collections/BoardOnTable.h"

#include "engine/draw/Mesh.h"
#include "engine/draw/Sprite.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/table/game/TableSpawnRoot.h"

namespace kivo {

void BoardOnTable::Initialize() {
    const int active = scene->Get<ISelectableManager>(CollectionIds::Boards)->ActiveSelectableId();
    const auto board = ItemAs<SelectableBoard>(scene->Get<CollectableProvider>()->Get(active, CollectionIds::Boards));
    // No board under the active id, or one without a texture path, leaves the table as it is.
    if (board && !board->_boardTexturePathInResources.empty())
        scene
            ->Instantiate<MeshRenderer>("Collections/Boards/OnTable",
                                        scene->Get<TableSpawnRoot>("TableSpawnRoot")->Root.Get())
            ->sprite = Sprite::Load(board->_boardTexturePathInResources);
}

}
