/*
 * Shows dice that a purchase has brought and lets the player put them to use. The manager finds
 * the notification, either waiting at the start of the menu or arriving later, and queues a dialog
 * in the StartSequence. When that dialog is opened, Set reads the dice from the notification and
 * has it removed, and Start then wires the claim button. The other Set serves callers that know
 * the dice already and want their own text.
 */
#include "game/features/store/dice/DicePurchaseReceived.h"
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/features/store/celebrations/IAPSuccessHandlers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/player/inventory/items/CollectableList.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/LaterDialog.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

KIVO_COMPONENT(DicePurchaseReceivedDialog)
KIVO_COMPONENT(DicePurchaseReceivedManager)

void DicePurchaseReceivedDialog::Describe(Fields& f) {
    f("_diceItem", _diceItem)("_claimButton", _claimButton)("_fireworks", _fireworks)("_extraText", _extraText);
    f("_closeButton", _closeButton)("_bgButton", _bgButton);
}

void DicePurchaseReceivedDialog::Inject(Container& c) {
    scene = &c;
    c(_dialog);
}

void DicePurchaseReceivedDialog::Set(const Shared<PersistentNotification>& notification) {
    if (const PersistentNotificationType type = notification->Type; type != PersistentNotificationType::DiceReceived) {
        LogUtil::LogError("Invalid notification type in DicePurchaseReceivedDialog: {0}.", type);
        // Closes without setting _diceId, so nothing is shown and the notification isn't removed.
        return Close();
    }
    const auto received =
        NetworkUtil::TryDeserializeThrift<DataMainServer::PersistentNotifications::NotificationDiceReceived>(
            notification->Data);
    // Leaves _diceId empty, and Start then logs an error and closes the dialog.
    if (!received)
        return;
    ShowDice(received->DiceId, true);
    // Removed once the dice are on display, not when they are claimed. A player who closes the
    // dialog without claiming has still seen them.
    scene->Get<PersistentNotificationsManager>()->RemoveNotification(notification->Id, {},
                                                                     {this, &DicePurchaseReceivedDialog::Close});
}

void DicePurchaseReceivedDialog::Set(int diceId, const std::string& extraTextTranslated, Callback<> onShown,
                                     bool showCloseButton) {
    _extraText->SetText(extraTextTranslated);
    _onShown = std::move(onShown);
    ShowDice(diceId, showCloseButton);
}

// Both ways in end here. If mayClose is false, the close button is hidden and the background
// doesn't react, which leaves claiming as the way out.
void DicePurchaseReceivedDialog::ShowDice(int diceId, bool mayClose) {
    _diceId = diceId;
    _diceItem->SetDice(scene->Get<ICollectableList>(CollectionIds::Dice)->GetItemById(diceId), 0,
                       "DicePurchaseReceivedDialog");
    _closeButton->SetActive(mayClose);
    _bgButton->SetInteractable(mayClose);
}

void DicePurchaseReceivedDialog::Start() {
    // An optional rather than a special number tells whether Set has run, so any id, 0 included,
    // counts as set.
    if (!_diceId) {
        LogUtil::LogError("DicePurchaseReceivedDialog not set before displaying.");
        return Close();
    }
    _onShown();
    RunAfter(0.5f, [this] { sky = scene->Instantiate(_fireworks.Path()); });
    _claimButton->OnClick(this, [this] {
        // Stops a second click from sending the change again while the first is under way.
        _claimButton->SetInteractable(false);
        const Callback<> close(this, &DicePurchaseReceivedDialog::Close);
        // Close is passed for both outcomes, so the dialog doesn't stay open with a dead button if
        // the change fails.
        scene->Get<ISelectableManager>(CollectionIds::Dice)->ChangeActiveSelectable(*_diceId, close, close);
    });
}

void DicePurchaseReceivedDialog::OnDestroy() {
    // Empty if the dialog went within the half second before the fireworks were made.
    if (sky)
        sky->Destroy();
}

void DicePurchaseReceivedDialog::Close() {
    _dialog->CloseDialog();
}

void DicePurchaseReceivedManager::Start() {
    auto* notifications = scene->Get<PersistentNotificationsManager>();
    notifications->OnNotificationReceived.Subscribe(this, &DicePurchaseReceivedManager::HandleNewNotification);
    // Catches dice that came before this menu existed, for which the event above won't fire here.
    if (const auto waiting = notifications->FindFirst(PersistentNotificationType::DiceReceived))
        HandleDiceNotification(waiting);
}

// The purchase's answer follows this news, and may say that the menu is built anew: then the next menu shows the dice.
void DicePurchaseReceivedManager::HandleNewNotification(const Shared<PersistentNotification>& notification) {
    if (notification->Type != PersistentNotificationType::DiceReceived)
        return;
    RunAfter(0.5f, [this, notification] {
        // Dropping it here loses nothing. Only the dialog's Set removes the notification, so Start
        // of the next menu finds it waiting.
        if (!scene->Get<IAPSuccessHandlerMainMenu>()->IsAboutToRestartMainMenuSoon())
            HandleDiceNotification(notification);
    });
}

void DicePurchaseReceivedManager::HandleDiceNotification(const Shared<PersistentNotification>& notification) {
    const auto open =
        LaterDialog<DicePurchaseReceivedDialog>(*scene, [notification](auto& received) { received.Set(notification); });
    // The check is made when the queue reaches the entry, not when it is added. If the same
    // notification was queued twice, the second entry finds it removed and opens nothing.
    const BehaviourDialog::Create openOnce = [open, notification, all = scene->Get<PersistentNotificationsManager>()] {
        return all->Get(notification->Id) ? open() : nullptr; // every log-in announces it until it was shown
    };
    scene->Get<StartSequence>()->AddDialog(openOnce);
}

}
