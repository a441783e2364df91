#pragma once
#include "protocol/records/shared/RankedTournament.h"

#include <string>

namespace kivo {

using DataMainServer::RankedTournament::GetTournamentInfoRes;

// This week's tournament.
class TournamentRepresentation {
public:
    Shared<GetTournamentInfoRes> TournamentInfo; // none before the first log-in
    void SetTournamentInfo(Shared<GetTournamentInfoRes> info) { TournamentInfo = std::move(info); }

    std::string GetBoardId(int rankNo) const; // the table of a rank; empty where it has none
};

// Which game of a run is the next one, counted from 1.
struct ArenaStage {
    static int GetStageNumber(int consecutiveWins) { return consecutiveWins + 1; }
};
struct TournamentStage {
    static int GetStageNumber(int requiredPoints, int activeRankNo, int activeRankPoints) {
        return activeRankPoints + requiredPoints * (activeRankNo - 1) + 1;
    }
};

}
