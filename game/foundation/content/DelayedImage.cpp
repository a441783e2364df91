/*
 * Loads an image's sprite when it is enabled or drawn, and drops it again by the chosen rule. The
 * events of the base class lead to TryLoad and TryUnload, which may be called repeatedly because
 * they check the present sprite first. _loadedSprite remembers what was loaded here, which tells
 * it apart from a sprite set elsewhere.
 */
#include "game/foundation/content/DelayedImage.h"

namespace kivo {

KIVO_COMPONENT(DelayedImage)

void DelayedImage::Describe(Fields& f) {
    Image::Describe(f);
    f("delayedAsset", _delayedAsset)("loadBehaviour", LoadBehaviour);
}

void DelayedImage::TryLoad() {
    if (GetSprite() || !_delayedAsset.HasAnything())
        return;
    _loadedSprite = _delayedAsset.Load<Sprite>();
    SetSprite(_loadedSprite);
}

void DelayedImage::TryUnload() {
    if (!_delayedAsset.HasAnything() || GetSprite() != _loadedSprite)
        return;
    _loadedSprite = nullptr;
    SetSprite(nullptr);
}

void DelayedImage::OnEnable() {
    Image::OnEnable();
    if (!LoadsOnDraw())
        TryLoad();
}

void DelayedImage::OnDisable() {
    Image::OnDisable();
    // This includes the rule that unloads on culling: a disabled object lets go, culled or not.
    if (LoadBehaviour != LoadBehaviourEnum::LOAD_ON_ENABLE_KEEP_LOADED)
        TryUnload();
}

void DelayedImage::OnCullChanged() {
    if (IsCulled() && LoadBehaviour == LoadBehaviourEnum::LOAD_ON_DRAW_UNLOAD_ON_CULL)
        TryUnload();
    if (!IsCulled() && LoadsOnDraw())
        TryLoad();
}

// Only what is really drawn gets here; whether masks hide it isn't known before.
void DelayedImage::BuildMesh(MeshData& mesh, float pixelsPerUnit) {
    // Loading comes before the base builds the mesh, so that this mesh can already use the sprite.
    if (LoadsOnDraw())
        TryLoad();
    Image::BuildMesh(mesh, pixelsPerUnit);
}

void DelayedImage::SetSpriteDelayedAsset(const DelayedAsset& delayedAsset) {
    if (delayedAsset == _delayedAsset)
        return;
    _delayedAsset = delayedAsset;
    _loadedSprite = nullptr;
    // The old sprite has to go first, because TryLoad does nothing while one is set.
    SetSprite(nullptr);
    if (Owner().IsActive())
        TryLoad();
}

void DelayedImageExtensions::SetSpriteDelayedAsset(const Ref<Image>& image, const DelayedAsset& delayedAsset,
                                                   std::optional<DelayedImage::LoadBehaviourEnum> loadBehaviour) {
    auto* delayed = dynamic_cast<DelayedImage*>(&*image);
    // A plain image has no way to wait, so it loads the sprite right here.
    if (!delayed)
        return image->SetSprite(delayedAsset.Load<Sprite>());
    delayed->LoadBehaviour = loadBehaviour.value_or(delayed->LoadBehaviour);
    delayed->SetSpriteDelayedAsset(delayedAsset);
}

}
