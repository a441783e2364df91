/*
 * Sends the player's messages to the club and tells its listeners about each one before the server
 * has answered. OnSending carries the finished request, so that a row can be shown at once, and
 * OnTakenBack later names the same id if the call fails. The club is fixed when the sender is made
 * and compared again at each Send.
 */
#include "game/features/chat/club/ClubMessageSender.h"

#include "game/features/clubs/members/OwnClub.h"
#include "game/foundation/helpers/Guid.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

ClubMessageSender::ClubMessageSender(Container& c) {
    c(mainServer, clubInfo);
    clubId = OwnClub::Id(*clubInfo);
}

// Returns false only if the player's club has changed. True means that the message was handed
// over, not that it has arrived.
bool ClubMessageSender::Send(const OutgoingMessage& message) {
    using Status = DataMainServer::ClubService::SendChatMsgStatus;
    if (OwnClub::Id(*clubInfo) != clubId) // the server would hand it to the next one
        return Fail(message, LocText::YOU_NO_LONGER_BELONG_TO_THE_CLUB()), false;
    Request request;
    // Made here and not by the server, so that the row shown at once and a later OnTakenBack speak
    // of the same message.
    request.Id = NewGuid();
    request.IsAnnouncement = isAnnouncing && message.body.empty();
    request.MediaAttachmentsJson.Edit();
    if (message.body.empty())
        request.Text = message.text;
    else
        request.MediaAttachmentsJson.push_back(message.body);
    // Raised before the call, so that the row is there before a failure could take it back.
    OnSending.RaiseGuarded("club message", request);

    mainServer->ClubService->SendClubChatMessage(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([](const DataMainServer::ClubService::SendClubChatMessageRes& answer) {
            if (answer.Status == Status::FAIL_SENDER_DOESNT_BELONG_TO_CLUB)
                Banners::DisplayNotification(LocText::YOU_NO_LONGER_BELONG_TO_THE_CLUB());
            else if (answer.Status == Status::FAIL_SENDER_NO_PERMISSIONS)
                Banners::DisplayNotification(LocText::NO_PERMISSIONS());
        })
        .OnFailed([self = shared_from_this(), message, id = std::string(request.Id)] {
            // The callback holds a shared pointer to the sender, so a failure can still be
            // reported after the panel has let go of it.
            LogUtil::LogError("DEBUG SendClubChatMessage fail");
            self->OnTakenBack.RaiseGuarded("club message", id);
            self->Fail(message);
        });
    return true;
}

}
