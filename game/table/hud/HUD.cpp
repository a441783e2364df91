/*
 * Fills the display around the table and passes its buttons on to the pause menu, the hand and the
 * dialogs. Awake pairs each of the two controllers with a user and hands both to the seats, so the
 * game must know its controllers by then. Start subscribes to turns and game starts and writes
 * stake, round and goal once, after which each game start writes them again. Escape takes the same
 * path as the pause button, and a handler set from outside replaces the pause menu for both.
 */
#include "game/table/hud/HUD.h"
#include "engine/motion/Tween.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/net/NetworkGameData.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/table/game/GameController.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/hud/PauseMenuPanel.h"
#include "game/table/hud/PlayerUI.h"
#include "game/table/interfaces/SingleplayerGameData.h"
#include "game/table/players/ControllerOpponent.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/results/PlayLogsStorage.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(HUD)

static constexpr int hudKeyPriority = 9, lastBeginnersLevel = 5;

void HUD::Describe(Fields& f) {
    f("playerOne", playerOne).Required()("playerTwo", playerTwo).Required();
    f("howToPlayButton", howToPlayButton).Required()("startText", startText).Required();
    f("stakeText", stakeText).Required()("goalText", goalText).Required()("roundText", roundText).Required();
    f("UI_Pause", &HUD::UI_Pause)("UI_Shop", &HUD::UI_Shop)("UI_Sort", &HUD::UI_Sort);
    f("UI_HowToPlay", &HUD::UI_HowToPlay);
}

void HUD::Inject(Container& c) {
    c(game, settings, pauseMenu, keyInputHandler, hand, dialogManager);
    c(audio, network, singleplayer, localUser, pictures, playLogs);
}

void HUD::Awake() {
    AssignSeats();
    const UserRepRef& user = localUser->UserRepData();
    // A player without user data counts as a beginner, and the check for it has to come before the
    // level is read. Level 5 still gets the button, level 6 doesn't, and a tutorial never shows
    // it.
    const bool isBeginner = !user || user->Level <= lastBeginnersLevel;
    howToPlayButton->SetActive(isBeginner && settings->GameType != GameType::TUTORIAL);
}

void HUD::OnEnable() {
    keyInputHandler->AddListener(hudKeyPriority, this);
}

void HUD::OnDisable() {
    if (keyInputHandler) // a scene ends in any order
        keyInputHandler->RemoveListener(this);
}

void HUD::Start() {
    game->OnControllerTurnBefore.Subscribe(this, [this](int controllerId, bool isStartTurn) {
        // Only a turn marked as the start turn gets a sound, and the type of its controller
        // decides which of the two is played.
        if (!isStartTurn)
            return;
        if (dynamic_cast<ControllerUser*>(game->GetController(controllerId)))
            audio->PlayStartGame();
        else
            audio->PlayOpponentStartGame();
    });
    game->OnGameStarted.Subscribe(this, [this](int roundNumber, int, bool) { ShowRound(roundNumber); });
    const auto& found = settings->NetworkGameState; // whoever comes back between two rounds reads the last one's number
    ShowRound(found ? int(found->RoundNumber) : 1);
}

// --- who plays

void HUD::AssignSeats() {
    // Alone, both users come from the single-player data. In a multiplayer game UserOf looks them
    // up by controller and may return none, which the seats have to cope with.
    ControllerBase *first = game->GetControllerByIndex(0), *second = game->GetControllerByIndex(1);
    const bool alone = !settings->IsMultiplayer();
    const UserRepRef firstUser = alone ? singleplayer->ForwardPlayer : UserOf(first);
    const UserRepRef secondUser = alone ? singleplayer->BackPlayer : UserOf(second);
    playerOne->AssignPlayer(first, firstUser);
    playerTwo->AssignPlayer(second, secondUser);
    // The lambda copies the seats and users, because the locals are gone when it runs. Inactive
    // followers are included, and those meant for network games alone are passed over in other
    // games.
    RunNextFrame([=, this] { // the seats' slots are filled by then
        for (const auto& [seat, user] : {std::pair(playerOne, firstUser), std::pair(playerTwo, secondUser)})
            for (const Ref<ISeatFollower>& follower : seat->GetComponentsInChildren<ISeatFollower>(true))
                if (settings->IsMultiplayer() || !follower->OnlyInNetworkGames())
                    follower->SetSeat(user);
    });
    // Logs the opponent only if a network controller sits in the second seat and the profile isn't
    // a fake one.
    if (dynamic_cast<ControllerNetwork*>(second) && !UserRepExtensions::IsFakeProfile(secondUser))
        playLogs->StorePlayLog(secondUser);
}

