/*
 * Turns a club rank into rights, a colour and a label, and builds the buttons offered for one
 * member. GetOptionsOnMember compares the player's rank with the other's and gives each button a
 * callback, mostly around a copied MemberActions, which sends the request to the club service when
 * pressed. Some go through a confirmation first. A refusal or failure is logged, not shown, and
 * blocking follows only a kick that succeeded.
 */
#include "game/features/clubs/members/ClubRoles.h"

#include "game/features/clubs/members/ClubChatCache.h"
#include "game/features/clubs/members/OwnClub.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

using ClubWire::ClubMemberRank;

namespace {

// What an option does to one member. Nobody is told how it went: the club's events show it.
struct MemberActions {
    // Used for the dialogs and the profile, which belong to the scene; requests go through
    // Service() instead.
    Container* container;
    Ref<Component> target;
    std::string userId;
    // True when the options were opened from a chat message; KickAndBlock then also removes the
    // author's messages.
    bool byMessage;
    std::string name = {}; // where a question is asked first

    // Looked up in the project's container rather than in `container`, so the block that follows a
    // kick can still be sent once the scene has gone.
    static auto& Service() { return *Scenes::Project().Get<MainServerConnection>()->ClubService; }

    // Logs a failed call and an unsuccessful status alike. `then` runs only when an answer came,
    // with true for SUCCESS; a failed call ends the chain.
    template <class Answer> static void Judge(RpcCall<Answer> call, std::string what, Callback<bool> then = {}) {
        call.OnFailed([what] { LogUtil::LogError("{0} failed", what); }).OnComplete([what, then](const Answer& answer) {
            // Each answer has its own status type. The cast gets the plain enum out of it, so one
            // template can compare and log them all.
            const auto status = static_cast<typename decltype(answer.Status)::Value>(answer.Status);
            if (status != decltype(status)::SUCCESS)
                LogUtil::LogError("{0} failed. Status {1}", what, status);
            then(status == decltype(status)::SUCCESS);
        });
    }

    // The cached chat still holds the removed messages, so it is invalidated once the server has
    // answered.
    void RemoveMessages() const {
        ClubWire::RemovePlayerMessagesFromClubChatReq request;
        request.UserId = userId;
        Service()
            .RemovePlayerMessagesFromClubChat(request)
            .NotSettingTargetOnPurpose()
            .OnComplete([] { Scenes::Project().Get<ClubChatInvalidator>()->Invalidate(); })
            .OnFailed([] { LogUtil::LogError("RemovePlayerMessagesFromClubChat failed"); });
    }

    void Kick(Callback<bool> then = {}) const {
        ClubWire::KickMemberReq request;
        request.UserIdToKick = userId;
        Judge(Service().KickMember(request).NotSettingTargetOnPurpose(), "Kick", std::move(then));
    }

    // The kick itself may rebuild the list that asked for it, and its scene may end: the rest needs neither.
    void KickAndBlock() const {
        // Copies the whole struct: `this` sits inside a button's callback, which may be gone
        // before the answer arrives.
        Kick([on = *this](bool kicked) {
            if (!kicked)
                return;
            ClubWire::AddToBlacklistReq request;
            request.UserId = on.userId;
            // Runs after any answered block, whatever its status, but not after a failed call.
            Judge(Service().AddToBlacklist(request).NotSettingTargetOnPurpose(), "Block", [on] {
                if (on.byMessage)
                    on.RemoveMessages();
            });
        });
    }

    // The rank also picks the word for the log: NormalMember reads as "Demote", any other as
    // "Promote".
    void ChangeRank(ClubMemberRank rank) const {
        ClubWire::ChangeMemberRankReq request;
        request.TargetUserId = userId;
        request.NewRank = rank;
        Judge(Service().ChangeMemberRank(request).SetTarget(target),
              rank == ClubMemberRank::NormalMember ? "Demote" : "Promote");
    }

