/*
 * Brings a player's picture onto an interface element. SetAvatarImage first updates the frame,
 * then either shows a resource or drawn avatar at once, or puts up a loading sprite and hands a
 * Request to Load for a bundle asset or web photo. Load ends in Finish, which shows the texture or
 * falls back to the drawn avatar. A counter on the element tells outdated requests from the newest
 * one, and has to be raised before a new picture is shown. Drawn avatars stay in the renderer's
 * cache, while web photos are shared through weak references.
 */
#include "game/player/portraits/avatars/AvatarPictureRenderManager.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/content/AssetBundleCatalog.h"
#include "game/player/portraits/avatars/AvatarDataParser.h"
#include "game/player/portraits/avatars/AvatarFrames.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(AvatarPictureRenderManager)
KIVO_COMPONENT(SetFrameWhenChangingAvatar)

namespace {

constexpr int drawnSize = 256, largestPhoto = 1024;
// 4 << 20 is 4,194,304 bytes, the limit handed to the loader with each photo request.
constexpr std::size_t mostPhotoBytes = 4 << 20;

// What an element was asked to show last.
class AvatarLoading : public Component {
public:
    // Each SetAvatarImage on the element raises this once the component exists. A Request keeps
    // the value it started with, and a difference means that it is outdated.
    int newest = 0;
    Ref<SceneObject> indicator;
};

// On any thread.
PixelImage Draw(const std::string& picture, int size = drawnSize) {
    const std::string bytes = Content::ReadText(PictureFile(picture));
    const auto drawing = VectorPicture::Parse(bytes);
    // Bytes that don't parse as a vector picture are decoded as a pixel image and brought to the
    // same square size.
    return drawing ? drawing->Render(size, size) : Resize(DecodePicture(bytes), size, size);
}

// Paints the pictures over an opaque background, the first one lowest. The alpha bytes of the
// result are left at 255, so it counts as multiplied without any conversion.
PixelImage Compose(const std::vector<std::string>& pictures, int size = drawnSize) {
    constexpr std::uint8_t bgColor[] = {0x0A, 0x0A, 0x45, 0xFF};
    PixelImage picture{size, size, std::vector<std::uint8_t>(static_cast<std::size_t>(size) * size * 4), true};
    for (std::size_t i = 0; i < picture.pixels.size(); ++i)
        picture.pixels[i] = bgColor[i % 4];
    for (const std::string& name : pictures) {
        const PixelImage layer = Draw(name, size);
        for (std::size_t i = 0; i < layer.pixels.size(); i += 4) {
            // Multiplied colours already contain their alpha and are added in full, others are
            // weighted by it first. Colour 200 at alpha 128 over 10 gives (200 * 128 + 10 * 127) /
            // 255 = 105; stored multiplied as 100, it gives (100 * 255 + 10 * 127) / 255 = 104.
            const int alpha = layer.pixels[i + 3], weight = layer.multiplied ? 255 : alpha;
            for (std::size_t c = i; c < i + 3; ++c)
                picture.pixels[c] =
                    static_cast<std::uint8_t>((layer.pixels[c] * weight + picture.pixels[c] * (255 - alpha)) / 255);
        }
    }
    return picture;
}

// The face comes before the glasses because Compose paints in this order. A missing sprite is left
// out.
std::vector<std::string> PicturesOf(const Avatar& avatar) {
    std::vector<std::string> names;
    for (const auto& sprite : {avatar.faceSprite, avatar.glassesSprite})
        if (sprite)
            names.push_back(sprite->Name());
    return names;
}

// Accepts bytes that begin like a PNG or a JPEG. For anything else, or when decoding fails, the
// result is null, which Finish answers with the drawn avatar.
std::shared_ptr<Texture> DecodePhoto(const ContentBytes& bytes) {
    if (!bytes || !(bytes->starts_with("\x89PNG") || bytes->starts_with("\xFF\xD8")))
        return nullptr;
    PixelImage photo = DecodePicture(*bytes);
    if (photo.IsEmpty())
        return nullptr;
    // Keeps the proportions: 4000 x 1000 becomes 1024 x 256. The lower bound of 1 matters for very
    // thin photos, as 5000 x 2 would otherwise be rounded down to a height of 0.
    if (const int longer = std::max(photo.width, photo.height); longer > largestPhoto)
        photo = Resize(photo, std::max(1, photo.width * largestPhoto / longer),
                       std::max(1, photo.height * largestPhoto / longer));
    return Texture::FromImage(photo);
}

void ShowTexture(const Ref<Graphic>& element, const std::shared_ptr<Texture>& texture) {
    if (auto* image = dynamic_cast<Image*>(element.Get()))
        image->SetSprite(Sprite::FromTexture(texture));
    else if (auto* raw = dynamic_cast<RawImage*>(element.Get()))
        raw->SetTexture(texture);
}

// A RawImage takes a texture and not a sprite, so for it the picture is drawn again by the
// sprite's name.
void ShowSprite(const Ref<Graphic>& element, const std::shared_ptr<Sprite>& sprite) {
    if (auto* image = dynamic_cast<Image*>(element.Get()))
        image->SetSprite(sprite);
    else
        ShowTexture(element, Texture::FromImage(Draw(sprite->Name())));
}

}

