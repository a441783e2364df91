#include "engine/app/App.h"
#include "engine/app/Arguments.h"
#include "engine/phone/Device.h"
#include "game/app/Features.h"
#include "game/app/FirstScene.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"

// What a tester does on the test servers touches nothing that belongs to the player of the real ones.
static void KeepEnvironmentsApart() {
    if (kivo::MainServerConnection::TargetServerKind() == kivo::ServerKind::STAGING)
        kivo::KivoPlayerPrefs::SetImplementation(std::make_shared<kivo::PlayerPrefsEngineCached>("__STAGING__"));
}

int main(int argc, char** argv) {
    kivo::AppSetup setup;
    setup.firstScene = "Game";
    setup.install = [](kivo::Container& project) {
        kivo::Device::Current().isDebugBuild = project.Get<kivo::Arguments>()->Has("debug");
        KeepEnvironmentsApart();
        kivo::InstallFeatures(project);
    };
    setup.start = kivo::OpenFirstScene;
    return kivo::RunApp(argc, argv, setup);
}
