#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "protocol/records/HotBoardService.h"
#include "protocol/records/shared/RoomInfos.h"

// While the hot board runs, one bet room is hot: every win in a row there pays more than the last.

namespace kivo {

using DataMainServer::HotBoardService::ClaimWinRes;

class GameEventsManager;
class MainServerConnection;
class NetworkGameData;
class Random;
class RoomInfosRepresentation;
class UserRepStorage;

struct HotBoardData {
    int BetId = 0, GroupId = 0;
    std::string GameEventId;
    DateTime OfferEndTime;

    bool IsFor(const DataMainServer::RoomInfosNS::RoomInfoBet& room) const {
        return room.BetId == BetId && room.GroupId == GroupId;
    }
};

// Which room this device has made hot.
class HotBoard {
public:
    static constexpr const char* PREFS_KEY = "HotBoard_PK";
    static constexpr int LEVEL_REQUIRED = 10, WinsToGetMaxRewards = 5;

    std::optional<HotBoardData> Data() const; // what can't be read counts as none
    void SetData(const HotBoardData& offer);
    static int GetBattlePassPoints(int winCount);
};

class HotBoardRepStorage {
public:
    Shared<DataMainServer::HotBoardService::HotBoardState> HotBoardState; // may be none

    void Set(const Shared<DataMainServer::HotBoardService::HotBoardState>& state) { HotBoardState = state; }
};

// Chooses the hot room and marks it in the menu.
class HotBoardMenu : public Initializable, public Mortal {
public:
    using Room = Shared<DataMainServer::RoomInfosNS::RoomInfoBet>;
    void Inject(Container& c);
    void Initialize() override;

    std::optional<HotBoardData> IsOfferActive();
    static Room PickAmong(std::vector<Room> playable, Random& chance); // mostly the dearest, else the one below
    static void DEBUG_ResetLocalData();

private:
    Room PickRoom() const;
    void MarkRoom();

    Container* scene = nullptr;
    RoomInfosRepresentation* rooms = nullptr;
    UserRepStorage* user = nullptr;
    HotBoard* hotBoard = nullptr;
    GameEventsManager* calendar = nullptr;
    HotBoardRepStorage* storage = nullptr;
};

// After each game in the hot room: claims the win, or ends the run.
class HotBoardRewardClaimer : public Initializable, public Mortal {
public:
    static constexpr const char* HOT_BOARD_RESET_FLAG_KEY = "HOT_BOARD_RESET_FLAG_KEY";
    void Inject(Container& c);
    void Initialize() override;

    Event<const ClaimWinRes&> OnClaimed;
    bool HasUnseenResults = false;
    void MarkResultSeen() { HasUnseenResults = false; }

    bool IsHotGame(const NetworkGameData& game) const;
    void ResetWinCount();
    void MakeUpForFailedReset(); // at every log-in

private:
    void GameWon(const std::string& winnerId, const NetworkGameData& game);
    void SendReset(Callback<> then = {});
    void ClaimWin(std::int64_t bet);

    Container* project = nullptr;
    HotBoardRepStorage* storage = nullptr;
    UserRepStorage* user = nullptr;
    MainServerConnection* mainServer = nullptr;
    RoomInfosRepresentation* rooms = nullptr;
    HotBoard* hotBoard = nullptr;
    GameEventsManager* calendar = nullptr;
};

}
