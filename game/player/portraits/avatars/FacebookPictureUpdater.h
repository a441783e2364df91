#pragma once
#include "engine/core/Container.h"

namespace kivo {

class IFacebookManager;
class MainServerConnection;
class UserRepStorage;
class WebContentLoader;

// Makes the player's picture on the social network the avatar, and keeps it so: once a run it looks whether it changed.
class FacebookPictureUpdater : public Tickable, public Mortal {
public:
    static constexpr char PLAYERPREFSKEY_FACEBOOK_PROFILE_PICTURE_HASH128[] = "FacebookProfilePictureHash128";

    void Inject(Container& c);
    void Tick() override;
    void UpdateFacebookPicture(); // nothing while an update runs

private:
    bool ShowsFacebookPicture() const;
    void FbGetPicture(const std::string& problem, const std::string& bytes);
    void UploadNewPictureToServer(const std::string& encodedData, const std::string& hash);
    void Remember(const std::string& hash);

    IFacebookManager* facebookManager = nullptr;
    MainServerConnection* connection = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    WebContentLoader* webContentLoader = nullptr;
    bool _inProgress = false, _autoUpdateAttempted = false;
};

}