    void TransferLeadership() const {
        ClubWire::TransferLeaderRankReq request;
        request.TargetUserId = userId;
        Judge(Service().TransferLeaderRank(request).SetTarget(target), "Transfer leadership");
    }

    // With the name: a list that moves under the finger may have offered somebody else.
    void AskFirst(std::string_view title, Callback<> action) const {
        container->Get<DialogManager>()->CreateDialog<ConfirmationDialog>()->Set(
            Translator::T(title), name + "\n" + LocText::CONFIRM_AREYOUSURE(), nullptr, LocText::NO_BUTTON(),
            {target.Get(), [action] { action(); }}, LocText::YES_BUTTON());
    }
};

}

bool ClubMemberExtensions::IsLeader(const Member& member) {
    return member && member->Rank == ClubMemberRank::Leader;
}

// A range test, so the officer ranks must stay contiguous in the enum, from Officer to
// Officer_InvitesExpels. None counts as no officer.
bool ClubMemberExtensions::IsOfficer(const Member& member) {
    return member && member->Rank >= ClubMemberRank::Officer && member->Rank <= ClubMemberRank::Officer_InvitesExpels;
}

// The ranks are named one by one because the right does not follow their order: Officer_Expels
// alone does not qualify.
bool ClubMemberExtensions::CanHandleInvRequest(const Member& member) {
    return IsLeader(member) ||
        (member &&
         (member->Rank == ClubMemberRank::Officer_Invites || member->Rank == ClubMemberRank::Officer_InvitesExpels));
}

// Here a range will do. A rank inserted between Officer_Expels and Officer_InvitesExpels would
// gain the right as well.
bool ClubMemberExtensions::CanExpel(const Member& member) {
    return IsLeader(member) || (IsOfficer(member) && member->Rank >= ClubMemberRank::Officer_Expels);
}

// Strictly lower, so equals cannot expel each other and nobody can expel himself.
bool ClubMemberExtensions::CanExpel(const Member& member, const Member& other) {
    return CanExpel(member) && other && ClubMemberRank(other->Rank) < ClubMemberRank(member->Rank);
}

// None has a colour of its own, and the last one is for ordinary members.
Color ClubMemberExtensions::GetRelatedColor(const Member& member) {
    const auto of = [](int r, int g, int b) { return Color{r / 255.0f, g / 255.0f, b / 255.0f, 1}; };
    return !member          ? of(0xEC, 0x6C, 0x7E)
        : IsOfficer(member) ? of(0x58, 0x99, 0xE5)
        : IsLeader(member)  ? Color{0.75f, 0.47f, 0.85f, 1}
                            : of(131, 137, 147);
}

// An ordinary member has no label, so callers get an empty text.
std::string ClubMemberExtensions::GetTranslatedRoleText(const Member& member) {
    return !member          ? LocText::INACTIVE()
        : IsOfficer(member) ? LocText::OFFICER()
        : IsLeader(member)  ? LocText::LEADER()
                            : "";
}

std::string ClubMemberExtensions::GetTranslatedHtmlColoredRoleText(const Member& member, const std::string& prefix,
                                                                   const std::string& postfix) {
    const Color color = GetRelatedColor(member);
    // Rounds back to bytes, as truncation could lose one: the leader's 0.47 * 255 = 119.85 becomes
    // 120, and the whole colour BF78D9.
    return Format("<color=#{0:X2}{1:X2}{2:X2}>{3}{4}{5}</color>", std::lround(color.r * 255),
                  std::lround(color.g * 255), std::lround(color.b * 255), prefix, GetTranslatedRoleText(member),
                  postfix);
}

void ClubHelpers::OpenProfile(Container& diContainer, const std::string& userId, bool canAdd) {
    diContainer.Get<Entrances>()->Profile(userId,
                                          {.canReport = false,
                                           .canAdd = canAdd,
                                           .canBlock = false,
                                           .canEditSelfProfile = false,
                                           .canOpenClubDialog = false});
}