// --- drawn avatars

void AvatarTextureRenderer::Inject(Container& c) {
    c(parser);
}

std::shared_ptr<Texture> AvatarTextureRenderer::GetAvatar(std::string_view avatarString, std::string_view userID) {
    const Avatar avatar = parser->AvatarOf(avatarString, userID);
    // The key is the pair of sprite pointers, so players with the same face and glasses objects
    // share an entry. Texture and sprite in it are filled independently, each when first asked
    // for.
    auto& texture = avatarsCache[{avatar.faceSprite.get(), avatar.glassesSprite.get()}].texture;
    return texture ? texture : texture = Texture::FromImage(Compose(PicturesOf(avatar)));
}

std::shared_ptr<Sprite> AvatarTextureRenderer::GetAvatarSprite(std::string_view avatarString, std::string_view userID) {
    const Avatar avatar = parser->AvatarOf(avatarString, userID);
    // A face without glasses needs no composing: its own sprite serves, and the cache isn't
    // touched.
    if (!avatar.glassesSprite)
        return avatar.faceSprite;
    auto& sprite = avatarsCache[{avatar.faceSprite.get(), avatar.glassesSprite.get()}].sprite;
    if (sprite)
        return sprite;
    const std::vector<std::string> layers = PicturesOf(avatar);
    const std::string picture = layers.front() + " " + layers.back();
    // The layers are captured by value because the drawing function may run after this call has
    // returned. It ignores the height, as the picture is square. Registering has to come before
    // Load, which asks for the picture by that name.
    Sprite::Register(picture, Vec2(drawnSize), [layers](int width, int) { return Compose(layers, width); });
    return sprite = Sprite::Load(picture);
}

void SetFrameWhenChangingAvatar::Describe(Fields& f) {
    f("Frame", Frame)("FixAlphaByScaling", FixAlphaByScaling);
}

// --- every picture

struct AvatarPictureRenderManager::Request {
    Ref<Graphic> element;
    Ref<AvatarLoading> loading;
    int number;
    User user;
    Callback<> onComplete;
    // False once the element or its loading component is gone, or a newer request has raised the
    // counter. Whatever continues after a wait has to ask this before touching the element.
    bool IsWanted() const { return element && loading && loading->newest == number; }
};

void AvatarPictureRenderManager::Describe(Fields& f) {
    f("avatarLoadingSprite", avatarLoadingSprite).Required();
    f("avatarLoadingIndicatorTemplate", avatarLoadingIndicatorTemplate);
}

void AvatarPictureRenderManager::Inject(Container& c) {
    container = &c;
    c(renderer, frames);
}

