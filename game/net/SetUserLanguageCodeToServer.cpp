/*
 * Passes a change of the translator's language on to the main server while the player is logged
 * in, and merely logs the outcome.
 */
#include "game/net/SetUserLanguageCodeToServer.h"

#include "game/localization/Translator.h"
#include "protocol/clients/UserService.h"

namespace kivo {

void SetUserLanguageCodeToServer::Initialize() {
    Translator::Instance().OnLanguageChanged.Subscribe(this, &SetUserLanguageCodeToServer::Instance_OnLanguageChanged);
}

void SetUserLanguageCodeToServer::Instance_OnLanguageChanged() {
    if (!mainServer->IsConnected() || !mainServer->IsAuthenticated())
        return;
    // A copy, since the answer comes later, when the current language may be another, and the log
    // names the one sent.
    const std::string code = Translator::Instance().CurrentLanguage();
    DataMainServer::User::SetUserLanguageReq request;
    request.LanguageCode = code;
    mainServer->UserService->SetUserLanguage(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([code] { Log::Info("Set language code to server: " + code); })
        .OnFailed([] { Log::Error("Setting language code to server failed."); });
}

}
