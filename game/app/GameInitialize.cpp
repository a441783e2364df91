#include "game/app/GameInitialize.h"
#include "engine/core/Input.h"
#include "engine/draw/Rehearsal.h"
#include "game/debug/console/DebugConsole.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/Translator.h"
#include "game/net/HttpConfiguration.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/ui/transitions/SceneTransition.h"

namespace kivo {

void GameInitialize::Install(Container& project) {
    project.Bind<DebugConsoleLog>();
    project.Get<DebugConsoleLog>(); // it hears everything from here on
    // What a tester does on the test servers touches nothing that belongs to the player of the real ones.
    if (MainServerConnection::TargetServerKind() == ServerKind::STAGING)
        KivoPlayerPrefs::SetImplementation(std::make_shared<PlayerPrefsEngineCached>(StagingPrefix));
    Translator::InitializeInstance();
    HttpConfiguration::ConfigureKivoDefaults();
    project.Bind<GameInitialize>();
}

// The engine sees to the rest: it seeds chance, draws pictures only as large as they appear, and runs slowly while
// the window is put away. The sounds start in foundation/audio.
void GameInitialize::Initialize() {
    KivoPlayerPrefs::SetInt(Key_StartupCount, StartupCount() + 1);
    SceneTransition::Preload();
    Rehearsal{.onScreens = {"Materials/Additive", "Materials/Round", "Materials/Greyscale", "Materials/AreaFade"},
              .inStudios = {"Materials/Table", "Materials/Metal", "Materials/Floors/RoomA"},
              .screens = {"UI/Parts", "UI"}}
        .Begin();
    Analytics::Init();
    Input::SetMultiTouch(false);
}

int GameInitialize::StartupCount() {
    return KivoPlayerPrefs::GetInt(Key_StartupCount);
}

}
