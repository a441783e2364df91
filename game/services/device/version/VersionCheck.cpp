/*
 * Fetches the lowest accepted version as soon as the component awakes and compares it with the
 * installed one. If the installed one is older, the update scene is loaded, and each later scene
 * change leads back to it. Separately, a log-in step stores the server's milder wish for an
 * update, which blocks nothing here.
 */
#include "game/services/device/version/VersionCheck.h"
#include "engine/core/Scenes.h"
#include "engine/net/Http.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/LoginSteps.h"
#include "game/net/MainServerConnection.h"
#include "game/services/device/version/ClientVersionNameUtils.h"

namespace kivo {

KIVO_COMPONENT(VersionCheck)

void InstallVersionCheck(Container& project) {
    project.Bind<VersionCheck>().OnNewObject().Eager();
    project.Bind<PromptForVersionUpdateRepresentation>();
    OnLogin<PromptForVersionUpdateRepresentation>(
        project, 24, [](auto& prompt, const AuthenticateRes& answer) { prompt.Set(answer.PromptForVersionUpdate); });
}

void VersionCheck::Awake() {
    HttpRequest request;
    request.address = Endpoints::Web("/minversion.txt",
                                     MainServerConnection::TargetServerKind() == ServerKind::PRODUCTION
                                         ? Deployment::Current().MIN_VERSION_CHECK_URL_PRODUCTION
                                         : Deployment::Current().MIN_VERSION_CHECK_URL_STAGING);
    request.maxBytes = 4096;
    // The address is copied into the callback, because the request is gone when the answer
    // arrives.
    Http::Send(request,
               {this, [this, address = request.address](const HttpAnswer& answer) { HandleAnswer(address, answer); }});
}

void VersionCheck::HandleAnswer(const std::string& address, const HttpAnswer& answer) {
    // Without a usable answer the game goes on: a failed request locks nobody out.
    if (answer.status != 200)
        return LogUtil::LogWarning("Couldn't fetch {0}, status code {1} - {2}", address,
                                   answer.HasArrived() ? std::to_string(answer.status) : "", answer.bytes);
    const std::string& installed = Device::Current().applicationVersion;
    // An equal version passes. The raw body can be compared, as the comparison skips signs such as
    // a line break at its end.
    if (ClientVersionNameUtils::Compare(installed, answer.bytes) != ClientVersionNameUtils::ComparisonResult::LESS)
        return;
    LogUtil::Log("Version is out of date. Local version: {0}. Min version: {1}", installed, answer.bytes);
    // A log-in that ends in the same frame, or later, must not lead past the screen.
    const auto leadToUpdate = [] {
        // Loading the scene is itself a change of scene; without this test the handler would load
        // it again and again.
        if (Scenes::ActiveName() != "UpdateApp")
            Scenes::Load("UpdateApp");
    };
    Scenes::Changed().Subscribe(this, leadToUpdate);
    leadToUpdate();
}

}
