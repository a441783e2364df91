// A private game for any two players: one creates it and gets a code, the other types that.
#include "engine/motion/Tween.h"
#include "game/features/match/GameLauncher.h"
#include "game/features/matchmaking/Stakes.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/CustomCodeGameService.h"

namespace kivo {

namespace ByCode = DataMainServer::CustomCodeGameService;

// Gives each box one digit and blanks the rest: "42" over four boxes leaves the last two empty.
// Digits beyond the last box are dropped.
static void WriteDigits(const std::vector<Ref<Text>>& boxes, const std::string& digits) {
    for (std::size_t i = 0; i < boxes.size(); ++i)
        boxes[i]->SetText(i < digits.size() ? digits.substr(i, 1) : "");
}

// The keypad, and behind it the game that the code belongs to.
class JoinGameWithCode : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("keyboardPanel", keyboardPanel)
            .Required()("acceptPanel", acceptPanel)
            .Required()("inputTexts", inputTexts)
            .Required();
        f("creator", creator).Required()("betText", betText).Required();
        f("Type", &JoinGameWithCode::Type)("Clear", &JoinGameWithCode::Clear)("RemoveLast",
                                                                              &JoinGameWithCode::RemoveLast);
        f("Accept", &JoinGameWithCode::Accept);
    }
    void Inject(Container& c) override {
        container = &c;
        c(connection, rooms);
    }
    void OnEnable() override {
        keyboardPanel->SetActive(true);
        acceptPanel->SetActive(false);
        // Has to come before Clear, which does nothing while isJoining is set. Each time the
        // keypad is shown again it therefore starts empty and unlocked.
        isJoining = false;
        Clear();
    }

    Event<const Shared<RoomInfoBet>&> OnJoined;
    // True while a join request is unanswered, and again from Accept onwards. It is public because
    // the dialog reads it to hold back navigation and clears it when a game is left behind.
    bool isJoining = false;

private:
    // Every change to the code goes through here, so this one test locks the input while a request
    // is under way.
    void SetInput(std::string digits) {
        if (!isJoining)
            WriteDigits(inputTexts, inputCode = std::move(digits));
    }
    void Clear() { SetInput({}); }
    // The negated emptiness counts as 1 or 0: three digits become two, and an empty input stays
    // empty instead of wrapping the unsigned size below zero.
    void RemoveLast() { SetInput(inputCode.substr(0, inputCode.size() - !inputCode.empty())); }

    void Type(int digit) {
        if (inputCode.size() == inputTexts.size())
            return;
        SetInput(inputCode + std::to_string(digit));
        // Sends the code by itself once the last box is filled. An unreadable input counts as 0
        // and isn't sent, so all zeros just stay in the boxes. Leading zeros are lost in the
        // number: 0042 goes out as 42.
        if (const int code = ParseNumber<int>(inputCode).value_or(0);
            code != 0 && inputCode.size() == inputTexts.size())
            Join(code);
    }

    void Join(int code) {
        // Set before the request leaves, so that keys pressed while waiting can't change the code.
        isJoining = true;
        ByCode::JoinGameReq request;
        request.GameCode = code;
        connection->CustomCodeGameService->JoinGame(request)
            .SetTarget(this)
            .OnComplete(this, &JoinGameWithCode::OnAnswer)
            .OnFailed([this] {
                LogUtil::LogError("Failed to join the game.");
                // Unlock first, or Clear would leave the old digits standing.
                isJoining = false;
                Clear();
            });
    }

    void OnAnswer(const ByCode::JoinGameRes& answer) {
        isJoining = false;
        // A refusal and a room that the lookup can't supply both end as null, and share the way
        // out below: the input is cleared and the keypad shakes for another try.
        room = answer.Result == ByCode::JoinGameResult::SUCCESS ? rooms->FindBetRoomInfo(answer.BetRoomId) : nullptr;
        if (!room) {
            Clear();
            Tween::ShakeAnchored(keyboardPanel, 20, 0.3f, {.vibrato = 20, .randomness = 0});
            return;
        }
        keyboardPanel->SetActive(false);
        acceptPanel->SetActive(true);
        creator->Set(answer.CreatorUserRep);
        betText->SetText(Translator::T(LocKey::CODEJOIN_BET, GameUtil::FormatChips(room->BetCoins)));
        // Raised last, when the accept panel is complete. The dialog takes the guest role in its
        // handler, and from then on that role marks the seat, as isJoining is already false again.
        OnJoined.Raise(room);
    }

    void Accept() {
        // The coins are tested first, so a player who is short of them doesn't lock the panel and
        // can press again later. The exchange then lets one press through and ignores the others.
        // room is set by then, since the panel is shown only after a join that found one.
        if (!HasCoinsOrOpenStore(*container, room->BetCoins, "JoinGameWithCode_NotEnoughCoinsToAccept") ||
            std::exchange(isJoining, true))
            return;
        connection->CustomCodeGameService->AcceptGame(ByCode::AcceptGameReq())
            .SetTarget(this)
            .OnComplete([] { LogUtil::Log("Game accepted"); })
            .OnFailed([this] {
                // Lets the player accept again. After a success the flag stays set, which keeps
                // Back and clicks outside from abandoning the game.
                isJoining = false;
                LogUtil::LogError("Failed to accept game.");
            });
    }

    Ref<SceneObject> keyboardPanel, acceptPanel;
    std::vector<Ref<Text>> inputTexts;
    Ref<UserView> creator;
    Ref<Text> betText;

    std::string inputCode;
    Shared<RoomInfoBet> room;
    Container* container = nullptr;
    MainServerConnection* connection = nullptr;
    RoomInfosRepresentation* rooms = nullptr;
};
KIVO_COMPONENT(JoinGameWithCode)

