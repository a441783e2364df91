#pragma once
#include "engine/core/Container.h"
#include "game/table/game/GameController.h"

namespace kivo {

// What each kind of game brings to the scene: its game controller first, then services of its own. The feature that
// plays it registers it:
//
//   static const bool known = GameKinds::Register(GameType::TUTORIAL, [](Container& scene) {
//       GameKinds::BindController<TutorialGameController>(scene);
//   });
class GameKinds {
public:
    using Install = void (*)(Container& scene);
    static bool Register(GameType type, Install install);
    static void InstallInto(Container& scene, GameType type); // throws for a kind that nobody plays

    // It can be asked for as any of its bases.
    template <class Controller, class... OwnBases> static void BindController(Container& scene) {
        scene.Bind<Controller>()
            .template As<OwnBases..., GameController, GameControllerBase, IGameStages>()
            .OnNewObject()
            .Eager();
    }
};

}
