#pragma once
#include "engine/core/Container.h"
#include "protocol/records/ClubService.h"

namespace kivo {

class MainServerConnection;
class UserRepStorage;

// The player's own club and standing towards other clubs. Only the log-in and the server's events change it, never the
// answer to a call. The records are shared: read them, don't change them.
class ClubInfoRepresentation : public Initializable {
public:
    using FullInfo = Shared<DataMainServer::ClubService::FullClubInfoForMembers>;
    using Invitations = Shared<DataMainServer::ClubService::UserClubInvitationsData>;
    using GeneralInfo = Shared<DataMainServer::ClubService::GeneralClubFeatureInfo>;
    static constexpr std::int64_t OnlineNow = INT64_MAX; // as a member's LastOnlineTimeTicks

    void Inject(Container& c);
    void Initialize() override;

    const FullInfo& SelfClubInfo() const { return selfClubInfo; } // none without a club
    const Invitations& UserClubInvitationsData() const { return invitations; }
    const GeneralInfo& GeneralClubFeatureInfo() const { return generalInfo; }
    bool DidEverBelongToClub() const { return didEverBelongToClub; }
    int OnlineClubMembersNow() const { return onlineClubMembersNow; }
    Shared<DataMainServer::ClubService::ClubMember> GetClubMemberInfo(const std::string& userId) const;

    void SetFullClubInfoForMembers(const FullInfo& info, const std::vector<std::string>& rankChangedMemberUserIds = {});
    void SetDidEverBelongToClub(bool did) { didEverBelongToClub = did; }
    void SetUserClubInvitationsData(const Invitations& data);
    void SetGeneralInfo(const GeneralInfo& info) { generalInfo = info; }
    void ForgetAccount(); // before another player's log-in fills it

    Event<> OnAnyFullInfoChanged, OnBasicInfoChanged, OnRequestsToJoinChanged, OnUserIdsInvitedToClubChanged,
        OnMemberListCountChanged, OnBlacklistChanged, OnUserClubInvitationsDataChanged, OnClubChanged,
        OnChatMessagePreviewChanged, OnOnlineMembersCountChange, OnSelfLeftOrKickedFromClub;
    Event<const std::vector<std::string>&> OnMembersRankChanged;                           // their user ids
    Event<std::int64_t, const Shared<DataMainServer::UserRep>&> OnMemberOnlineStateChange; // last online, who

private:
    void TellOfOtherClub(bool selfGone);
    void TellOfChanges(const FullInfo& old, const std::vector<std::string>& rankChangedMemberUserIds);
    void CountOnlineMembers();
    void MemberCameOrWent(const Shared<DataMainServer::UserRep>& user, bool online, int onlineAfter, std::int64_t time);
    void NewChatMessage(const DataMainServer::ClubService::NewClubChatMessageEvt& event);

    UserRepStorage* _userRepStorage = nullptr;
    MainServerConnection* _mainServerConnection = nullptr;
    // Events may overtake each other: of each kind only a newer one counts.
    std::int64_t _lastSetFullClubInfoTimestamp = 0, _lastUserClubInvitationsChangedTimestamp = 0,
                 _lastMembersOnlineChangedTimestamp = 0, _lastClubMsgTime = 0;
    FullInfo selfClubInfo;
    Invitations invitations;
    GeneralInfo generalInfo;
    bool didEverBelongToClub = false;
    int onlineClubMembersNow = 0;
};

}