class CodeBasedJoiningDialog : public KivoBehaviour, public IKeyInputHandler {
public:
    void Describe(Fields& f) override {
        using Self = CodeBasedJoiningDialog;
        f("mainButtons", mainButtons).Required()("betList", betList).Required()("createdGame", createdGame).Required();
        f("keypad", keypad).Required()("betTemplate", betTemplate).Required()("loadingPanel", loadingPanel).Required();
        f("generatedCodeTexts", generatedCodeTexts).Required()("joinedPlayer", joinedPlayer).Required();
        f("nobodyJoined", nobodyJoined).Required()("betText", betText).Required()("backButton", backButton).Required();
        f("ShowBetList", &Self::ShowBetList)("ShowKeypad", &Self::ShowKeypad)("Back", &Self::Back);
        f("ShowCancelDialog", &Self::ShowCancelDialog)("ClickOutside", &Self::ClickOutside);
    }
    void Inject(Container& c) override {
        container = &c;
        c(connection, dialog);
    }

    void Start() override {
        constexpr int keyPriority = 10;
        container->Get<KeyInputHandler>()->AddListener(keyPriority, this);
        auto& service = *connection->CustomCodeGameService;
        service.OnOpponentChanged.Subscribe(this, &CodeBasedJoiningDialog::OnOpponentChanged);
        service.OnGameDestroyed.Subscribe(this, &CodeBasedJoiningDialog::OnGameDestroyed);
        service.OnGameStart.Subscribe(this, &CodeBasedJoiningDialog::OnGameStart);
        // A lost connection is treated like a destroyed game, as there will be no start to wait
        // for.
        connection->OnUnexpectedDisconnection.Subscribe(this, &CodeBasedJoiningDialog::OnGameDestroyed);
        keypad->OnJoined.Subscribe(this, [this](const Shared<RoomInfoBet>& joined) {
            // The role is set here, not at the request, because only a successful answer gives the
            // player a seat to leave.
            role = Role::GUEST;
            AwaitStart(joined);
        });
        for (const auto& bet : container->Get<RoomInfosRepresentation>()->RoomInfos->BetRooms) {
            const Ref<SceneObject> button = container->Instantiate(betTemplate, betTemplate->GetTransform().Parent());
            button->SetActive(true);
            button->GetComponentInChildren<Text>(true)->SetText(GameUtil::FormatChips(bet->BetCoins));
            // Captures bet by value, so each button keeps its own room after the loop variable is
            // gone.
            button->GetComponent<Button>()->OnClick(this, [this, bet] { CreateNewGame(bet); });
        }
        ShowPanel(mainButtons);
    }

