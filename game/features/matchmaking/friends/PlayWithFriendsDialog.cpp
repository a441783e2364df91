/*
 * Lets the player choose a friend, a stake and a target, sends the invitation and waits for the
 * friend. The toggles hold the chosen stake and activeOpponent the friend. Play fills invitedTo,
 * on which the rest depends: while it holds a match, OnGameStart joins the game, and OnDestroy
 * hands the withdrawal to FriendGameInvitationState, which outlives this dialog. A refusal, a lost
 * connection, an invitation from somebody else or the start itself empties it. SetWaiting moves
 * between choosing and waiting.
 */
#include "game/features/matchmaking/friends/PlayWithFriendsDialog.h"
#include "engine/core/Utf.h"
#include "engine/core/World.h"
#include "engine/motion/Tween.h"
#include "game/features/match/GameLauncher.h"
#include "game/features/matchmaking/friends/FriendGameInvitations.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/banners/InGameWarning.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/ui/dialogs/IDialog.h"
#include "protocol/clients/FriendsGameService.h"

namespace kivo {

namespace Inviting = DataMainServer::FriendsGame;

static void WarnInRed(const std::string& text) {
    InGameWarning::Create(text, Color(1, 0, 0, 1));
}

static void CentreOn(ScrollView& list, const RectTransform& item) {
    // Rows may just have been added or moved; without this the positions and heights read below
    // could be out of date.
    Canvas::UpdateAll();
    RectTransform& content = *list.Content();
    // Rows lie at negative y. With a window of 600 and a row at -1000, y is 1000 - 300 = 700, but
    // a content of 1200 allows 600 at most, so the list stops at its end. For content shorter than
    // the window the limit is 0, which keeps the bounds of clamp in order.
    const float window = list.Viewport().GetRect().Height(), y = -window / 2 - item.AnchoredPosition().y;
    content.SetAnchoredPosition(
        {content.AnchoredPosition().x, std::clamp(y, 0.0f, std::max(0.0f, content.GetRect().Height() - window))});
}

// --- rows

class PlayWithFriendUser : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("view", view).Required()("onlineImage", onlineImage).Required()("toggle", Toggle).Required();
        f("inactiveButton", inactiveButton).Required();
    }
    void Awake() override {
        inactiveButton->OnClick(this, [] { WarnInRed(LocText::PLAYWITHFRIENDS_NOTONLINE()); });
    }

    // Runs again whenever the friend is updated. It does not switch the toggle on or off, so a
    // chosen friend who goes offline stays chosen.
    void Set(const DataMainServer::Friends::FriendRep& shown) {
        Online = shown.Online;
        view->Set(shown.UserRep, true, true);
        onlineImage->SetColor(Online ? Color(0, 1, 0, 1) : Color(0.5f, 0.5f, 0.5f, 1));
        Toggle->SetInteractable(Online);
        inactiveButton->SetActive(!Online);
    }
    const UserRepRef& FriendRep() const { return view->User(); }

    bool Online = false;
    Ref<kivo::Toggle> Toggle;

private:
    Ref<UserView> view;
    Ref<Image> onlineImage;
    Ref<Button> inactiveButton;
};
KIVO_COMPONENT(PlayWithFriendUser)

class PlayWithFriendBet : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("betToggle", BetToggle)
            .Required()("amountText", amountText)
            .Required()("lockedPanel", lockedPanel)
            .Required();
        f("Create", &PlayWithFriendBet::Create);
    }
    void Inject(Container& c) override { container = &c; }

    void SetBetInfo(const Shared<RoomInfoBet>& room) {
        Room = room;
        amountText->SetText(GameUtil::FormatChips(room->BetCoins));
    }
    void SetLocked(bool locked) { lockedPanel->SetActive(locked); }

    Shared<RoomInfoBet> Room;
    Ref<Toggle> BetToggle;

