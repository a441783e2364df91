#pragma once
#include "engine/core/Templates.h"

namespace kivo {

KIVO_ENUM(AssetLoadingResult, SUCCESS, FAIL)

// A settings file whose things may have to be fetched before they can be used.
class LoadableAsset : public Asset {
public:
    bool Loading() const { return _loading; }
    bool Loaded() const { return _loaded; }
    virtual bool NeedsPreload() const = 0;
    virtual void PerformAsyncPreload(Callback<AssetLoadingResult> onComplete) = 0;

    // Whoever asks during a preload is told its result, too.
    void Preload(Callback<AssetLoadingResult> onComplete) {
        if (!NeedsPreload())
            return onComplete(AssetLoadingResult::SUCCESS);
        waiting.push_back(std::move(onComplete));
        if (std::exchange(_loading, true))
            return;
        PerformAsyncPreload([this](AssetLoadingResult result) {
            _loading = false;
            _loaded = _loaded || result == AssetLoadingResult::SUCCESS;
            for (const Callback<AssetLoadingResult>& callback : std::exchange(waiting, {}))
                callback.Run("preload", result);
        });
    }

private:
    bool _loading = false, _loaded = false;
    std::vector<Callback<AssetLoadingResult>> waiting;
};

}
