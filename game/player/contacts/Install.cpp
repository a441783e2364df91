/*
 * Registers the friend, invitation and club stores with the container and feeds them from each
 * log-in. Contacts is the way in and calls one binding function for each area. The OnLogin steps
 * pass a part of the server's answer to the store it belongs to, so screens find the stores filled
 * without asking the server themselves. What a log-in doesn't replace is wiped by a separate
 * listener when the account changes.
 */
#include "engine/phone/Device.h"
#include "game/net/LoginSteps.h"
#include "game/player/contacts/ChargesCostProvider.h"
#include "game/player/contacts/FriendRequests.h"
#include "game/player/contacts/UnreadConversations.h"
#include "game/player/contacts/club/ClubClashRankView.h"
#include "game/player/contacts/club/ClubClashState.h"
#include "game/player/contacts/club/ClubEmblem.h"
#include "game/player/contacts/club/ClubInfoRepresentation.h"
#include "game/player/contacts/club/LastReadClubMessage.h"
#include "game/player/contacts/invitations/FriendInvitationLink.h"
#include "game/player/contacts/invitations/InvitationLinkSharer.h"
#include "game/services/account/AuthenticationManager.h"

namespace kivo::install {

namespace {

// Most stores are replaced by each log-in. These gather over several, and must not hand that on to another player.
struct ContactsForgetter : Initializable {
    // Keeps the container and not the stores, which are looked up only when the account changes.
    void Inject(Container& c) { project = &c; }
    void Initialize() override {
        // A new store that gathers data over several log-ins has to be added to this list, or the
        // next player would see what the last one left: rejections, for example, would go on
        // counting.
        project->Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, [this] {
            project->Get<BlockedUsersTracker>()->Forget();
            project->Get<FriendRequestsRejectTracker>()->Forget();
            project->Get<FriendSentRequestsTracker>()->Forget();
            project->Get<ClubInfoRepresentation>()->ForgetAccount();
            project->Get<FriendInvitationLink>()->ForgetAccount();
        });
    }
    Container* project = nullptr;
};

void BindFriendStores(Container& project) {
    project.Bind<FriendsManager>().Eager();
    project.Bind<FriendSentRequestsManager>().Eager();
    project.Bind<FriendRequestsManager>().Eager();
    // The trackers subscribe in their own Inject, so whatever is raised before one has been
    // created goes uncounted. That is why they can't wait until somebody first asks for a count.
    project.Bind<FriendRequestsRejectTracker>().Eager();
    project.Bind<FriendSentRequestsTracker>().Eager();
    project.Bind<BlockedUsersTracker>().Eager();
    project.Bind<PrivateChatForwarder>();
    project.Bind<UnreadConversationCountStorage>();
    project.Bind<ChargesCostProvider>();

    OnLogin<FriendsManager>(project, 8, [](FriendsManager& friends, const AuthenticateRes& answer) {
        const auto& info = *answer.FriendsInfo; // a log-in without it leaves the friends as they are
        // Clears silently, so that observers are told once, with the new friends in place. Without
        // this step, friends from the log-in before would stay in the map, as AddOrUpdate never
        // removes anybody.
        friends.RemoveAll(false);
        friends.AddOrUpdate(info.Friends, true);
    });
    // Replace clears the old requests itself and tells once, so no separate RemoveAll is needed.
    OnLogin<FriendRequestsManager>(project, 9, [](auto& received, const AuthenticateRes& answer) {
        received.Replace(answer.FriendsInfo->FriendRequests);
    });
    OnLogin<FriendSentRequestsManager>(project, 10, [](auto& sent, const AuthenticateRes& answer) {
        sent.Replace(answer.FriendsInfo->SentFriendRequests);
    });
    // The chat info may be null; the store then keeps the count it has.
    OnLogin<UnreadConversationCountStorage>(project, 18, [](auto& unread, const AuthenticateRes& answer) {
        unread.StorePrivateChatInfo(answer.PrivateChatInfo);
    });
}

void BindClubStores(Container& project) {
    project.Bind<ClubInfoRepresentation>();
    project.Bind<LastReadClubMessage>();
    project.Bind<ClubEmblemProvider>().Eager();
    project.Bind<ClubClashRankImages>().From(Asset::Load<ClubClashRankImages>(ClubClashRankImages::resource));
    project.Bind<ClubClashGeneralFeatureInfoRepStorage>();
    // Screens can ask for the interface, but the log-in step below asks for the concrete class, so
    // both have to be resolvable.
    project.Bind<ClubClashMediumInfoRepStorage>().As<IClubClashFeature>();

    // Hands over four separate parts of the answer. None is checked here, so the setters have to
    // cope with whatever the answer holds.
    OnLogin<ClubInfoRepresentation>(project, 27, [](ClubInfoRepresentation& club, const AuthenticateRes& answer) {
        club.SetFullClubInfoForMembers(answer.FullClubInfoForMembers);
        club.SetDidEverBelongToClub(answer.DidEverBelongToClub);
        club.SetUserClubInvitationsData(answer.UserClubInvitationsData);
        club.SetGeneralInfo(answer.GeneralClubFeatureInfo);
    });
    OnLogin<ClubClashGeneralFeatureInfoRepStorage>(project, 40, [](auto& general, const AuthenticateRes& answer) {
        general.Set(answer.ClubClashGeneralFeatureInfo);
    });
    OnLogin<ClubClashMediumInfoRepStorage>(project, 41, [](auto& clash, const AuthenticateRes& answer) {
        clash.Set(answer.ClubClashStateOfClub_MediumInfo);
    });
}

void BindInvitations(Container& project) {
    project.Bind<FriendInvitationLink>();
    project.Bind<InvitationLinkHandler>();
    // The editor counts as Windows whatever device it reports, and so ends in the last branch:
    // with isEditor set and the platform Android, the standalone sharer is bound.
    const Platform platform = Device::Current().isEditor ? Platform::Windows : Device::Current().platform;
    // Exactly one sharer is bound in every case, and only under the interface, so callers needn't
    // know the platform. A platform not named in these branches gets the standalone one.
    if (platform == Platform::Android)
        project.Bind<InvitationLinkSharerAndroid>().Only<IInvitationLinkSharer>();
    else if (platform == Platform::iOS)
        project.Bind<InvitationLinkSharerIOS>().Only<IInvitationLinkSharer>();
    else if (platform == Platform::Other)
        project.Bind<InvitationLinkSharerDummy>().Only<IInvitationLinkSharer>();
    else
        project.Bind<InvitationLinkSharerStandalone>().Only<IInvitationLinkSharer>();
}

}

// Binds only; the stores are filled later, by the log-in steps registered along the way.
void Contacts(Container& project) {
    project.Bind<ContactsForgetter>();
    BindFriendStores(project);
    BindInvitations(project);
    BindClubStores(project);
}

}