private:
    // Creates nothing: the check is called for the store that it opens when coins are lacking, and
    // its result is dropped.
    void Create() { HasCoinsOrOpenStore(*container, Room->BetCoins, "PlayWithFriendBet_NotEnoughCoinsToCreate"); }

    Ref<Text> amountText;
    Ref<SceneObject> lockedPanel;
    Container* container = nullptr;
};
KIVO_COMPONENT(PlayWithFriendBet)

// --- choosing

KIVO_COMPONENT(PlayWithFriendsDialog)

void PlayWithFriendsDialog::Describe(Fields& f) {
    f("friendTemplate", friendTemplate)
        .Required()("betTemplate", betTemplate)
        .Required()("noFriendsMessage", noFriendsMessage)
        .Required();
    f("friendList", friendList)
        .Required()("betList", betList)
        .Required()("me", me)
        .Required()("opponent", opponent)
        .Required();
    f("playButton", playButton).Required()("cancelButton", cancelButton).Required()("mainPanel", mainPanel).Required();
    f("waitingPanel", waitingPanel).Required()("waitingText", waitingText).Required();
    f("stake", stake).Required()("stakeText", stakeText).Required();
    f("_targetPoints50Toggle", _targetPoints50Toggle)
        .Required()("_targetPoints100Toggle", _targetPoints100Toggle)
        .Required();
}

void PlayWithFriendsDialog::Inject(Container& c) {
    container = &c;
    c(connection, invitations, dialog);
}

// The copy lies under the same parent as its template and is switched on, whatever the template's
// own state. The template must carry a Row component.
template <class Row> Ref<Row> PlayWithFriendsDialog::AddRow(const Ref<SceneObject>& rowTemplate) {
    const Ref<SceneObject> row = container->Instantiate(rowTemplate, rowTemplate->GetTransform().Parent());
    row->SetActive(true);
    return row->GetComponent<Row>();
}

void PlayWithFriendsDialog::Awake() {
    FriendsManager& friends = *container->Get<FriendsManager>();
    friends.OnFriendUpdated.Subscribe(this, &PlayWithFriendsDialog::OnFriendUpdated);
    for (auto* parted : {&friends.OnUserBlocked, &friends.OnFriendRemoved}) // in a conversation above this
        parted->Subscribe(this, [this](const std::string& userId) {
            if (invitedTo && activeOpponent->UserId == userId)
                CancelInvitation();
        });
    connection->FriendsGameService->OnIntentReceived.Subscribe(this, &PlayWithFriendsDialog::OnIntentReceived);
    connection->FriendsGameService->OnGameStart.Subscribe(this, &PlayWithFriendsDialog::OnGameStart);
    // Nobody is part of two invitations: the next game is the one to which the player was invited.
    connection->FriendsGameService->OnInvitationReceived.Subscribe(this, [this] { invitedTo.reset(); });
    connection->OnUnexpectedDisconnection.Subscribe(this, [this] {
        // invitedTo is emptied even when the waiting panel is not up, so that OnDestroy withdraws
        // nothing later. The notice is for a player who sees that panel.
        if (!std::exchange(invitedTo, std::nullopt) || !waitingPanel->Owner().IsActive())
            return;
        Banners::DisplayNotification(LocText::NOTIFICATION_GAMECANCELLED());
        SetWaiting(false);
    });
    playButton->OnClick(this, &PlayWithFriendsDialog::Play);
    cancelButton->OnClick(this, &PlayWithFriendsDialog::CancelInvitation);

    const UserRepRef self = container->Get<UserRepStorage>()->UserRepData();
    me->Set(self);
    // Rows keep the order of BetRooms, and SetOpponent offers the last one that fits. That is the
    // highest as long as the rooms come in rising order.
    for (const auto& room : container->Get<RoomInfosRepresentation>()->RoomInfos->BetRooms) {
        const auto bet = bets.emplace_back(AddRow<PlayWithFriendBet>(betTemplate));
        bet->SetBetInfo(room);
        // No opponent is known yet, so the player's own coins decide; SetOpponent repeats this
        // with those of both.
        bet->SetLocked(self->Coins < room->BetCoins);
        bet->BetToggle->OnChanged(this, [this, toggle = bet->BetToggle.Get()] {
            // A second press on the chosen stake would leave none. It goes back on without the
            // event, which would run this handler again.
            if (!ChosenBet()) // it was pressed once more
                toggle->SetOnWithoutEvent(true);
            // Records what the player pressed. SetOpponent switches stakes without events, so a
            // stake that it merely offers is not taken for a wish.
            wantedBet = ChosenBet();
            ShowStake();
        });
    }
    LoadFriends();
}

