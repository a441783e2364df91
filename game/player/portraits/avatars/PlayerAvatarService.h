#pragma once
#include "game/player/portraits/avatars/AvatarDataParser.h"

namespace kivo {

class AvatarPictureRenderManager;
class MainServerConnection;
class UserRepStorage;

// The player's own drawn avatar.
class PlayerAvatarService : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

    kivo::Avatar Avatar;                               // as last loaded or saved
    kivo::LegacyAvatarDataModel LegacyAvatarDataModel; // goes in front of the next saved one
    Event<const kivo::Avatar&> OnAvatarChange;

    // It replaces a photograph. With -1 the frame stays.
    void SetAvatar(const kivo::Avatar& newAvatar, Callback<> OnComplete, Callback<> OnFailed, int avatarFrameId = -1);
    void SetFrame(int avatarFrameId, Callback<> onComplete, Callback<> onFailed);

private:
    void Load();

    UserRepStorage* userRepStorage = nullptr;
    AvatarDataParser* parser = nullptr;
    MainServerConnection* connection = nullptr;
    bool isRepairing = false;
};

// Gives a face to an account that has none.
class AvatarFreshAccount {
public:
    void Inject(Container& c);
    void SetRandomAvatarIfEmpty();

private:
    UserRepStorage* userRepStorage = nullptr;
    AvatarData* avatarData = nullptr;
    AvatarDataParser* parser = nullptr;
    MainServerConnection* connection = nullptr;
};

// Keeps the player's own photograph at hand.
class AvatarPictureLoggedInUserCacher : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    void Preload();
    UserRepStorage* userRepStorage = nullptr;
    AvatarPictureRenderManager* pictures = nullptr;
};

}
