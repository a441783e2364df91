/*
 * Asks a web address for the device's own IP and compares the answer with the configured office
 * address. Initialize starts the request, failures repeat it, and SetState records the verdict and
 * runs the callbacks that waited for it. Callbacks registered after the verdict run immediately.
 */
#include "game/services/device/gates/OfficeIPChecker.h"

#include "engine/core/Scenes.h"
#include "engine/net/Http.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/Endpoints.h"
#include "game/services/device/system/DeviceSettings.h"

namespace kivo {

namespace {

constexpr int ALLOWED_ATTEMPTS = 3;

}

bool OfficeIPChecker::IsDebug() {
    return KivoDebugCheck::IsDebugWeakCheck() || Scenes::Project().Get<OfficeIPChecker>()->IsInsideOffice();
}

void OfficeIPChecker::Initialize() {
    StartIpCheck(ALLOWED_ATTEMPTS);
}

void OfficeIPChecker::StartIpCheck(int attemptsLeft) {
    HttpRequest request;
    request.address = Endpoints::Web("/ip", DeviceSettings::Current().IP_CHECK_URL);
    // Without an address to ask there is nothing to wait for, so the device counts as outside and
    // the waiting callbacks run.
    if (request.address.empty())
        return SetState(false);
    if (attemptsLeft < 1) // nobody learns whether we are inside, and what waits for that never runs
        return LogUtil::LogError("Failed to check IP for uri {0} after {1} attempts. Will not check anymore.",
                                 request.address, ALLOWED_ATTEMPTS);
    request.connectTimeout = request.totalTimeout = 2;
    request.keepAlive = false;
    request.maxBytes = 1024;
    Http::Send(std::move(request),
               {this, [this, attemptsLeft](const HttpAnswer& answer) {
                    if (!answer.HasArrived())
                        LogUtil::LogWarning("The IP check got no response.");
                    // The next attempt starts right away. Requests go out with 3, 2 and 1 attempts
                    // left; the call with 0 only logs the error.
                    if (!answer.IsSuccess())
                        return StartIpCheck(attemptsLeft - 1);
                    const std::string_view address = Trimmed(answer.bytes);
                    LogUtil::Log("IP check response ({0}) received: {1}", answer.status, address);
                    // The check for an empty address keeps a blank answer from matching a blank
                    // setting.
                    SetState(!address.empty() && address == DeviceSettings::Current().OFFICE_IP_ADDRESS);
                }});
}

void OfficeIPChecker::SetState(bool inside) {
    state = inside ? CheckingState::CheckedIsInsideOffice : CheckingState::CheckedIsOutsideOffice;
    // The state is already set here, so a callback that calls RunAfterChecked gets its answer at
    // once. The list is moved out before the loop, so it can't change underneath it and each
    // callback runs once.
    for (const Callback<bool>& action : std::exchange(scheduledAfterIPCheckExecs, {}))
        action.Run("after the office check", inside);
}

void OfficeIPChecker::RunAfterChecked(Callback<bool> action) {
    if (state == CheckingState::NotChecked)
        scheduledAfterIPCheckExecs.push_back(std::move(action));
    else
        action.Run("after the office check", IsInsideOffice());
}

}
