/*
 * Sets up what the whole project shares: it binds three services and a font in the project's
 * container, then lets a command-line argument choose the language.
 */
#include "game/ui/layout/ScreenInstaller.h"
#include "engine/app/Arguments.h"
#include "game/localization/Translator.h"
#include "game/ui/input/SceneChangeFixers.h"
#include "game/ui/layout/SafeArea.h"

namespace kivo {

void ScreenInstaller::InstallProject(Container& project) {
    project.Bind<SafeAreaHelper>().WithInterfaces();
    project.Bind<EventSystemFixer>().WithInterfaces();
    project.Bind<MobileKeyboardSceneChangeFixer>().WithInterfaces();
    project.BindInstance(Font::Load("Text").get(), "MultiLanguageFont"); // has the letters of all languages

    // Without the argument, the Translator is left as it is.
    if (const auto* arguments = project.Get<Arguments>(); arguments->Has("language"))
        Translator::Instance().SetLanguage(arguments->Get("language"), false);
}

}
