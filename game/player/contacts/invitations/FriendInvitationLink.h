#pragma once
#include "engine/core/Container.h"

namespace kivo {

class AppsFlyerWrapper;
class DeepLinkManager;
class MainServerConnection;

// The player's personal link for friends who don't play yet. The server is asked once; all who wait share its answer.
class FriendInvitationLink {
public:
    void Inject(Container& c);

    void Get(Callback<const std::string&> onComplete, Callback<> onFail = {});
    bool HasCachedInvitationUrl() const { return !cachedInvitationUrl.empty(); }
    const std::string& CachedInvitationUrl() const { return cachedInvitationUrl; }
    void ForgetAccount(); // the link is somebody else's now

private:
    void Finish(const std::string& url); // empty: there is none

    MainServerConnection* mainServer = nullptr;
    AppsFlyerWrapper* appsFlyerWrapper = nullptr;
    std::string cachedInvitationUrl;
    bool downloading = false;
    int account = 0; // grows with each switch, so that a late answer isn't taken for the new player's
    std::vector<std::pair<Callback<const std::string&>, Callback<>>> listeners;
};

// Tells the server of an invitation whose link opened the game.
class InvitationLinkHandler : public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;
    void ProcessInvitationId(const std::string& invitationId);

private:
    MainServerConnection* mainServer = nullptr;
    DeepLinkManager* deepLinkManager = nullptr;
};

}
