/*
 * Shows the result of a game played without a server and crowns the winner. The dialog and the
 * players' display work independently, but both compare the game's winner id with the forward
 * controller's id: a forward winner gets the right side and the forward crown, anyone else the
 * left side and the back crown. The winner must be set before the dialog starts.
 */
#include "game/table/ending/SingleplayerWinDialog.h"
#include "engine/motion/Tween.h"
#include "game/localization/LocText.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/SingleplayerGameData.h"
#include "game/table/players/ControllerUser.h"

namespace kivo {

KIVO_COMPONENT(SingleplayerWinDialog)
KIVO_COMPONENT(SingleplayerPlayersDisplay)

void SingleplayerWinDialog::Inject(Container& c) {
    GameEndDialogBase::Inject(c);
    c(game, settings, players);
}

void SingleplayerWinDialog::Start() {
    GameEndDialogBase::Start();
    const int winner = game->WinnerControllerId;
    Log::Info("winnerControllerId: " + std::to_string(winner));
    const WinnerSide side = winner == players->ForwardControllerId ? WinnerSide::RIGHT : WinnerSide::LEFT;
    // With several local players there is no single loser to address, so the result is shown as a
    // win whoever won.
    if (!settings->HasOnlyOneLocalPlayer())
        return ShowResult(true, LocText::MATCH_SINGLEPLAYER_GAME_WON_HEADER(), side);
    // The cast yields null unless a ControllerUser sits at the winner's place, so a win of another
    // kind of controller counts as a loss. An id that isn't in the game throws.
    const bool won = dynamic_cast<ControllerUser*>(game->GetController(winner));
    ShowResult(won, won ? LocText::MATCH_SINGLEPLAYER_WIN_HEADER() : LocText::MATCH_SINGLEPLAYER_LOSE_HEADER(), side);
}

// --- who played

void SingleplayerPlayersDisplay::Describe(Fields& f) {
    f("forwardName", forward.name).Required()("forwardAvatar", forward.avatar).Required();
    f("forwardCrown", forward.crown).Required();
    f("backName", back.name).Required()("backAvatar", back.avatar).Required()("backCrown", back.crown).Required();
}

void SingleplayerPlayersDisplay::Inject(Container& c) {
    c(game, players, pictures);
}

void SingleplayerPlayersDisplay::Start() {
    Show(forward, players->ForwardPlayer);
    Show(back, players->BackPlayer);
    RunAfter(0.2f, Callback<>(this, &SingleplayerPlayersDisplay::CrownWinner));
}

void SingleplayerPlayersDisplay::Show(const Player& player, const UserRepRef& user) const {
    // The crown is hidden even if there is no user; name and avatar then stay as the scene has
    // them.
    player.crown->SetActive(false);
    if (!user)
        return;
    player.name->SetText(UserRepExtensions::GetLocalizationFixedName(user));
    pictures->ShowAvatar(player.avatar, user);
}

void SingleplayerPlayersDisplay::CrownWinner() {
    constexpr float fallsFrom = 400;
    const bool isForward = game->WinnerControllerId == players->ForwardControllerId;
    const Ref<Image>& crown = (isForward ? forward : back).crown;
    crown->SetActive(true);
    crown->SetAlpha(0);
    Tween::Fade(crown, 1, 0.1f).Ease(Ease::OutSine);
    RectTransform& rect = crown->GetRect();
    // The resting place is read before the tween moves the crown. With y at 100 it starts at 500
    // and drops to 100.
    const Vec2 place = rect.AnchoredPosition();
    Tween::AnchoredPosition(rect, place, 0.25f).From(place + Vec2(0, fallsFrom)).Ease(Ease::InSine);
}

}
