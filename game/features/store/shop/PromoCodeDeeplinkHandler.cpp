/*
 * Takes promo codes out of links and push messages and queues a filled-in PromoCodeDialog for
 * each. Both sources end in ProcessPromoCode, which gets the code and a function that marks its
 * source as used.
 */
#include "game/features/store/shop/PromoCodeDeeplinkHandler.h"
#include "game/features/store/shop/PromoCodeDialog.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

void PromoCodeDeeplinkHandler::ConsumeUrlsAndSubscribe() {
    auto* links = scene->Get<DeepLinkManager>();
    auto* pushes = scene->Get<PushNotificationHandler>();
    // Later calls subscribe no second time but still go through what is unconsumed, so a link that
    // is waiting in the queue can be queued again; consume sorts that out.
    if (!std::exchange(isSubscribed, true)) {
        links->OnHandleLink.Subscribe(this, &PromoCodeDeeplinkHandler::TryHandleLink);
        pushes->OnHandleNotification.Subscribe(this, &PromoCodeDeeplinkHandler::TryHandleNotification);
    }
    for (const auto& link : links->UnconsumedLinks())
        TryHandleLink(link);
    for (const auto& notification : pushes->UnconsumedNotifications())
        TryHandleNotification(notification);
}

void PromoCodeDeeplinkHandler::TryHandleLink(const DeepLinkManager::Link& link) {
    // True for the first caller only. The lambda holds the link itself, so two queued dialogs for
    // one link share the same Consumed flag.
    if (const auto code = DeepLinkParsers::PromoCode.TryParseValue(*link))
        ProcessPromoCode(*code, [link] { return !std::exchange(link->Consumed, true); });
}

void PromoCodeDeeplinkHandler::TryHandleNotification(const PushNotificationHandler::Notification& notification) {
    if (notification->HasParameter("promocode"))
        ProcessPromoCode(notification->GetParameter("promocode"),
                         [pushes = scene->Get<PushNotificationHandler>(), notification] {
                             return pushes->ConsumeNotification(notification);
                         });
}

void PromoCodeDeeplinkHandler::ProcessPromoCode(const std::string& promoCode, std::function<bool()> consume) {
    LogUtil::Log("A promo code has arrived."); // the log is no place for what is worth coins
    scene->Get<StartSequence>()->AddDialog(
        [dialogs = scene->Get<DialogManager>(), promoCode, consume]() -> Ref<IDialog> {
            // Asked when the dialog's turn comes, not on arrival, so that a code whose dialog was
            // never reached stays unconsumed.
            if (!consume()) // it was queued twice
                return nullptr;
            const Ref<IDialog> dialog = dialogs->CreateDialog(PromoCodeDialog::resource);
            dialog->GetComponent<PromoCodeDialog>()->SetPromoCode(promoCode);
            return dialog;
        });
}

}
