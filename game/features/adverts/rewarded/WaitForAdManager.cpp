/*
 * Takes the player from the wish to watch an advert to the advert itself. The manager lets a
 * pending consent request go first and then opens a dialog, which asks the helper for adverts and
 * polls it each frame until one is loaded. The flag _done marks that the outcome is settled, by
 * showing, cancelling or failing, and from then on the dialog only has to close.
 */
#include "game/features/adverts/rewarded/WaitForAdManager.h"
#include "game/features/adverts/consent/AdGdprConsentRequesterAdmob.h"
#include "game/features/adverts/rewarded/AdRewardedHelper.h"
#include "game/foundation/behaviours/Handlers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(WaitForAdDialog)

void WaitForAdManager::Inject(Container& c) {
    scene = &c;
    c(adRewardedHelper);
}

bool WaitForAdManager::IsSupported() const {
    return adRewardedHelper->IsSupported();
}

void WaitForAdManager::ForcePreload() {
    adRewardedHelper->ForcePreload();
}

void WaitForAdManager::Show(const std::string& locationId, Callback<> onWatched, Callback<> onCancelled,
                            const Ref<SceneObject>& targetObject) {
    // Ties an action to the target, so it isn't run for an object that has gone.
    const auto whileTargetLives = [&](Callback<> action) {
        return CallbackWithTarget::Create([action] { action(); }, targetObject);
    };
    const Callback<> open(
        this, [this, locationId, watched = whileTargetLives(onWatched), cancelled = whileTargetLives(onCancelled)] {
            // The consent form may have been open for a while, so the target is checked again
            // before a dialog appears for it.
            if (!watched.IsAlive())
                return LogUtil::LogWarning("Ignoring WaitForAdDialog spawning because targetObject became null.");
            // The same callback serves for cancelling and failing, so the caller hears of both in
            // one way.
            scene->Get<DialogManager>()
                ->CreateDialog<WaitForAdDialog>("UI/WaitForAdDialog")
                ->Set(locationId, watched, cancelled, cancelled);
        });
    if (auto* requester = scene->TryGet<AdGdprConsentRequesterAdmob>())
        requester->ForceAskNowIfNeeded(open);
    else
        open();
}

void WaitForAdDialog::Describe(Fields& f) {
    f("cancelButton", cancelButton).Required();
}

void WaitForAdDialog::Inject(Container& c) {
    c(dialog, adRewardedHelper);
}

void WaitForAdDialog::Set(std::string locationId, Callback<> onWatch, Callback<> onCancel, Callback<> onFailed) {
    _locationId = std::move(locationId);
    _onWatch = std::move(onWatch);
    _onCancel = std::move(onCancel);
    _onFailed = std::move(onFailed);
}

void WaitForAdDialog::Start() {
    cancelButton->OnClick(this, &WaitForAdDialog::Cancel);
    // Closing after any outcome fades out as well and ends up in Cancel, where _done keeps it from
    // reporting a second time.
    dialog->OnFadingOut.Subscribe(this, &WaitForAdDialog::Cancel); // the back key
    if (adRewardedHelper->IsSupported())
        return adRewardedHelper->UserClickedToViewRewardedAd();
    // Set before the callback, so neither Update nor the fade-out can report another outcome.
    _done = true;
    _onFailed();
    Banners::DisplayNotification(LocText::REWARDED_AD_FAILED(), InGameNotificationType::NEGATIVE);
}

void WaitForAdDialog::Update() {
    if (!_done && adRewardedHelper->Loaded()) {
        // Set before the advert is shown: the closing below would otherwise count as a cancel, and
        // the next frame would show an advert again.
        _done = true;
        adRewardedHelper->ShowLoadedAd(_locationId, _onWatch, _onCancel);
    }
    // A dialog that is still appearing isn't closed yet; a later frame tries again.
    if (_done && dialog->CurrentState() == DialogState::SHOWN)
        dialog->CloseDialog();
}

void WaitForAdDialog::Cancel() {
    // The first call gets false and goes on, later ones get true and leave.
    if (std::exchange(_done, true))
        return;
    _onCancel();
    Analytics::Event("WaitForAdDialog_CancelClicked");
}

}
