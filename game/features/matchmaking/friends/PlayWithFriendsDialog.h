#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "game/features/matchmaking/Stakes.h"
#include "game/player/portraits/views/UserView.h"
#include "protocol/records/FriendsGameService.h"
#include "protocol/records/FriendsService.h"

namespace kivo {

class FriendGameInvitationState;
class IDialog;
class MainServerConnection;
class PlayWithFriendBet;
class PlayWithFriendUser;

// The player invites a friend to a game: whom, for which stake, and up to how many points.
class PlayWithFriendsDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/PlayWithFriendsDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void OnDestroy() override;

    void SetOpponent(const Shared<DataMainServer::UserRep>& user, bool scrollToFriend = true);
    void CloseDialog();

private:
    template <class Row> Ref<Row> AddRow(const Ref<SceneObject>& rowTemplate);
    void LoadFriends();
    void SortFriends();
    void OnFriendUpdated(const Shared<DataMainServer::Friends::FriendRep>& updated);
    void Play();
    void OnInvited(DataMainServer::FriendsGame::InviteFriendResult result);
    void OnIntentReceived(const DataMainServer::FriendsGame::IntentReceivedEvt& event);
    void OnGameStart(const DataMainServer::FriendsGame::GameStartEvt& event);
    void CancelInvitation();
    void SetWaiting(bool waiting); // for the friend; else the player chooses
    Ref<PlayWithFriendBet> ChosenBet() const;
    void ShowStake();

    Ref<SceneObject> friendTemplate, betTemplate, noFriendsMessage;
    Ref<ScrollView> friendList, betList;
    Ref<UserView> me, opponent;
    Ref<Button> playButton, cancelButton;
    Ref<CanvasGroup> mainPanel, waitingPanel;
    Ref<Text> waitingText, stakeText; // what the game costs stands on the button that begins it
    Ref<SceneObject> stake;
    Ref<Toggle> _targetPoints50Toggle, _targetPoints100Toggle; // else it is 30

    std::vector<Ref<PlayWithFriendUser>> users;
    std::vector<Ref<PlayWithFriendBet>> bets;
    Ref<PlayWithFriendBet> wantedBet; // which the player has pressed
    Shared<DataMainServer::UserRep> activeOpponent;
    std::optional<MatchData> invitedTo; // also while the answer is out, which may be lost

    Container* container = nullptr;
    FriendGameInvitationState* invitations = nullptr;
    Ref<MainServerConnection> connection;
    Ref<IDialog> dialog;
};

}
