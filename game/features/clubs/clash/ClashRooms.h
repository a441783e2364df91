#pragma once
#include "engine/core/Templates.h"
#include "game/features/clubs/clash/ClashWire.h"
#include "game/features/clubs/members/CopiedRows.h"

namespace kivo {

class BetRoomButton;
class RoomInfosRepresentation;

// Who went to a table from the clash page finds it again on coming back to the menu.
class ClubClashOnStartSeqOpener {
public:
    void RequestOnNextStartSeq() { TryOpenOnNextStartSeq = true; }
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
    Ref<RectTransform> _template; // holds a bet room's button
    CopiedRows _spawned;
};

}
