#pragma once
#include "engine/ui/Image.h"
#include "game/foundation/content/AssetBundleCatalog.h"

namespace kivo {

// Gives the image beside it its real picture, which comes out of a bundle. Until then the authored one is seen, a small
// preview; a picture that took its time is faded in over it.
class AssetBundleImage : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("boardTextureAsset", _boardTextureAsset); }
    void Inject(Container& c) override { c(_assetBundleCatalog); }
    void Start() override;

private:
    void Show(const BundleAsset& asset);
    void FadeIn(const std::shared_ptr<Sprite>& final);

    std::string _boardTextureAsset; // its path in the bundles
    AssetBundleCatalog* _assetBundleCatalog = nullptr;
    Ref<Image> image;
    std::int64_t startFrame = 0;
};

}
