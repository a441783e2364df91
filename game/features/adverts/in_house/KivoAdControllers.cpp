/*
 * Lets the in-house adverts stand in as interstitial and rewarded adverts. Both controllers go
 * through one helper, which takes the chosen advert from the fetcher, opens the video dialog with
 * its cached film and then marks it as shown. Where the helper shows nothing, the controllers
 * report closed or cancelled themselves, so the caller hears back either way.
 */
#include "game/features/adverts/in_house/KivoAdControllers.h"
#include "game/features/adverts/in_house/KivoVideoAdDialog.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// Whether it is on the screen. Only a film from the disk is played: there its size is limited.
static bool PlayOwnAdvert(KivoAdDataFetcher& fetcher, const Ref<DialogManager>& dialogs, KivoVideoAdDialog::AdType type,
                          Callback<> onWatched, Callback<> onCancelled) {
    // The advert may be missing while there is no catalogue, and its film may not be on the disk
    // yet. Both are ordinary cases and end quietly with false.
    const KivoAdDataFetcher::AdData* advert = fetcher.GetAdToShow();
    const std::optional<std::string> film = advert ? fetcher.CachedVideo(*advert) : std::nullopt;
    if (!film)
        return false;
    if (!dialogs) {
        LogUtil::LogError("DialogManager was null. Not expected.");
        return false;
    }
    dialogs->CreateDialog<KivoVideoAdDialog>(KivoVideoAdDialog::DIALOG_RESOURCE_PATH)
        ->Set(type, *film, *advert, std::move(onWatched), std::move(onCancelled));
    // Comes after Set, because it makes the fetcher drop this advert and choose the next one. A
    // failure above leaves the advert unspent.
    fetcher.RegisterAdShown();
    return true;
}

void InterstitialAdControllerKivo::Inject(Container& c) {
    c(_dialogManagerBridge, _kivoAdDataFetcher);
}

bool InterstitialAdControllerKivo::IsLoaded() const {
    return _kivoAdDataFetcher->IsLoaded();
}

void InterstitialAdControllerKivo::ShowAd(const std::string&, Callback<> onShown, Callback<> onClosed) {
    // An interstitial has no reward to lose, so both of the dialog's outcomes lead to onClosed. If
    // nothing was shown, onClosed runs right away and onShown doesn't run at all.
    const bool isShown = PlayOwnAdvert(*_kivoAdDataFetcher, _dialogManagerBridge->DialogManager(),
                                       KivoVideoAdDialog::AdType::Interstitial, onClosed, onClosed);
    (isShown ? onShown : onClosed)();
}

void RewardedAdControllerKivo::Inject(Container& c) {
    c(_dialogManagerBridge, _kivoAdDataFetcher);
}

bool RewardedAdControllerKivo::IsLoaded() const {
    return _kivoAdDataFetcher->IsLoaded();
}

void RewardedAdControllerKivo::ShowAd(const std::string&, Callback<> onReward, Callback<> onCancelled) {
    // onCancelled is copied, not moved, because it is needed below when no dialog opens.
    if (!PlayOwnAdvert(*_kivoAdDataFetcher, _dialogManagerBridge->DialogManager(), KivoVideoAdDialog::AdType::Rewarded,
                       std::move(onReward), onCancelled))
        onCancelled();
}

}
