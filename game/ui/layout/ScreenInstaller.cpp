#include "game/ui/layout/ScreenInstaller.h"
#include "engine/app/Arguments.h"
#include "game/localization/Translator.h"
#include "game/ui/input/SceneChangeFixers.h"
#include "game/ui/layout/SafeArea.h"

namespace kivo {

KIVO_COMPONENT(ScreenInstaller)

void ScreenInstaller::InstallProject(Container& project) {
    project.Bind<SafeAreaHelper>().WithInterfaces();
    project.Bind<EventSystemFixer>().WithInterfaces();
    project.Bind<MobileKeyboardSceneChangeFixer>().WithInterfaces();
    project.BindInstance(Font::Load("Text").get(), "MultiLanguageFont"); // has the letters of all languages

    const Arguments* arguments = nullptr;
    project.Optional(arguments);
    if (arguments && arguments->Has("language"))
        Translator::Instance().SetLanguage(arguments->Get("language"), false);
}

void ScreenInstaller::InstallBindings(Container& scene) {
    if (!scene.Parent() || !scene.Parent()->Has<SafeAreaHelper>())
        InstallProject(scene);
}

}
