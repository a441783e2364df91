#pragma once
#include "game/features/matchmaking/Stakes.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/FriendsGameService.h"

namespace kivo {

class MainServerConnection;

// A friend's invitation to a game, from its arrival until it is declined, withdrawn or played. It outlives dialogs and
// scenes, and so it is what joins the game.
class FriendGameInvitationState : public Initializable, public Mortal {
public:
    using Invitation = Shared<DataMainServer::FriendsGame::InvitationReceivedEvt>;
    using Intent = DataMainServer::FriendsGame::InviteResponseIntent;

    void Inject(Container& c);
    void Initialize() override;

    bool HasInviteWaiting() const { return static_cast<bool>(InvitationReceivedEvt); }
    bool IsAccepted() const { return isAccepted; }                 // it waits for the end of a game
    Shared<DataMainServer::RoomInfosNS::RoomInfoBet> Room() const; // of the one that waits
    // After ACCEPT it goes on waiting, for the end of the game that is played now.
    void Declare(Intent intent, Callback<> onFailed);
    // The player's own invitation, whose dialog is gone. Where the friend was quicker, `match` is played.
    void Withdraw(const std::optional<MatchData>& match);

    Invitation InvitationReceivedEvt; // a newer one replaces it
    Event<> OnInvitationReceived, InvitationAccepted, OnInvitationOver;
    Event<> OnReady; // the player has said so, and the game may begin at any moment

private:
    bool IsKnown(const DataMainServer::FriendsGame::InvitationReceivedEvt& event) const;
    void Forget();
    void OnGameStart(const DataMainServer::FriendsGame::GameStartEvt& event);

    std::optional<MatchData> agreedMatch, withdrawnMatch;
    bool isAccepted = false;
    Container* container = nullptr;
    MainServerConnection* connection = nullptr;
};

// Shows invitations as they come, and one that waits already. None is shown during a lesson, which lets nobody answer.
class FriendGameInvitationInMenu : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;
    void ShowInvitationAfterGame() { Show(false); }

protected:
    virtual bool IsGameInProgress() const { return false; }
    Container* container = nullptr;

private:
    Routine GiveWayToLessons();
    void Show(bool gameInProgress);
    void Hide();
    FriendGameInvitationState* state = nullptr;
    Ref<SceneObject> shown;
};

class FriendGameInvitationInGame : public FriendGameInvitationInMenu {
public:
    void Start() override;

protected:
    bool IsGameInProgress() const override;
};

}
