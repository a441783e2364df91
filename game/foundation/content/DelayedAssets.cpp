/*
 * Fills resource path fields from their text and runs one preload for all callers that ask while
 * it is under way.
 */
#include "game/foundation/content/DelayedAssets.h"

namespace kivo {

void ReadField(DelayedAsset& field, const FieldSource& source) {
    field = DelayedAsset(std::string(source.Text()));
}
void ReadField(DelayedAssetAlwaysProxyBase& field, const FieldSource& source) {
    ReadField(field.delayedAsset, source);
}

void LoadableAsset::Preload(PreloadCallback onComplete) {
    if (!NeedsPreload())
        return onComplete(AssetLoadingResult::SUCCESS);
    waiting.push_back(std::move(onComplete));
    if (std::exchange(_loading, true))
        return;
    // A preload that fails to start must still end, or its callers would wait forever.
    if (!Guard("preload", [&] { PerformAsyncPreload({this, &LoadableAsset::Finish}); }))
        Finish(AssetLoadingResult::FAIL);
}

void LoadableAsset::Finish(AssetLoadingResult result) {
    if (!std::exchange(_loading, false))
        return;
    _loaded |= result == AssetLoadingResult::SUCCESS;
    // The list is emptied before the callbacks run, so one that asks again joins a new round.
    for (const PreloadCallback& callback : std::exchange(waiting, {}))
        callback.Run("preload", result);
}

}
