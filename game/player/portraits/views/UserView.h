#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/ui/rewards/IUserView.h"

namespace kivo {

class AvatarPictureRenderManager;
struct Entrances;
class FlagLoader;

// Shows one player with whatever its template has of picture, frame, flag, name, coins and level; its button opens the
// profile. The parts UserAvatar, UserPortrait and UserLine are such views. It follows no changes: call Set again.
class UserView : public KivoBehaviour, public IUserView {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void Set(const Shared<DataMainServer::UserRep>& userRep, bool delayAvatarRenderingOneFrame = true,
             bool ignoreIfWouldChangeToSavePictureUrl = false) override;
    const Shared<DataMainServer::UserRep>& User() const { return _userRep; } // none before the first Set
    void ShowProfile();

    bool FixAlphaByScaling = true;
    bool offersContact = false; // its profile also lets the player add, block and fully report

private:
    Ref<RawImage> _avatarImage;
    Ref<Image> _avatarImageNotRaw, _frameImage, _flagImage;
    Ref<Text> _usernameText, _coinsText, _levelText, _levelNumberText;
    Ref<Button> _profileButton;

    AvatarPictureRenderManager* _avatarPictureRendererManager = nullptr;
    FlagLoader* _flagLoader = nullptr;
    Entrances* entrances = nullptr;
    Shared<DataMainServer::UserRep> _userRep;
    std::string shownPictureUrl;
};

// A row of a list that stands for one player.
class UserRepListItem : public KivoBehaviour {
public:
    const Shared<DataMainServer::UserRep>& UserRep() const { return userRep; }
    void SetUserRep(const Shared<DataMainServer::UserRep>& value) {
        userRep = value;
        OnUserRepSet(value);
    }

protected:
    virtual void OnUserRepSet(const Shared<DataMainServer::UserRep>& value) = 0;

private:
    Shared<DataMainServer::UserRep> userRep;
};

}
