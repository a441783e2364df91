#include "game/table/board/GameSceneSetup.h"
#include "game/foundation/behaviours/Handlers.h"
#include "game/localization/LocText.h"
#include "game/net/NetworkGameData.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

std::shared_ptr<RoomViewPreset> GameSceneSetup::SetRoomByResourcePath(const std::string& path,
                                                                      bool resetOriginalTableResourcePath) {
    if (resetOriginalTableResourcePath || !OriginalTableResourcePath)
        OriginalTableResourcePath = path;
    return _room = RoomViewPreset::Load(path);
}

const std::shared_ptr<RoomViewPreset>& GameSceneSetup::Room() {
    if (!_room)
        _room = RoomViewPreset::Load(RoomResourceMap::DEFAULT_ROOM_RESOURCE);
    return _room;
}

void BoardLoader::Inject(Container& c) {
    c(rooms, setup, dialogs);
}

std::string BoardLoader::GetBoardString(const MatchData& matchData) const {
    const std::string board = matchData.OverrideBoardId.value_or("");
    return board.empty() ? rooms->GetByRoomId(matchData.RoomId) : rooms->GetById(board);
}

void BoardLoader::LoadBoard(const std::shared_ptr<RoomViewPreset>& preset, Done onComplete, bool useLoadingDialog,
                            const Ref<Object>& target) {
    if (!preset) // whoever waits for the table must hear that none comes
        return onComplete(AssetLoadingResult::FAIL);
    if (!preset->NeedsPreload())
        return onComplete(AssetLoadingResult::SUCCESS);
    const Done bound = CallbackWithTarget::Create<AssetLoadingResult>(
        [onComplete = std::move(onComplete)](AssetLoadingResult result) { onComplete(result); }, target);
    Ref<LoadingProgressDialog> notice;
    if (useLoadingDialog) {
        notice = dialogs->CreateDialog<LoadingProgressDialog>();
        notice->Set(LocText::DOWNLOADING_BOARD());
    }
    preset->Preload([bound, notice](AssetLoadingResult result) {
        if (notice)
            notice->CloseDialog();
        bound(result);
    });
}

}
