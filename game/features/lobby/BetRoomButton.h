#pragma once
#include "engine/sound/AudioClip.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/rooms/RoomInfosRepresentation.h"

namespace kivo {

class Button;
class DialogManager;
class NewRoomsStorage;
class Text;

// One stake: the player's main road into a game.
class BetRoomButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    int GroupId() const { return groupId; }
    int BetId() const { return betId; }
    Shared<RoomInfoBet> RoomInfo(); // none where the server has no such room

    bool IsEnabledByLevel(); // or by the purchase of all rooms
    bool IsUnlockedByEvent() const { return rooms->AreAllRoomsOpenedByEvent(); }

    void Refresh();
    void ClickFromCode();
    void SetOnBetClickOverride(Callback<BetRoomButton&> action) { onBetClickOverride = std::move(action); }
    void AddActionOnGameStartedFromThisRoom(Callback<> action) { _onGameStartedFromThisRoom = std::move(action); }

    void MarkAsNew();
    void HideNewRoomBadge(); // for good

    // The hot board's sign covers the stake of that one room.
    void SetHotBoard(int hotGroupId, int hotBetId);
    void EnableOrSpawnHotBoardItem();

private:
    void ShowLock(bool locked);
    void StartMatchmaking();
    void OnGameStart();

    int groupId = 0, betId = 0;
    Ref<Button> betButton;
    Ref<Text> betText, requiredLevelText;
    Ref<SceneObject> lockObject, newBadge, betTextRoot, inactiveOverlay, hotBoardOverlay;
    Color enoughCoinsColor, notEnoughCoinsColor;
    std::shared_ptr<AudioClip> unlockSound;

    Container* container = nullptr;
    RoomInfosRepresentation* rooms = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    NewRoomsStorage* newRoomsStorage = nullptr;
    Ref<DialogManager> dialogManager;

    Shared<RoomInfoBet> room;
    Callback<BetRoomButton&> onBetClickOverride;
    Callback<> _onGameStartedFromThisRoom;
    bool _unlockedImageDisableRequested = false;
};

}