// Works in two steps. Removing messages needs only the message and the player's own rank, so it is
// offered even when the author has left the club. All else needs both members, the other's user
// record and a lower rank.
ClubHelpers::Options ClubHelpers::GetOptionsOnMember(const MemberInfo& itemData, const MemberInfo& selfMemberInfo,
                                                     const Ref<Component>& rpcTarget, Container& diContainer,
                                                     const Shared<ClubWire::MessageData>& chatMessageData) {
    using Roles = ClubMemberExtensions;
    using enum OptionButtonItem::ButtonColor;
    Options options;
    const Roles::Member self = selfMemberInfo ? Roles::Member(selfMemberInfo->ClubMember) : nullptr;
    const Roles::Member other = itemData ? Roles::Member(itemData->ClubMember) : nullptr;
    const auto offer = [&](OptionButtonItem::ButtonColor color, std::string_view key, auto action) {
        options.push_back(
            {color, Callback<>(rpcTarget.Get(), action), Translator::LocalizedToUpper(Translator::T(key))});
    };

    // A leader moderates anybody, an officer only those who are neither officer nor leader. None
    // passes as such, so an officer may also clear up after somebody who has left. True implies
    // that `self` is set, which the next condition relies on.
    const bool moderates = Roles::IsLeader(self) || (Roles::IsOfficer(self) && !Roles::CanSendAnnouncements(other));
    if (chatMessageData && moderates && !chatMessageData->MessageDeleted && chatMessageData->UserId != self->UserId)
        offer(Red, LocKey::CLUB_CHAT_OPTION_REMOVE_ALL_USER_MESSAGES,
              [author = MemberActions{&diContainer, rpcTarget, chatMessageData->UserId, true}] {
                  author.RemoveMessages();
              });
    // Also ends here when players touch themselves, the ranks being equal. The options may then
    // hold the removal of messages, or nothing.
    if (!self || !other || !itemData->UserRep || ClubMemberRank(other->Rank) >= ClubMemberRank(self->Rank))
        return options;

    // Copied into each callback, and again into the confirmed action, since the buttons outlive
    // this call.
    const MemberActions on{&diContainer, rpcTarget, other->UserId, static_cast<bool>(chatMessageData),
                           UserRepExtensions::GetLocalizationFixedName(itemData->UserRep)};
    // One argument is enough, as the check above has already established that the other ranks
    // lower.
    if (Roles::CanExpel(self))
        offer(Red, LocKey::KICK, [on] { on.AskFirst(LocKey::KICK, [on] { on.Kick(); }); });
    if (Roles::IsLeader(self)) {
        offer(Red, LocKey::KICK_AND_BLOCK, [on] { on.AskFirst(LocKey::KICK_AND_BLOCK, [on] { on.KickAndBlock(); }); });
        // A promotion gives the powers the club grants its officers, read now and not when the
        // button is pressed. Without club data it is not offered.
        const auto& club = diContainer.Get<ClubInfoRepresentation>()->SelfClubInfo();
        if (Roles::IsOfficer(other))
            offer(Red, LocKey::DEMOTE, [on] { on.ChangeRank(ClubMemberRank::NormalMember); });
        else if (club)
            offer(Green, LocKey::PROMOTE_TO_OFFICER,
                  [on, rank = ClubMemberRank(club->OfficerPowers)] { on.ChangeRank(rank); });
        offer(Blue, LocKey::TRANSFER_LEADERSHIP,
              [on] { on.AskFirst(LocKey::TRANSFER_LEADERSHIP, [on] { on.TransferLeadership(); }); });
    }
    // An officer who may not expel can arrive with nothing offered; the list then stays empty
    // instead of holding the profile alone.
    if (!options.empty()) {
        offer(Blue, LocKey::VIEW_PROFILE, [on] { OpenProfile(*on.container, on.userId, true); });
        options.back().AllowDirectUseIfThisIsOnlyOption = true;
    }
    return options;
}

}
