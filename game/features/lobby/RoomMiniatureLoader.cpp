/*
 * Turns a board's name into its miniature, and falls back to the default table with a warning if
 * the name holds a dot or slash or has no picture.
 */
#include "game/features/lobby/RoomMiniatureLoader.h"

#include "engine/core/Log.h"
#include "engine/core/Templates.h"

namespace kivo {

std::shared_ptr<Sprite> RoomMiniatureLoader::Get(const std::string& boardName, bool desaturated) const {
    const auto nameOf = [desaturated](const std::string& board) {
        // The desaturated name leaves the board out, so the fallback gives that same name.
        return desaturated ? "tournament_miniature_desaturated" : "tournament_popup_" + board;
    };
    const std::string name = nameOf(boardName);
    const bool isPlainName = boardName.find_first_of("./\\") == std::string::npos; // the server names the boards
    if (isPlainName && Content::Exists("Pictures/Miniatures/" + name, ".svg"))
        return Sprite::Load("Miniatures/" + name);
    Log::Warning("Board miniature was not found: " + name);
    return Sprite::Load("Miniatures/" + nameOf(DEFAULT_ROOM_NAME));
}

}
