/*
 * Gets a table's preset ready and reports the result through a callback. A missing preset or one
 * that needs no preload is answered before LoadBoard returns; otherwise the answer follows the
 * preload.
 */
#include "game/table/board/BoardLoader.h"
#include "game/foundation/behaviours/Handlers.h"
#include "game/localization/LocText.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

void BoardLoader::Inject(Container& c) {
    c(rooms, setup, dialogs);
}

void BoardLoader::LoadBoard(const std::shared_ptr<RoomViewPreset>& preset, Done onComplete, bool useLoadingDialog,
                            const Ref<Object>& target) {
    if (!preset) // whoever waits for the table must hear that none comes
        return onComplete(AssetLoadingResult::FAIL);
    if (!preset->NeedsPreload())
        return onComplete(AssetLoadingResult::SUCCESS);
    // Only this later answer is tied to target; the early returns above call onComplete directly.
    const Done bound = CallbackWithTarget::Create<AssetLoadingResult>(
        [onComplete = std::move(onComplete)](AssetLoadingResult result) { onComplete(result); }, target);
    Ref<LoadingProgressDialog> notice;
    if (useLoadingDialog) {
        notice = dialogs->CreateDialog<LoadingProgressDialog>();
        notice->Set(LocText::DOWNLOADING_BOARD());
    }
    preset->Preload([bound, notice](AssetLoadingResult result) {
        // Closed for success and failure alike, and outside bound, so it also closes when target
        // is gone.
        if (notice)
            notice->CloseDialog();
        bound(result);
    });
}

}
