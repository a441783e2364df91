/*
 * Looks frames up in the collectable list afresh on each call, so no copy here can go stale.
 */
#include "game/player/portraits/avatars/AvatarFrames.h"
#include "game/player/inventory/items/CollectableList.h"

namespace kivo {

// An id missing from the list yields null, without GetItemById being asked for it.
std::shared_ptr<Sprite> AvatarFrames::GetSprite(int frameId) const {
    const auto* frames = container->Get<ICollectableList>(CollectionIds::AvatarFrames);
    return frames->ContainsItem(frameId) ? frames->GetItemById(frameId)->Icon() : nullptr;
}

std::vector<AvatarFrames::Frame> AvatarFrames::All() const {
    std::vector<Frame> all;
    for (const CollectablePtr& item : container->Get<ICollectableList>(CollectionIds::AvatarFrames)->GetAllItems())
        if (item->IsKnownToClient())
            all.push_back({item->Id, item->IsUnlockedByDefault, item->CanDropFromGiftbox});
    std::ranges::sort(all, {}, &Frame::id);
    return all;
}

std::vector<std::shared_ptr<Sprite>> AvatarFrames::GetAllFrames() const {
    std::vector<std::shared_ptr<Sprite>> sprites;
    for (const Frame& frame : All())
        sprites.push_back(GetSprite(frame.id));
    // One sprite per frame in the order of All, so index i means the same frame in both.
    return sprites;
}

}
