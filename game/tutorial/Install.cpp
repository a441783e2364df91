/*
 * Registers the tutorial's parts with the containers at three levels. Tutorial binds what the
 * whole project shares and adds a hook that gives each scene its own starter, runner, progress bar
 * and flasher. InstallGame binds the game controller and the lesson table for the tutorial's kind
 * of game, and is reached through GameKinds. Most bindings only say how an object is made; those
 * marked Eager don't wait for a first request.
 */
#include "game/tutorial/Install.h"
#include "engine/core/SceneServices.h"
#include "game/table/game/GameKinds.h"
#include "game/tutorial/effects/CircleHighlight.h"
#include "game/tutorial/effects/TutorialBackgroundAreaFade.h"
#include "game/tutorial/effects/TutorialFades.h"
#include "game/tutorial/effects/TutorialRewardParticleSpawner.h"
#include "game/tutorial/effects/TutorialScanlinesEffect.h"
#include "game/tutorial/engine/TutorialResources.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/tutorial/engine/TutorialStateCleaner.h"
#include "game/tutorial/match/TutorialGameController.h"
#include "game/tutorial/match/TutorialGameLauncher.h"
#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"
#include "game/tutorial/widgets/HostessUI.h"
#include "game/tutorial/widgets/PromptBox.h"
#include "game/tutorial/widgets/TutorialIndicators.h"
#include "game/tutorial/widgets/TutorialProgressBar.h"
#include "game/tutorial/widgets/TutorialSkipButton.h"
#include "game/tutorial/widgets/TutorialTintController.h"
#include "game/ui/guidance/TutorialArrowController.h"
#include "game/ui/guidance/TutorialHandController.h"

namespace kivo {

// Works for any type with a static resource that names its template, so a new widget needs that
// member and one line below.
template <class Widget> static void BindWidget(Container& container) {
    container.Bind<Widget>().FromTemplate(Widget::resource);
}

// Not static, unlike InstallGame, so code outside can put the same set on another table.
void InstallLessonTable(Container& scene) {
    BindWidget<TutorialSkipButton>(scene);
    BindWidget<TutorialTintController>(scene);
    BindWidget<TutorialTargetSlotIndicatorController>(scene);
    BindWidget<TutorialTileIndicator>(scene);
    scene.Bind<TutorialRewardParticleSpawner>().FromTemplate(TutorialRewardParticleSpawner::resource).Eager();
    scene.Bind<TutorialCheckerIndicator>().OnNewObject().Eager();
    BindWidget<TutorialFastForwardUI>(scene);
    scene.Bind<TutorialScanlinesEffect>();
    BindWidget<PromptBox>(scene);
    // Binds five RectTransforms that differ only in their id. The prompt box is fetched when a
    // place is asked for, not here. Each lambda copies the pointer to a string literal, which
    // stays valid after the loop.
    for (const char* place :
         {"DragAndDropHint", "PressToSortHint", "DragAndDropDiscardHint", "CollectGroupsPrompt", "ToGetRidPrompt"})
        scene.Bind<RectTransform>()
            .FromFunction([place](Container& c) { return c.Get<PromptBox>()->PlaceOf(place); })
            .WithId(place);
}

// The scripted game at the card table.
static void InstallGame(Container& scene) {
    GameKinds::BindController<TutorialGameController>(scene);
    InstallLessonTable(scene);
}

// The initializer does the work: it registers the installer during static initialization, and
// nothing reads the variable afterwards. Removing it would leave GameType::TUTORIAL without this
// installer.
[[maybe_unused]] static const bool known = GameKinds::Register(GameType::TUTORIAL, InstallGame);

namespace install {

// Bindings made directly on project are shared across scenes, so state that must start afresh with
// a scene belongs in the lambda below.
void Tutorial(Container& project) {
    project.Bind<TutorialState>();
    project.Bind<TutorialStateCleaner>();
    project.Bind<TutorialResources>().FromFunction(
        [](Container&) { return Asset::Load<TutorialResources>(TutorialResources::resource).get(); });
    BindWidget<HostessUI>(project);
    BindWidget<TutorialHandController>(project);
    BindWidget<TutorialArrowController>(project);
    BindWidget<TutorialBackgroundAreaFade>(project);
    BindWidget<CircleHighlight>(project);
    project.Bind<TutorialGameLauncher>();

    // The lambda receives the scene's own container, so these objects are bound per scene and not
    // in the project.
    ForEveryScene(project, [](Container& scene) {
        scene.Bind<FirstTimeUserExperienceStarter>().Eager();
        scene.Bind<TutorialRunner>();
        // Made when a step first asks for them.
        BindWidget<TutorialProgressBar>(scene);
        // Bound without Eager, like the progress bar, so a scene that never shows a lesson doesn't
        // build it.
        BindWidget<TutorialScreenFlasher>(scene);
    });
}

}

}
