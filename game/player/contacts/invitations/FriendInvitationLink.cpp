/*
 * Gets the player's invitation link from the server and, on the other side, reports an invitation
 * whose link was opened. Get answers from the cache or puts the caller in a list; a single request
 * runs at a time, and Finish hands its result to the whole list. InvitationLinkHandler takes
 * invitation links from the deep link manager and sends their id once the connection is
 * authenticated.
 */
#include "game/player/contacts/invitations/FriendInvitationLink.h"

#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/analytics/AppsFlyerWrapper.h"
#include "game/services/device/links/DeepLinkManager.h"
#include "protocol/clients/FriendInvitationService.h"

namespace kivo {

namespace invitation_wire = DataMainServer::FriendInvitation;

void FriendInvitationLink::Inject(Container& c) {
    c(mainServer, appsFlyerWrapper);
}

void FriendInvitationLink::Get(Callback<const std::string&> onComplete, Callback<> onFail) {
    if (HasCachedInvitationUrl())
        return onComplete(cachedInvitationUrl);
    // Listed before the request is made, so that the caller is served however soon the answer
    // comes, and even if a request is already running.
    listeners.emplace_back(std::move(onComplete), std::move(onFail));
    if (std::exchange(downloading, true))
        return;

    invitation_wire::CreateFriendInvitationLinkReq request;
    request.ShouldGetRewards = FirebaseRemote::Bool(FirebaseRemoteKeys::EnableRewardsForInvitingFriends, true);
    mainServer->FriendInvitationService->CreateFriendInvitationLink(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([this, askedFor = account](const invitation_wire::CreateFriendInvitationLinkRes& answer) {
            // Asked as account 0 and answered after ForgetAccount has made it 1, the link is
            // dropped: the waiting callers get onFail, and nothing is cached.
            Finish(askedFor == account ? std::string(answer.InvitationURL) : std::string());
        })
        .OnFailed([this] { Finish({}); });
}

void FriendInvitationLink::Finish(const std::string& url) {
    // Both this and the list are reset before the callbacks run, so one that calls Get again
    // starts a new request or, after a success, gets the cached link.
    downloading = false;
    cachedInvitationUrl = url;
    if (!url.empty()) {
        Analytics::Event("InvitationLinkGenerated");
        appsFlyerWrapper->SendEvent("FriendInviteGenerated");
    }
    for (const auto& [onComplete, onFail] : std::exchange(listeners, {}))
        url.empty() ? onFail.Run("missing invitation link") : onComplete.Run("invitation link", url);
}

void FriendInvitationLink::ForgetAccount() {
    cachedInvitationUrl.clear();
    ++account;
}

// --- being invited

void InvitationLinkHandler::Inject(Container& c) {
    c(mainServer, deepLinkManager);
}

void InvitationLinkHandler::Initialize() {
    deepLinkManager->OnHandleLink.Subscribe(this, [this](const DeepLinkManager::Link& link) {
        // Only a link that parses as an invitation is consumed; others are left alone.
        if (const auto invitationId = DeepLinkParsers::FriendInvite.TryParseValue(*link)) {
            deepLinkManager->ConsumeLink(link);
            ProcessInvitationId(*invitationId);
        }
    });
}

void InvitationLinkHandler::ProcessInvitationId(const std::string& invitationId) {
    if (IsBlank(invitationId))
        return;
    LogUtil::Log("Processing Invitation id: {0}", invitationId);
    mainServer->RunAfterAuthentication([this, invitationId] {
        invitation_wire::ProcessFriendInviteV2Req request;
        request.InvitationId = invitationId;
        mainServer->FriendInvitationService->ProcessFriendInviteV2(request)
            .NotSettingTargetOnPurpose()
            .DelayUntilAuthenticated()
            .RetryUponLoss()
            .OnComplete([](const invitation_wire::ProcessFriendInviteV2Res& answer) {
                const invitation_wire::ProcessFriendInviteV2Result result = answer.Result;
                Analytics::Event("InvitationLinkProcessed", {{"Result", result}});
                // Counted in addition to the event above, which is sent for every result.
                if (result == invitation_wire::ProcessFriendInviteV2Result::SUCCESS_WILL_GET_BONUS)
                    Analytics::Event("InvitationLinkProcessed_WillGetBonus");
            });
    });
}

}
