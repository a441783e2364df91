/*
 * Draws one message of a private conversation into a reusable row. SetMessage both takes a new
 * entry and redraws the current one, and tells the two apart by comparing pointers. Whether the
 * time is shown is kept in the entry, so it survives the row being given to another message.
 */
#include "game/features/chat/messages/TranslateMessageListItem.h"
#include "game/player/portraits/views/UserView.h"

namespace kivo {

// A bubble of a private conversation. The first of a group has a tail and its writer's face; a touch shows its time.
class MessageListItem : public MessageView {
public:
    void Describe(Fields& f) override;
    void SetMessage(const std::shared_ptr<ChatEntry>& message) override;
    void Highlight() override;

private:
    void ToggleDetails();

    Ref<MessageContent> content;
    // May be empty, in which case SetMessage shows the content directly.
    Ref<TranslateMessageListItem> translation; // not beside the player's own words
    Ref<UserView> userView;
    Ref<SceneObject> tail;
    Ref<Text> timeText;
    std::vector<Ref<Image>> colorableImages;
    Color defaultColor{0, 0, 1, 1}, customColor{1, 0, 0, 1}, highlightColor{0, 1, 0, 1};
    std::shared_ptr<ChatEntry> entry;
};

KIVO_COMPONENT(MessageListItem)

void MessageListItem::Describe(Fields& f) {
    f("content", content).Required()("translation", translation)("userView", userView).Required();
    f("tail", tail).Required()("timeText", timeText).Required()("colorableImages", colorableImages).Required();
    f("defaultColor", defaultColor)("customColor", customColor)("highlightColor", highlightColor);
    f("ToggleDetails", &MessageListItem::ToggleDetails);
}

void MessageListItem::SetMessage(const std::shared_ptr<ChatEntry>& message) {
    // Drawing the same entry again, as ToggleDetails does, must leave the colours alone, or a
    // touch would cut a running highlight short.
    const bool isAnother = entry != message;
    entry = message;
    // The translation part shows the content itself, in the translated or the original words, so
    // it is not shown a second time here.
    translation ? translation->Set(entry) : content->Show(entry);
    tail->SetActive(entry->startsGroup);
    userView->SetActive(entry->startsGroup);
    // The portrait is set again only when the author differs from the one it already has.
    if (entry->startsGroup && userView->User() != entry->author)
        userView->Set(entry->author, false, false);
    timeText->SetActive(entry->detailsShown);
    if (entry->detailsShown)
        timeText->SetText(Format(Culture::Invariant(), "{0:d}, {0:t}", entry->MessageLocalTime()));
    if (isAnother)
        for (const Ref<Image>& image : colorableImages) {
            // A fade left from the former message would go on colouring the reused row, so it is
            // ended before the colour is set. The content has to be shown by now, as
            // IsUnknownMedia is asked about it.
            Tween::Kill(image);
            image->SetColor(content->IsUnknownMedia() ? customColor : defaultColor);
        }
}

void MessageListItem::Highlight() {
    for (const Ref<Image>& image : colorableImages) {
        // The present colour is read as the goal before the next line overwrites it; the other way
        // round the fade would end in the highlight colour. The highlight stays for 2 seconds and
        // fades over 2 more.
        Tween::Color(image, image->GetColor(), 2).Delay(2).Ease(Ease::InSine);
        image->SetColor(highlightColor);
    }
}

void MessageListItem::ToggleDetails() {
    entry->detailsShown = !entry->detailsShown;
    SetMessage(entry);
}

}
