#pragma once
#include "engine/ui/Text.h"
#include "game/features/chat/messages/ChatEntry.h"
#include "game/foundation/content/WebContentLoader.h"
#include "game/player/contacts/ChatMessageJson.h"

namespace kivo {

class IWebContentLoaderDisk;

// The inside of a bubble: words, or a picture, recording, emote or invitation, whose view is made when it is needed.
// Whatever can't be read, or lies elsewhere than on the web, shows as something unknown. What couldn't be fetched goes
// on turning, and is asked for again when the connection or the conversation comes back.
class MessageContent : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnEnable() override { FetchAgain(); }

    void Show(const std::shared_ptr<ChatEntry>& entry);
    bool IsUnknownMedia() const { return isUnknown; }

private:
    bool ShowMedia();
    bool Fetch(void (MessageContent::*show)(const std::string& bytes));
    void FetchAgain();
    void ShowPicture(const std::string& bytes);
    void ShowVoice(const std::string& bytes);
    void ShowUnknown();
    Ref<SceneObject> Replace(const char* view);

    Ref<Text> messageText;
    Ref<RectTransform> mediaRoot;
    Color textColor{0.227f, 0.141f, 0.094f, 1};

    Container* container = nullptr;
    IWebContentLoaderDisk* loader = nullptr;
    std::shared_ptr<ChatEntry> shown;
    Ref<SceneObject> media;
    bool isUnknown = false, isMissing = false;
};

}