void PlayWithFriendsDialog::OnDestroy() {
    // Still set means that the friend could accept an invitation whose dialog is gone, so it is
    // taken back by an object that is there to hear the answer.
    if (invitedTo && connection)
        invitations->Withdraw(invitedTo);
}

void PlayWithFriendsDialog::CloseDialog() {
    dialog->CloseDialog();
}

void PlayWithFriendsDialog::LoadFriends() {
    for (const auto& one : container->Get<FriendsManager>()->GetAll()) {
        // Sorting moves the Refs in `users` and not the rows themselves, so the pointer captured
        // below stays right.
        PlayWithFriendUser* row = users.emplace_back(AddRow<PlayWithFriendUser>(friendTemplate)).Get();
        row->Set(*one);
        row->Toggle->OnChanged(this, [this, row](bool on) {
            row->Toggle->Group()->allowSwitchOff = false; // from now on there is always a choice
            // SetOpponent stores activeOpponent before it switches the row on, so the event that
            // this causes finds the same rep and ends here instead of running SetOpponent again.
            if (on && activeOpponent.get() != row->FriendRep().get())
                SetOpponent(row->FriendRep(), false);
        });
    }
    noFriendsMessage->SetActive(users.empty());
    SortFriends();
}

void PlayWithFriendsDialog::SortFriends() {
    // Online friends come first, then names in the order of the current language: offline Ann,
    // online Zoe and online Bob become Bob, Zoe, Ann.
    std::ranges::stable_sort(users, [](const auto& a, const auto& b) {
        if (a->Online != b->Online)
            return a->Online;
        return CompareText(a->FriendRep()->Name, b->FriendRep()->Name, Translator::Instance().CurrentLanguage()) < 0;
    });
    // Each row in turn goes to the end, which leaves the screen in the order of `users`.
    for (const auto& row : users)
        row->GetTransform().SetAsLastSibling();
}

// The user need not have a row here. Where there is one, its own rep is taken, because the
// toggle's handler compares reps by address.
void PlayWithFriendsDialog::SetOpponent(const Shared<DataMainServer::UserRep>& user, bool scrollToFriend) {
    const auto row =
        std::ranges::find_if(users, [&](const auto& one) { return one->FriendRep()->UserId == user->UserId; });
    activeOpponent = row == users.end() ? user : (*row)->FriendRep();
    opponent->Set(activeOpponent);
    playButton->SetInteractable(true);

    // Both must be able to pay. With 5000 and 1200 coins and stakes of 500, 1000 and 2000, the
    // last is locked and 1000 is offered; an earlier wish for 500 goes before it, one for 2000
    // does not.
    const std::int64_t bothHave = std::min<std::int64_t>(activeOpponent->Coins, me->User()->Coins);
    Ref<PlayWithFriendBet> offered; // the highest, unless the player has chosen already
    for (const auto& bet : bets) {
        bet->SetLocked(bet->Room->BetCoins > bothHave);
        bet->BetToggle->SetOnWithoutEvent(false);
        if (bet->Room->BetCoins <= bothHave)
            offered = bet;
    }
    if (wantedBet && wantedBet->Room->BetCoins <= bothHave)
        offered = wantedBet;
    // If no stake fits, all toggles stay off, ShowStake hides the sum and Play answers with the
    // notice about coins.
    if (offered) {
        offered->BetToggle->SetOnWithoutEvent(true);
        CentreOn(*betList, offered->GetRect());
    }
    ShowStake();
    if (row == users.end())
        return;
    (*row)->Toggle->SetOn(true);
    if (scrollToFriend)
        CentreOn(*friendList, (*row)->GetRect());
}

