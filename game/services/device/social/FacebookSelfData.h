#pragma once
#include "engine/core/Container.h"
#include "game/foundation/storage/PlayerPrefsCache.h"

namespace kivo {

class IFacebookManager;
class WebContentLoader;

// The player's own profile in the social network, remembered for a day.
class FacebookSelfData : public Mortal {
public:
    struct UserData {
        std::string FacebookId, Name, FirstName, PictureURL, Email; // the last two may be empty
    };

    void GetMe(Callback<const UserData&> onDone, Callback<> onError = {});
    std::optional<UserData> GetMeCached(); // never waits

    void Inject(Container& c);

private:
    void Fetch(const StringPlayerPrefsCache::Done& onDone, const StringPlayerPrefsCache::Failed& onError);
    std::optional<UserData> Stored() const;

    IFacebookManager* facebookManager = nullptr;
    WebContentLoader* _webContentLoader = nullptr;
    StringPlayerPrefsCache selfDataCache{"FacebookSelfData", 1, TimeSpan(24, 0, 0)};
};

}
