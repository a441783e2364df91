/*
 * Takes a player into a club, either by joining directly or by asking for an invitation.
 * JoinOrRequest first settles what stands in the way, a present club or an open request, with a
 * question to the player; a yes leads on to Enter, in the first case after the server has let the
 * player leave. Enter checks the level and picks Join or Request. Results are shown as banners,
 * and OnListOutdated tells listeners that their list of clubs may be stale.
 */
#include "game/features/clubs/dialog/ClubJoining.h"

#include "game/features/clubs/members/ClubAccess.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

KIVO_COMPONENT(ClubJoining)

void ClubJoining::Inject(Container& c) {
    c(dialogManager, mainServer, clubInfo, user);
}

// The order matters: membership is checked before an open request, and Enter is reached directly
// only when there is neither.
void ClubJoining::JoinOrRequest(const Club& club) {
    if (!club)
        LogUtil::LogError("basicInfo was null in JoinOrReq");
    else if (!OwnClub::Id(*clubInfo).empty())
        AskToLeave(club);
    else if (!OwnClub::AskedClubId(*clubInfo).empty())
        AskToWithdraw(club);
    else
        Enter(club);
}

void ClubJoining::AskToLeave(const Club& club) {
    // The club is captured by copy, because the answer arrives long after the caller's reference
    // may have gone.
    const auto left = [this, club](const ClubWire::LeaveClubRes& answer) {
        const ClubWire::RemoveClubMemberStatus status = answer.Status;
        // Joining goes on only after the server has confirmed the departure. A leader gets a
        // banner and stays in the old club.
        if (status == ClubWire::RemoveClubMemberStatus::SUCCESS)
            Enter(club);
        else if (status == ClubWire::RemoveClubMemberStatus::FAIL_TARGET_IS_LEADER)
            Banners::DisplayNotification(Translator::LocalizedToUpper(LocText::LEADER_CANT_LEAVE_CLUB()));
        else
            LogUtil::LogError("Unexpected fail in LeaveClub {0}", status);
    };
    // Sent as a change, or a lost answer would leave the player without any club.
    const auto leave = [this, left] {
        // Stands in for a lost answer by looking at the player's state: if the own club is gone,
        // the leaving went through and an empty answer is returned. Otherwise there is nothing to
        // recall.
        const auto recall = [clubInfo = clubInfo] {
            return OwnClub::Id(*clubInfo).empty() ? Shared<ClubWire::LeaveClubRes>::New() : nullptr;
        };
        mainServer->SendChange(mainServer->ClubService->LeaveClub(ClubWire::LeaveClubReq()),
                               {.take = {this, left}, .recall = recall, .onFail = [] {
                                    LogUtil::LogError("Unexpected fail in LeaveClub.");
                                }});
    };
    // Nothing is sent until the player says yes; the no button has no callback. The own club's
    // name is read unchecked, which holds because JoinOrRequest comes here only with a non-empty
    // own id.
    dialogManager->CreateDialog<ConfirmationDialog>()->Set(
        Translator::LocalizedToUpper(LocText::LEAVE_CURRENT_CLUB_QUESTION()),
        Translator::T(LocKey::CHANGE_CLUB_TEXT,
                      ArabicSupportUtils::FixNameIfRtl(clubInfo->SelfClubInfo()->BasicClubInfo->ClubName),
                      ArabicSupportUtils::FixNameIfRtl(club->ClubName)),
        nullptr, LocText::NO_BUTTON(), {this, leave}, LocText::YES_BUTTON());
}

