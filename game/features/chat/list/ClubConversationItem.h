/*
 * Declares the row for the player's club, which redraws itself from clubInfo and lastRead and
 * leaves it to the subscribers of OnItemClick what a click does.
 */
#pragma once
#include "engine/ui/Text.h"
#include "game/player/contacts/club/ClubEmblem.h"

namespace kivo {

class ClubInfoRepresentation;
class FlagLoader;
class LastReadClubMessage;

// Above the friends: the conversation of the player's club, while there is one.
class ClubConversationItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void MarkAsCurrent(bool current);
    Event<> OnItemClick;

private:
    void Refresh();
    void Clicked() { OnItemClick.Raise(); }

    Ref<Text> nameText, previewText, onlineText;
    Ref<ClubEmblemImage> emblem;
    Ref<Image> flag, background;
    std::shared_ptr<Sprite> normalSprite, selectedSprite;
    Ref<SceneObject> _unreadMessagesObj;
    // The last colour isn't set through Describe: Start reads it from onlineText, so that Refresh
    // can return to it after the grey for nobody online.
    Color _messageNormalColor{1, 1, 1, 1}, _messageUnreadColor{0.5f, 0.5f, 0.5f, 1}, _originalOnlineMembsColor;

    FlagLoader* flagLoader = nullptr;
    ClubInfoRepresentation* clubInfo = nullptr;
    LastReadClubMessage* lastRead = nullptr;
};

}
