#pragma once
#include <compare>
#include <vector>

namespace kivo {

// Which rooms wear the "new" badge: those that have opened and were not played yet. One for each visit of the menu.
class NewRoomsStorage {
public:
    static constexpr char NEW_ROOMS_STORAGE_KEY[] = "NEW_ROOMS_STORAGE_KEY";

    struct BetRoom {
        int groupId, betId;
        auto operator<=>(const BetRoom&) const = default;
    };

    bool IsNewBetRoom(int groupId, int betId);
    void SetBetRoomAsNew(int groupId, int betId);
    void RemoveBetRoomFromNew(int groupId, int betId); // and every lower room

    bool IsNewArenaRoom(int groupId);
    void SetArenaRoomAsNew(int groupId);
    void RemoveArenaRoomFromNew(int groupId); // and every lower arena

private:
    void Load();
    void Save() const;

    std::vector<int> newArenaRooms;
    std::vector<BetRoom> newBetRooms;
    bool isLoaded = false;
};

}
