/*
 * Asks the server for the second prize of a broken piggy bank and shows the dialogs that go with
 * the event. TryHandlePurchase sends the earned coins and, on a prize, puts the breaking dialog at
 * the head of StartSequence. The event's own dialog leads on to PiggyBankDialog through the same
 * queue, unless it was opened with its button hidden.
 */
#include "game/features/store/piggy_bank/SecretPiggy.h"
#include "engine/core/Scenes.h"
#include "game/features/store/piggy_bank/PiggyBankDialog.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/LaterDialog.h"
#include "protocol/clients/PiggySecretPrizeEventService.h"

namespace kivo {

KIVO_COMPONENT(SecretPiggyEventDialog)
KIVO_COMPONENT(OpenSecretPiggyOfferDialogButton)

void SecretPiggyRewardsClaimer::TryHandlePurchase(std::int64_t earnedCoins, Callback<> onSuccess,
                                                  Callback<> onFailure) {
    namespace secret = DataMainServer::PiggySecretPrizeEvent;
    // Outside the event the caller hears onFailure at once, before this method returns, and no
    // request is sent.
    if (!scene->Get<GameEventsManager>()->IsEventActive(GameEventId::PIGGY_SECRET_PRIZE))
        return onFailure();
    secret::GetRewardReq request;
    request.EarnedPiggyCoins = earnedCoins;
    // Holds onSuccess by copy, since the answer comes long after this method has returned.
    const auto show = [this, onSuccess](const secret::GetRewardRes& prize) {
        const std::int64_t coins = prize.Coins;
        LogUtil::Log("Successfully got piggy res. Coins: {0}, Giftbox: {1}", coins,
                     static_cast<bool>(prize.ContainsGiftbox));
        if (coins < 1)
            return;
        // Queued ahead of onSuccess, so that the prize's dialog is already first in line when the
        // caller carries on.
        scene->Get<StartSequence>()->InsertDialog(0,
                                                  LaterDialog<PiggyBankBreakingDialog>(
                                                      *scene, [coins](auto& breaking) { breaking.Set(coins); },
                                                      "UI/PiggyBank/PiggySecretEventBankBreakingDialog"));
        onSuccess();
    };
    scene->Get<MainServerConnection>()
        ->PiggySecretPrizeEventService->GetReward(request)
        .NotSettingTargetOnPurpose() // the prize is paid also if the menu has gone
        .DelayUntilAuthenticated()
        .SetTimeout(30) // a connection that has died and the log-in after it take twenty
        .RetryUponFailure(2)
        .OnComplete(this, show)
        .OnFailed([onFailure] {
            LogUtil::LogError("ServicePiggySecretPrizeEventService.GetReward rpc failed.");
            onFailure();
        });
}

void SecretPiggyEventDialog::Describe(Fields& f) {
    f("openButton", openButton).Required();
}

void SecretPiggyEventDialog::Start() {
    OfferOrigin = "SecretPiggyEventDialog";
    openButton->OnClick(this, [this] {
        // A second tap would queue the piggy bank twice.
        openButton->SetInteractable(false);
        // Queued before this dialog closes, so that it is there as the next one. The factory holds
        // copies of scene and origin because it may run after this dialog has gone.
        scene->Get<StartSequence>()->InsertDialog(
            0, [menu = Scenes::Current(), origin = OfferOrigin] { return PiggyBankDialog::Open(*menu, origin); });
        scene->Get<IDialog>()->CloseDialog();
    });
}

void OpenSecretPiggyOfferDialogButton::OnButtonClick() {
    // Made directly by DialogManager, without waiting in StartSequence.
    scene->Get<DialogManager>()->CreateDialog<SecretPiggyEventDialog>()->HideOpenButton();
}

}
