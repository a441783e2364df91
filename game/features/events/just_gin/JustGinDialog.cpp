/*
 * Lists the just-gin rooms and starts matchmaking in the one picked. Start matches the buttons, in
 * hierarchy order, with room ids derived from a remotely configured list, hides those without a
 * room and, after a short delay, scrolls to the dearest room the player can pay for. A button
 * checks the coins before it opens the search. A separate component fills a live feed with the
 * mode's winners.
 */
#include "game/features/events/just_gin/JustGinDialog.h"
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/features/matchmaking/Stakes.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/lists/LiveFeed.h"
#include "game/ui/rewards/DefaultEventBroadcasterItemView.h"
#include "game/ui/widgets/ScrollRectPosition.h"
#include "protocol/records/NonStandardGameModeService.h"

namespace kivo {

KIVO_COMPONENT(JustGinStartMatchmakingButton)
KIVO_COMPONENT(JustGinDialog)
KIVO_COMPONENT(OpenJustGinDialogButton)
KIVO_COMPONENT(NonStandardModeGameRecentClaims)

void JustGinStartMatchmakingButton::Describe(Fields& f) {
    f("_matchmakeButton", _matchmakeButton).Required()("_coinsText", _coinsText).Required();
}

void JustGinStartMatchmakingButton::Set(const Shared<RoomInfoBet>& room) {
    // The handler is attached only when there was no room before. A later Set changes the room and
    // the price without making one click count twice. The room must not be null, as its bet is
    // read below.
    if (!std::exchange(_roomInfo, room))
        _matchmakeButton->OnClick(this, &JustGinStartMatchmakingButton::Click);
    _coinsText->SetText(GameUtil::FormatChips(room->BetCoins));
}

void JustGinStartMatchmakingButton::Click() {
    if (HasCoinsOrOpenStore(*scene, Coins(), "JustGinButton_NotEnoughCoins"))
        scene->Get<DialogManager>()->CreateDialog<MatchMakingDialog>()->SetTarget(
            MatchData{.RoomId = _roomInfo->RoomId, .MatchType = MatchType::JUST_GIN, .BetCoins = Coins()});
}

std::string JustGinDialog::RoomIdAt(int position, const std::vector<int>& allowedNumbers) {
    // A position needs a room number equal to itself somewhere in the list, and must come before
    // the last entry. With the default {0, 1, 2, 3, 4, 5, 6}, positions 0 to 5 give room0-justgin
    // to room5-justgin, and 6 gives an empty id.
    if (std::ranges::count(allowedNumbers, position) == 0 || position >= std::ssize(allowedNumbers) - 1)
        return {};
    return Format("room{0}-justgin", allowedNumbers[position]);
}

void JustGinDialog::Describe(Fields& f) {
    f("_roomsRoot", _roomsRoot).Required()("_roomsScroll", _roomsScroll).Required();
}

void JustGinDialog::Inject(Container& c) {
    c(rooms, user);
}

void JustGinDialog::Start() {
    const std::vector<int> allowed =
        FirebaseRemote::ListInt(FirebaseRemoteKeys::JustGinAllowedRoomIds, {0, 1, 2, 3, 4, 5, 6});
    const auto& catalogue = rooms->RoomInfos->JustGinRooms;
    int position = 0;
    for (const auto& button : _roomsRoot->GetComponentsInChildren<JustGinStartMatchmakingButton>()) {
        const std::string id = RoomIdAt(position++, allowed);
        // An empty id is ruled out first, so a hidden position can't match a catalogue entry. An
        // id that the catalogue lacks hides the button too.
        const auto room =
            std::ranges::find_if(catalogue, [&](const auto& each) { return !id.empty() && each->RoomId == id; });
        button->SetActive(room != catalogue.end());
        if (room != catalogue.end())
            button->Set(*room);
    }
    RunAfter(0.35f, {this, &JustGinDialog::ScrollToBestAffordable});
}

void JustGinDialog::ScrollToBestAffordable() {
    Ref<JustGinStartMatchmakingButton> best;
    // Among equal bets the later button wins. With bets of 100, 500 and 2500 and a balance of
    // 1000, the list moves to 500; if nothing qualifies, it stays where it is.
    for (const auto& button : _roomsRoot->GetComponentsInChildren<JustGinStartMatchmakingButton>())
        if (button->Coins() <= user->UserRepData()->Coins && (!best || button->Coins() >= best->Coins()))
            best = button;
    if (best)
        _roomsScroll->ScrollTo(&best->GetRect(), true);
}

void OpenJustGinDialogButton::Inject(Container& c) {
    c(dialogManager);
}

void OpenJustGinDialogButton::Start() {
    GetComponent<Button>()->OnClick(this, [this] { dialogManager->CreateDialog(JustGinDialog::resource); });
}

void NonStandardModeGameRecentClaims::Start() {
    using Winner = DataMainServer::NonStandardGameMode::NonStandardGameModeWinnerEvt;
    // The event carries a bare coin amount, so it is wrapped in a reward for the row, which takes
    // no other form here.
    const auto show = [](const Winner& winner, DefaultEventBroadcasterItemView& row) {
        DataMainServer::ClaimableReward::Reward won;
        won.CoinReward.Edit().CoinAmount = winner.EarnedCoins;
        won.CoinReward->CoinChangeReason = DataMainServer::CoinChangeReason::BET_GAME_WIN;
        row.Show(winner.UserRep, won);
    };
    // Winners without a user are left out, since the row is drawn from the UserRep.
    GetComponent<LiveFeedView>()->Follow<Winner, DefaultEventBroadcasterItemView>(
        "NonStandardGameModeWinner", 6, show,
        [](const Winner& winner, bool) { return static_cast<bool>(winner.UserRep); });
}

}