Ref<PlayWithFriendBet> PlayWithFriendsDialog::ChosenBet() const {
    const auto bet = std::ranges::find_if(bets, [](const auto& one) { return one->BetToggle->IsOn(); });
    return bet == bets.end() ? nullptr : *bet;
}

void PlayWithFriendsDialog::ShowStake() {
    const Ref<PlayWithFriendBet> bet = ChosenBet();
    stake->SetActive(bool(bet));
    if (bet)
        stakeText->SetText(GameUtil::FormatChips(bet->Room->BetCoins));
}

void PlayWithFriendsDialog::OnFriendUpdated(const Shared<DataMainServer::Friends::FriendRep>& updated) {
    const std::string& userId = updated->UserRep->UserId;
    // The new rep brings the coins that Play compares. A friend who went offline stays the
    // opponent, but the play button is shut.
    if (activeOpponent && activeOpponent->UserId == userId) {
        activeOpponent = updated->UserRep;
        playButton->SetInteractable(updated->Online);
    }
    for (const auto& row : users)
        if (row->FriendRep()->UserId == userId)
            row->Set(*updated);
    SortFriends();
}

// --- the invitation

void PlayWithFriendsDialog::Play() {
    // A conversation above a dialog that waits leads to another, which must not end that invitation.
    const auto waits = [](const auto& one) { return one->invitedTo && !one->mainPanel->IsInteractable(); };
    // This dialog is among those found, but its own main panel is open when Play is pressed. One
    // whose request failed has its panel open again and does not count either.
    if (std::ranges::any_of(World::Current().FindAll<PlayWithFriendsDialog>(), waits)) {
        WarnInRed(LocText::PLAYWITHFRIENDS_YOUHAVEPENDING());
        return CloseDialog();
    }
    const Ref<PlayWithFriendBet> bet = ChosenBet();
    // Coins may have changed since the stake was chosen, so they are compared once more. An
    // opponent must be set by now.
    if (!bet || bet->Room->BetCoins > std::min<std::int64_t>(activeOpponent->Coins, me->User()->Coins))
        return Banners::DisplayNotification(LocText::NOTIFICATION_NOTENOUGHCOINS());

    Inviting::InviteFriendReq request;
    request.BetRoomId = bet->Room->RoomId;
    request.FriendUserId = activeOpponent->UserId;
    // With neither toggle on, the target is 30.
    request.TargetGamePoints = _targetPoints50Toggle->IsOn() ? 50 : _targetPoints100Toggle->IsOn() ? 100 : 30;
    Analytics::Event(Format("SentFriendGameInvitation_{0}", +request.TargetGamePoints));
    // Set before the request leaves, so that an early game start or a closing dialog finds the
    // match. The shut panel keeps out a second invitation meanwhile.
    invitedTo = PrivateMatchIn(*bet->Room);
    mainPanel->SetInteractable(false);
    connection->FriendsGameService->InviteFriend(request)
        .SetTarget(this)
        .OnComplete([this, match = invitedTo](const Inviting::InviteFriendRes& answer) {
            invitedTo = match; // an answer to an earlier invitation may have come between
            OnInvited(answer.Result);
        })
        .OnFailed([this] {
            LogUtil::LogError("Failed to send game invitation to friend.");
            // invitedTo stays set: the server may have the invitation although the call failed,
            // and closing the dialog then withdraws it.
            mainPanel->SetInteractable(true);
        });
}

