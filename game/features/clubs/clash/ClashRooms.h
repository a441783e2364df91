#pragma once
#include "engine/core/Templates.h"
#include "game/features/clubs/clash/ClashWire.h"
#include "game/features/clubs/members/CopiedRows.h"

namespace kivo {

class BetRoomButton;
class NewRoomsStorage;
class RoomInfosRepresentation;

// Who went to a table from the clash page finds it again on coming back to the menu.
class ClubClashOnStartSeqOpener {
public:
    void RequestOnNextStartSeq() { TryOpenOnNextStartSeq = true; }
    bool IsRequested() const { return TryOpenOnNextStartSeq; }
    bool ShouldOpenNow() { return std::exchange(TryOpenOnNextStartSeq, false); }

private:
    bool TryOpenOnNextStartSeq = false;
};

// The tables at which the player can earn points, those that bring fewest first.
class ClashRoomsView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(Shared<ClashWire::ClashRoomsPointsInfo> info);

private:
    Container* container = nullptr;
    RoomInfosRepresentation* rooms = nullptr;
    ClubClashOnStartSeqOpener* opener = nullptr;
    NewRoomsStorage* newRooms = nullptr; // only the menu has it, and with it tables to sit down at
    Ref<RectTransform> _template;        // a place for a bet room's button, which comes from the menu's templates
    Ref<SceneObject> _closedNotice;
    CopiedRows _spawned;
};

}
