/*
 * Sets up the menu scene. The installer hands the scene's container the objects placed in it, some
 * found by searching below the menu or below the installer's parent, and binds the opening and the
 * lessons as classes instead of finished objects. The other component clears the win counts and
 * the table setup when it awakes, and once started reports the menu as the user's state.
 */
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "game/features/competition/arena/ArenaPanel.h"
#include "game/features/competition/tournament/TournamentPanel.h"
#include "game/features/lobby/RoomPanel.h"
#include "game/features/match/UserStateSharing.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "game/menu/InitialMainMenuAnim.h"
#include "game/menu/MainMenuUI.h"
#include "game/menu/opening/MenuOpening.h"
#include "game/menu/tutorials/MenuLessons.h"
#include "game/table/board/GameSceneSetup.h"
#include "game/table/results/WinCounters.h"
#include "game/tutorial/effects/TutorialFades.h"

namespace kivo {

// Back in the menu, what the table kept between games is forgotten.
class MainMenu : public KivoBehaviour {
public:
    void Inject(Container& c) override { container = &c; }
    void Awake() override {
        container->Get<UserWinCountTracker>()->Reset();
        container->Get<GameSceneSetup>()->Reset();
    }
    void Start() override { container->Get<UserStateSharing>()->SetMenuState(); }

private:
    Container* container = nullptr;
};
KIVO_COMPONENT(MainMenu)

// Offers the menu's own objects to its scene. What a feature needs there, it binds itself.
class MainMenuInstaller : public Installer {
public:
    void Describe(Fields& f) override {
        f("camera", camera)("menu", menu)("startSequence", startSequence)("roomPanel", roomPanel);
        f("tutorialFade", tutorialFade);
    }

    void InstallBindings(Container& scene) override {
        scene.BindInstance(camera.Get(), "UICamera");
        scene.BindInstance(menu.Get());
        scene.BindInstance(menu->GetComponent<InitialMainMenuAnim>().Get());
        scene.BindInstance(startSequence.Get());
        scene.BindInstance(roomPanel.Get());
        scene.BindInstance(tutorialFade.Get(), "MainMenuTutorialFade");
        // True includes inactive objects: MainMenuUI keeps the screens that aren't showing
        // switched off, and their panels must be bound all the same.
        scene.BindInstance(menu->GetComponentInChildren<TournamentPanel>(true).Get());
        scene.BindInstance(menu->GetComponentInChildren<ArenaPanel>(true).Get());
        scene.Bind<MenuOpening>().As<IMenuOpening>();
        scene.Bind<MenuLessons>();
        BindMusic<MenuMusicManager, SpinTheWheelMusic, RecordingAudioTransition, ClubClashMusic>(scene);
    }

private:
    // Binds one component for each listed type by folding over the pack, in the order given. The
    // search starts at the parent of this object, so the installer must have one and the music
    // components must lie within it.
    template <class... Music> void BindMusic(Container& scene) const {
        const SceneObject& root = *Owner().Parent();
        (scene.BindInstance(root.GetComponentInChildren<Music>(true).Get()), ...);
    }

    Ref<Camera> camera;
    Ref<MainMenuUI> menu;
    Ref<StartSequence> startSequence;
    Ref<RoomPanel> roomPanel;
    Ref<TutorialBackgroundFade> tutorialFade;
};
KIVO_COMPONENT(MainMenuInstaller)

}