// Both kinds of sent invitation wait alike and differ in their text. A refusal empties invitedTo;
// one with a text of its own also closes the dialog, while after another the player can try again
// here.
void PlayWithFriendsDialog::OnInvited(Inviting::InviteFriendResult result) {
    using enum Inviting::InviteFriendResult;
    if (result == SENT_ONLINE_INVITE || result == SENT_PUSH_NOTIFICATION_INVITE) {
        waitingText->SetText(result == SENT_ONLINE_INVITE ? LocText::PLAYWITHFRIENDS_WAITINGFORFRIEND()
                                                          : LocText::PLAYWITHFRIENDS_PUSHNOTIFICATION());
        cancelButton->SetActive(true);
        StartSequence::WaitWhileOpen(*container, dialog);
        return SetWaiting(true);
    }
    const std::map<Inviting::InviteFriendResult, std::string> refusals = {
        {FAIL_NOT_ONLINE, LocText::PLAYWITHFRIENDS_NOTONLINE()},
        {FAIL_NOT_FRIENDS, LocText::PLAYWITHFRIENDS_NOTAFRIEND()},
        {FAIL_EXISTING_INVITE_SELF, LocText::PLAYWITHFRIENDS_YOUHAVEPENDING()},
        {FAIL_EXISTING_INVITE_FRIEND, LocText::PLAYWITHFRIENDS_FRIENDHASPENDING()}};
    invitedTo.reset();
    if (result == FAIL_EXISTING_INVITE_SELF) // perhaps one whose answer was lost: nothing else could take it back
        invitations->Withdraw({});
    mainPanel->SetInteractable(true);
    if (refusals.contains(result)) {
        WarnInRed(refusals.at(result));
        CloseDialog();
    }
}

// ACCEPT means that the friend has a game to end first, READY that the start is near; after both
// the dialog goes on waiting and invitedTo stays.
void PlayWithFriendsDialog::OnIntentReceived(const Inviting::IntentReceivedEvt& event) {
    using enum Inviting::InviteResponseIntent;
    if (event.Intent == DECLINE) {
        invitedTo.reset(); // the friend may invite in turn, for another stake
        waitingText->SetText(LocText::PLAYWITHFRIENDS_DECLINED());
        Banners::DisplayNotification(LocText::PLAYWITHFRIENDS_DECLINED()); // that text is gone in a moment
        SetWaiting(false);
    } else
        waitingText->SetText(event.Intent == ACCEPT ? LocText::PLAYWITHFRIENDS_WAITINGGAME()
                                                    : LocText::PLAYWITHFRIENDS_STARTING());
}

void PlayWithFriendsDialog::OnGameStart(const Inviting::GameStartEvt& event) {
    // Taken out at once, so that OnDestroy does not withdraw a game that is starting. If it is
    // empty, the start is not for this dialog, and FriendGameInvitationState looks whether it has
    // a match for it.
    const std::optional<MatchData> match = std::exchange(invitedTo, std::nullopt);
    if (!match)
        return;
    cancelButton->SetActive(false);
    const auto failed = [this] { SetWaiting(false); };
    container->Get<GameLauncher>()->LoadBoardAndJoin(event.GameStartData, event.OpponentUserRep, *match,
                                                     {this, failed});
}

// invitedTo is kept until the server confirms, so a game that starts in the meantime is still
// joined. The button is hidden against a second request and comes back on failure.
void PlayWithFriendsDialog::CancelInvitation() {
    cancelButton->SetActive(false);
    connection->FriendsGameService->CancelInvitation(Inviting::CancelInvitationReq())
        .NotSettingTargetOnPurpose()
        .OnComplete(this,
                    [this] {
                        invitedTo.reset();
                        SetWaiting(false);
                    })
        .OnFailed(this, [this] {
            LogUtil::LogError("Failed to cancel invitation.");
            cancelButton->SetActive(true);
        });
}

void PlayWithFriendsDialog::SetWaiting(bool waiting) {
    constexpr float seconds = 0.3f;
    mainPanel->SetInteractable(!waiting);
    Tween::Fade(mainPanel, waiting ? 0.5f : 1, seconds);
    Tween::Kill(waitingPanel);
    // Switched on before it fades in, and off once it has faded out, or the fade would not be
    // seen. `waiting` also serves as the target opacity, 1 or 0.
    if (waiting)
        waitingPanel->SetActive(true);
    Tween::Fade(waitingPanel, waiting, seconds).OnComplete(this, [this, waiting] { waitingPanel->SetActive(waiting); });
}

}
