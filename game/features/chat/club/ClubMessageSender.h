#pragma once
#include "game/features/chat/composing/MessageSender.h"
#include "protocol/records/ClubService.h"

namespace kivo {

class ClubInfoRepresentation;
class Container;
class MainServerConnection;

// To the club that the player belongs to as it is made. A message is shown at once, and taken back if it doesn't reach
// the server.
class ClubMessageSender : public MessageSender, public std::enable_shared_from_this<ClubMessageSender> {
public:
    using Request = DataMainServer::ClubService::SendClubChatMessageReq;

    explicit ClubMessageSender(Container& c);
    bool Send(const OutgoingMessage& message) override;

    bool isAnnouncing = false; // with words; media are never announcements
    Event<const Request&> OnSending;
    Event<const std::string&> OnTakenBack; // the message's id

private:
    std::string clubId;
    MainServerConnection* mainServer = nullptr;
    ClubInfoRepresentation* clubInfo = nullptr;
};

}
