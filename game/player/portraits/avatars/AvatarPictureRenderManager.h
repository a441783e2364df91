#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/player/portraits/avatars/AvatarData.h"
#include "protocol/records/shared/User.h"

namespace kivo {

class AssetBundleCatalog;
class AvatarDataParser;
class AvatarFrames;
class WebContentLoader;

// Puts faces and glasses together. Each pair is drawn once.
class AvatarTextureRenderer {
public:
    void Inject(Container& c);
    std::shared_ptr<Texture> GetAvatar(std::string_view avatarString, std::string_view userID);
    // In the atlas: a list of these costs no draw calls.
    std::shared_ptr<Sprite> GetAvatarSprite(std::string_view avatarString, std::string_view userID);

private:
    struct Drawn {
        std::shared_ptr<Texture> texture;
        std::shared_ptr<Sprite> sprite;
    };
    AvatarDataParser* parser = nullptr;
    std::map<std::pair<const Sprite*, const Sprite*>, Drawn> avatarsCache;
};

// On a picture: its frame changes with the player that it shows.
class SetFrameWhenChangingAvatar : public Component {
public:
    void Describe(Fields& f) override;
    Ref<Image> Frame;
    bool FixAlphaByScaling = false;
};

// Shows a player's picture, wherever it comes from: drawn, delivered with the game, or from the web.
//
//   avatars->SetAvatarImage(picture, user);
//
// Every road ends in a picture: what can't be had is replaced by the drawn avatar. Of several requests for one element
// the newest counts.
class AvatarPictureRenderManager : public KivoBehaviour {
public:
    using User = Shared<DataMainServer::UserRep>;
    static constexpr int sizePresets[] = {111, 320, 544};
    static constexpr float frameScale = 1.7f;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    // The element is an Image or a RawImage. onComplete doesn't run if it is destroyed or asked for another picture
    // first.
    void SetAvatarImage(const Ref<Graphic>& profilePicture, const User& userRep, Callback<> onComplete = {},
                        bool ignorePictureUrl = false, const Ref<Image>& frameImage = {}, bool delayOneFrame = true);
    void SetAvatarFrame(const Ref<Image>& frameImage, int frameId, bool fixAlphaByScaling);

    std::string GetFinalPictureUrl(const Graphic& profilePicture, const User& userRep) const;
    static glm::ivec2 DownloadSize(Vec2 pixelsOnScreen, int screenHeight);
    void PreloadAvatarImage(const User& userRep, int width, int height, bool permanent);
    void PreloadAvatarImageAtAllPresetSizes(const User& userRep, bool permanent);

private:
    struct Request;
    void Load(const Request& request, bool delayOneFrame);
    void Finish(const Request& request, const std::shared_ptr<Texture>& texture);
    void ShowDrawn(const Ref<Graphic>& element, const User& user);

    std::shared_ptr<Sprite> avatarLoadingSprite;
    TemplatePath avatarLoadingIndicatorTemplate;
    Container* container = nullptr;
    AvatarTextureRenderer* renderer = nullptr;
    AvatarFrames* frames = nullptr;
    std::map<std::string, std::weak_ptr<Texture>> shownDownloads; // by address
};

}
