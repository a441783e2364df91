#pragma once
#include "engine/core/Container.h"
#include "game/ui/tooltips/OptionButtonItem.h"
#include "protocol/records/shared/Club.h"

namespace kivo {

// What a rank looks like and allows. The member may be none: somebody who has left. The server checks every right
// again; these only decide which buttons are offered.
struct ClubMemberExtensions {
    using Member = Shared<DataMainServer::ClubService::ClubMember>;

    static Color GetRelatedColor(const Member& member);
    static std::string GetTranslatedRoleText(const Member& member);
    static std::string GetTranslatedHtmlColoredRoleText(const Member& member, const std::string& prefix = {},
                                                        const std::string& postfix = {});
    static bool IsLeader(const Member& member);
    static bool IsOfficer(const Member& member); // and not the leader
    static bool CanSendAnnouncements(const Member& member) { return IsLeader(member) || IsOfficer(member); }
    static bool CanHandleInvRequest(const Member& member);
    static bool CanExpel(const Member& member);
    static bool CanExpel(const Member& member, const Member& other);
};

struct ClubHelpers {
    using MemberInfo = Shared<DataMainServer::ClubService::ClubMemberWithUserRepAndClashPoints>;
    using Options = std::vector<OptionButtonItem::OptionData>;

    // What the player may do to a member, touched in the list or by a message. The options end with their target.
    static Options
    GetOptionsOnMember(const MemberInfo& itemData, const MemberInfo& selfMemberInfo, const Ref<Component>& rpcTarget,
                       Container& diContainer,
                       const Shared<DataMainServer::ClubService::MessageData>& chatMessageData = nullptr);

    static void OpenProfile(Container& diContainer, const std::string& userId, bool canAdd);
};

}
