/*
 * Keeps conversation entries in a pooled list and lets other code steer it through a few calls and
 * one event. A request to load only sets a flag, so repeated requests amount to one. Clicks travel
 * upwards: a ConversationListItem row looks for this class among its parents and raises
 * OnListItemClick with its own entry.
 */
#pragma once
#include "game/features/chat/list/ConversationEntry.h"
#include "game/ui/motion/FadeInOut.h"

namespace kivo {

class ClubConversationItem;
class ConversationsManager;
class UserRepStorage;

// The player's friends and conversations as one list. While it is hidden it only notes that it has to load again.
class ConversationList : public QueueObjectPool<ConversationEntry> {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

    void RequestGetConversations() { loadWanted = true; }
    void SetCurrentConversation(const std::string& userId); // empty for none
    void SetCurrentConversationClub();
    // Hands out a reference to the member, so a caller that outlives the list has to copy the Ref.
    const Ref<ClubConversationItem>& ClubItem() const { return _clubConversationItem; }

    Event<const ConversationEntry&> OnListItemClick;

private:
    using Entry = std::shared_ptr<ConversationEntry>;

    void GetConversations();
    void Rebuild(const std::vector<Shared<Conversation>>& conversations);
    void TakeMessage(const ConversationMessage& message, std::int64_t conversationId, bool sentByMe);
    bool Change(const std::function<bool(const ConversationEntry&)>& isMeant,
                const std::function<void(ConversationEntry&)>& change);
    void ChangeConversation(std::int64_t id, const std::function<void(ConversationEntry&)>& change);

    Ref<ClubConversationItem> _clubConversationItem;
    Ref<FadeInOut> emptyListItem, loadingPanel;
    Ref<SceneObject> _cleanFriendListItem;
    std::string currentConversationUserId;
    // loadWanted starts out set, so the first load needs no call of RequestGetConversations.
    bool loadWanted = true, _getConversationInProgress = false, isInMenu = false;

    FriendsManager* friendsManager = nullptr;
    ConversationsManager* conversationsManager = nullptr;
    MainServerConnection* mainServer = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    PrivateChatForwarder* forwarder = nullptr;
};

}
