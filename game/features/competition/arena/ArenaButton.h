/*
 * Ties a menu button to an arena by its room group id. The room is looked up at each use instead
 * of being kept, so changed room data shows at the next Refresh. Inject has to run before any call
 * that asks about the room.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/rooms/RoomInfosRepresentation.h"

namespace kivo {

class AudioClip;
class NewRoomsStorage;
class TrophyRenderSingleFrameUI;

// A room's arena among its tables: the cup on a pedestal, and the prize.
class ArenaButton : public KivoBehaviour {
public:
    static Ref<ArenaButton> Find(int groupId); // in the menu

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnEnable() override;

    int GroupId() const { return groupId; }
    // May be null when the group has no arena data; callers check it.
    Shared<RoomInfoArena> RoomInfo() const { return rooms->FindArenaInfo(groupId); }
    bool IsEnabledByLevel() const;
    // Opens the arena regardless of level and purchases.
    bool IsUnlockedByEvent() const { return rooms->AreAllRoomsOpenedByEvent(); }

    void Refresh();
    void ClickFromCode();
    void MarkAsNew();

private:
    int groupId = 0;
    Ref<Button> betButton;
    Ref<Text> prizeText, requiredLevelText;
    Ref<SceneObject> lockObject, newBadge;
    Ref<TrophyRenderSingleFrameUI> cup;
    // Both are white unless set in the described fields, and then the prize looks the same either
    // way.
    Color enoughCoinsColor{1, 1, 1, 1}, notEnoughCoinsColor{1, 1, 1, 1};
    std::shared_ptr<AudioClip> unlockSound;

    Container* scene = nullptr;
    RoomInfosRepresentation* rooms = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    NewRoomsStorage* newRoomsStorage = nullptr;
    bool hasStarted = false;
};

}
