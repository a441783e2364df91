/*
 * Declares the panel for the club's conversation, which fills in the steps that
 * ConversationPanelBase leaves open: refreshing, making the sender and storing the read mark. Two
 * times steer it: oldestLoaded says where the next older page starts, and newestShown how far the
 * player has read. The flags beside them keep requests from overlapping and tell when the list
 * must be rebuilt.
 */
#pragma once
#include "game/features/chat/ConversationPanelBase.h"
#include "protocol/records/ClubService.h"

namespace kivo {

class ClubChatInvalidator;
class ClubConversationMessagesCache;
class ClubEmblemImage;
class ClubInfoRepresentation;
class ClubMessageSender;
class IFrameRateControl;
class LastReadClubMessage;

// The conversation of the player's club. Older pages come as the player scrolls up. The player's own message appears at
// once, and goes again if it doesn't reach the server.
class ClubConversationPanel : public ConversationPanelBase {
public:
    // PAGE_SIZE is both the number asked for and the test for more: a page with fewer messages is
    // taken as the last.
    static constexpr int CONVERSATION_LOW_FPS = 15, PAGE_SIZE = 40;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnEnable() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;

    void RefreshConversation() override;

private:
    using Message = DataMainServer::ClubService::MessageDataWithUserRep;

    void ShowClub();
    void SetAnnouncing(bool on);
    // Asks for messages from this time backwards; 0 asks for the newest.
    void GetConversationMessages(std::int64_t before);
    void ShowPage(const DataMainServer::ClubService::GetClubChatMessagesRes& page, bool isNewest);
    void Receive(const DataMainServer::ClubService::NewClubChatMessageEvt& event);
    std::shared_ptr<MessageSender> MakeSender() override;
    void ShowOwn(const DataMainServer::ClubService::SendClubChatMessageReq& request);
    MessageList::Entry EntryOf(const Message& message) const;
    bool IsWorthShowing(const ChatEntry& entry) const;
    void OpenClub();
    void MarkAsReadUpTo(std::int64_t time);
    void SendReadMark() override;

    Ref<Text> clubNameText;
    Ref<ClubEmblemImage> clubEmblem;
    Ref<SceneObject> viewClubObject, clashView;
    Ref<Toggle> announcementToggle;

    // The same object that MakeSender returns, kept under its own type because SetAnnouncing needs
    // isAnnouncing.
    std::shared_ptr<ClubMessageSender> sender;
    // In the server's timestamps. An oldestLoaded of 0 means that no page has set the mark yet.
    std::int64_t oldestLoaded = 0, newestShown = 0;
    // isOutdated outlives a disabled panel: it is set when messages were removed and cleared by
    // the next newest page shown.
    bool _isLoadingMessages = false, olderPagesMayExist = false, isOutdated = false, isInGame = false;

    // The pointers from here on are set in Inject and not owned by the panel.
    Container* container = nullptr;
    ClubInfoRepresentation* clubInfo = nullptr;
    ClubConversationMessagesCache* cache = nullptr;
    ClubChatInvalidator* invalidator = nullptr;
    LastReadClubMessage* lastRead = nullptr;
    IFrameRateControl* frameRateControl = nullptr;
};

}
