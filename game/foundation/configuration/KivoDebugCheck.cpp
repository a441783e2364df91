/*
 * Combines the kind of build with one question to a registered function; its answer is kept until
 * another function is registered.
 */
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "engine/core/Log.h"
#include "engine/phone/Device.h"

namespace kivo {

std::function<bool()> KivoDebugCheck::isProduction;
std::optional<bool> KivoDebugCheck::answer;

bool KivoDebugCheck::IsDebugWeakCheck() {
    if (Device::Current().isDebugBuild)
        return true;
    if (!answer && isProduction) {
        answer = true; // also when the question fails
        Guard("asking for the server kind", [] { answer = isProduction(); });
    }
    // Without a function to ask, this counts as production and gives false.
    return !answer.value_or(true);
}

void KivoDebugCheck::SetProductionCheck(std::function<bool()> check) {
    isProduction = std::move(check);
    answer.reset();
}

}
