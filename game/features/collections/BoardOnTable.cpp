#include "game/features/collections/BoardOnTable.h"

#include "engine/draw/Mesh.h"
#include "engine/draw/Sprite.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/table/game/TableSpawnRoot.h"

namespace kivo {

void BoardOnTable::Initialize() {
    const int active = scene->Get<ISelectableManager>(CollectionIds::Boards)->ActiveSelectableId();
    const auto board = ItemAs<SelectableBoard>(scene->Get<CollectableProvider>()->Get(active, CollectionIds::Boards));
    const auto* table = scene->TryGet<TableSpawnRoot>("TableSpawnRoot");
    if (table && board && !board->_boardTexturePathInResources.empty())
        scene->Instantiate<MeshRenderer>("Collections/Boards/OnTable", table->Root.Get())->sprite =
            Sprite::Load(board->_boardTexturePathInResources);
}

}
