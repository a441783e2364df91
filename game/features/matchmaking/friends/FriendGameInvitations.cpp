/*
 * Carries a friend's invitation from its arrival to a joined game, a refusal or its withdrawal.
 * FriendGameInvitationState holds the one that waits, turns server events into its own and sends
 * the answers. The menu component and its variant at the table open a dialog for it; that dialog
 * and the panel beside the table answer through Declare and go away on OnInvitationOver, by which
 * time InvitationReceivedEvt is empty. The agreed match is kept apart from the invitation, because
 * a READY that went through ends the invitation while OnGameStart still needs the match.
 */
#include "game/features/matchmaking/friends/FriendGameInvitations.h"
#include "engine/motion/Tween.h"
#include "game/features/match/AfterTheGame.h"
#include "game/features/match/GameLauncher.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/notifications/NotificationAssets.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/table/game/GameController.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/FriendsGameService.h"

namespace kivo {

namespace Invited = DataMainServer::FriendsGame;

static constexpr float invitationSlideSeconds = 0.3f;

// --- the invitation

void FriendGameInvitationState::Inject(Container& c) {
    container = &c;
    c(connection);
}

void FriendGameInvitationState::Initialize() {
    auto& service = *connection->FriendsGameService;
    service.OnInvitationReceived.Subscribe(this, [this](const Invited::InvitationReceivedEvt& event) {
        if (IsKnown(event)) // the server repeats it after every log-in
            return;
        // The older invitation goes before the new one is stored: its OnInvitationOver takes the
        // old dialog away, and a READY given for it no longer counts.
        Forget();
        InvitationReceivedEvt = event;
        // Room() and Declare both need the event stored, so the assignment comes first. Without a
        // sender, or with a room that is not found, there is nothing to show and the answer is no.
        if (event.SenderUser && Room())
            OnInvitationReceived.RaiseGuarded("invitation to a game");
        else
            Declare(Intent::DECLINE, {});
    });
    service.OnInvitationCancelled.Subscribe(this, &FriendGameInvitationState::Forget);
    service.OnGameStart.Subscribe(this, &FriendGameInvitationState::OnGameStart);
    // The server forgets it with the connection, unless the friend waits for the end of a match.
    connection->OnConnectionStateChanged.Subscribe(this, [this] {
        if (!isAccepted)
            Forget();
    });
    container->Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, &FriendGameInvitationState::Forget);
    FriendsManager& friends = *container->Get<FriendsManager>();
    for (auto* parted : {&friends.OnUserBlocked, &friends.OnFriendRemoved})
        parted->Subscribe(this, [this](const std::string& userId) {
            if (HasInviteWaiting() && InvitationReceivedEvt->SenderUser->UserId == userId)
                Declare(Intent::DECLINE, {});
        });
}

Shared<RoomInfoBet> FriendGameInvitationState::Room() const {
    return container->Get<RoomInfosRepresentation>()->FindBetRoomInfo(InvitationReceivedEvt->BetRoomId);
}

// Sender, stake room and target must all agree: the same friend asking for 100 points after 50
// makes a new invitation. As a repetition is dropped, an accepted invitation stays accepted
// through a new log-in.
bool FriendGameInvitationState::IsKnown(const Invited::InvitationReceivedEvt& event) const {
    return HasInviteWaiting() && event.SenderUser && InvitationReceivedEvt->SenderUser &&
        InvitationReceivedEvt->SenderUser->UserId == event.SenderUser->UserId &&
        InvitationReceivedEvt->BetRoomId == event.BetRoomId &&
        InvitationReceivedEvt->TargetGamePoints == event.TargetGamePoints;
}

// The event is emptied before the listeners run, so they find nothing waiting, and a second call
// raises nothing. withdrawnMatch stays, as it belongs to the player's own invitation.
void FriendGameInvitationState::Forget() {
    agreedMatch.reset();
    isAccepted = false;
    if (std::exchange(InvitationReceivedEvt, nullptr))
        OnInvitationOver.RaiseGuarded("invitation to a game");
}

