/*
 * Holds the talk of each club in the world and serves it to the members' games. Lines typed by
 * players, notices from other code and the small talk of residents all end in AddClubMessage,
 * which stamps, stores and pushes them, so order and length are kept in that one place. Reading
 * goes backwards through the same list by time. The caller's club is looked up anew on each call,
 * and a delayed resident's line looks at membership only when it is spoken.
 */
#include "devserver/clubs/ClubChat.h"

#include "devserver/Pages.h"
#include "devserver/friends/SmallTalk.h"
#include "devserver/services/DataUploadService.h"

namespace kivo::devserver {

namespace club_chat = DataMainServer::ClubService;

namespace {

// Stamps within a list rise strictly, because lines are appended only by AddClubMessage. Looking
// up an unknown club with [] makes an empty list for it.
struct ClubConversations {
    std::map<std::string, std::vector<Shared<club_chat::MessageData>>> byClub; // the oldest first
    KIVO_KEPT(ClubConversations, byClub)
};

std::string ChatClubOf(const Player& player) {
    return player.rep.BasicClubInfo ? std::string(player.rep.BasicClubInfo->Id) : std::string();
}

// The author's rep is taken as it is now, not as it was when the line was written. If the author
// can't be found, UserRep stays unset and the message is still delivered.
club_chat::MessageDataWithUserRep WithAuthor(World& world, const Shared<club_chat::MessageData>& message) {
    club_chat::MessageDataWithUserRep both;
    for (std::string& media : message->MediaAttachmentsJson)
        RenewUploads(world, media);
    both.MessageData = message;
    if (const Player* author = world.FindPlayer(message->UserId))
        both.UserRep = author->rep;
    return both;
}

void AddClubMessage(World& world, const std::string& clubId, club_chat::MessageData message) {
    constexpr std::size_t mostKept = 5'000;
    auto& messages = world.Get<ClubConversations>().byClub[clubId];
    // Pages are cut by time, so no two share one; and it is later than the change that it may tell of.
    const std::int64_t latest = messages.empty() ? 0 : std::int64_t(messages.back()->SendTimestamp);
    // If the last stamp is 1000 and the clock gives 990, the new line gets 1001. With equal
    // stamps, a page that ended between two such lines would lose the second, since
    // GetClubChatMessages takes only strictly older ones.
    message.SendTimestamp = std::max(World::UtcTicks(0.001), latest + 1);
    messages.push_back(message);
    // One line comes in per call, so dropping one is enough to hold the limit: the 5,001st pushes
    // out the oldest.
    if (messages.size() > mostKept)
        messages.erase(messages.begin());

    club_chat::NewClubChatMessageEvt event;
    event.NewMessage = WithAuthor(world, messages.back());
    // A client counts only while its player still points back to it, so an older connection of the
    // same player gets nothing. The sender isn't left out and receives their own line too.
    for (const Client* client : world.clients)
        if (client->player && client->player->client == client && ChatClubOf(*client->player) == clubId)
            if (auto* service = client->Find<Service<DevServer::MainServer::ClubServiceHandler>>())
                service->PushNewClubChatMessage(event);
}

// Posts through PostToClub and not through SendClubChatMessage, so a resident's line never sets
// off another reply. A club without residents stays silent, and the check for that also keeps the
// upper bound of the draw from becoming -1.
void LetAResidentSpeak(World& world, const std::string& clubId, std::string_view heard) {
    std::vector<Player*> members = world.Residents();
    std::erase_if(members, [&](const Player* resident) { return ChatClubOf(*resident) != clubId; });
    if (!members.empty())
        PostToClub(clubId, *members[world.Number(0, static_cast<int>(members.size()) - 1)],
                   club_chat::MessageType::NORMAL, SmallTalk(world, heard));
}

const Page clubTalkPage("/debug/chat/club", "?count=1: residents write in the clubs of all who are online",
                        [](World& world, const HttpRequest& request) {
                            // A speaker is drawn anew for each line. A count of zero or less
                            // writes nothing, and 5,000 is as many lines as a club keeps.
                            for (const auto& player : world.Players())
                                if (player->client && !ChatClubOf(*player).empty())
                                    for (int i = 0; i < std::min(QueryNumber(request, "count", 1), 5'000.0); ++i)
                                        LetAResidentSpeak(world, ChatClubOf(*player), {});
                        });

}

club_chat::SendClubChatMessageRes ClubChatCalls::SendClubChatMessage(const club_chat::SendClubChatMessageReq& request) {
    World& world = GetWorld();
    const std::string clubId = ChatClubOf(GetPlayer());
    const auto answer = [](club_chat::SendChatMsgStatus status) {
        club_chat::SendClubChatMessageRes result;
        result.Status = status;
        return result;
    };
    // Has to come before RankOf, which speaks of the rank in the member's own club.
    if (clubId.empty())
        return answer(club_chat::SendChatMsgStatus::FAIL_SENDER_DOESNT_BELONG_TO_CLUB);
    if (request.IsAnnouncement && RankOf(GetPlayer()) == club_chat::ClubMemberRank::NormalMember)
        return answer(club_chat::SendChatMsgStatus::FAIL_SENDER_NO_PERMISSIONS);
    // At most one attachment, and an id of 1 to 64 bytes. The id is needed below to recognise a
    // message that is sent again.
    if (request.MediaAttachmentsJson.size() > 1 || request.Id.empty() || request.Id.size() > 64)
        throw std::runtime_error("that is no message");
    // Empty text skips the check only when there is an attachment to carry the message.
    if (!request.Text.empty() || request.MediaAttachmentsJson.empty())
        CheckMessage(world, request.Text);
    for (const std::string& media : request.MediaAttachmentsJson)
        CheckMessage(world, media);

    // Only the kept lines are searched, so the id of a line that was already dropped counts as
    // new.
    const auto& messages = world.Get<ClubConversations>().byClub[clubId];
    if (std::ranges::any_of(messages, [&](const auto& known) { return known->Id == request.Id; }))
        return answer(club_chat::SendChatMsgStatus::SUCCESS); // sent once more
    club_chat::MessageData message;
    message.Type = request.IsAnnouncement ? club_chat::MessageType::ANNOUCEMENT : club_chat::MessageType::NORMAL;
    message.UserId = GetPlayer().Id();
    message.Text = request.Text;
    message.MediaAttachmentsJson = request.MediaAttachmentsJson;
    message.Id = request.Id;
    AddClubMessage(world, clubId, message);
    // The club id and the text are captured by value because the request is gone by the time this
    // runs.
    world.schedule.Later(
        3, [&world, clubId, heard = std::string(request.Text)] { LetAResidentSpeak(world, clubId, heard); });
    return answer(club_chat::SendChatMsgStatus::SUCCESS);
}

club_chat::GetClubChatMessagesRes ClubChatCalls::GetClubChatMessages(const club_chat::GetClubChatMessagesReq& request) {
    const std::string clubId = ChatClubOf(GetPlayer());
    if (clubId.empty())
        throw std::runtime_error("not in a club");
    const auto& messages = GetWorld().Get<ClubConversations>().byClub[clubId];
    // A start of zero or less means the newest page. With stamps 10, 20, 30 and two wanted, the
    // first call gives 30 and 20; asking again from 20 gives 10.
    const std::int64_t before = request.PaginationStartTimestamp > 0 ? request.PaginationStartTimestamp : INT64_MAX;
    // A request for 250 lines gets 100 at most, and a negative one gets none.
    const int wanted = std::clamp<int>(request.ItemsToGet, 0, 100);

    club_chat::GetClubChatMessagesRes answer;
    answer.MessageList.Edit();
    for (auto message = messages.rbegin(); message != messages.rend() && std::ssize(answer.MessageList) < wanted;
         ++message)
        if ((*message)->SendTimestamp < before)
            answer.MessageList.push_back(WithAuthor(GetWorld(), *message));
    return answer;
}

// The leader may silence anybody, an officer those below the officers.
club_chat::RemovePlayerMessagesFromClubChatRes
ClubChatCalls::RemovePlayerMessagesFromClubChat(const club_chat::RemovePlayerMessagesFromClubChatReq& request) {
    using Rank = club_chat::ClubMemberRank;
    const std::string clubId = ChatClubOf(GetPlayer());
    Player* author = GetWorld().FindPlayer(request.UserId);
    // Somebody without a club is treated as a normal member and so refused below, without RankOf
    // being asked.
    const Rank mine = clubId.empty() ? Rank::NormalMember : RankOf(GetPlayer());
    if (mine == Rank::NormalMember ||
        (mine != Rank::Leader && author && ChatClubOf(*author) == clubId && RankOf(*author) != Rank::NormalMember))
        throw std::runtime_error("not allowed");

    // The lines stay in the list with their ids and stamps and lose only their content, so paging
    // is undisturbed and a repeated send is still recognised. Notices about the player, such as
    // joining, are of other types and remain. Nothing is pushed to the members here.
    for (const auto& message : GetWorld().Get<ClubConversations>().byClub[clubId])
        if (message->UserId == request.UserId &&
            (message->Type == club_chat::MessageType::NORMAL || message->Type == club_chat::MessageType::ANNOUCEMENT)) {
            message->MessageDeleted = true;
            message->Text = "";
            message->MediaAttachmentsJson = nullptr;
        }
    return {};
}

// Takes the club from the argument and not from the player, who needn't belong to it, for example
// when asking to join. Neither the text check nor the search for a repeated id is done here; the
// id is made fresh.
void PostToClub(const std::string& clubId, Player& about, club_chat::MessageType type, const std::string& text) {
    club_chat::MessageData message;
    message.Type = type;
    message.UserId = about.Id();
    message.Text = text;
    message.Id = World::NewId();
    AddClubMessage(about.world, clubId, message);
}

// Gives an empty handle when nothing has been said in the club.
Shared<club_chat::MessageDataWithUserRep> LastClubMessage(World& world, const std::string& clubId) {
    const auto& messages = world.Get<ClubConversations>().byClub[clubId];
    return messages.empty() ? Shared<club_chat::MessageDataWithUserRep>() : WithAuthor(world, messages.back());
}

// A later post under the same id would start a new, empty list.
void ForgetClubChat(World& world, const std::string& clubId) {
    world.Get<ClubConversations>().byClub.erase(clubId);
}

}
