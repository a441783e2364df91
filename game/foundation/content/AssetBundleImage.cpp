/*
 * Swaps the picture an image starts with for one loaded through the catalog. Start checks its
 * preconditions, notes the frame and sends the request; Show receives the asset and either sets
 * the sprite at once or leaves it to FadeIn, which lays a second image over the first. Both ways
 * end with the final sprite in the image beside this component.
 */
#include "game/foundation/content/AssetBundleImage.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/content/Images.h"
#include "game/foundation/helpers/Layers.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(AssetBundleImage)

void AssetBundleImage::Start() {
    if (_boardTextureAsset.empty())
        return LogUtil::LogError("Empty! Not loading from asset bundle.");
    image = GetComponent<Image>();
    if (!image)
        return LogUtil::LogError("No image! Will do nothing");
    AssetBundleCatalog::DebugLog("Starting to load " + _boardTextureAsset);
    // Noted before the request, so that an answer within the same frame counts as 0 frames.
    startFrame = Time::Frame();
    const auto fail = [path = _boardTextureAsset] {
        if (KivoDebugCheck::IsDebugWeakCheck())
            LogUtil::LogError("Failed to load " + path);
    };
    Run::Routine(_assetBundleCatalog->LoadAsset(_boardTextureAsset, {this, &AssetBundleImage::Show}, {this, fail}));
}

void AssetBundleImage::Show(const BundleAsset& asset) {
    AssetBundleCatalog::DebugLog("Loaded, trying to set now");
    const std::shared_ptr<Sprite> final = Texture2dExtensions::ToSprite(asset.texture);
    const std::int64_t frames = Time::Frame() - startFrame;
    // Asked for in frame 100 and answered in 102 makes 2, a plain switch; from frame 103 on it is
    // faded.
    if (frames >= 3)
        return FadeIn(final);
    AssetBundleCatalog::DebugLog(
        "Loaded in {0} frames. Will not animate as its too short. Just switching sprite in single frame", frames);
    image->SetSprite(final);
}

void AssetBundleImage::FadeIn(const std::shared_ptr<Sprite>& final) {
    const Ref<SceneObject> loaded = SceneObject::CreateRect("LoadedImage", &GetTransform());
    loaded->SetLayer(Layers::UI);
    loaded->GetRect().FillParent();
    const auto shown = loaded->AddComponent<Image>();
    // The overlay lets touches through and copies shape and tint, so that nothing jumps when the
    // image below takes over the same sprite.
    shown->raycastTarget = false;
    shown->preserveAspect = image->preserveAspect;
    shown->type = image->type;
    shown->pixelsPerUnitMultiplier = image->pixelsPerUnitMultiplier;
    shown->SetColor(image->GetColor());
    shown->SetSprite(final);
    const auto group = loaded->AddComponent<CanvasGroup>();
    group->alpha = 0;
    group->blocksRaycasts = false;
    AssetBundleCatalog::DebugLog("Preview visible, now transitioning to final image");
    // The old sprite stays below until the fade ends. Then the overlay is hidden and the sprite
    // set in one callback, which leaves no gap between them.
    Tween::Fade(group, 1, 0.25f).Ease(Ease::InOutSine).OnComplete(this, [this, loaded, final] {
        AssetBundleCatalog::DebugLog("Loaded and set - fade animation complete!");
        if (loaded)
            loaded->SetActive(false);
        image->SetSprite(final);
    });
}

}