// With nothing waiting this returns without a request and without calling onFailed. Once answered,
// ACCEPT keeps the invitation, DECLINE drops it together with the agreed match, and READY drops it
// but keeps the match.
void FriendGameInvitationState::Declare(Intent intent, Callback<> onFailed) {
    if (!HasInviteWaiting())
        return;
    if (intent == Intent::READY) {
        // Stored before the request goes out, since the game may start before the answer arrives.
        // A failed request leaves it in place, so a start that comes all the same is joined.
        agreedMatch = PrivateMatchIn(*Room());
        OnReady.RaiseGuarded("readiness for a friend's game");
    }
    Invited::DeclareIntentReq request;
    request.Intent = intent;
    connection->FriendsGameService->DeclareIntent(request)
        .NotSettingTargetOnPurpose()
        .OnComplete(this,
                    [this, intent, answered = InvitationReceivedEvt] {
                        // By now the invitation may be over or replaced by a newer one; a late
                        // answer must not change the state of that one.
                        if (answered.get() != InvitationReceivedEvt.get())
                            return;
                        isAccepted = intent == Intent::ACCEPT;
                        if (isAccepted)
                            return InvitationAccepted.RaiseGuarded("invitation to a game");
                        if (intent == Intent::DECLINE) // an earlier yes that failed counts no more
                            return Forget();
                        // Forget would clear agreedMatch as well, and OnGameStart would then have
                        // no match to join, so after READY the invitation alone is dropped.
                        InvitationReceivedEvt = nullptr;
                        OnInvitationOver.RaiseGuarded("invitation to a game");
                    })
        .OnFailed([intent, onFailed] {
            LogUtil::LogError(intent == Intent::READY        ? "Failed to send ready."
                                  : intent == Intent::ACCEPT ? "Failed to accept invitation"
                                                             : "Failed to decline invitation");
            onFailed();
        });
}

// While the request is under way, a game start is joined with `match`; an empty one cancels
// without that readiness. Success and failure both end it.
void FriendGameInvitationState::Withdraw(const std::optional<MatchData>& match) {
    withdrawnMatch = match;
    const auto onAnswer = [this] { withdrawnMatch.reset(); }; // the start of a game comes before it
    connection->FriendsGameService->CancelInvitation(Invited::CancelInvitationReq())
        .NotSettingTargetOnPurpose()
        .OnComplete(this, onAnswer)
        .OnFailed(this, onAnswer);
}

void FriendGameInvitationState::OnGameStart(const Invited::GameStartEvt& event) {
    // Copied, because Forget clears agreedMatch. A yes to a friend goes before a withdrawn
    // invitation of the player's own. With neither, the start is left to PlayWithFriendsDialog,
    // which hears the same event and holds its own match.
    const std::optional<MatchData> match = agreedMatch ? agreedMatch : withdrawnMatch;
    if (!match)
        return;
    Forget();
    container->Get<GameLauncher>()->LoadBoardAndJoin(event.GameStartData, event.OpponentUserRep, *match,
                                                     [] { LogUtil::LogError("Failed to start the game"); });
}

// --- its dialog, which slides in at the side

class FriendGameInvitationDialog : public KivoBehaviour {
public:
    using Intent = FriendGameInvitationState::Intent;

    void Describe(Fields& f) override {
        f("frame", frame).Required()("sender", sender).Required()("betText", betText).Required();
        f("_targetGamePointsText", _targetGamePointsText).Required()("buttons", buttons).Required();
        f("clickBlocker", clickBlocker).Required();
        f("acceptButton", acceptButton)
            .Required()("readyButton", readyButton)
            .Required()("declineButton", declineButton)
            .Required();
    }
    void Inject(Container& c) override {
        container = &c;
        c(state, dialog, sounds);
    }

    void Awake() override {
        readyButton->OnClick(this,
                             [this] { Answer(Intent::READY, "FriendGameInvitationDialog_NotEnoughCoinsToSendReady"); });
        acceptButton->OnClick(this,
                              [this] { Answer(Intent::ACCEPT, "FriendGameInvitationDialog_NotEnoughCoinsToAccept"); });
        declineButton->OnClick(this, [this] { Answer(Intent::DECLINE, {}); });
        // The flag is read when the slide-out has ended, so it does not matter whether this or the
        // state hears of the start first.
        container->Get<MainServerConnection>()->FriendsGameService->OnGameStart.Subscribe(
            this, [this] { isStarting = true; });
        state->OnInvitationOver.Subscribe(this, [this] {
            if (!isDeclining)
                return HideFrame();
            frame->SetActive(false);
            CloseOncePressesEnd();
        });
        // The resting place plus 1.2 widths: a frame 400 wide at x = -20 hides at -20 + 480 = 460.
        // From() makes the slide begin there and end at the resting place; HideFrame returns to
        // the same hiddenX.
        hiddenX = frame->AnchoredPosition().x + frame->GetRect().Width() * 1.2f;
        Tween::AnchoredX(frame, hiddenX, invitationSlideSeconds).From().Whole();
        // A press that was meant for what it now covers ends at its paper.
        buttons->blocksRaycasts = false;
        RunAfter(invitationSlideSeconds + pressUnderWay, [this] { buttons->blocksRaycasts = true; });
        sounds->PlayTogether();
    }