    // Only while nothing lies above it, the store for one.
    bool KeyDown(Key keycode) override {
        if (keycode != Key::Escape || container->Get<DialogManager>()->ForemostDialog() != dialog)
            return false;
        ShowCancelDialog();
        return true;
    }

private:
    void ShowPanel(const Ref<SceneObject>& shown) {
        // Shows one of the four panels and hides the others, so every change of page should go
        // through here.
        for (const Ref<SceneObject>& panel : {mainButtons, betList, createdGame, Ref<SceneObject>(&keypad->Owner())})
            panel->SetActive(panel == shown);
        // The main page has nothing to go back to, and a created game has to be ended on the
        // server, which Back doesn't do.
        backButton->SetActive(shown != mainButtons && shown != createdGame);
    }
    void ShowBetList() { OpenPage(betList); }
    void ShowKeypad() { OpenPage(&keypad->Owner()); }
    // The second half of a double click presses nothing there.
    void OpenPage(const Ref<SceneObject>& page) {
        constexpr float doubleClick = 0.5f;
        ShowPanel(page);
        // A page opened this way needs a CanvasGroup, as the result is used unchecked. The delayed
        // call holds the group itself and not the dialog.
        const auto group = page->GetComponent<CanvasGroup>();
        group->blocksRaycasts = false;
        RunAfterRealTime(doubleClick, [group] { group->blocksRaycasts = true; });
    }
    void Back() {
        // While a join is unanswered the seat may already be taken, so the keypad stays in view.
        if (!keypad->isJoining)
            ShowPanel(mainButtons);
    }

    void CreateNewGame(const Shared<RoomInfoBet>& bet) {
        // The stake is checked before the server is asked, so a player short of coins creates no
        // game.
        if (!HasCoinsOrOpenStore(*container, bet->BetCoins, "CodeBasedJoin_NotEnoughCoinsToCreate"))
            return;
        ByCode::CreateNewGameReq request;
        request.BetRoomId = bet->RoomId;
        connection->CustomCodeGameService->CreateNewGame(request)
            .SetTarget(this)
            .OnComplete([this, bet](const ByCode::CreateNewGameRes& answer) {
                // The host role begins with the server's answer, as there is no game to destroy
                // before that. A failed request changes nothing on screen, and another bet can be
                // pressed.
                role = Role::HOST;
                AwaitStart(bet);
                WriteDigits(generatedCodeTexts, std::to_string(answer.GameCode));
                betText->SetText(GameUtil::FormatChips(bet->BetCoins));
                ShowJoined({});
                ShowPanel(createdGame);
            })
            .OnFailed([] { LogUtil::LogError("Failed to create new game."); });
    }

    // A null user means an empty seat, which swaps the player's view for the notice that nobody
    // has joined.
    void ShowJoined(const Shared<DataMainServer::UserRep>& user) {
        nobodyJoined->SetActive(!user);
        joinedPlayer->SetActive(static_cast<bool>(user));
        joinedPlayer->Set(user);
    }

    void OnOpponentChanged(const ByCode::OpponentChangedEvt& event) {
        // An event without a user says that the opponent left. The host's game stays open and its
        // code stays on show.
        Banners::DisplayNotification(event.OpponentUserRep ? LocText::NOTIFICATION_OPPONENTJOINED()
                                                           : LocText::NOTIFICATION_OPPONENTLEFT());
        ShowJoined(event.OpponentUserRep);
    }

