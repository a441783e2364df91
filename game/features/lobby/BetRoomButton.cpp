/*
 * Shows one stake with its lock, price and badges, and leads a click into matchmaking. Refresh
 * derives the whole look from the level, the coins, the event and the hot board sign, and is
 * called again whenever one of the button's own methods changes that state or the user's stats
 * change. A click passes the checks for level and coins, then an offer, before StartMatchmaking
 * opens the search. When the game starts, the room stops being new and the owner's action runs.
 */
#include "game/features/lobby/BetRoomButton.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/collections/charges/MatchMakingOffers.h"
#include "game/features/lobby/UnlockDialogs.h"
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/features/matchmaking/Stakes.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/rooms/NewRoomsStorage.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(BetRoomButton)

void BetRoomButton::Describe(Fields& f) {
    f("groupId", groupId)("betId", betId)("betButton", betButton).Required()("betText", betText).Required();
    f("lockObject", lockObject)("requiredLevelText", requiredLevelText)("newBadge", newBadge).Required();
    f("betTextRoot", betTextRoot).Required()("inactiveOverlay", inactiveOverlay).Required();
    f("enoughCoinsColor", enoughCoinsColor)("notEnoughCoinsColor", notEnoughCoinsColor)("unlockSound", unlockSound);
}

void BetRoomButton::Inject(Container& c) {
    container = &c;
    c(rooms, userRepStorage, newRoomsStorage, dialogManager);
}

void BetRoomButton::Start() {
    betButton->OnClick(this, &BetRoomButton::ClickFromCode);
    userRepStorage->OnUserStatsChanged.Subscribe(this, &BetRoomButton::Refresh);
    // Buying all rooms lifts the lock at once, without waiting for a change of the user's stats.
    container->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, [this](const std::string& productId, const auto&) {
        if (productId == IAPProductIdList::AllRoomsUnlocked)
            ShowLock(false);
    });
    Refresh();
}

// Searches again on each call until the room is found, then keeps it. After a call that returned a
// room, the field can be used directly, as several methods here do.
Shared<RoomInfoBet> BetRoomButton::RoomInfo() {
    if (!room)
        room = rooms->FindBetRoomInfo(groupId, betId);
    return room;
}

bool BetRoomButton::IsEnabledByLevel() {
    // RoomInfo must be called before room is read, because it fills that field. Without a room
    // only the purchase can enable the button.
    return rooms->AreAllRoomsBought() || (RoomInfo() && rooms->HasLevel(room->MinLevel));
}

void BetRoomButton::Refresh() {
    // A call may arrive when the button is already destroyed, and its parts must not be touched
    // then.
    if (!IsAlive())
        return;
    ShowLock(!IsEnabledByLevel() && !IsUnlockedByEvent());
    // With a stake of 500, 500 coins are enough and 499 are not. A room that is not found counts
    // as not affordable, and its stake is shown as 0.
    const bool affordable = RoomInfo() && userRepStorage->UserRepData()->Coins >= room->BetCoins;
    betText->SetText(CoinFormats::Short(room ? std::int64_t(room->BetCoins) : 0));
    betText->SetColor(affordable ? enoughCoinsColor : notEnoughCoinsColor);
    inactiveOverlay->SetActive(!affordable);
}

void BetRoomButton::ShowLock(bool locked) {
    if (lockObject && requiredLevelText) {
        // Without a room there is no level to name, so the lock sign stays off.
        lockObject->SetActive(locked && RoomInfo());
        if (locked && room)
            requiredLevelText->SetText(Translator::T(LocKey::REQUIRED_ROOM_LEVEL, int(room->MinLevel)));
    }
    // While locked, the stake and the new badge stay as they were.
    if (locked)
        return;
    // The hot board sign takes the place of both the stake and the new badge.
    const bool isHot = hotBoardOverlay && hotBoardOverlay->IsActiveSelf();
    betTextRoot->SetActive(!isHot);
    newBadge->SetActive(!isHot && !_unlockedImageDisableRequested && newRoomsStorage->IsNewBetRoom(groupId, betId));
}

void BetRoomButton::ClickFromCode() {
    if (const Callback<BetRoomButton&> instead = onBetClickOverride) // a copy: it may take itself away
        return instead(*this);
    // Everything below reads room directly, so a missing room has to end the click here.
    if (!RoomInfo())
        return;
    if (!IsEnabledByLevel() && !IsUnlockedByEvent())
        return dialogManager->CreateDialog<NotEnoughLevelDialog>("UI/NotEnoughLevelDialog")
            ->SetDialog(room->MinLevel, Name());
    if (!HasCoinsOrOpenStore(*container, room->BetCoins, "BetRoomButton_NotEnoughCoins"))
        return;
    // Matchmaking is passed on as a callback, so the offer step decides when it goes ahead.
    container->Get<MatchMakingDiceOffers>()->TryShowOffer(dialogManager, {this, &BetRoomButton::StartMatchmaking});
}

void BetRoomButton::StartMatchmaking() {
    const auto search = dialogManager->CreateDialog<MatchMakingDialog>();
    if (MatchMakingDialog::ShouldMatchmakeWithAI(room->BetCoins, *container)) {
        LogUtil::Log("MatchWithAI");
        search->SetFakeGameTarget(room, MatchMakingDialog::AIType::DUMB);
    } else {
        search->SetTarget(room);
    }
    // Subscribed for both kinds of opponent, so the badge record and the owner's action are
    // handled alike.
    search->OnGameStart.Subscribe(this, &BetRoomButton::OnGameStart);
}

void BetRoomButton::OnGameStart() {
    // Clears only the stored mark; the badge on screen follows at the next Refresh.
    newRoomsStorage->RemoveBetRoomFromNew(groupId, betId);
    _onGameStartedFromThisRoom();
}

void BetRoomButton::MarkAsNew() {
    if (!IsAlive())
        return;
    // Stored before Refresh, which asks the storage whether to show the badge. After
    // HideNewRoomBadge the badge stays off all the same.
    newRoomsStorage->SetBetRoomAsNew(groupId, betId);
    if (unlockSound)
        SoundManager2D::playOneShotSound(unlockSound);
    Refresh();
}

void BetRoomButton::HideNewRoomBadge() {
    // Without this flag the next Refresh would bring the badge back while the storage still lists
    // the room as new.
    _unlockedImageDisableRequested = true;
    newBadge->SetActive(false);
}

// Can be called on every button with the same ids. For group 2, bet 1, the call (2, 1) shows the
// sign and (2, 3) takes it away.
void BetRoomButton::SetHotBoard(int hotGroupId, int hotBetId) {
    if (hotGroupId == groupId && hotBetId == betId)
        return EnableOrSpawnHotBoardItem();
    if (hotBoardOverlay)
        hotBoardOverlay->SetActive(false);
    // Must follow the change of the overlay, because ShowLock reads its state to bring the stake
    // back.
    Refresh();
}

void BetRoomButton::EnableOrSpawnHotBoardItem() {
    // Created on first need and then reused; SetHotBoard only switches it off.
    if (!hotBoardOverlay)
        hotBoardOverlay = container->Instantiate("UI/Misc/HotBoardOverlay", &GetTransform());
    hotBoardOverlay->SetActive(true);
    // Keeps the sign as the second child, at a fixed place among the button's other parts.
    hotBoardOverlay->GetTransform().SetSiblingIndex(1);
    Refresh();
}

}
