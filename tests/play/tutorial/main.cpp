// The hostess by herself, to see a text in its place:
//   build/run/tests/play/tutorial/play_tutorial --text MENU_TUTORIAL_PAGE_1 [--place POS_R_2] [--pose CHEER]
//   [--ok OK_BUTTON] [--picture Icons/Coin] [--language de] [--offscreen --shot x.png]
#include "engine/app/App.h"
#include "engine/core/Scenes.h"
#include "game/app/Features.h"
#include "game/localization/Translator.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/tutorial/stages/PresentationStages.h"

using namespace kivo;

// Turns a word from the command line into its enumerator; an unknown word ends in a UsageError
// that names it.
template <class E> static E Named(const std::string& name) {
    if (const auto found = EnumFromName<E>(name))
        return *found;
    throw UsageError("there is no " + name);
}

int main(int argc, char** argv) {
    AppSetup setup;
    setup.firstScene = "Table";
    // The order matters: the features are installed before the tutorial's state is asked for, and
    // the language is set before the texts are looked up, because they are translated right here.
    setup.install = [](Container& project) {
        InstallFeatures(project);
        const Arguments& a = *project.Get<Arguments>();
        if (a.Has("language"))
            Translator::Instance().SetLanguage(a.Get("language"), false);
        // Options carry keys, not finished texts: without --text the key of the first menu page is
        // translated.
        const auto text = [&](const char* name, const char* standard) { return Translator::T(a.Get(name, standard)); };
        const auto pose = Named<HostessState>(a.Get("pose", "NEUTRAL"));
        const auto place = Named<HostessPosition>(a.Get("place", "POS_L_1"));
        const auto picture = a.Has("picture") ? Sprite::Load(a.Get("picture")) : nullptr;
        const std::string said = text("text", "MENU_TUTORIAL_PAGE_1");
        // The tutorial is made of a single stage. Giving --ok picks the kind with a button, and
        // its value is the key of the button's text.
        project.Get<TutorialState>()->SetTutorialStages(
            {a.Has("ok") ? MakeStage<TutorialStage_ShowHostessButton>(pose, place, said, text("ok", ""), picture)
                         : MakeStage<TutorialStage_ShowHostess>(pose, place, said, picture)},
            "Hostess");
    };
    return RunApp(argc, argv, setup);
}
