#pragma once
#include "game/table/board/RoomResourceMap.h"
#include "game/table/board/RoomViewPreset.h"

namespace kivo {

class DialogManager;
struct MatchData;

// Carries the chosen table over the change of scenes.
class GameSceneSetup {
public:
    std::shared_ptr<RoomViewPreset> SetRoomByResourcePath(const std::string& path, bool resetOriginalTableResourcePath);
    const std::shared_ptr<RoomViewPreset>& Room(); // the standard one unless another was chosen
    void SetRoom(std::shared_ptr<RoomViewPreset> room) { _room = std::move(room); }
    void Reset() { _room = nullptr; }

    std::optional<std::string> OriginalTableResourcePath; // of the table with which the game began

private:
    std::shared_ptr<RoomViewPreset> _room;
};

// Has a table at hand before the game opens. Each scene has one, which shows in its own dialog that it loads.
class BoardLoader {
public:
    using Done = Callback<AssetLoadingResult>;

    void Inject(Container& c);

    // The target is the screen that asks: once it is gone, nobody is told.
    void LoadBoard(const MatchData& matchData, Done onComplete, bool useLoadingDialog, const Ref<Object>& target) {
        LoadBoard(GetBoardString(matchData), std::move(onComplete), useLoadingDialog, target);
    }
    void LoadBoard(const std::string& path, Done onComplete, bool useLoadingDialog, const Ref<Object>& target) {
        LoadBoard(RoomViewPreset::Load(path), std::move(onComplete), useLoadingDialog, target);
    }
    void LoadBoard(const std::shared_ptr<RoomViewPreset>& preset, Done onComplete, bool useLoadingDialog,
                   const Ref<Object>& target);
    void LoadBoardFromSceneSetup(Done onComplete, bool useLoadingDialog, const Ref<Object>& target) {
        LoadBoard(setup->Room(), std::move(onComplete), useLoadingDialog, target);
    }

    std::string GetBoardString(const MatchData& matchData) const;

private:
    RoomResourceMap* rooms = nullptr;
    GameSceneSetup* setup = nullptr;
    DialogManager* dialogs = nullptr;
};

}
