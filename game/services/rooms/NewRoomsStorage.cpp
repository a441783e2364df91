/*
 * Keeps two lists of marks, bet rooms by group and bet and arenas by group, in memory and as one
 * JSON text in the player preferences. Every public method calls Load first, which reads the text
 * once per object; the changing ones then write both lists back whole through Save.
 */
#include "game/services/rooms/NewRoomsStorage.h"

#include "engine/core/Log.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace kivo {

bool NewRoomsStorage::IsNewBetRoom(int groupId, int betId) {
    Load();
    return std::ranges::count(newBetRooms, BetRoom{groupId, betId}) > 0;
}

void NewRoomsStorage::SetBetRoomAsNew(int groupId, int betId) {
    Load();
    // Erasing first keeps a room in the list once, however often it is marked.
    std::erase(newBetRooms, BetRoom{groupId, betId});
    newBetRooms.push_back({groupId, betId});
    Save();
}

void NewRoomsStorage::RemoveBetRoomFromNew(int groupId, int betId) {
    Load();
    // BetRoom compares by groupId and then by betId, so {1, 2} also clears {0, 9} and {1, 1}, but
    // leaves {1, 3} and {2, 0}.
    std::erase_if(newBetRooms, [played = BetRoom{groupId, betId}](BetRoom marked) { return marked <= played; });
    Save();
}

bool NewRoomsStorage::IsNewArenaRoom(int groupId) {
    Load();
    return std::ranges::count(newArenaRooms, groupId) > 0;
}

void NewRoomsStorage::SetArenaRoomAsNew(int groupId) {
    Load();
    std::erase(newArenaRooms, groupId);
    newArenaRooms.push_back(groupId);
    Save();
}

void NewRoomsStorage::RemoveArenaRoomFromNew(int groupId) {
    Load();
    std::erase_if(newArenaRooms, [groupId](int marked) { return marked <= groupId; });
    Save();
}

void NewRoomsStorage::Load() {
    // The flag is set before anything is read, so an unreadable text isn't tried again by this
    // object.
    if (std::exchange(isLoaded, true) || !KivoPlayerPrefs::HasKey(NEW_ROOMS_STORAGE_KEY))
        return;
    try {
        const auto stored = nlohmann::ordered_json::parse(KivoPlayerPrefs::GetString(NEW_ROOMS_STORAGE_KEY));
        for (const auto& group : stored.at("newArenaRooms"))
            newArenaRooms.push_back(group.get<int>());
        for (const auto& room : stored.at("newBetRooms"))
            newBetRooms.push_back({room.at("groupId").get<int>(), room.at("betId").get<int>()});
    } catch (const nlohmann::json::exception&) {
        Log::Warning("The marks of new rooms can't be read, and are forgotten.");
        // Reading may have stopped halfway, with some marks already added. The stored text stays
        // until the next Save.
        newArenaRooms.clear();
        newBetRooms.clear();
    }
}

void NewRoomsStorage::Save() const {
    nlohmann::ordered_json stored = {{"newArenaRooms", newArenaRooms}, {"newBetRooms", nlohmann::json::array()}};
    for (const BetRoom& room : newBetRooms)
        stored["newBetRooms"].push_back({{"groupId", room.groupId}, {"betId", room.betId}});
    KivoPlayerPrefs::SetString(NEW_ROOMS_STORAGE_KEY, stored.dump());
}

}
