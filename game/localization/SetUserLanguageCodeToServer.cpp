/*
 * Reports the current language on every change, and once on subscribing, as the event calls a new
 * subscriber immediately; while the server isn't ready, nothing is sent or kept for later.
 */
#include "game/localization/SetUserLanguageCodeToServer.h"

#include "game/localization/Translator.h"

namespace kivo {

void SetUserLanguageCodeToServer::Initialize() {
    Translator::Instance().OnLanguageChanged.Subscribe(this, &SetUserLanguageCodeToServer::Instance_OnLanguageChanged);
}

void SetUserLanguageCodeToServer::Instance_OnLanguageChanged() {
    if (!mainServer->IsReady())
        return;
    const std::string code = Translator::Instance().CurrentLanguage();
    // The callback holds its own copy of the code, so it logs what was sent even if the language
    // has changed since.
    mainServer->SetUserLanguage(
        code, [code] { Log::Info("Set language code to server: " + code); },
        [] { Log::Error("Setting language code to server failed."); });
}

}
