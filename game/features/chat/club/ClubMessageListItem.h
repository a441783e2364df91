#pragma once
#include "engine/ui/Canvas.h"
#include "game/features/chat/messages/TranslateMessageListItem.h"
#include "game/ui/tooltips/TooltipTriggers.h"

namespace kivo {

class ClubInfoRepresentation;
class UserView;

// A member's message: their name in the colour of their role, the time, and at a touch what may be done to them.
class ClubMessageListItem : public MessageView, public ITooltipOptionProvider {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void SetMessage(const std::shared_ptr<ChatEntry>& message) override;
    void Highlight() override;
    TooltipWithOptions::Options GetOptions() override;

protected:
    virtual void SetRole();
    std::string AuthorName() const; // in display order

    Ref<Text> nameText;
    std::shared_ptr<ChatEntry> entry;
    Ref<CanvasGroup> highlightGroup;
    Container* container = nullptr;
    ClubInfoRepresentation* clubInfo = nullptr;

private:
    Ref<Text> sendTimeText;
    Ref<Image> roleImage;
    std::shared_ptr<Sprite> defaultSprite, inactiveSprite, officerSprite, leaderSprite;
    Ref<MessageContent> content;
    Ref<TranslateMessageListItem> translation;
    Ref<UserView> userView;
    Ref<DisplayTooltipWithOptionsOnTouch> optionsOnTouch;
};

// What concerns the whole club lights up for good.
class LastingClubMessageListItem : public ClubMessageListItem {
public:
    void Highlight() override;
};

// An officer's word to all.
class AnnouncementClubMessageListItem : public LastingClubMessageListItem {
    void SetRole() override;
};

// Who came, went or got another rank.
class SystemClubMessageNonInteractiveListItem : public LastingClubMessageListItem {
    void SetRole() override;
};

// Somebody asks to join. The row goes when the club's record says that it is decided.
class SystemClubMessageListItem : public SystemClubMessageNonInteractiveListItem {
public:
    void Describe(Fields& f) override;
    void SetMessage(const std::shared_ptr<ChatEntry>& message) override;

private:
    void Accept();
    void Decline();
    template <class Call> void Decide(const Call& call, const char* name);

    Ref<SceneObject> buttonsRoot, spinner;
};

}
