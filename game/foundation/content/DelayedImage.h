#pragma once
#include "engine/ui/Image.h"
#include "game/foundation/content/DelayedAssets.h"

namespace kivo {

// When a delayed image loads, and when it lets go. KEEP_LOADED never does.
KIVO_ENUM(DelayedImageLoadBehaviour, LOAD_ON_ENABLE_KEEP_LOADED, LOAD_ON_ENABLE_UNLOAD_ON_DISABLE,
          LOAD_ON_DRAW_UNLOAD_ON_CULL, LOAD_ON_DRAW_UNLOAD_ON_DISABLE)

// An image that gets its sprite only when it is needed, and lets it go again. A sprite that other code put there stays.
class DelayedImage : public Image {
public:
    using LoadBehaviourEnum = DelayedImageLoadBehaviour;

    void Describe(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;

    // Another one than before is loaded at once where this object is active, whatever the rule.
    void SetSpriteDelayedAsset(const DelayedAsset& delayedAsset);

    LoadBehaviourEnum LoadBehaviour = LoadBehaviourEnum::LOAD_ON_DRAW_UNLOAD_ON_DISABLE;

protected:
    void OnCullChanged() override;
    void BuildMesh(MeshData& mesh, float pixelsPerUnit) override;

private:
    bool LoadsOnDraw() const { return LoadBehaviour >= LoadBehaviourEnum::LOAD_ON_DRAW_UNLOAD_ON_CULL; }
    void TryLoad();
    void TryUnload();

    DelayedAsset _delayedAsset;
    std::shared_ptr<Sprite> _loadedSprite;
};

struct DelayedImageExtensions {
    // Any image; one that can wait does so, by the given rule or its own.
    static void SetSpriteDelayedAsset(const Ref<Image>& image, const DelayedAsset& delayedAsset,
                                      std::optional<DelayedImage::LoadBehaviourEnum> loadBehaviour = {});
};

}
