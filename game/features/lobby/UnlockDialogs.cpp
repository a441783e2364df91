/*
 * Fills the dialogs that tell the player about locked and newly opened rooms, and acts on their
 * buttons. The level dialog sells the unlocking of all rooms and closes when the store reports
 * that purchase. The room group dialog looks through the player's progress in the group and leaves
 * one button visible: the first room not yet complete, the arena, or plain continue. Its play
 * buttons don't start a game themselves but put an action into the menu's start sequence and close
 * the dialog.
 */
#include "game/features/lobby/UnlockDialogs.h"

#include "engine/core/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/lobby/BetRoomButton.h"
#include "game/features/lobby/RoomMiniatureLoader.h"
#include "game/features/lobby/tables_for_wins/WinOnGroupToUnlockBoardUi.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/player/inventory/BoardsForWins.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/purchases/IAPStore.h"
#include "game/table/board/RoomResourceMap.h"
#include "game/ui/Entrances.h"

namespace kivo {

KIVO_COMPONENT(NotEnoughLevelDialog)
KIVO_COMPONENT(ModeUnlockedDialog)
KIVO_COMPONENT(RoomGroupUnlockedDialog)

void NotEnoughLevelDialog::Describe(Fields& f) {
    f("messageText", messageText).Required()("costText", costText).Required()("okButton", okButton).Required();
}

void NotEnoughLevelDialog::Inject(Container& c) {
    c(dialog, store);
}

void NotEnoughLevelDialog::Awake() {
    okButton->OnClick(this, &NotEnoughLevelDialog::BuyClick);
    // The dialog closes on the store's event and not on the click, so a purchase that is cancelled
    // or fails leaves it open. Other products are ignored.
    store->OnPurchaseSuccess.Subscribe(this, [this](const std::string& productId, const auto&) {
        if (productId == IAPProductIdList::AllRoomsUnlocked)
            CloseDialog();
    });
}

void NotEnoughLevelDialog::SetDialog(int minLevel, std::string origin) {
    analyticOrigin = std::move(origin);
    messageText->SetText(Translator::T(LocKey::NOT_ENOUGH_LEVEL_MESSAGE_2, minLevel));
    costText->SetText(Translator::T(LocKey::NOT_ENOUGH_LEVEL_MESSAGE_6,
                                    store->GetLocalizedPriceOfProduct(IAPProductIdList::AllRoomsUnlocked)));
}

void NotEnoughLevelDialog::BuyClick() {
    // Without an origin from the caller, the purchase is reported under this object's own name
    // with a slash before it.
    store->PurchaseProduct(IAPProductIdList::AllRoomsUnlocked, analyticOrigin.empty() ? "/" + Name() : analyticOrigin);
}

void NotEnoughLevelDialog::CloseDialog() {
    dialog->CloseDialog();
}

void ModeUnlockedDialog::Describe(Fields& f) {
    f("titleText", titleText).Required()("descriptionText", descriptionText).Required()("icon", icon).Required();
}

void ModeUnlockedDialog::SetDialog(const std::string& title, const std::string& description,
                                   const std::string& picture) {
    titleText->SetText(title);
    descriptionText->SetText(description);
    // Without a picture the icon keeps the sprite it already has.
    if (!picture.empty())
        icon->SetSprite(Sprite::Load(picture));
}

void RoomGroupUnlockedDialog::Describe(Fields& f) {
    f("groupNameText", groupNameText).Required()("boardImage", boardImage).Required();
    f("progress", progress).Required();
    f("continueButton", continueButton).Required()("playArenaButton", playArenaButton).Required();
    f("playBetRoomButton", playBetRoomButton).Required()("playBetRoomText", playBetRoomText).Required();
}

void RoomGroupUnlockedDialog::Inject(Container& c) {
    // Kept because SetBetRoomGroup, Start and the click handlers fetch their services only when
    // they need them.
    container = &c;
    c(dialog);
}

void RoomGroupUnlockedDialog::Start() {
    continueButton->OnClick(dialog.Get(), &IDialog::CloseDialog);
    // Start reads betRoomGroup, which is 0 until SetBetRoomGroup is called, so the setter has to
    // run first.
    groupNameText->SetText(RoomGroupName::Get(betRoomGroup));
    const std::string board = container->Get<RoomResourceMap>()->GetBetRoomRoomId(betRoomGroup);
    boardImage->SetSprite(container->Get<RoomMiniatureLoader>()->Get(board, false));
}

void RoomGroupUnlockedDialog::SetBetRoomGroup(int groupId) {
    betRoomGroup = groupId;
    progress->SetWithCurrentProgress(groupId);
    const auto board = container->Get<BoardsForWinsHelper>()->TryGetAllData(groupId);
    // With no data, or a board already claimed, there is nothing left to play for here.
    if (!board || board->AlreadyClaimedBoard)
        return ShowOnly(continueButton);
    const auto& rooms = board->ProgressInGroup->ProgressInRoomByBetId;
    // Bet ids are taken to run from 0 without gaps. If 0 and 1 are complete and 2 isn't, room 2 is
    // offered. An id that is absent is logged and passed over, and the arena comes up only if the
    // loop finds no incomplete room.
    for (int betId = 0; betId < std::ssize(rooms); ++betId)
        if (!rooms.contains(betId))
            LogUtil::LogError("didnt find bet {0}", betId);
        else if (!BoardsForWinsHelper::IsComplete(rooms.at(betId)))
            return OfferBetRoom(betId);
    OfferArena();
}

void RoomGroupUnlockedDialog::ShowOnly(const Ref<Button>& shown) {
    // All three are set each time, so one call undoes whatever an earlier one showed.
    for (const Ref<Button>& button : {continueButton, playBetRoomButton, playArenaButton})
        button->SetActive(button == shown);
}

void RoomGroupUnlockedDialog::OfferBetRoom(int betId) {
    const auto room = container->Get<RoomInfosRepresentation>()->FindBetOrVipRoomInfo(betRoomGroup, betId);
    if (!room)
        return ShowOnly(continueButton);
    playBetRoomText->SetText(
        Translator::T(LocKey::PLAY_FOR_X_COINS_GROUP_UNLOCKED_DIALOG, GameUtil::FormatChips(room->BetCoins)));
    // Group and bet are copied into the action, which then needs nothing from this dialog when the
    // queue runs it.
    PlayNext(playBetRoomButton, "Clicked bet btn", [group = betRoomGroup, betId] {
        // The first button that matches both ids is clicked and ends the search. If none is found,
        // nothing happens.
        for (const Ref<BetRoomButton>& button : World::Current().FindAll<BetRoomButton>(true))
            if (button->GroupId() == group && button->BetId() == betId) {
                Log::Info("mocking click on " + button->Name());
                return button->ClickFromCode();
            }
    });
}

void RoomGroupUnlockedDialog::OfferArena() {
    LogUtil::Log("Mustr be arena");
    PlayNext(playArenaButton, "Clicked arena btn",
             [entrances = container->Get<Entrances>(), group = betRoomGroup] { entrances->ArenaButton(group); });
}

// The room's own button is pressed, so that level and coins are checked as always.
void RoomGroupUnlockedDialog::PlayNext(const Ref<Button>& button, const char* logLine, Callback<> play) {
    ShowOnly(button);
    // Old handlers go first, so repeated calls don't stack up actions on one button. The click
    // sound may go with them and is therefore asked to add itself again.
    button->RemoveListeners();
    if (const Ref<PlayButtonSoundOnClick> sound = button->Owner().GetComponent<PlayButtonSoundOnClick>())
        sound->EnsureSoundAdded();
    button->OnClick(this, [this, logLine, play] {
        // A second click while the dialog fades out would put the action into the queue twice.
        if (dialog->CurrentState() == DialogState::FADING_OUT)
            return;
        LogUtil::Log(logLine);
        // Index 0 puts the action ahead of what already waits. Where no start sequence is bound,
        // the click only closes the dialog.
        if (StartSequence* queue = container->TryGet<StartSequence>())
            queue->InsertAction(0, play);
        dialog->CloseDialog();
    });
}

}