    void SetGameInfo(const Shared<DataMainServer::UserRep>& from, std::int64_t betCoins, bool gameInProgress,
                     int targetGamePoints) {
        bet = betCoins;
        // One of the two buttons is shown: during a game the player can promise to come, otherwise
        // say that the game may begin.
        readyButton->SetActive(!gameInProgress);
        acceptButton->SetActive(gameInProgress);
        if (gameInProgress) // else the match has ended before this was known, and the friend waits for the player
            state->InvitationAccepted.Subscribe(this, &FriendGameInvitationDialog::HideFrame);
        sender->Set(from);
        betText->SetText(GameUtil::FormatChips(bet));
        _targetGamePointsText->SetText(Translator::T(LocKey::GOAL_PTS, targetGamePoints));
    }

    // The buttons are shut first so that no second answer leaves during the slide, and a slide-in
    // still running is killed, or two tweens would move the frame.
    void HideFrame() {
        buttons->SetInteractable(false);
        Tween::Kill(frame);
        Tween::AnchoredX(frame, hiddenX, invitationSlideSeconds).Whole().OnComplete(this, [this] {
            // With a game on its way the dialog stays up while the table loads, and closes after
            // the timeout if it is still there.
            if (!isStarting)
                return CloseOncePressesEnd();
            RunAfter(Constants::GAMESERVER_CONNECT_ATTEMPT_TIMEOUT, {dialog.Get(), &IDialog::CloseDialog});
        });
    }

private:
    static constexpr float pressUnderWay = 0.5f; // the player has seen something else than what is there by then

    // Until then its place takes the presses that were meant for its buttons: a stake may lie beneath.
    void CloseOncePressesEnd() { RunAfter(pressUnderWay, {dialog.Get(), &IDialog::CloseDialog}); }

    void Answer(Intent intent, const std::string& storeOrigin) {
        // Declining needs no coins. When they are lacking for a yes, nothing is sent and the
        // buttons stay usable for another answer.
        if (intent != Intent::DECLINE && !HasCoinsOrOpenStore(*container, bet, storeOrigin))
            return;
        buttons->SetInteractable(false);
        isDeclining = intent == Intent::DECLINE;
        clickBlocker->SetActive(intent == Intent::READY); // an advert, opened now, would hide the game that begins
        state->Declare(intent, {this, [this] {
                                    buttons->SetInteractable(true);
                                    clickBlocker->SetActive(false);
                                }});
    }

    Ref<RectTransform> frame;
    Ref<SceneObject> clickBlocker; // over the whole screen
    Ref<UserView> sender;
    Ref<Text> betText, _targetGamePointsText;
    Ref<CanvasGroup> buttons;
    Ref<Button> acceptButton, readyButton, declineButton;
    std::int64_t bet = 0;
    float hiddenX = 0;
    bool isDeclining = false;
    bool isStarting = false; // the game: its table will end this scene

    Container* container = nullptr;
    FriendGameInvitationState* state = nullptr;
    Ref<IDialog> dialog;
    INotificationAudioPlayer* sounds = nullptr;
};
KIVO_COMPONENT(FriendGameInvitationDialog)

void FriendGameInvitationInMenu::Inject(Container& c) {
    container = &c;
    c(state);
}

void FriendGameInvitationInMenu::Start() {
    state->OnInvitationReceived.Subscribe(this, [this] { Show(IsGameInProgress()); });
    StartRoutine(GiveWayToLessons());
}

// Shows what waits once no lesson has steps and hides it when one begins. The first turn also
// finds an invitation older than this scene, and a hidden one comes back after the lesson, since
// hiding sends no answer.
Routine FriendGameInvitationInMenu::GiveWayToLessons() {
    const auto* lessons = container->Get<TutorialState>();
    for (;;) {
        co_await Until([&] { return !lessons->HasSteps(); });
        Show(IsGameInProgress());
        co_await Until([&] { return lessons->HasSteps(); });
        Hide();
    }
}