    void OnGameDestroyed() {
        // With no game pending there is nothing to cancel, so a disconnection on the main page
        // shows no notification.
        if (role == Role::NONE)
            return;
        Banners::DisplayNotification(LocText::NOTIFICATION_GAMECANCELLED());
        LeaveGameBehind();
    }

    void AwaitStart(const Shared<RoomInfoBet>& game) {
        // Kept for OnGameStart, whose event is combined with this room to describe the match.
        room = game;
        StartSequence::WaitWhileOpen(*container, dialog);
    }

    void LeaveGameBehind() {
        role = Role::NONE;
        hasFailedToLeave = false;
        // Accept leaves this set after a success; without the reset, Back and clicks outside would
        // stay blocked.
        keypad->isJoining = false;
        ShowPanel(mainButtons);
    }

    void OnGameStart(const ByCode::GameStartEvt& event) {
        if (!room)
            return;
        // The game is no longer pending, so a disconnection during loading isn't announced as a
        // cancelled game and doesn't switch panels under the loading screen.
        role = Role::NONE;
        loadingPanel->FadeIn(0.3f);
        // If the board can't be loaded or joined, the player lands on the main buttons again with
        // the state reset.
        const auto failed = [this] {
            loadingPanel->FadeOut(0.3f);
            LeaveGameBehind();
        };
        container->Get<GameLauncher>()->LoadBoardAndJoin(event.GameStartData, event.OpponentUserRep,
                                                         PrivateMatchIn(*room), {this, failed});
    }

    // The dialog stays until the server knows of it, so that nobody waits in a game that looks left: one that has begun
    // meanwhile is played. Only after a failure the next press closes it whatever the server says.
    void ShowCancelDialog() {
        // Shared by both ways of leaving: success closes the dialog, and failure only records that
        // the server couldn't be told.
        const auto closeAfter = [this](const auto& call, const char* logLine) {
            call.NotSettingTargetOnPurpose()
                .OnComplete(this, [this] { dialog->CloseDialog(); })
                .OnFailed(this, [this, logLine] {
                    LogUtil::LogError(logLine);
                    hasFailedToLeave = true;
                });
        };
        if (role == Role::HOST)
            closeAfter(connection->CustomCodeGameService->DestroyGame(ByCode::DestroyGameReq()),
                       "Failed to destroy game.");
        else if (role == Role::GUEST || keypad->isJoining) // a seat whose answer is on its way is taken already
            closeAfter(connection->CustomCodeGameService->LeaveGame(ByCode::LeaveGameReq()), "Failed to leave game.");
        else
            dialog->CloseDialog();
        // On a host's first press the flag is still false, so the dialog waits for the answer. If
        // that fails, the second press sends the request again and closes at once.
        if (role != Role::NONE && hasFailedToLeave)
            dialog->CloseDialog();
    }

    void ClickOutside() {
        // This closes without telling the server, so it is allowed only with no game pending and
        // no join under way. A stray click can't give up a seat.
        if (role == Role::NONE && !keypad->isJoining)
            dialog->CloseDialog();
    }

    Ref<SceneObject> mainButtons, betList, createdGame, betTemplate, nobodyJoined, backButton;
    Ref<JoinGameWithCode> keypad;
    Ref<FadeInOut> loadingPanel;
    std::vector<Ref<Text>> generatedCodeTexts;
    Ref<UserView> joinedPlayer;
    Ref<Text> betText;

    // Decides what leaving takes: a host destroys the game, a guest leaves it, and with NONE the
    // dialog can simply close unless a join is under way.
    enum class Role { NONE, HOST, GUEST } role = Role::NONE; // in a game that hasn't begun
    // Cleared with the role in LeaveGameBehind, so one game's failure doesn't carry over to the
    // next.
    bool hasFailedToLeave = false;
    Shared<RoomInfoBet> room;
    Container* container = nullptr;
    MainServerConnection* connection = nullptr;
    Ref<IDialog> dialog;
};
KIVO_COMPONENT(CodeBasedJoiningDialog)

}