// Finds the user behind a controller: a network opponent by seat id, the local player from the
// account storage. An unknown seat or another kind of controller gives an empty reference, and
// PlayerUI then leaves name and level as they are.
UserRepRef HUD::UserOf(ControllerBase* controller) const {
    if (const auto* opponent = dynamic_cast<ControllerNetwork*>(controller)) {
        const auto& seats = network->Data.SeatUserReps();
        const auto found = seats.find(opponent->SeatId);
        return found == seats.end() ? UserRepRef() : found->second;
    }
    if (!dynamic_cast<ControllerUser*>(controller))
        return {};
    if (const UserRepRef& user = localUser->UserRepData())
        return user;
    auto somebody = UserRepRef::New();
    somebody->Name = Translator::Plain(LocKey::YOU_USER_NAME);
    somebody->Level = 1;
    somebody->AvatarData = pictures->RandomAvatar(somebody->UserId);
    return somebody;
}

// --- the bar above

void HUD::ShowRound(int roundNumber) {
    // Seat state and game config can both be absent. Stake and goal then read 0.
    const auto& seat = settings->GamePrivateSeatState;
    const auto& config = settings->NetworkGameConfig;
    stakeText->SetText(CoinFormats::ComaSeparated(seat ? std::int64_t(seat->BetCoins) : 0));
    // A game whose rounds nobody counts is in its first one.
    const std::string round = std::to_string(std::max(roundNumber, 1));
    roundText->SetText(ArabicSupportUtils::Join({LocText::ROUND_TEXT(), ":", " ", round}));
    goalText->SetText(Translator::T(LocKey::GOAL_PTS, config ? int(config->TargetPoints) : 0));
}

// Shows a message for 1.6 s in all: 0.2 s fading in, 1.2 s at full strength, 0.2 s fading out. The
// alpha is set to 0 before the object is activated, so the new text doesn't flash up at once.
void HUD::ShowInfoText(const std::string& text) {
    constexpr float fade = 0.2f, hold = 1.2f;
    startText->GetComponentInChildren<Text>(true)->SetText(text);
    Tween::Kill(startText);
    startText->alpha = 0;
    startText->SetActive(true);
    Tween::Sequence()
        .Append(Tween::Fade(startText, 1, fade))
        .Interval(hold)
        .Append(Tween::Fade(startText, 0, fade))
        .LinkTo(startText)
        .OnComplete(this, [this] { startText->SetActive(false); });
}

// --- buttons

bool HUD::KeyDown(Key keycode) {
    // Other keys are declined. Escape is reported as handled even if the menu is already open,
    // where Show does nothing.
    if (keycode != Key::Escape)
        return false;
    UI_Pause();
    return true;
}

void HUD::UI_Pause() {
    if (PauseMenuButtonHandler)
        PauseMenuButtonHandler->OnPauseMenuClick();
    else
        pauseMenu->Show();
}

void HUD::UI_Shop() {
    Banners::DisplayNotification(LocText::NOTIFICATION_COMINGSOON(), {.autoHideAll = true});
}

void HUD::UI_Sort() {
    // Outside a running round the button does nothing, so the cards aren't sorted before or after
    // play.
    if (game->RoundStage == RoundStage::RUNNING)
        hand->SortCards(false, false, true);
}

void HUD::UI_HowToPlay() {
    dialogManager->CreateDialog("UI/HowToPlayDialog");
}

}
