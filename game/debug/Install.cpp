/*
 * Binds the debug tools into the project's container and, through ForEveryScene, ForScene and
 * ForNetworkGames, into those of scenes. Some bindings have no condition; others depend on the
 * build, the editor or a check made while Debug runs. The class at the top is bound here too: when
 * the monkey tester starts, it turns off login and link sharing and switches to debug purchases.
 */
#include "engine/core/SceneServices.h"
#include "engine/phone/Device.h"
#include "game/debug/console/DebugConsoleEnabler.h"
#include "game/debug/options/Options.h"
#include "game/debug/tools/AuthorsNotes.h"
#include "game/debug/tools/ChatSpammer.h"
#include "game/debug/tools/CollectionEditorVerifier.h"
#include "game/debug/tools/GameExceptionReporter.h"
#include "game/debug/tools/LevelUpTo20.h"
#include "game/debug/tools/MemoryUsageTracker.h"
#include "game/debug/tools/ScreenshotCapture.h"
#include "game/debug/tools/SimTimeManager.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/player/contacts/invitations/SharingInviteDialog.h"
#include "game/player/inventory/items/Collectable.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/services/device/social/FacebookManager.h"
#include "game/table/interfaces/NetworkGame.h"

namespace kivo::install {

namespace {

// From the monkey's first start on, nothing leads out of the program or costs money.
class MonkeyTesterStarterLocalProject : public Initializable, public Mortal {
public:
    void Inject(Container& c) { c(options); }
    void Initialize() override {
        // Initialize just subscribes; the options pointer, which Inject fills, is first used when
        // the event comes. Nothing here sets the three switches back.
        MonkeyTester::OnMonkeyTesterStarted.Subscribe(this, [this] {
            FacebookManager::TEST_DisableFacebookLogin = true;
            options->SetUseDebugIAPs(true);
            ShareInvitationLinkButton::TEST_DisableInvitationLinkSharing = true;
        });
    }

private:
    DebugPrefsOptions* options = nullptr;
};

}

void Debug(Container& project) {
    const kivo::Device& device = kivo::Device::Current();
    project.Bind<SimTimeManager>().OnNewObject().Eager();
    if (device.isDebugBuild)
        project.Bind<ScreenshotCapture>();
    if (KivoDebugCheck::IsDebugWeakCheck())
        project.Bind<UIShiftClickDiagnosis>().OnNewObject().Eager();
    // Bound without a condition: whether a console is created is decided later, by the enabler
    // itself.
    project.Bind<DebugConsoleEnabler>().As<IDebugConsole>();
    project.Bind<DebugConsoleExternalOptions>();
    project.Bind<MemoryUsageTracker>().OnNewObject().Eager();
    project.Bind<DebugConsoleProjectOptions>();
    project.Bind<DebugConsoleCheats>();
    // The lambda receives the scene's own container, so the binding belongs to that scene and not
    // to the project.
    ForEveryScene(project, [](Container& scene) { scene.Bind<DebugConsoleExternalSceneOptions>(); });
    ForScene(project, "MainMenu", [](Container& scene) { scene.Bind<DebugConsoleMainMenuOptions>(); });
    ForScene(project, "Game", [](Container& scene) { scene.Bind<DebugConsoleGameOptions>(); });
    project.Bind<DEBUG_ChatSpammer>().OnNewObject();
    project.Bind<MonkeyTesterStarterLocalProject>();
    if (device.isEditor)
        project.Bind<DEBUG_LevelUpTo20HandlerEditor>();

    // Asked once, outside the lambda: if the data isn't valid while the project is set up, no
    // scene gets this display.
    if (MemoryUsageTracker::IsDataValid())
        ForEveryScene(project, [](Container& scene) {
            scene.Bind<MemoryUsageTrackerDisplay>().FromTemplate("MemoryUsageTrackerDisplay").Eager();
        });
    // One verifier for each collection. With hands over the id as an argument, WithId keeps the
    // bindings of the same type apart.
    if (device.isDebugBuild && device.isEditor)
        for (const char* id : CollectionIds::All)
            project.Bind<CollectionEditorVerifier>().With(std::string(id)).WithId(id);
    ForNetworkGames(project, [](Container& scene) { scene.Bind<GameExceptionReporter>(); });
}

}
