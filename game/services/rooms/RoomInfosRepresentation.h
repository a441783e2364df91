#pragma once
#include "protocol/records/shared/RoomInfos.h"

#include <string>

namespace kivo {

class Container;
class GameEventsManager;
class IAPStore;
class UserRepStorage;

using DataMainServer::RoomInfosNS::RoomInfoArena;
using DataMainServer::RoomInfosNS::RoomInfoBet;
using DataMainServer::RoomInfosNS::RoomInfoTournamentRank;

// The rooms that the server listed at the last log-in. Every lookup answers the first that fits, or none.
class RoomInfosRepresentation {
public:
    void Inject(Container& c) { container = &c; }

    Shared<DataMainServer::RoomInfosNS::RoomInfos> RoomInfos; // none before the first log-in
    void SetRoomInfos(Shared<DataMainServer::RoomInfosNS::RoomInfos> rooms) { RoomInfos = std::move(rooms); }

    Shared<RoomInfoBet> FindBetRoomInfo(int groupId, int betId) const;
    Shared<RoomInfoBet> FindBetRoomInfo(const std::string& roomId) const;
    Shared<RoomInfoBet> FindBetOrVipRoomInfo(int groupId, int betId) const { return FindBetRoomInfo(groupId, betId); }
    Shared<RoomInfoBet> FindBetRoomInfoByLevel(int level) const; // that opens at exactly this level

    Shared<RoomInfoArena> FindArenaInfo(int groupId) const;
    Shared<RoomInfoArena> FindArenaInfo(const std::string& roomId) const;
    Shared<RoomInfoArena> FindArenaInfoByLevel(int level) const;

    Shared<RoomInfoTournamentRank> FindTournamentRankInfo(int rankNo) const; // a missing one is logged
    Shared<RoomInfoTournamentRank> FindTournamentRankInfo(const std::string& roomId) const;

    // May the player play there: by level, by the purchase that opens all rooms, or while an event opens them?
    bool IsUnlockedByLevel(const Shared<RoomInfoBet>& room) const;

    // The three reasons one by one, for bet rooms and arenas alike.
    bool HasLevel(int minLevel) const;
    bool AreAllRoomsBought() const;
    bool AreAllRoomsOpenedByEvent() const;

private:
    Container* container = nullptr; // the table looks rooms up without a store or a calendar around it
};

class RoomGroupName {
public:
    static std::string Get(int groupId);
};

}