void AvatarPictureRenderManager::SetAvatarImage(const Ref<Graphic>& profilePicture, const User& userRep,
                                                Callback<> onComplete, bool ignorePictureUrl,
                                                const Ref<Image>& frameImage, bool delayOneFrame) {
    if (!profilePicture || !userRep)
        return;
    // A frame passed in takes precedence over the one named by the element's
    // SetFrameWhenChangingAvatar, and is always scaled.
    if (frameImage)
        SetAvatarFrame(frameImage, userRep->AvatarFrameId, true);
    else if (const auto follower = profilePicture->GetComponent<SetFrameWhenChangingAvatar>())
        SetAvatarFrame(follower->Frame, userRep->AvatarFrameId, follower->FixAlphaByScaling);

    Ref<AvatarLoading> loading = profilePicture->GetComponent<AvatarLoading>();
    // The number goes up even if the new picture is shown at once; otherwise an older download
    // could still arrive and replace it. An element without this component has had no slow request
    // so far, so there is nothing to outdate.
    if (loading) {
        ++loading->newest;
        if (loading->indicator)
            loading->indicator->SetActive(false);
    }

    const bool wantsPicture = !ignorePictureUrl && UserRepExtensions::IsUsingPictureUrl(userRep);
    const bool isResource = UserRepExtensions::IsUsingResourceUrl(userRep);
    // Handles what needs no waiting: a resource, or the drawn avatar if no picture is wanted or
    // the resource can't be loaded. Bundle assets and other picture addresses go on below.
    if (!UserRepExtensions::IsUsingAssetBundleNameUrl(userRep) && (!wantsPicture || isResource)) {
        const std::string path = wantsPicture ? UserRepExtensions::GetResPatchFromUrl(userRep) : std::string();
        if (const auto sprite = path.empty() ? nullptr : Sprite::Load(path))
            ShowSprite(profilePicture, sprite);
        else
            ShowDrawn(profilePicture, userRep);
        onComplete();
        return;
    }

    if (!loading)
        loading = profilePicture->Owner().AddComponent<AvatarLoading>();
    ShowSprite(profilePicture, avatarLoadingSprite);
    // The indicator is created once per element and then switched on and off by later requests.
    if (!loading->indicator)
        loading->indicator =
            container->Instantiate(avatarLoadingIndicatorTemplate.Path(), &profilePicture->GetTransform());
    loading->indicator->SetActive(true);

    const Request request{profilePicture, loading, loading->newest, userRep, std::move(onComplete)};
    // Load checks IsWanted itself, since the element may be gone or reassigned by the end of the
    // frame.
    if (delayOneFrame)
        RunAtFrameEnd([this, request] { Load(request, true); });
    else
        Load(request, false);
}

void AvatarPictureRenderManager::Load(const Request& request, bool delayOneFrame) {
    if (!request.IsWanted())
        return;
    if (UserRepExtensions::IsUsingAssetBundleNameUrl(request.user)) {
        const std::string asset = UserRepExtensions::GetAssetBundleNameFromUrl(request.user);
        if (asset.empty()) // it led out of the bundles
            return Finish(request, nullptr);
        // Both outcomes lead to Finish, so a failed load shows the drawn avatar and still
        // completes the request.
        Run::Routine(container->Get<AssetBundleCatalog>()->LoadAsset(
            asset, {this, [this, request](const BundleAsset& found) { Finish(request, found.texture); }},
            {this, [this, request] { Finish(request, nullptr); }}));
        return;
    }

    const std::string url = GetFinalPictureUrl(*request.element, request.user);
    // Entries whose texture is no longer held by anyone go first, so a hit below still yields a
    // texture. The map itself keeps no photo alive.
    std::erase_if(shownDownloads, [](const auto& entry) { return entry.second.expired(); });
    if (const auto shown = shownDownloads.find(url); shown != shownDownloads.end())
        return Finish(request, shown->second.lock());
    if (url.empty())
        return Finish(request, nullptr);
    const auto arrived = [this, request, url](const ContentBytes& bytes) {
        if (!request.IsWanted())
            return;
        // Several elements may request one address before the first answer is there. The later
        // answers find the texture of the first and needn't decode again. A failed decode leaves
        // an expired entry, which the next Load for a web picture removes.
        std::shared_ptr<Texture> texture = shownDownloads[url].lock();
        if (!texture)
            shownDownloads[url] = texture = DecodePhoto(bytes);
        Finish(request, texture);
    };
    container->Get<WebContentLoader>()->LoadContent(url, {this, arrived}, 15, true, delayOneFrame, mostPhotoBytes);
}

