#include "game/app/FirstScene.h"
#include "engine/core/Scenes.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"

namespace kivo {

// The tutorial's first step opens the scene; from there on the scene's own runner leads through it.
void OpenFirstScene() {
    Container& project = Scenes::Project();
    FirstTimeUserExperienceStarter starter;
    project.InjectInto(starter);
    starter.StartGameTutorial();
    project.Get<TutorialState>()->ProcessStages(0, project);
}

void MenuOpener::OpenMainMenuOrAuthSceneIfNotAuthenticated() {
    if (Content::Exists("Scenes/MainMenu", ".xml"))
        Scenes::Load("MainMenu");
    else
        OpenFirstScene();
}

}
