/*
 * Shows players around a club in rows and sends what the buttons ask for. The base dialog does the
 * shared work: Show replaces the rows and calls Fill, in which each derived dialog wires its
 * buttons. Requests go through Ask, which covers the list with the loading panel until the answer,
 * or through Change, which also checks the status and usually runs Start again. Join requests and
 * the blacklist are loaded from the server, while invitations are drawn from the friends and club
 * data already held by the client.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/clubs/members/ClubAccess.h"
#include "game/features/clubs/members/ClubRoles.h"
#include "game/features/clubs/members/CopiedRows.h"
#include "game/features/clubs/members/OwnClub.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/ChatMessageJson.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/contacts/UnreadConversations.h"
#include "game/player/contacts/club/ClubEmblem.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/tooltips/TooltipTriggers.h"
#include "protocol/clients/ClubService.h"
#include "protocol/clients/PrivateChatService.h"

// The three lists of players around a club: who asks to join, who is blocked, whom to invite.
namespace kivo {

// A player with up to two buttons. A touch beside them offers the options.
class ClubPlayerListItem : public KivoBehaviour, public ITooltipOptionProvider {
public:
    void Describe(Fields& f) override {
        f("_userView", _userView)("_clickPanel", _clickPanel)("yes", yes)("no", no);
        f("_bgImgEven", _bgImgEven)("_clubGround", _clubGround)("_clubEmblem", _clubEmblem)("_clubText", _clubText)(
            "_coinsText", _coinsText);
    }
    ClubHelpers::Options GetOptions() override { return options; }

    // Even places get the darker or lighter ground, so 0, 2 and 4 differ from 1 and 3.
    void Set(const Shared<UserRep>& player, int index) {
        _userView->Set(player);
        _bgImgEven->SetActive(index % 2 == 0);
        // The panel gets the row itself and not its options, which Fill may still extend after
        // this call.
        _clickPanel->Set(this, {});
        // A template without a club text ends here. One that has it must also have the ground, the
        // emblem and the coins text, which are used below unchecked.
        if (!_clubText)
            return;
        const auto& club = player->BasicClubInfo;
        _clubGround->SetActive(static_cast<bool>(club)); // white is too bright for the row
        if (club)
            _clubEmblem->Set(club->EmblemData);
        _clubText->SetText(club ? ArabicSupportUtils::FixIfRtl(club->ClubName) : LocText::NO_CLUB());
        _clubText->SetColor(club ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1});
        _coinsText->SetText(GameUtil::FormatChips(player->Coins));
    }

    // Wired in Fill. The blacklist and the invitations use only `yes`.
    Ref<Button> yes, no;
    // Show puts the profile here first; Fill may add more.
    ClubHelpers::Options options;

private:
    Ref<UserView> _userView;
    Ref<DisplayTooltipWithOptionsOnTouch> _clickPanel;
    Ref<ClubEmblemImage> _clubEmblem;
    Ref<Text> _clubText, _coinsText;
    Ref<SceneObject> _bgImgEven, _clubGround;
};
KIVO_COMPONENT(ClubPlayerListItem)

class ClubPlayerListDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("_itemTemplate", _itemTemplate)("_loadingPanel", _loadingPanel)("_emptyNotice", _emptyNotice);
    }
    void Inject(Container& c) override {
        container = &c;
        c(dialog, mainServer);
    }

protected:
    // Called last for each row, when its player and its first option are set, so an override may
    // change or extend both. The row lives until the next Show clears it.
    virtual void Fill(ClubPlayerListItem& row, const Shared<UserRep>& player) = 0;

    void Show(const std::vector<Shared<UserRep>>& players) {
        // Show is also the way to refresh, so the former rows must go first or the players would
        // appear twice.
        rows.Clear();
        _emptyNotice->SetActive(players.empty());
        for (int index = -1; const Shared<UserRep>& player : players) {
            // Counts skipped entries too, so the index is the place in the given list: with a null
            // at 1, the rows drawn are 0 and 2.
            ++index;
            // Fill and the callbacks read the player unchecked, so a null must not get past this
            // point.
            if (!player)
                continue;
            const Ref<ClubPlayerListItem> row = rows.Add(*container, _itemTemplate);
            // Holds the player by shared pointer, so the record lasts as long as the button needs
            // it.
            const Callback<> profile(this,
                                     [this, player] { ClubHelpers::OpenProfile(*container, player->UserId, false); });
            row->options = {{OptionButtonItem::ButtonColor::Blue, profile, LocText::VIEW_PROFILE(), true}};
            row->Set(player, index);
            Fill(*row, player);
        }
    }

    // The list waits for the answer. Without one it closes, unless `onFail` knows better.
    template <class Answer>
    void Ask(const char* name, RpcCall<Answer> call, auto onAnswer, const Callback<>& onFail = {}) {
        _loadingPanel->FadeIn(0.25f);
        call.SetTarget(this)
            .OnFailed([this, name, onFail] {
                // Fades out before the handler here and below, because a handler may start another
                // request, as Start does after a change. The other way round, the panel of that
                // new request would be hidden at once.
                _loadingPanel->FadeOut(0.25f);
                LogUtil::LogError("{0} failed", name);
                onFail ? onFail() : dialog->CloseDialog();
            })
            .OnComplete([this, onAnswer](const Answer& answer) {
                _loadingPanel->FadeOut(0.25f);
                onAnswer(answer);
            });
    }

    // The same for a change, after which the list is usually loaded again.
    template <class Answer> void Change(const char* name, RpcCall<Answer> call, bool loadsAgain = true) {
        // An unsuccessful status closes the dialog. Since success calls Start again, a dialog
        // using this must have a Start that bears repeating; ClubFriendInviteDialog subscribes in
        // its own and refreshes through Rebuild instead. With `loadsAgain` false the rows stay as
        // they are.
        Ask(name, call, [this, name, loadsAgain](const Answer& answer) {
            const auto status = static_cast<typename decltype(answer.Status)::Value>(answer.Status);
            if (status != decltype(status)::SUCCESS)
                GiveUp(Format("{0} failed. Status {1}", name, status));
            else if (loadsAgain)
                Start();
        });
    }

    // For requests that name the player in UserId. Those with a TargetUserId are filled by hand.
    template <class Request> static Request About(const Shared<UserRep>& player) {
        Request request;
        request.UserId = player->UserId;
        return request;
    }

    void GiveUp(const std::string& why) {
        LogUtil::LogError(why);
        dialog->CloseDialog();
    }

    Ref<MainServerConnection> mainServer;

private:
    Container* container = nullptr;
    Ref<IDialog> dialog;
    Ref<ClubPlayerListItem> _itemTemplate;
    Ref<FadeInOut> _loadingPanel;
    Ref<SceneObject> _emptyNotice;
    CopiedRows rows;
};

class ClubJoinRequestsDialog : public ClubPlayerListDialog {
    // Runs on opening and again after each answered request, so the rows follow the server's list
    // and not a local guess.
    void Start() override {
        Ask("GetSelfClubRequests", mainServer->ClubService->GetSelfClubRequests(ClubWire::GetSelfClubRequestsReq()),
            [this](const auto& answer) { Show(answer.UserReps); });
    }

    void Fill(ClubPlayerListItem& row, const Shared<UserRep>& player) override {
        row.yes->OnClick(this, [this, player] { Accept(player); });
        row.no->OnClick(this, [this, player] {
            Change("DenyInvitationRequest",
                   mainServer->ClubService->DenyInvitationRequest(About<ClubWire::DenyInvitationRequestReq>(player)));
        });
        // Passes false, so a successful block does not load the requests again.
        const Callback<> block(this, [this, player] {
            Change("AddToBlacklist",
                   mainServer->ClubService->AddToBlacklist(About<ClubWire::AddToBlacklistReq>(player)), false);
        });
        // Comes after the profile, which Show has already put in the options.
        row.options.push_back({OptionButtonItem::ButtonColor::Red, block, LocText::BLOCK_BUTTON()});
    }

    // Uses Ask and not Change, because some refusals can be explained to the player and should not
    // close the dialog.
    void Accept(const Shared<UserRep>& player) {
        using Status = ClubWire::AddUserStatus;
        // Static, so the callback below can read it without capturing it. It holds keys, which are
        // translated only when a notice is shown.
        static const std::map<Status, std::string_view> explained{
            {Status::FAIL_SENDER_NO_PERMISSIONS, LocKey::NO_PERMISSIONS},
            {Status::FAIL_CLUB_FULL, LocKey::CLUB_FULL},
            {Status::FAIL_TARGET_DOESNT_MEET_REQUIREMENTS, LocKey::PLAYER_LEVEL_IS_TOO_LOW},
            {Status::FAIL_TARGET_WAS_ALREADY_IN_CLUB, LocKey::PLAYER_ALREADY_JOIN_A_DIFFERENT_CLUB}};
        Ask("AcceptInvitationRequest",
            mainServer->ClubService->AcceptInvitationRequest(About<ClubWire::AcceptInvitationRequestReq>(player)),
            [this](const auto& answer) {
                const Status status = answer.Status;
                // Three ways on: with FAIL_CLUB_FULL the player sees a notice and the list loads
                // again, with SUCCESS it just loads again, and with any status not in the map the
                // dialog closes.
                if (explained.contains(status))
                    Banners::DisplayNotification(Translator::T(explained.at(status)));
                else if (status != Status::SUCCESS)
                    return GiveUp(Format("AcceptInvitationRequest failed. Status {0}", status));
                Start();
            });
    }
};
KIVO_COMPONENT(ClubJoinRequestsDialog)

class ClubBlacklistDialog : public ClubPlayerListDialog {
    void Start() override {
        Ask("GetSelfClubBlacklist", mainServer->ClubService->GetSelfClubBlacklist(ClubWire::GetSelfClubBlacklistReq()),
            [this](const auto& answer) { Show(answer.UserReps); });
    }

    void Fill(ClubPlayerListItem& row, const Shared<UserRep>& player) override {
        // Lifts the block; the list is then loaded again without the player.
        row.yes->OnClick(this, [this, player] {
            Change("RemoveFromBlacklist",
                   mainServer->ClubService->RemoveFromBlacklist(About<ClubWire::RemoveFromBlacklistReq>(player)));
        });
    }
};
KIVO_COMPONENT(ClubBlacklistDialog)

class ClubFriendInviteDialog : public ClubPlayerListDialog {
    void Inject(Container& c) override {
        // The base fills the container, the dialog and the server connection, which Show and Ask
        // need.
        ClubPlayerListDialog::Inject(c);
        c(friends, clubInfo, forwarder);
    }

    void Start() override {
        // Rows are redrawn when the club's invitations change, so a player invited meanwhile is
        // shown as such.
        clubInfo->OnUserIdsInvitedToClubChanged.Subscribe(this, &ClubFriendInviteDialog::Rebuild);
        Rebuild();
    }

    void Rebuild() {
        std::vector<Shared<UserRep>> players;
        // Without a club the list stays empty and the notice appears. This also guards WhyNot,
        // which reads the club unchecked and is reached only through a row.
        if (clubInfo->SelfClubInfo())
            for (const auto& known : friends->GetAll())
                players.push_back(known->UserRep);
        Show(players);
    }

    // Gives the reason why a player cannot be invited, or nothing if he can. The first match wins,
    // so a blocked player in a full club reads as blocked. Needs the player's own club with its
    // basic info.
    std::optional<std::string> WhyNot(const UserRep& player) const {
        const auto& club = *clubInfo->SelfClubInfo();
        const int level = LevelRequiredBy(*club.BasicClubInfo);
        if (std::ranges::count(club.BlackListedUserIds, static_cast<const std::string&>(player.UserId)))
            return LocText::BLOCKED();
        if (std::ranges::any_of(club.UserIdsInvitedToClub,
                                [&](const auto& sent) { return sent->InvitedUserId == player.UserId; }))
            return LocText::INVITED();
        // Capacity is 0 while the general club data is missing, so the club then counts as full,
        // even with no members: 0 >= 0.
        if (std::ssize(club.MemberList) >= OwnClub::Capacity(*clubInfo))
            return LocText::CLUB_FULL();
        // The required level itself is enough: with 10 required, 9 is refused and 10 passes.
        if (player.Level < level)
            return Translator::T(LocKey::MINIMUM_LVL_X, level);
        return player.BasicClubInfo ? std::optional(LocText::ALREADY_IN_CLUB()) : std::nullopt;
    }

    void Fill(ClubPlayerListItem& row, const Shared<UserRep>& player) override {
        const std::optional<std::string> reason = WhyNot(*player);
        // One value decides both label and state: a reason replaces the invitation text and
        // disables the button.
        row.yes->GetComponentInChildren<Text>(true)->SetText(
            reason.value_or(Translator::LocalizedToUpper(LocText::INVITE())));
        row.yes->SetInteractable(!reason);
        // The row may be captured by reference because the button belongs to it; the player is
        // held by shared pointer.
        row.yes->OnClick(this, [this, player, &row] {
            row.yes->GetComponentInChildren<Text>(true)->SetText(Translator::LocalizedToUpper(LocText::INVITE_SENT()));
            // Disabled before the answer, so a second press cannot send the invitation twice. If
            // it fails, NotInvited draws the rows afresh.
            row.yes->SetInteractable(false);
            InviteFriend(player->UserId);
        });
    }

    void NotInvited(const std::string& notice) {
        Banners::DisplayNotification(notice);
        Rebuild(); // the button can be pressed again
    }

    // The friend is written to only once the club has the invitation.
    void InviteFriend(const std::string& userId) {
        ClubWire::SendInvitationToUserReq request;
        request.TargetUserId = userId;
        // Success goes on to the message. A refusal or a failed call shows a notice and keeps the
        // dialog open, which is why the last argument replaces the usual closing.
        Ask("SendInvitationToUser", mainServer->ClubService->SendInvitationToUser(request),
            [this, userId](const auto& answer) {
                using Status = ClubWire::SendInviationStatus;
                if (answer.Status == Status::SUCCESS)
                    return WriteTo(userId);
                LogUtil::LogError("SendInvitationToUser failed - {0}", Status(answer.Status));
                NotInvited(answer.Status == Status::FAIL_TARGET_ALREADY_HAS_CLUB
                               ? LocText::PLAYER_ALREADY_JOIN_A_DIFFERENT_CLUB()
                               : LocText::UNKNOWN_ERROR());
            },
            {this, [this] { NotInvited(LocText::UNKNOWN_ERROR()); }});
    }

    // Sends the friend a chat message carrying the club's id. The invitation already stands by
    // now, so a failure here closes the dialog but does not withdraw it.
    void WriteTo(const std::string& userId) {
        ClubJoinSuggestionData suggestion;
        suggestion.ClubId = OwnClub::Id(*clubInfo);
        DataMainServer::PrivateChat::SendMessageToUserReq request;
        request.TargetUserId = userId;
        request.Message = ChatMessageJsonWithData(CustomJsonType::CLUB_JOIN_SUGGESTION, suggestion).ToMessage();
        Ask("SendMessageToUser", mainServer->PrivateChatService->SendMessageToUser(request),
            [this](const auto& answer) {
                if (answer.Message) // none to whoever has ended the friendship meanwhile
                    forwarder->NotifyMessageSent(answer.Message, answer.ConversationId);
                // Shown with or without a message, since the invitation itself has been accepted
                // by the server.
                Banners::DisplayNotification(LocText::INVITATION_SENT(), InGameNotificationType::POSITIVE);
            });
    }

    FriendsManager* friends = nullptr;
    ClubInfoRepresentation* clubInfo = nullptr;
    PrivateChatForwarder* forwarder = nullptr;
};
KIVO_COMPONENT(ClubFriendInviteDialog)

}
