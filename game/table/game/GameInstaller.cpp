/*
 * Turns the launch settings into the bindings of the game scene: two players, the chosen kind of
 * game, the controls placed in the scene and the services around them. InstallBindings is the
 * entry point and calls the rest. The players are bound through a function, so CreatePlayer builds
 * one when the container calls it, from a copy of that player's config. Whatever the settings
 * decide, such as the game kind and the multiplayer services, is decided here once, while the
 * bindings are written.
 */
#include "game/table/game/GameInstaller.h"
#include "engine/motion/SimpleAnimationController.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/table/controls/KnockGinButton.h"
#include "game/table/controls/PassButton.h"
#include "game/table/controls/RoundDisplays.h"
#include "game/table/controls/SortButton.h"
#include "game/table/game/GameKinds.h"
#include "game/table/game/TableSpawnRoot.h"
#include "game/table/hints/MoveIndicationController.h"
#include "game/table/hud/BroadcastText.h"
#include "game/table/hud/HUD.h"
#include "game/table/hud/PauseMenuPanel.h"
#include "game/table/players/ControllerOpponent.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/results/GameWonEvtBroadcaster.h"
#include "game/table/results/MatchHistory.h"
#include "game/table/results/WinCounters.h"
#include "game/table/rounds/KnockGinController.h"
#include "game/table/rounds/SummaryCardStacks.h"
#include "game/table/rounds/SummaryPointsController.h"
#include "game/table/rounds/TableAnimationsController.h"
#include "game/table/timers/TimeoutManager.h"
#include "game/table/timers/TimeoutMultiClock.h"

namespace kivo {

KIVO_COMPONENT(GameInstaller)

void GameInstaller::Describe(Fields& f) {
    // Each reference is required because BindControls hands all of them to the container without a
    // null check.
    f("passButton", passButton).Required()("sortButton", sortButton).Required();
    f("knockGinButton", knockGinButton).Required()("nextRoundTimer", nextRoundTimer).Required();
    f("outOfCardsPrompt", outOfCardsPrompt).Required()("broadcastText", broadcastText).Required();
    f("hud", hud).Required()("pauseMenu", pauseMenu).Required()("tableSpawnRoot", tableSpawnRoot).Required();
    f("cardShufflingAnimation", cardShufflingAnimation).Required()("summaryCardStacks", summaryCardStacks).Required();
    f("knockGinController", knockGinController).Required();
    f("summaryPointsController", summaryPointsController).Required()("ambience", ambience).Required();
}

void GameInstaller::InstallBindings(Container& scene) {
    // The return matters as much as the loading: the code below dereferences the settings, and
    // none of the bindings make sense without them.
    if (!scene.Has<GameLaunchSettings>()) {
        Scenes::Load("MainMenu");
        return;
    }
    const GameLaunchSettings& settings = *scene.Get<GameLaunchSettings>();
    // The lambda captures the config by value, since the list that the loop runs over is gone once
    // the loop ends. Both players are bound under the same type, Player1 first.
    for (const PlayerConfig& player : {settings.Player1, settings.Player2})
        scene.Bind<ControllerBase>().FromFunction([player](Container& c) { return CreatePlayer(player, c); });
    // Throws if no feature has registered this kind, and then nothing below is bound.
    GameKinds::InstallInto(scene, settings.GameType);
    if (settings.IsMultiplayer()) {
        scene.Bind<GameWonEvtBroadcaster>();
        scene.Bind<NetworkGameHistoryTracker>();
    }
    BindControls(scene);

    scene.Bind<TimeoutMultiClock>();
    scene.Bind<TimeoutManager>();
    scene.Bind<GameWinLoseTracker>();
    scene.Bind<TableAnimationsController>().OnNewObject();
    scene.Bind<MoveIndicationController>().OnNewObject().Eager();
}

void GameInstaller::BindControls(Container& scene) {
    // Only the two calls that pass a name bind under an id; the others use the default one and are
    // told apart by their type alone.
    const auto offer = [&scene](const auto& thing, const BindingId& id = {}) { scene.BindInstance(thing.Get(), id); };
    offer(passButton);
    offer(sortButton);
    offer(knockGinButton);
    offer(nextRoundTimer);
    offer(outOfCardsPrompt);
    offer(broadcastText);
    offer(hud);
    offer(pauseMenu);
    offer(tableSpawnRoot, "TableSpawnRoot");
    offer(cardShufflingAnimation, "CardShufflingAnimation");
    offer(summaryCardStacks);
    offer(knockGinController);
    offer(summaryPointsController);
    offer(ambience);
}

// The object belongs to nobody until it enters the scene.
template <class Controller> static Ref<SceneObject> NewPlayer(const PlayerConfig& config) {
    // A player with ControllerId 2 is named after its controller type, followed by " (id: 2)".
    const std::string name =
        ComponentType::Of<Controller>().name + " (id: " + std::to_string(config.ControllerId) + ")";
    const Ref<SceneObject> object = SceneObject::CreateDetached(name, false);
    const Ref<Controller> player = object->AddComponent<Controller>();
    // Decided at compile time: a controller type with a SeatId member receives the seat, and one
    // without it still compiles.
    if constexpr (requires { player->SeatId; })
        player->SeatId = config.SeatId;
    return object;
}

// The order of steps counts. Injection comes before SetupController, so that the setup can use the
// injected services, and the object enters the scene last, when it is complete. An unknown player
// type throws before any object is made.
ControllerBase* GameInstaller::CreatePlayer(const PlayerConfig& config, Container& container) {
    Ref<SceneObject> object;
    if (config.PlayerType == PlayerType::LOCAL)
        object = NewPlayer<ControllerUser>(config);
    else if (config.PlayerType == PlayerType::NETWORK)
        object = NewPlayer<ControllerNetwork>(config);
    else if (config.PlayerType == PlayerType::TUTORIAL)
        object = NewPlayer<ControllerTutorial>(config);
    else
        throw std::invalid_argument("Wrong player type!");
    object->InjectAll(container);
    const Ref<ControllerBase> player = object->GetComponent<ControllerBase>();
    player->SetupController(config.ControllerId);
    object->Enter(nullptr);
    return player.Get();
}

}
