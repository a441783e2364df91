/*
 * Shows one arena of the menu with its cup, prize, lock and badge, and on a click opens it or
 * names the level it needs. Refresh derives all but the cup from the current room and player data;
 * it runs at the start, on each later enabling, when the player's stats change and after
 * MarkAsNew. A player's click and one made from code take the same path, so both meet the same
 * lock.
 */
#include "game/features/competition/arena/ArenaButton.h"

#include "engine/core/World.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/features/lobby/UnlockDialogs.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/LocText.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/rooms/NewRoomsStorage.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(ArenaButton)

Ref<ArenaButton> ArenaButton::Find(int groupId) {
    Ref<ArenaButton> found;
    World::Current().VisitAll(true, [&](const SceneObject& object) {
        if (const Ref<ArenaButton> button = object.GetComponent<ArenaButton>(); button && button->groupId == groupId)
            found = button;
        // Returning false ends the walk at the first match. Without a match the result is an empty
        // reference, which the caller has to test.
        return !found;
    });
    return found;
}

void ArenaButton::Describe(Fields& f) {
    f("groupId", groupId)("betButton", betButton).Required()("prizeText", prizeText).Required()("cup", cup).Required();
    f("lockObject", lockObject).Required()("requiredLevelText", requiredLevelText).Required();
    f("newBadge", newBadge).Required()("unlockSound", unlockSound);
    f("enoughCoinsColor", enoughCoinsColor)("notEnoughCoinsColor", notEnoughCoinsColor);
}

void ArenaButton::Inject(Container& c) {
    scene = &c;
    c(rooms, userRepStorage, newRoomsStorage);
}

void ArenaButton::Start() {
    hasStarted = true;
    betButton->OnClick(this, &ArenaButton::ClickFromCode);
    userRepStorage->OnUserStatsChanged.Subscribe(this, &ArenaButton::Refresh);
    scene->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, [this](const std::string& productId, const auto&) {
        if (productId != IAPProductIdList::AllRoomsUnlocked)
            return;
        // This purchase lifts the level limit, so only the lock and the badge need to change;
        // prize and colour stay as they are.
        lockObject->SetActive(false);
        newBadge->SetActive(newRoomsStorage->IsNewArenaRoom(groupId));
    });
    // Refresh leaves the cup alone, so it is set just this once, and only if the room is known by
    // now.
    if (const auto room = RoomInfo())
        cup->SetTrophy(room->RewardTrophyId);
    Refresh();
}

void ArenaButton::OnEnable() {
    // An enabling before Start is skipped, since Start ends with a Refresh of its own.
    if (hasStarted)
        Refresh();
}

bool ArenaButton::IsEnabledByLevel() const {
    const auto room = RoomInfo();
    // This can be true without room data, once all rooms are bought. That is why Refresh and
    // ClickFromCode test the room separately.
    return rooms->AreAllRoomsBought() || (room && rooms->HasLevel(room->MinLevel));
}

void ArenaButton::Refresh() {
    const auto room = RoomInfo();
    const bool isOpen = IsEnabledByLevel() || IsUnlockedByEvent();
    lockObject->SetActive(!isOpen && room);
    if (!isOpen && room)
        requiredLevelText->SetText(Translator::T(LocKey::REQUIRED_ROOM_LEVEL, +room->MinLevel));
    newBadge->SetActive(isOpen && newRoomsStorage->IsNewArenaRoom(groupId));

    // Measured against the stake, not the entry fee: with 500 coins and a stake of 600 the prize
    // takes the other colour. The button stays clickable, as only a missing room disables it.
    const bool isAffordable = room && userRepStorage->UserRepData()->Coins >= room->BetCoins;
    betButton->SetInteractable(static_cast<bool>(room));
    prizeText->SetText(CoinFormats::Short(room ? std::int64_t(room->RewardCoins) : 0));
    prizeText->SetColor(isAffordable ? enoughCoinsColor : notEnoughCoinsColor);
}

void ArenaButton::ClickFromCode() {
    const auto room = RoomInfo();
    if (!room)
        return;
    // The lock is checked again at the click, not read from the lock object, so what was last
    // drawn doesn't decide.
    if (IsEnabledByLevel() || IsUnlockedByEvent())
        return scene->Get<Entrances>()->Arena(room);
    scene->Get<DialogManager>()
        ->CreateDialog<NotEnoughLevelDialog>("UI/NotEnoughLevelDialog")
        ->SetDialog(room->MinLevel, Name());
}

void ArenaButton::MarkAsNew() {
    // Must precede Refresh, which reads the mark to show the badge. On a locked arena the badge
    // stays hidden until it opens.
    newRoomsStorage->SetArenaRoomAsNew(groupId);
    if (unlockSound)
        SoundManager2D::playOneShotSound(unlockSound);
    Refresh();
}

}
