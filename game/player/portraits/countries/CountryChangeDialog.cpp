/*
 * Lets the player choose a country and sends the choice to the server. While the server looks up a
 * country by IP, a fade covers the list; both the answer and a failure end in Detected, which
 * marks a row and lifts the cover. SetCountryCode then sends the marked code and closes the dialog
 * without waiting, and the reply updates the stored record later.
 */
#include "engine/core/Utf.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/countries/CountryList.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/UserService.h"

namespace kivo {

// The player chooses the flag beside the name.
class CountryChangeDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("countries", countries).Required()("loadingSpinner", loadingSpinner).Required();
        f("SetCountryCode", &CountryChangeDialog::SetCountryCode)("AutoDetect", &CountryChangeDialog::AutoDetect);
    }
    void Inject(Container& c) override { c(mainServerConnection, userRepresentation, dialog); }

    void Start() override {
        loadingSpinner->FadeIn(0);
        mainServerConnection->UserService->GetCountryCodeByIp(DataMainServer::User::GetCountryCodeByIpReq())
            .SetTarget(this)
            .OnComplete([this](const DataMainServer::User::GetCountryCodeByIpRes& answer) {
                Detected(answer.CountryCode2Chars);
            })
            .OnFailed([this] {
                Detected(userRepresentation->UserRepData()->CountryCode);
                LogUtil::LogError("Failed to get country code by IP.");
            });
    }

private:
    // Until then the sign lies over the list, so what is marked is what the player has asked this for.
    void Detected(const std::string& country) {
        // Kept so that AutoDetect can return to it without asking the server again.
        autoDetectedCountry = country;
        // With "SE" in the record and "NO" as the answer, an untouched list marks Sweden, but one
        // where a row was already marked during the wait moves to Norway.
        const bool isAwaited = bool(countries->Selected());
        countries->MarkItemAsSelected(isAwaited ? country : userRepresentation->UserRepData()->CountryCode, true);
        loadingSpinner->FadeOut(0.3f);
    }

    void AutoDetect() { countries->MarkItemAsSelected(autoDetectedCountry, true); }

    void SetCountryCode() {
        // Without a marked row nothing is sent and the dialog stays open.
        if (!countries->Selected())
            return;
        const std::string code = countries->SelectedCode();
        DataMainServer::User::SetCountryCodeReq request;
        request.CountryCode2Chars = ToUpper(code, "en");
        // The dialog closes before the reply comes, so the handlers capture the storage pointer
        // and the code, not `this`.
        mainServerConnection->UserService->SetCountryCode(request)
            .NotSettingTargetOnPurpose()
            .OnComplete([storage = userRepresentation, code] { storage->SaveNewFlag(code); })
            .OnFailed([] {
                LogUtil::LogError("Failed to set the user country code.");
                Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
            });
        dialog->CloseDialog();
    }

    Ref<CountryList> countries;
    Ref<FadeInOut> loadingSpinner;
    Ref<MainServerConnection> mainServerConnection;
    UserRepStorage* userRepresentation = nullptr;
    Ref<IDialog> dialog;
    std::string autoDetectedCountry;
};
KIVO_COMPONENT(CountryChangeDialog)

}
