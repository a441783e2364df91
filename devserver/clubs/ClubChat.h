#pragma once
#include "devserver/Client.h"
#include "protocol/server/ClubService.h"

// A club's conversation. Who belongs to a club is read from the players' records (`rep.BasicClubInfo`).

namespace kivo::devserver {

// The clubs' service derives from this and so answers the calls of the conversation.
class ClubChatCalls : public Service<DevServer::MainServer::ClubServiceHandler> {
protected:
    virtual DataMainServer::ClubService::ClubMemberRank RankOf(Player& member) = 0; // in their own club

private:
    DataMainServer::ClubService::SendClubChatMessageRes
    SendClubChatMessage(const DataMainServer::ClubService::SendClubChatMessageReq& request) override;
    DataMainServer::ClubService::GetClubChatMessagesRes
    GetClubChatMessages(const DataMainServer::ClubService::GetClubChatMessagesReq& request) override;
    DataMainServer::ClubService::RemovePlayerMessagesFromClubChatRes RemovePlayerMessagesFromClubChat(
        const DataMainServer::ClubService::RemovePlayerMessagesFromClubChatReq& request) override;
};

// A line by a player or about one: joined, left, asks to join … Members who are online get it at once. Call it after
// telling them of the change itself.
void PostToClub(const std::string& clubId, Player& about, DataMainServer::ClubService::MessageType type,
                const std::string& text = {});
Shared<DataMainServer::ClubService::MessageDataWithUserRep> LastClubMessage(World& world, const std::string& clubId);
void ForgetClubChat(World& world, const std::string& clubId);

}
