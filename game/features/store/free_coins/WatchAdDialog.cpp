/*
 * Offers an advert to a player with few coins. ShouldShow decides beforehand whether the dialog is
 * worth opening; a click then hands over to WatchAdEarnCoinsManager, which shows the advert and
 * counts it. The dialog closes after a watched advert and stays open after a cancelled one.
 */
#include "game/features/store/free_coins/WatchAdDialog.h"
#include "game/features/adverts/rewarded/AdRewardedHelper.h"
#include "game/features/store/free_coins/WatchAdEarnCoinsManager.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

KIVO_COMPONENT(WatchAdDialog)

bool WatchAdDialog::ShouldShow(Container& scene) {
    const auto& user = scene.Get<UserRepStorage>()->UserRepData();
    // Without the remote switch the answer is no. The limit itself is excluded: with the default,
    // 19,999 coins pass and 20,000 don't. The user record is tested before its coins are read, as
    // it may be null.
    return FirebaseRemote::Bool(FirebaseRemoteKeys::WatchAdDialogShow, false) && user &&
        user->Coins < FirebaseRemote::Int(FirebaseRemoteKeys::WatchAdDialogCoinsLimit, 20'000) &&
        scene.Get<AdRewardedHelper>()->IsSupported() && scene.Get<WatchAdEarnCoinsManager>()->CanShow();
}

void WatchAdDialog::Describe(Fields& f) {
    f("watchAdButton", watchAdButton).Required()("coinsText", coinsText).Required();
}

void WatchAdDialog::Start() {
    watchAdButton->OnClick(this, &WatchAdDialog::OnWatchAdClick);
    coinsText->SetText("+100");
}

void WatchAdDialog::OnWatchAdClick() {
    // Stops a second click from asking for another advert while this one is pending; the cancel
    // callback enables the button again.
    watchAdButton->SetInteractable(false);
    scene->Get<WatchAdEarnCoinsManager>()->Watch(*scene, "WatchAdDialogButton",
                                                 {this, [this] { scene->Get<IDialog>()->CloseDialog(); }},
                                                 {this, [this] { watchAdButton->SetInteractable(true); }});
    Analytics::Event("WatchAdDialogButton");
}

}
