/*
 * Sets up the server connections for developers and labels staging builds. The settings are
 * applied at once in the editor or on staging, and again when the office check reports that the
 * device is inside; the delay is not tied to staging, only the logging is. The label asks the same
 * staging question and destroys its object when the answer is no.
 */
#include "game/services/device/gates/DeveloperAids.h"

#include "engine/core/Random.h"
#include "engine/core/Utf.h"
#include "engine/phone/Records.h"
#include "engine/ui/Button.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/GameServerConnection.h"
#include "game/net/MainServerConnection.h"
#include "game/services/device/gates/OfficeIPChecker.h"
#include "game/services/device/version/KivoBuildInfoJSON.h"

namespace kivo {

KIVO_COMPONENT(StagingDebugLabel)

void SetServerConnectionSettingsForDevelopers::Inject(Container& c) {
    c(officeIpChecker, gameServerConnManager, mainServer);
}

void SetServerConnectionSettingsForDevelopers::Initialize() {
    officeIpChecker->RunAfterChecked([this](bool inside) {
        if (!inside)
            return;
        TryEnableRpcDelay();
        EnableLogging();
    });
    if (Device::Current().isEditor)
        TryEnableRpcDelay();
    if (Device::Current().isEditor || StagingDebugLabel::IsStaging())
        EnableLogging();
}

void SetServerConnectionSettingsForDevelopers::TryEnableRpcDelay() {
    // The flag is set before the draw, so a lost draw counts too. Without it, an editor inside the
    // office would draw twice, and the chance of a delay would rise from about 50 to 75 percent.
    if (std::exchange(_triedToEnableRpcDelay, true) || Random::Shared().Value() <= 0.5f)
        return;
    LogUtil::LogWarning(
        "Enabling 100 MSEC rpc delay. This will emulate the way a user in USA West experiences the game.");
    gameServerConnManager->DebugMode = RpcDebugMode::DELAY_SENDS_BY_100MSEC;
    mainServer->SetDebugMode(RpcDebugMode::DELAY_SENDS_BY_100MSEC);
}

void SetServerConnectionSettingsForDevelopers::EnableLogging() {
    gameServerConnManager->LogMode = RpcLogMode::LOG_RPC_CALLS_AND_SENDS_ONLY;
    mainServer->SetLogMode(RpcLogMode::LOG_RPC_CALLS_AND_SENDS_ONLY);
}

bool StagingDebugLabel::IsStaging() {
    return MainServerConnection::TargetServerKind() == ServerKind::STAGING;
}

void StagingDebugLabel::Start() {
    if (!IsStaging())
        return Owner().Destroy();
    const KivoBuildInfoJSON build = KivoBuildInfoJSON::Get();
    const std::string branch = ToLower(build.SvnBranchPath, "en");
    // A path that is empty or contains a question mark or "trunk" gets no suffix. Revision 345 on
    // "branches/Shop" reads "STAGING 345_BRANCH_", on "Trunk" just "STAGING 345", since the path
    // was lower-cased first.
    const bool onBranch = !branch.empty() && branch.find('?') == branch.npos && branch.find("trunk") == branch.npos;
    labelText->SetText(Format("v{0} STAGING {1}{2}", Device::Current().applicationVersion,
                              build.SvnRevisionNo == "?" ? "" : build.SvnRevisionNo, onBranch ? "_BRANCH_" : ""));
    labelText->raycastTarget = true;
    // The build data is captured by copy, because the click comes long after Start has returned.
    labelText->Owner().GetOrAddComponent<Button>()->OnClick(this, [build] {
        Log::Info(ToJson({{"buildno", build.BuildNo},
                          {"builddate", build.BuildDate},
                          {"svnrevisionno", build.SvnRevisionNo},
                          {"lastcommitauthor", build.LastCommitAuthor},
                          {"svnbranchpath", build.SvnBranchPath}}));
    });
}

}