void FriendGameInvitationInMenu::Show(bool gameInProgress) {
    // HasInviteWaiting comes first because Room() reads the stored event. An invitation accepted
    // during a game is shown by FriendlyGameWaitingUI instead, until ShowInvitationAfterGame calls
    // this with false.
    if (!state->HasInviteWaiting() || !state->Room() || (gameInProgress && state->IsAccepted()) ||
        container->Get<TutorialState>()->HasSteps())
        return;
    Hide();
    const auto dialog =
        container->Get<DialogManager>()->CreateDialog<FriendGameInvitationDialog>("UI/FriendGameInvitationDialog");
    const auto& invitation = *state->InvitationReceivedEvt;
    dialog->SetGameInfo(invitation.SenderUser, state->Room()->BetCoins, gameInProgress, invitation.TargetGamePoints);
    shown = &dialog->Owner();
}

void FriendGameInvitationInMenu::Hide() {
    if (shown)
        shown->GetComponent<FriendGameInvitationDialog>()->HideFrame();
}

// Without a GameController there is no stage to ask for, so nothing is subscribed. AfterEndDialog
// brings back an accepted invitation, now with the READY button.
void FriendGameInvitationInGame::Start() {
    if (!container->Has<GameController>())
        return;
    container->Get<MatchEvents>()->AfterEndDialog.Subscribe(this, &FriendGameInvitationInMenu::ShowInvitationAfterGame);
    FriendGameInvitationInMenu::Start();
}

bool FriendGameInvitationInGame::IsGameInProgress() const {
    return container->Get<GameController>()->GameStage != GameStage::DONE;
}

// --- the friend who waits beside the table

class FriendlyGameWaitingUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("group", group)
            .Required()("arrow", arrow)
            .Required()("friendView", friendView)
            .Required()("betText", betText)
            .Required();
        f("expandButton", expandButton).Required()("declineButton", declineButton).Required()("face", face).Required();
        f("Toggle", &FriendlyGameWaitingUI::Toggle)("Decline", &FriendlyGameWaitingUI::Decline);
    }
    void Inject(Container& c) override { c(state); }

    void Awake() override {
        SetVisible(false);
        state->InvitationAccepted.Subscribe(this, &FriendlyGameWaitingUI::ShowFriend);
        state->OnInvitationOver.Subscribe(this,
                                          [this] { Slide(false).OnComplete(this, [this] { SetVisible(false); }); });
    }

    void Start() override {
        if (state->IsAccepted()) // before the way to the table was lost
            ShowFriend();
    }

private:
    void ShowFriend() {
        // Needs the invitation still stored, which ACCEPT leaves in place, and a room that was
        // found when it arrived.
        friendView->Set(state->InvitationReceivedEvt->SenderUser);
        betText->SetText(GameUtil::FormatChips(state->Room()->BetCoins));
        SetVisible(true);
    }
    void SetVisible(bool visible) { group->SetActive(visible); }
    void Toggle() { Slide(!expanded); }
    // Hides nothing itself: OnInvitationOver closes the panel once the refusal went through. After
    // a failure it stays, and the player can decline again.
    void Decline() { state->Declare(FriendGameInvitationState::Intent::DECLINE, {}); }

    // Returns the panel's tween, so that a caller can act when the slide has ended. Toggle may
    // come in the middle of a slide, hence the older tweens are killed before new ones pull the
    // other way.
    Tween Slide(bool expand) {
        expanded = expand;
        declineButton->SetInteractable(expand); // else it lies beyond the window, where the arrow keys would find it
        RectTransform& panel = group->GetRect();
        Tween::Kill(panel);
        Tween::Kill(arrow);
        Tween::LocalRotate(arrow, Vec3(0, 0, expand ? 0 : 180), invitationSlideSeconds);
        Tween::AnchoredX(arrow, expand ? 73 : 35, invitationSlideSeconds);
        Tween::Kill(face);
        // An anchored position counts from the parent, so the parent changes first: (0, 118) is
        // meant within the panel, (30, 0) within the button.
        face->SetParent(expand ? &panel : expandButton.Get());
        Tween::AnchoredPosition(face, expand ? Vec2(0, 118) : Vec2(30, 0), invitationSlideSeconds);
        Tween::Scale(face, expand ? 1.8f : 1, invitationSlideSeconds);
        return Tween::AnchoredX(panel, expand ? -250 : 10, invitationSlideSeconds);
    }

    Ref<SceneObject> group;
    Ref<RectTransform> arrow, face, expandButton;
    Ref<UserView> friendView;
    Ref<Text> betText;
    Ref<Button> declineButton;
    bool expanded = false;
    FriendGameInvitationState* state = nullptr;
};
KIVO_COMPONENT(FriendlyGameWaitingUI)

}
