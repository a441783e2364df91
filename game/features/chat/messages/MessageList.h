#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/chat/messages/ChatEntry.h"
#include "game/ui/motion/FadeInOut.h"

#include <unordered_set>

namespace kivo {

// A row of a conversation: the date where a day begins, and below it whichever look its message needs.
class MessageRow : public ObjectPoolItemView<ChatEntry> {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void SetState(std::shared_ptr<ChatEntry> entry) override;

private:
    Ref<SceneObject> dateHeader;
    Ref<Text> dateText;
    Ref<Transform> inside;
    Container* container = nullptr;
    std::map<std::string, Ref<MessageView>> looks; // by template; made when first needed
};

// The messages of a conversation, the newest at the bottom. It follows what arrives unless the player reads further up.
class MessageList : public QueueObjectPool<ChatEntry> {
public:
    using Entry = std::shared_ptr<ChatEntry>;

    void Describe(Fields& f) override;
    void Start() override;
    void Update() override;

    bool ContainsMessage(const std::string& id) const { return ids.contains(id); }
    void AddLive(const Entry& entry, bool isOwn);
    // Answers whether the list began anew: it does where it knows none of them, so that no hole is left in it.
    bool AddNewest(const std::vector<Entry>& page);
    void AddOlder(const std::vector<Entry>& page);
    void SetTime(const std::string& id, std::int64_t time); // of one that the device's clock has placed
    void ShowChanged(const Entry& entry);                   // in whichever row it is by now
    void RemoveIf(const std::function<bool(const ChatEntry&)>& goes);
    void RemoveAllMessages();

    void SetLoading(bool loading);
    void SetFailed(); // nobody knows whether it is empty
    bool IsAtOldest() const;

private:
    void ScrollToEnd(float seconds, Ease ease = Ease::OutSine); // at once where it takes no time
    void Place(const Entry& entry);
    void Relink(int index); // to the entry before it
    bool IsFarFromEnd() const;
    void ShowEmptiness();

    Ref<ScrollView> scrollView;
    Ref<FadeInOut> newMessageFade;
    Ref<Button> newMessageButton;
    Ref<FadeInOut> emptyListItem, loadingPanel;
    Ref<CanvasGroup> contentFade;
    std::unordered_set<std::string> ids;
    Tween scrolling;
    bool isLoading = true;
};

}