// The question names the other club as soon as the server has.
void ClubJoining::AskToWithdraw(const Club& club) {
    const auto question = dialogManager->CreateDialog<ConfirmationDialog>();
    // The question appears at once in its general wording, so a slow or missing answer doesn't
    // hold it up.
    question->Set(Translator::LocalizedToUpper(LocText::CONFIRM_QUIT_TEXT()),
                  LocText::CANCEL_PREVIOUS_REQUEST_QUESTION(), nullptr, LocText::NO_BUTTON(),
                  {this, [this, club] { Enter(club); }}, LocText::YES_BUTTON());
    ClubWire::GetFullClubInfoForOutsidersReq request;
    request.ClubId = OwnClub::AskedClubId(*clubInfo);
    // The request is tied to the question rather than to this object, as its answer changes
    // nothing but that dialog's text.
    mainServer->ClubService->GetFullClubInfoForOutsiders(request).SetTarget(question).OnComplete(
        [question](const ClubWire::GetFullClubInfoForOutsidersRes& answer) {
            // An answer without a club leaves the general wording in place.
            if (answer.FullClubInfo && answer.FullClubInfo->BasicClubInfo)
                question->ChangeContent(
                    Translator::T(LocKey::CANCEL_PREVIOUS_REQUEST_QUESTION_X,
                                  ArabicSupportUtils::FixNameIfRtl(answer.FullClubInfo->BasicClubInfo->ClubName)));
        });
}

// The direct way, the one after leaving and the one after withdrawing meet here, so the level is
// checked for each of them. A club that doesn't admit by Join gets a request instead.
void ClubJoining::Enter(const Club& club) {
    if (!AreClubsOpenTo(*user))
        Banners::DisplayNotification(LocText::LEVEL_TOO_LOW_TITLE());
    else if (club->MemberAquireMethod == ClubWire::MemberAquireMethod::Join)
        Join(club->Id);
    else
        Request(club->Id);
}

void ClubJoining::Join(const std::string& clubId) {
    // Lets one join run at a time. Both the answer and the failure must reset the flag, or later
    // presses would be ignored for good.
    if (std::exchange(joining, true))
        return;
    ClubWire::JoinClubReq request;
    request.ClubId = clubId;
    const auto answered = [this](const ClubWire::JoinClubRes& answer) {
        using enum ClubWire::AddUserStatus;
        joining = false;
        if (answer.Status == SUCCESS)
            return Banners::DisplayNotification(LocText::JOINED_CLUB(), InGameNotificationType::POSITIVE);
        // A refusal means that the list showed something out of date, such as a free place in a
        // club that is now full.
        OnListOutdated.Raise();
        Banners::DisplayNotification(answer.Status == FAIL_CLUB_FULL                ? LocText::CLUB_FULL()
                                         : answer.Status == FAIL_TARGET_BLACKLISTED ? LocText::YOU_VE_BEEN_BLACKLISTED()
                                                                                    : LocText::UNKNOWN_ERROR());
    };
    const auto failed = [this] {
        joining = false;
        Banners::DisplayNotification(LocText::UNKNOWN_ERROR());
    };
    // Compares with the wanted club and not merely with "has a club", so membership elsewhere
    // isn't taken for success.
    const auto recall = [clubInfo = clubInfo, clubId] {
        return OwnClub::Id(*clubInfo) == clubId ? Shared<ClubWire::JoinClubRes>::New() : nullptr;
    };
    mainServer->SendChange(mainServer->ClubService->JoinClub(request),
                           {.take = {this, answered}, .recall = recall, .onFail = {this, failed}});
}

void ClubJoining::Request(const std::string& clubId) {
    ClubWire::RequestInvitationReq request;
    // Edit comes first, as the next line reaches into the same InvitationRequest.
    request.InvitationRequest.Edit().ClubId = clubId;
    request.InvitationRequest->InvitingUserId = user->UserId();
    mainServer->ClubService->RequestInvitation(request)
        .SetTarget(this)
        .OnFailed([] { LogUtil::LogError("Request club invitation failed."); })
        .OnComplete([this](const ClubWire::RequestInvitationRes& answer) {
            using enum ClubWire::RequestInviationStatus;
            const ClubWire::RequestInviationStatus status = answer.RequestInviationStatus;
            // Raised before the status is looked at, so a success and a refusal both count as a
            // change to the list. A failed call is just logged.
            OnListOutdated.Raise();
            if (status == SUCCESS)
                return Banners::DisplayNotification(Translator::LocalizedToUpper(LocText::REQUEST_SENT()));
            LogUtil::LogError("Request club invitation complete res: {0}", status);
            // A blacklisted sender is told so; other refusals share the general message, and their
            // status is found in the log.
            Banners::DisplayNotification(status == FAIL_SENDER_BLACKLISTED ? LocText::YOU_VE_BEEN_BLACKLISTED()
                                                                           : LocText::UNKNOWN_ERROR());
        });
}

}
