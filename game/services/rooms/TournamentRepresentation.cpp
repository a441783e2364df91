#include "game/services/rooms/TournamentRepresentation.h"

namespace kivo {

std::string TournamentRepresentation::GetBoardId(int rankNo) const {
    if (!TournamentInfo || rankNo < 1 || rankNo > std::ssize(TournamentInfo->RankBoardIds))
        return {};
    const std::string& board = TournamentInfo->RankBoardIds[static_cast<std::size_t>(rankNo - 1)];

    // The tables of the bet rooms stand for the tournament's own: "RoomA" is "Table_Tournament_1".
    const bool isBetRoomTable = board.size() == 5 && board.starts_with("Room") && board[4] >= 'A' && board[4] <= 'E';
    return isBetRoomTable ? "Table_Tournament_" + std::to_string(board[4] - 'A' + 1) : board;
}

}
