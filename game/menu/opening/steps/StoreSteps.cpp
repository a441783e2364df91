#include "game/features/adverts/interstitial/AdInterstitialHelper.h"
#include "game/features/adverts/rewarded/WatchAdToDoubleDialog.h"
#include "game/features/store/StoreDialogLauncher.h"
#include "game/features/store/free_coins/WatchAdDialog.h"
#include "game/features/store/gifts/ClaimGiftDialog.h"
#include "game/features/store/piggy_bank/PiggyBankButtons.h"
#include "game/features/store/piggy_bank/PiggyBankDialog.h"
#include "game/features/store/shop/PromoCodeDeeplinkHandler.h"
#include "game/features/store/shop/StarterPacks.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/device/tracking/RequestIDFADialog.h"
#include "game/services/purchases/IAPStore.h"
#include "protocol/records/KeyGameEventService.h"

namespace kivo {

// Back from a game, an advert may come first.
void opening::InterstitialWithPostOffer(MenuOpening& o) {
    if (!o.fresh)
        o.Get<AdInterstitialHelper>()->AddTryShowAdToSequence(*o.Get<SequenceRunner>(), "mainMenuOpen");
}

// The store that was asked for after an advert; nothing follows it (`endsHere`).
void opening::StoreAfterAdvert(MenuOpening& o) {
    auto* request = o.Get<PostAdStoreOpen>();
    if (!request->ShouldOpenStore)
        return;
    request->Reset();
    o.queue->AddAction(
        [&o, segment = request->Segment] { o.Get<StoreDialogLauncher>()->Show("StartSequencePostAd", segment); });
    o.endsHere = true;
}

// A doubled reward whose advert was watched, perhaps to its end only after this queue was built.
void opening::WatchedAdToDouble(MenuOpening& o) {
    using DataMainServer::KeyGameEvent::OpenLockRes;
    o.queue->AddAction([&o] {
        auto* claims = o.Get<WatchAdToDoubleDialogStateCacher>();
        if (!claims->HasWatchedClaim<OpenLockRes>())
            return;
        claims->HandleAdWatchedIfHasTickets<OpenLockRes>(*o.scene);
        o.queue->InsertDelay(0, 2);
    });
}

// Gift codes that came in links and push messages.
void opening::PromoCodes(MenuOpening& o) {
    o.Get<PromoCodeDeeplinkHandler>()->ConsumeUrlsAndSubscribe();
}

// What friends have sent.
void opening::Gifts(MenuOpening& o) {
    for (const auto& gift : o.Notifications(PersistentNotificationType::GiftReceived))
        o.queue->AddDialog(
            o.Dialog<ClaimGiftDialog>(ClaimGiftDialog::resource, [gift](auto& dialog) { dialog.Set(gift); }));
}

// Asks whether adverts may follow the player.
void opening::IDFA(MenuOpening& o) {
    if (RequestIDFADialog::ShouldShow(*o.scene, o.fresh))
        o.queue->AddDialog([&o] { // the system may have been answered meanwhile
            return RequestIDFADialog::ShouldShow(*o.scene, false) ? o.dialogs->CreateDialog("UI/RequestIDFADialog")
                                                                  : nullptr;
        });
}

// The piggy bank, when it is worth a look.
void opening::PiggyBank(MenuOpening& o) {
    if (PiggyBankDialog::ShouldShowPiggyBankDialog(*o.scene, o.fresh, o.menuLaunchTimes) &&
        o.Get<IAPStore>()->IsSupported())
        o.queue->AddDialogLimited([&o] { return o.Get<PiggyBankButton>()->ShowDialog("StartSequence"); }, "PiggyBank");
}

// The starter pack, on every third visit.
void opening::StarterPack(MenuOpening& o) {
    const auto pack = o.Get<StarterPackManager>()->ShouldPromoteStartedPack(0);
    if (pack && (o.fresh || o.menuLaunchTimes % 3 == 0) && o.level > 1 &&
        o.Get<GameEventsManager>()->IsEventActive(GameEventId::STARTSEQ_STARTERLEVELBOOST1))
        o.queue->AddDialogLimited(pack->DialogName, "startpackoffer");
}

// Coins for an advert.
void opening::WatchAdOffer(MenuOpening& o) {
    if ((o.fresh || FirebaseRemote::Bool(FirebaseRemoteKeys::WatchAdDialogShowEveryStart, false)) &&
        WatchAdDialog::ShouldShow(*o.scene))
        o.queue->AddDialogLimited(
            o.FlyingDialog(WatchAdDialog::resource, o.Get<RectTransform>("WatchAdMiniOfferButton")), "watchAdOffer");
}

}
