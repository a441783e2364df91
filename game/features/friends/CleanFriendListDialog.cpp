/*
 * Lets the player clear out friends and private conversations in bulk. The dialog fetches the
 * conversations, joins them with the known friends into candidates, and shows these in a list of
 * reused rows. Each toggle writes into a shared CleanUpChoice, and the removal reads those choices
 * rather than the rows. After a confirmation the removals go out as separate calls, and a count of
 * open answers decides when the dialog closes. A small button component opens the dialog and can
 * close the one it sits in.
 */
#include "engine/ui/Button.h"
#include "game/features/chat/ConversationServices.h"
#include "game/features/friends/RemovalCandidates.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/lists/ObjectPool.h"
#include "game/ui/motion/Appearances.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/PrivateChatService.h"

namespace kivo {

// What one row shows, and whether the player wants it removed. It belongs to the list and not to
// the row, so the choice is kept when the row scrolls away and is given to another.
struct CleanUpChoice : ObjectPoolItem, RemovalCandidate {
    explicit CleanUpChoice(const RemovalCandidate& candidate)
        : RemovalCandidate(candidate)
        , remove(candidate.LooksInactive()) {}
    bool remove;
};

class CleanFriendListItem : public ObjectPoolItemView<CleanUpChoice> {
public:
    void Describe(Fields& f) override {
        f("userView", _userView)("lastMsgTimeAgo", _lastMsgTimeAgo)("statusText", _statusText);
        f("toggle", _removeConversationToggle)("selectedState", _selectedState)("Toggled",
                                                                                &CleanFriendListItem::Toggled);
    }

    // Runs again whenever the row is given to another choice, so each part is set in both
    // directions and nothing of the former user remains.
    void SetState(std::shared_ptr<CleanUpChoice> choice) override {
        // Comes first, because ShowSelection below reads the choice through Data().
        ObjectPoolItemView::SetState(choice);
        _userView->Set(choice->user);
        _statusText->SetActive(choice->conversation && choice->LooksInactive());
        _lastMsgTimeAgo->SetText(LastMessageText(*choice));
        // Without the event, since this is no decision of the player: Toggled would write the
        // value back and start a fade.
        _removeConversationToggle->SetOnWithoutEvent(choice->remove);
        // Zero seconds, so a reused row shows its state at once; only a tap fades.
        ShowSelection(0);
    }

private:
    // Without a conversation the text says so, and a conversation with someone who is no friend
    // gets an empty text. Otherwise it is the day of the last message in the player's own time
    // zone: 23:30 UTC on the 5th is already the 6th at UTC+1.
    static std::string LastMessageText(const RemovalCandidate& candidate) {
        if (!candidate.conversation)
            return LocText::NO_PRIVATE_MESSAGES_WITH_USER();
        if (!candidate.areFriends)
            return {};
        const DateTime day = UtcMoment(candidate.conversation->LastMessageTimestampUTC).ToLocal();
        return Translator::T("LAST_MSG_USED_WITH_DATETIME", FormatValue(day).ToText("d", Culture::Invariant()));
    }

    void Toggled(bool on) {
        Data()->remove = on;
        ShowSelection(0.1f);
    }

    void ShowSelection(float seconds) {
        Data()->remove ? _selectedState->FadeIn(seconds) : _selectedState->FadeOut(seconds);
    }

    Ref<UserView> _userView;
    Ref<Text> _lastMsgTimeAgo;
    Ref<SceneObject> _statusText;
    Ref<Toggle> _removeConversationToggle;
    Ref<FadeInOut> _selectedState;
};
KIVO_COMPONENT(CleanFriendListItem)

class CleanUpList : public QueueObjectPool<CleanUpChoice> {};
KIVO_COMPONENT(CleanUpList)

// Removes many friends and conversations at once. Those that look inactive are chosen from the start.
class CleanFriendListDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override {
        c(mainServer, friendsManager, conversationsManager, unread, dialog, dialogManager);
    }
    void Start() override;

private:
    using Choices = std::vector<std::shared_ptr<CleanUpChoice>>;

