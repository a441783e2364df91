#pragma once
#include "game/services/rooms/RoomInfosRepresentation.h"
#include "game/services/rooms/TournamentRepresentation.h"
#include "protocol/records/ArenaService.h"
#include "protocol/records/RankedTournamentService.h"

namespace kivo {

class UserRepStorage;

using DataMainServer::Arena::GetSelfArenaDataRes;
using DataMainServer::RankedTournament::GetSelfRankDataRes;

// Where the player stands in the tournament as its screen last loaded it, and how the last match there ended.
struct TournamentData {
    static constexpr char keyPrefix[] = "TOURNAMENT_DATA_KEY_";

    Shared<GetTournamentInfoRes> EnteredTournamentInfo;
    Shared<GetSelfRankDataRes> SelfRankData;
    bool HasLastMatchResult = false; // until it was shown and an offer to resume is answered
    bool LastMatchWon = false;
    int LastMatchWeekId = 0;

    void SetEnteredTournamentData(Shared<GetTournamentInfoRes> info, Shared<GetSelfRankDataRes> rankData);
    void SetLastMatchResult(bool won, int weekId);
    void ClearLastMatchResult() { HasLastMatchResult = false; }

    std::string ToJson() const;
    static TournamentData FromJson(const std::string& text); // throws for what can't be read
};

// The same for an arena.
struct ArenaData {
    static constexpr char keyPrefix[] = "ARENA_DATA_KEY_";

    Shared<GetSelfArenaDataRes> SelfArenaData;
    Shared<kivo::RoomInfoArena> RoomInfoArena;
    bool HasLastMatchResult = false;
    bool LastMatchWon = false;
    int LastMatchGroupId = 0;

    void SetArenaData(Shared<GetSelfArenaDataRes> arenaData, Shared<kivo::RoomInfoArena> room);
    void SetLastMatchResult(bool won, int groupId);
    void ClearLastMatchResult() { HasLastMatchResult = LastMatchWon = false; }

    std::string ToJson() const;
    static ArenaData FromJson(const std::string& text);
};

// Keeps such a record, and a copy on the device with which a game that was killed in a match finds its way back.
template <class Record> class RestorableData {
public:
    Record Data;

    void SaveRestorationData();
    void RestoreData();           // a copy that can't be read is deleted and counts as an empty record
    void RemoveRestorationData(); // Data stays
    bool HasRestorationData() const;

    void Inject(Container& c);
    void OnLoggedIn(const std::string& userId); // another account begins with an empty record

protected:
    std::string Key() const;

private:
    UserRepStorage* localUser = nullptr;
    std::string owner;
};
extern template class RestorableData<TournamentData>;
extern template class RestorableData<ArenaData>;

class TournamentDataProvider : public RestorableData<TournamentData> {
public:
    std::string TournamentDataKey() const { return Key(); }
};

class ArenaDataProvider : public RestorableData<ArenaData> {
public:
    std::string ArenaDataKey() const { return Key(); }
};

}
