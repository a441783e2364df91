/*
 * Looks rooms up by walking the server's lists from front to back, and decides whether a bet room
 * is open to the player. The finders share FirstRoom and give null while no lists are set. The
 * unlocking checks fetch the account, the store and the events from the container at the moment
 * they are asked, so Inject must have run before them but isn't needed for a lookup.
 */
#include "game/services/rooms/RoomInfosRepresentation.h"

#include "engine/core/Container.h"
#include "game/localization/Translator.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

// Calls fits only for entries that are set, so the predicates need no null check of their own.
template <class Room, class Fits> static Shared<Room> FirstRoom(const std::vector<Shared<Room>>& rooms, Fits fits) {
    for (const Shared<Room>& room : rooms)
        if (room && fits(*room))
            return room;
    return nullptr;
}

Shared<RoomInfoBet> RoomInfosRepresentation::FindBetRoomInfo(int groupId, int betId) const {
    const auto fits = [=](const RoomInfoBet& room) { return room.GroupId == groupId && room.BetId == betId; };
    return RoomInfos ? FirstRoom(RoomInfos->BetRooms, fits) : nullptr;
}

Shared<RoomInfoBet> RoomInfosRepresentation::FindBetRoomInfo(const std::string& roomId) const {
    return RoomInfos ? FirstRoom(RoomInfos->BetRooms, [&](auto& room) { return room.RoomId == roomId; }) : nullptr;
}

// With rooms that open at levels 5 and 10, level 7 finds none.
Shared<RoomInfoBet> RoomInfosRepresentation::FindBetRoomInfoByLevel(int level) const {
    return RoomInfos ? FirstRoom(RoomInfos->BetRooms, [&](auto& room) { return room.MinLevel == level; }) : nullptr;
}

Shared<RoomInfoArena> RoomInfosRepresentation::FindArenaInfo(int groupId) const {
    return RoomInfos ? FirstRoom(RoomInfos->ArenaRooms, [&](auto& room) { return room.GroupId == groupId; }) : nullptr;
}

Shared<RoomInfoArena> RoomInfosRepresentation::FindArenaInfo(const std::string& roomId) const {
    return RoomInfos ? FirstRoom(RoomInfos->ArenaRooms, [&](auto& room) { return room.RoomId == roomId; }) : nullptr;
}

Shared<RoomInfoArena> RoomInfosRepresentation::FindArenaInfoByLevel(int level) const {
    return RoomInfos ? FirstRoom(RoomInfos->ArenaRooms, [&](auto& room) { return room.MinLevel == level; }) : nullptr;
}

Shared<RoomInfoTournamentRank> RoomInfosRepresentation::FindTournamentRankInfo(int rankNo) const {
    // Leaves without the error below when there is no list to search, so the error means that an
    // existing list lacks this number.
    if (!RoomInfos || RoomInfos->TournamentRankRooms.IsNone())
        return nullptr;
    const auto found = FirstRoom(RoomInfos->TournamentRankRooms, [&](auto& rank) { return rank.RankNo == rankNo; });
    if (!found)
        Log::Error("There's no tournament rank with number: " + std::to_string(rankNo));
    return found;
}

Shared<RoomInfoTournamentRank> RoomInfosRepresentation::FindTournamentRankInfo(const std::string& roomId) const {
    const auto fits = [&](const RoomInfoTournamentRank& rank) { return rank.RoomId == roomId; };
    return RoomInfos ? FirstRoom(RoomInfos->TournamentRankRooms, fits) : nullptr;
}

bool RoomInfosRepresentation::IsUnlockedByLevel(const Shared<RoomInfoBet>& room) const {
    // Stops at the first reason that holds: after the purchase, neither events nor level are
    // looked at. A null room counts as locked even then.
    return room && (AreAllRoomsBought() || AreAllRoomsOpenedByEvent() || HasLevel(room->MinLevel));
}

bool RoomInfosRepresentation::HasLevel(int minLevel) const {
    const UserRepRef& player = container->Get<UserRepStorage>()->UserRepData();
    // Without account data no level is reached, not even 0.
    return player && player->Level >= minLevel;
}

bool RoomInfosRepresentation::AreAllRoomsBought() const {
    return container->Get<IAPStore>()->DidPurchaseAllRoomsUnlocked();
}

bool RoomInfosRepresentation::AreAllRoomsOpenedByEvent() const {
    const GameEventsManager& events = *container->Get<GameEventsManager>();
    // One active event of the two is enough.
    return events.IsEventActive(GameEventId::ALL_ROOMS_UNLOCKED_WEEKEND) ||
        events.IsEventActive(GameEventId::ALL_ROOMS_UNLOCKED_NORMAL);
}

std::string RoomGroupName::Get(int groupId) {
    // Group 2 is translated from the key BET_GROUP_2_NAME; numbers outside 0 to 4 get the
    // untranslated word ROOM.
    return groupId >= 0 && groupId <= 4 ? Translator::T(Format("BET_GROUP_{0}_NAME", groupId)) : "ROOM";
}

}
