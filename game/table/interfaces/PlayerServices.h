#pragma once
#include "engine/core/Callback.h"
#include "engine/ui/Image.h"
#include "game/services/account/UserRepStorage.h"

// What the table asks of the features around the players.
namespace kivo {

class PauseMenuPanel;

// Faces and flags, which may arrive later than asked, and those of invented players.
class IPlayerPictures {
public:
    virtual ~IPlayerPictures() = default;
    virtual void ShowAvatar(const Ref<Image>& target, const UserRepRef& user) = 0;
    virtual void ShowFlag(const Ref<Image>& target, const std::string& countryCode) = 0;
    virtual std::string RandomAvatar(const std::string& seed) = 0; // the same for the same seed
    virtual std::string RandomMaleName() = 0; // one that is at home where the player's language is spoken
};

// Conversations inside the pause menu.
class IPauseMenuConversations {
public:
    virtual ~IPauseMenuConversations() = default;
    virtual void OpenPrivateConversation(const UserRepRef& recipient) = 0;
    virtual void OpenClubConversation() = 0;
    virtual bool IsOpen() const = 0;
    virtual void Close() = 0;
    virtual RectTransform& ListPanel() = 0; // at the right
    virtual RectTransform& OpenPanel() = 0; // beside it, for the conversation that is open
    Event<bool> OpenChanged;
};

// Knows where a message's sender can be answered. The pause menu enters itself while it exists.
class IConversationPanels {
public:
    virtual ~IConversationPanels() = default;
    virtual void SetPauseMenuPanel(Ref<PauseMenuPanel> panel) = 0; // none when it is gone
};

// A button or bubble beside a seat that wants to know who sits there.
class ISeatFollower {
public:
    virtual ~ISeatFollower() = default;
    virtual void SetSeat(const UserRepRef& user) = 0;
    virtual bool OnlyInNetworkGames() const { return false; } // nobody befriends the teacher
};

}