    void Show(const DataMainServer::PrivateChat::GetConversationsRes& answer);
    void AskToRemove();
    void Remove(const Choices& chosen);
    void CountAnswer(bool succeeded);
    void CloseBecauseOf(const char* cause);
    void PopRowsIn();

    MainServerConnection* mainServer = nullptr;
    FriendsManager* friendsManager = nullptr;
    ConversationsManager* conversationsManager = nullptr;
    UnreadConversationCountStorage* unread = nullptr;
    Ref<IDialog> dialog;
    Ref<DialogManager> dialogManager;

    Ref<CleanUpList> list;
    Ref<FadeInOut> _loadingFade;
    Ref<SceneObject> emptyNotice;
    Ref<Button> _removeBtn;
    // Friend and conversation removals still without an answer. One choice can add two.
    int unansweredCalls = 0;
    // When the calls were sent; used only for the duration in the log.
    DateTime removalTime;
};
KIVO_COMPONENT(CleanFriendListDialog)

void CleanFriendListDialog::Describe(Fields& f) {
    f("list", list)("loadingFade", _loadingFade)("emptyNotice", emptyNotice)("removeButton", _removeBtn);
}

void CleanFriendListDialog::Start() {
    _removeBtn->OnClick(this, &CleanFriendListDialog::AskToRemove);
    // Stays off until Show has filled the list, so nobody can confirm a removal before there are
    // choices.
    _removeBtn->SetInteractable(false);
    _loadingFade->FadeIn(0.25f);
    mainServer->PrivateChatService->GetConversations(DataMainServer::PrivateChat::GetConversationsReq())
        .SetTarget(this)
        .OnComplete(this, &CleanFriendListDialog::Show)
        .OnFailed([this] {
            LogUtil::LogError("RPC Failed, will close dialog");
            dialog->CloseDialog();
        });
}

void CleanFriendListDialog::Show(const DataMainServer::PrivateChat::GetConversationsRes& answer) {
    LogUtil::Log("Got results {0}", answer.Conversations.size());
    std::vector<Shared<UserRep>> friends;
    for (const Shared<FriendRep>& one : friendsManager->GetAll())
        friends.push_back(one->UserRep);
    // Friends and conversations are both passed in, so a candidate may be a friend without a
    // conversation or a conversation with someone who is no friend. Later steps must cope with
    // either half missing.
    for (const RemovalCandidate& candidate : RemovalCandidates(friends, answer.Conversations))
        list->PushTail(std::make_shared<CleanUpChoice>(candidate));
    // PopRowsIn goes through the rows that the list has at that moment, so the view is brought up
    // to date first.
    list->ForceRefreshView();
    PopRowsIn();
    emptyNotice->SetActive(list->Count() == 0);
    _loadingFade->FadeOut(0.1f);
    _removeBtn->SetInteractable(true);
}

// Once: rows that are given to others while the list scrolls stand there at once.
void CleanFriendListDialog::PopRowsIn() {
    // The rows appear one after another, at 0.1, 0.13, 0.16 and so on. With ten rows the last has
    // 0.37, and the delay ends at 0.4, which is when the lambda below runs.
    float delay = 0.1f;
    std::vector<Ref<ScaleInAtEnable>> pops;
    for (const Ref<PooledRow>& row : list->Rows()) {
        pops.push_back(row->Owner().GetOrAddComponent<ScaleInAtEnable>());
        pops.back()->Set(delay);
        delay += 0.03f;
    }
    // The lambda holds its own copy of the vector, as the local one is gone by then.
    RunAfter(delay, [pops] {
        for (const Ref<ScaleInAtEnable>& pop : pops)
            pop->Set(-1);
    });
}

