/*
 * Holds work in a queue until the social network's library reports its start, then runs it in the
 * order it came. Inject ties it to two sources: the manager's events, which release the queue or
 * mark a failure, and the tracking permission, whose changes reach the library through the same
 * queue. A static pointer to the object serves callers outside the container.
 */
#include "game/services/device/social/FacebookInitialization.h"
#include "engine/phone/Phone.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/services/device/social/FacebookManager.h"
#include "game/services/device/tracking/AppTrackingTransparency.h"

namespace kivo {

FacebookInitialization::~FacebookInitialization() {
    // A newer object may have taken the pointer by now, and its entry must stay.
    if (instance == this)
        instance = nullptr;
}

void FacebookInitialization::Inject(Container& c) {
    c(facebookManager);
    instance = this;
    auto* tracking = c.Get<IAppTrackingTransparency>();
    tracking->OnPermissionChanged.Subscribe(this,
                                            [=, this] { SetAdvertiserTrackingEnabled(tracking->IsTrackingAllowed()); });
    facebookManager->OnInitialized.Subscribe(this, &FacebookInitialization::HandleInitialized);
    facebookManager->OnInitializationFail.Subscribe(this, [this] { initializationFailed = true; });
}

void FacebookInitialization::HandleInitialized() {
    initializationFailed = false;
    // The exchange empties the member first, so a second start can't run the same work again.
    for (const Callback<>& action : std::exchange(initializeWaitingCalls, {}))
        action.Run("work that waited for the social network");
}

void FacebookInitialization::RunAfterInitialized(Callback<> action) {
    if (initializationFailed)
        return;
    if (facebookManager->IsInitialized())
        action.Run("work for the social network");
    else
        initializeWaitingCalls.push_back(std::move(action));
}

void FacebookInitialization::SetAdvertiserTrackingEnabled(bool enabled) {
    LogUtil::Log("Facebook SetAdvertiserTrackingEnabled: {0}", enabled);
    RunAfterInitialized([enabled] { Phone::Current().socialNetwork.SetAdvertiserTracking(enabled); });
}

}
