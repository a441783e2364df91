/*
 * Shows the emotes in a collection view and passes a click on as an event. The view reports only
 * an id, which is looked up again here; listeners get the emote itself, and its use is then
 * counted.
 */
#include "game/features/table_extras/chat/EmotePicker.h"

#include "game/features/collections/pages/CollectionView.h"
#include "game/player/inventory/items/UsageStatistics.h"

namespace kivo {

KIVO_COMPONENT(EmotePicker)

void EmotePicker::Describe(Fields& f) {
    f("collectionView", collectionView).Required();
}

void EmotePicker::Start() {
    collectionView->Set(CollectionIds::Emotes, nullptr);
    collectionView->OnItemClicked.Subscribe(this, &EmotePicker::EmoteItemSelected);
    collectionView->Show(ICollectionView::Direction::None, 0.25f);
}

void EmotePicker::EmoteItemSelected(int id) {
    const auto emote = ItemAs<CollectableEmote>(container->Get<CollectableProvider>()->Get(id, CollectionIds::Emotes));
    // Also stops an item that isn't an emote, so listeners can rely on the reference.
    if (!emote)
        return LogUtil::LogError("Shouldnt happen. Clicked emote {0}", id);
    LogUtil::Log("Clicked emote: {0} (tier: {1}), trying to send it.", id, emote->Tier);
    OnEmoteSelected.Raise(*emote);
    container->Get<ICollectableUsageTracker>(CollectionIds::Emotes)->AddActivationAndUseFor(id);
}

}
