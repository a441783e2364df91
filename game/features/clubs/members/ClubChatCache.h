#pragma once
#include "engine/core/Container.h"
#include "protocol/NetworkUtil.h"
#include "protocol/records/ClubService.h"

namespace kivo {

class ClubInfoRepresentation;

// The last page of the club's conversation, until anything is said or the player logs in again.
class ClubConversationMessagesCache : public Mortal {
public:
    using Request = DataMainServer::ClubService::GetClubChatMessagesReq;
    using Answer = DataMainServer::ClubService::GetClubChatMessagesRes;

    void Inject(Container& c);

    void StoreResult(const Request& request, const Answer& answer);
    Shared<Answer> GetCachedMessages(const Request& request) const; // none unless exactly this was asked
    void ClearCache() { cachedAnswer = nullptr; }

private:
    ClubInfoRepresentation* clubInfo = nullptr;
    std::string _clubId;
    Bytes cachedRequest;
    Shared<Answer> cachedAnswer;
};

// Says that the conversation as it was loaded is no longer true: messages were removed.
class ClubChatInvalidator {
public:
    void Inject(Container& c) { c(cache); }

    bool Valid() const { return valid; }
    void Invalidate();
    void HandleChatLoaded() { valid = true; }
    Event<> OnInvalidate;

private:
    ClubConversationMessagesCache* cache = nullptr;
    bool valid = true;
};

}