// A null texture means that the picture couldn't be had. onComplete runs in that case too, after
// the drawn avatar is in place.
void AvatarPictureRenderManager::Finish(const Request& request, const std::shared_ptr<Texture>& texture) {
    if (!request.IsWanted())
        return;
    request.loading->indicator->SetActive(false);
    if (texture)
        ShowTexture(request.element, texture);
    else
        ShowDrawn(request.element, request.user);
    request.onComplete();
}

void AvatarPictureRenderManager::ShowDrawn(const Ref<Graphic>& element, const User& user) {
    if (auto* image = dynamic_cast<Image*>(element.Get()))
        image->SetSprite(renderer->GetAvatarSprite(user->AvatarData, user->UserId));
    else
        ShowTexture(element, renderer->GetAvatar(user->AvatarData, user->UserId));
}

void AvatarPictureRenderManager::SetAvatarFrame(const Ref<Image>& frameImage, int frameId, bool fixAlphaByScaling) {
    const auto sprite = frameImage ? frames->GetSprite(frameId) : nullptr;
    // For an unknown frame the element keeps the look it had.
    if (!sprite)
        return;
    // Loops over a copy of the list, because destroying a child may change the original.
    for (const Ref<Transform>& child : std::vector(frameImage->GetTransform().Children()))
        if (child && child->Owner().Tag() == Constants::AVATAR_FRAME_TAG)
            child->Owner().Destroy();
    frameImage->SetSprite(sprite);
    frameImage->SetEnabled(true);
    // Without the flag the scale stays as it is; it isn't set back to 1.
    if (fixAlphaByScaling)
        frameImage->GetTransform().SetLocalScale(Vec3(frameScale));
}

// Scales the size on screen by a factor between 0.2 and 1, so it is never enlarged. If the sides
// differ by at most a tenth, the width picks a preset: 400 x 400 at factor 0.5 is 200 and becomes
// 320, and anything above 320 becomes 544. Other shapes keep their size but get at least 111 a
// side: 300 x 100 at 0.5 becomes 150 x 111. The presets are also what
// PreloadAvatarImageAtAllPresetSizes asks for.
glm::ivec2 AvatarPictureRenderManager::DownloadSize(Vec2 pixels, int screenHeight) {
    const float factor = std::clamp(
        Constants::AVATAR_PICTURE_TARGET_SCREEN_HEIGHT / static_cast<float>(std::max(1, screenHeight)), 0.2f, 1.0f);
    const glm::ivec2 size(std::nearbyint(pixels.x * factor), std::nearbyint(pixels.y * factor));
    const auto& [small, medium, large] = sizePresets;
    if (pixels.y > 0 && std::abs(pixels.x / pixels.y - 1) <= 0.1f)
        return glm::ivec2(size.x <= small ? small : size.x <= medium ? medium : large);
    return glm::max(size, small);
}

std::string AvatarPictureRenderManager::GetFinalPictureUrl(const Graphic& profilePicture, const User& userRep) const {
    const glm::ivec2 size =
        DownloadSize(RectTransformUtils::GetScreenSpaceWidthHeight(profilePicture.GetRect()), Screen::Height());
    return UserRepExtensions::GetFinalPictureUrl(userRep, size.x, size.y);
}

void AvatarPictureRenderManager::PreloadAvatarImage(const User& userRep, int width, int height, bool permanent) {
    if (!userRep || !UserRepExtensions::IsUsingPictureUrl(userRep))
        return;
    // An address that doesn't start with "http" isn't handed to the web loader.
    if (const std::string url = UserRepExtensions::GetFinalPictureUrl(userRep, width, height); url.starts_with("http"))
        container->Get<WebContentLoader>()->CacheContent(url, permanent);
}

void AvatarPictureRenderManager::PreloadAvatarImageAtAllPresetSizes(const User& userRep, bool permanent) {
    for (const int size : sizePresets)
        PreloadAvatarImage(userRep, size, size, permanent);
}

}
