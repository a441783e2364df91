/*
 * Fills the view of a club suggestion. Set looks first at the club in the sender's own record and
 * asks the server only when the suggestion names another one. Both ways end in ShowClub, which
 * completes the view and keeps the id that OpenClub needs.
 */
#include "game/features/chat/messages/ClubInvitationItem.h"

#include "game/features/chat/messages/ChatEntry.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/Entrances.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

KIVO_COMPONENT(ClubInvitationItem)

void ClubInvitationItem::Describe(Fields& f) {
    f("invitationText", invitationText)
        .Required()("clubNameText", clubNameText)
        .Required()("emblem", emblem)
        .Required();
    f("clubRoot", clubRoot).Required()("clubButton", clubButton).Required()("loadingSign", loadingSign).Required();
    f("OpenClub", &ClubInvitationItem::OpenClub);
}

void ClubInvitationItem::Inject(Container& c) {
    c(mainServer, userRepStorage, entrances);
}

// Reads only Id, EmblemData and ClubName of the club, so any record with these will do. Without a
// club it hides the club's part and leaves just the text.
template <class Club> void ClubInvitationItem::ShowClub(const Shared<Club>& club) {
    const bool isOwn = author->UserId == userRepStorage->UserId();
    const std::string name = UserRepExtensions::GetLocalizationFixedName(author);
    loadingSign->SetActive(false);
    clubRoot->SetActive(bool(club));
    clubButton->SetActive(club && !isOwn);
    if (!club)
        return invitationText->SetText(isOwn ? LocText::YOU_SENT_NOT_IN_CLUB_ANYMORE()
                                             : Translator::T(LocKey::NOT_IN_CLUB_ANYMORE, name));
    _clubId = club->Id;
    emblem->Set(club->EmblemData);
    ShowWritten(*clubNameText, OneLine(club->ClubName, 40));
    invitationText->SetText(isOwn ? LocText::YOU_SENT_CLUB_INVITATION()
                                  : Translator::T(LocKey::USER_WANTS_YOU_TO_JOIN_CLUB, name));
}

void ClubInvitationItem::Set(const Shared<UserRep>& sender, const ClubJoinSuggestionData& suggestion) {
    using namespace DataMainServer::ClubService;
    author = sender;
    // A sender without a club counts as an empty id. A suggestion of club 5 from a member of club
    // 5 is shown at once; from a member of club 8 it goes to the server.
    if (suggestion.ClubId == (author->BasicClubInfo ? std::string(author->BasicClubInfo->Id) : std::string()))
        return ShowClub(author->BasicClubInfo);

    GetFullClubInfoForOutsidersReq request;
    request.ClubId = suggestion.ClubId;
    // An answer without a club and a failed request both end in the look of a club that is gone.
    mainServer->ClubService->GetFullClubInfoForOutsiders(request)
        .SetTarget(this)
        .OnComplete([this](const GetFullClubInfoForOutsidersRes& answer) {
            ShowClub(answer.FullClubInfo ? Shared<BasicClubInfo>(answer.FullClubInfo->BasicClubInfo) : nullptr);
        })
        .OnFailed([this] { ShowClub(Shared<BasicClubInfo>()); });
}

void ClubInvitationItem::OpenClub() {
    // Empty until ShowClub has had a club to show, so an early click does nothing.
    if (!_clubId.empty())
        entrances->Club(_clubId);
}

}
