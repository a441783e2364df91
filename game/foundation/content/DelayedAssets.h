#pragma once
#include "game/foundation/content/Resources.h"

namespace kivo {

// Names a resource without loading it. In templates it is a field that holds the resource's path.
class DelayedAsset {
public:
    DelayedAsset() = default;
    explicit DelayedAsset(std::string path)
        : path(std::move(path)) {}

    bool HasAnything() const { return !path.empty(); }
    const std::string& RelativePath() const { return path; }
    template <class T> ResourceOf<T> Load() const { return HasAnything() ? LoadResource<T>(path) : ResourceOf<T>(); }

    friend bool operator==(const DelayedAsset&, const DelayedAsset&) = default;

private:
    std::string path;
};
void ReadField(DelayedAsset& field, const FieldSource& source);

// The same for a field that always wants one kind of thing.
class DelayedAssetAlwaysProxyBase {
public:
    bool HasAnything() const { return delayedAsset.HasAnything(); }
    const DelayedAsset& GetDelayedAsset() const { return delayedAsset; }

protected:
    friend void ReadField(DelayedAssetAlwaysProxyBase& field, const FieldSource& source);
    DelayedAsset delayedAsset;
};
void ReadField(DelayedAssetAlwaysProxyBase& field, const FieldSource& source);

template <class T> class DelayedAssetAlwaysProxy : public DelayedAssetAlwaysProxyBase {
public:
    DelayedAssetAlwaysProxy() = default;
    explicit DelayedAssetAlwaysProxy(std::string path) { delayedAsset = DelayedAsset(std::move(path)); }
    ResourceOf<T> Load() const { return delayedAsset.Load<T>(); }
};

KIVO_ENUM(AssetLoadingResult, SUCCESS, FAIL)

// Settings that may have to fetch something before they can be used.
class LoadableAsset : public Asset, public Mortal {
public:
    using PreloadCallback = Callback<AssetLoadingResult>;

    virtual bool NeedsPreload() const = 0;
    virtual void PerformAsyncPreload(PreloadCallback onComplete) = 0;

    // Whoever asks during a preload hears its result, too.
    void Preload(PreloadCallback onComplete);
    bool Loading() const { return _loading; }
    bool Loaded() const { return _loaded; }

private:
    void Finish(AssetLoadingResult result);

    bool _loading = false, _loaded = false;
    std::vector<PreloadCallback> waiting;
};

}
