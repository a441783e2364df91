/*
 * Declares the view of a club suggestion in a chat: Set takes the sender and the suggestion, and
 * OpenClub leads to the club once one has been shown.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/player/contacts/ChatMessageJson.h"
#include "game/player/contacts/club/ClubEmblem.h"

namespace kivo {

class MainServerConnection;
class UserRepStorage;
struct Entrances;

// A friend's suggestion to join a club, with the way there.
class ClubInvitationItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void Set(const Shared<DataMainServer::UserRep>& sender, const ClubJoinSuggestionData& suggestion);
    void OpenClub();

private:
    template <class Club> void ShowClub(const Shared<Club>& club); // none: it is gone

    Ref<Text> invitationText, clubNameText;
    Ref<ClubEmblemImage> emblem;
    Ref<SceneObject> clubRoot, clubButton, loadingSign;
    // ShowClub reads it for the name and to tell the player's own suggestion, so Set stores it
    // first; it must not be none.
    Shared<DataMainServer::UserRep> author;
    std::string _clubId;

    MainServerConnection* mainServer = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    Entrances* entrances = nullptr;
};

}
