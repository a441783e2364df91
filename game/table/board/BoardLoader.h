#pragma once
#include "game/table/board/GameSceneSetup.h"
#include "game/table/board/RoomResourceMap.h"

namespace kivo {

class DialogManager;

// Has a table at hand before the game opens. Each scene has one, which shows in its own dialog that it loads.
class BoardLoader {
public:
    using Done = Callback<AssetLoadingResult>;

    void Inject(Container& c);

    // The target is the screen that asks: once it is gone, nobody is told.
    void LoadBoard(const MatchData& matchData, Done onComplete, bool useLoadingDialog, const Ref<Object>& target) {
        LoadBoard(rooms->GetBoardString(matchData), std::move(onComplete), useLoadingDialog, target);
    }
    void LoadBoard(const std::string& path, Done onComplete, bool useLoadingDialog, const Ref<Object>& target) {
        LoadBoard(RoomViewPreset::Load(path), std::move(onComplete), useLoadingDialog, target);
    }
    void LoadBoard(const std::shared_ptr<RoomViewPreset>& preset, Done onComplete, bool useLoadingDialog,
                   const Ref<Object>& target);
    void LoadBoardFromSceneSetup(Done onComplete, bool useLoadingDialog, const Ref<Object>& target) {
        LoadBoard(setup->Room(), std::move(onComplete), useLoadingDialog, target);
    }

private:
    RoomResourceMap* rooms = nullptr;
    GameSceneSetup* setup = nullptr;
    DialogManager* dialogs = nullptr;
};

}