void CleanFriendListDialog::AskToRemove() {
    // A copy of the list, so erasing from it leaves the rows alone. The confirmation keeps this
    // selection, and its size is the number named in the question.
    Choices chosen = list->GetAll();
    std::erase_if(chosen, [](const auto& choice) { return !choice->remove; });
    if (chosen.empty())
        return;
    dialogManager->CreateDialog<ConfirmationDialog>()->Set(
        LocText::CONFIRM_AREYOUSURE(), Translator::T("CLEAN_FRIEND_LIST_CONFIRM_TEXT", chosen.size()), nullptr,
        LocText::NO_BUTTON(), {this, [this, chosen] { Remove(chosen); }}, LocText::YES_BUTTON(), false, {},
        ConfirmationDialog::ButtonColor::BLUE);
}

// All calls leave at once. The dialog closes with the last answer, or after five seconds without it.
void CleanFriendListDialog::Remove(const Choices& chosen) {
    _loadingFade->FadeIn(0.25f);
    _removeBtn->SetInteractable(false);
    const Callback<> succeeded(this, [this] { CountAnswer(true); }), failed(this, [this] { CountAnswer(false); });
    bool takesUnreadAlong = false;
    for (const auto& choice : chosen) {
        // Asked again now, as the friendship may have ended since the list was loaded. A friend
        // with a conversation makes two calls, and a friend without one, or a stranger's
        // conversation, makes one.
        if (friendsManager->IsYourFriend(choice->user->UserId)) {
            ++unansweredCalls;
            friendsManager->RemoveFriend(choice->user->UserId, succeeded, failed);
        }
        if (!choice->conversation)
            continue;
        ++unansweredCalls;
        conversationsManager->RemoveConversation(choice->conversation->ConversationId, succeeded, failed);
        takesUnreadAlong |= choice->conversation->UnreadMessages > 0;
    }
    // One request after the loop serves all the removed conversations, and none is made if they
    // held no unread messages.
    if (takesUnreadAlong)
        unread->GetUnreadConversationsCount();
    removalTime = TimeGetter::UtcNow();
    // Possible when the chosen friends had no conversations and are no longer friends: no answer
    // would come to close the dialog.
    if (unansweredCalls == 0)
        CloseBecauseOf("no locks");
    else
        RunAfter(5, [this] { CloseBecauseOf("timeout"); });
}

void CleanFriendListDialog::CountAnswer(bool succeeded) {
    if (!succeeded) // the dialog closes as after a success
        Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
    // Failures lower the count as well, so an error cannot hold the dialog open: of three calls,
    // the third answer closes it, whatever the results.
    if (--unansweredCalls == 0)
        CloseBecauseOf("no locks");
}

// The cause appears only in the log; the dialog closes the same way for each.
void CleanFriendListDialog::CloseBecauseOf(const char* cause) {
    LogUtil::Log("Closed cause {0} after {1}", cause, TimeGetter::UtcNow() - removalTime);
    dialog->CloseDialog();
}

// On a button.
class OpenCleanFriendListDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("fadeBackToBtn", _fadeBackToBtn)("closeDialogOnCleanFriendsClose", _closeDialogOnCleanFriendsClose);
    }
    void Inject(Container& c) override { c(_dialogManager).Optional(_dialog); } // none on the list of friends
    void Awake() override { GetComponent<Button>()->OnClick(this, &OpenCleanFriendListDialog::Open); }

private:
    void Open() {
        const auto cleanUp = _dialogManager->CreateDialog<DialogFadeTo>("UI/CleanFriendListDialog");
        if (_fadeBackToBtn)
            cleanUp->SetFadeOutTransform(&GetRect());
        // The outer dialog closes only after the clean-up dialog has faded out. It is optional, so
        // the setting alone is not enough and the reference has to be tested too.
        if (_closeDialogOnCleanFriendsClose && _dialog)
            cleanUp->OnFadeOutComplete.Subscribe(_dialog.Get(), &IDialog::CloseDialog);
    }

    Ref<DialogManager> _dialogManager;
    Ref<IDialog> _dialog;
    // If the scene sets neither, the dialog fades back to this button and the outer dialog stays
    // open.
    bool _fadeBackToBtn = true, _closeDialogOnCleanFriendsClose = false;
};
KIVO_COMPONENT(OpenCleanFriendListDialog)

}
