#pragma once
#include "game/player/portraits/views/UserView.h"
#include "game/ui/earning/EarningTarget.h"

// Views that show the player who is logged in, and follow what changes.
namespace kivo {

class EarningSounds;
class UserRepStorage;

class SetSelfUserView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Refresh();

private:
    Ref<UserView> _userView;
    Ref<SceneObject> _enableWhenHasPic, _enableWhenHasNoPic;
    bool alsoSetIfNoPic = false, applyOneFrameRenderingDelay = true;
    UserRepStorage* _userRepStorage = nullptr;
};

class ShowSelfAvatarImage : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnEnable() override;
    void Start() override { GenerateImage(); }
    void OnDisable() override;
    void GenerateImage();

private:
    Ref<RawImage> rawImage;
    Ref<Image> image;
    UserRepStorage* userRepresentation = nullptr;
    AvatarPictureRenderManager* avatarPictureDisplay = nullptr;
};

// The name in the menu's top bar, and level, picture and flag where the template has them. A tap opens the own profile.
class UserInfoUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    void SetUserInfo(const Shared<DataMainServer::UserRep>& userDataRep);
    void ChangeUserData(const Shared<DataMainServer::UserRep>& userDataRep);
    void ShowUserProfileDialog();

private:
    Ref<Text> userName, level;
    Ref<Graphic> profilePicture;
    Ref<Image> userFlag;
    Ref<Button> profileButton;
    std::string userId;
    UserRepStorage* userRepresentation = nullptr;
    AvatarPictureRenderManager* avatarPictureDisplay = nullptr;
    FlagLoader* flagLoader = nullptr;
    Entrances* entrances = nullptr;
};

// The player's coins, where earned ones fly to: the part "UserCoins".
class UserCoinsText : public EarningTarget {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    kivo::EarningKind* EarningKind() const override { return &_earningKinds->Coins; }
    void OnAnimationStart(bool playSounds) override;
    void OnTargetScaled(bool playSounds) override;

private:
    void Refresh();
    void AnimateCoinsImage();

    Ref<Image> coinImage;
    EarningKinds* _earningKinds = nullptr;
    EarningSounds* _earningSounds = nullptr;
    UserRepStorage* userRepresentation = nullptr;
};

}
