/*
 * Declares the installer that gathers the scene's controls as references and binds them together
 * with the players. The control types are only declared ahead, so whoever includes this header
 * doesn't pull in theirs.
 */
#pragma once
#include "engine/core/Scenes.h"
#include "game/table/interfaces/GameLaunchSettings.h"

namespace kivo {

class BroadcastText;
class ControllerBase;
class GameAmbientSoundPlayer;
class HUD;
class KnockGinButton;
class KnockGinController;
class NextRoundTimer;
class OutOfCardsPrompt;
class PassButton;
class PauseMenuPanel;
class SimpleAnimationController;
class SortButton;
class SummaryCardStacks;
class SummaryPointsController;
class TableSpawnRoot;

// The game that is played in the scene "Game". Without launch settings there is none, and the menu opens instead.
class GameInstaller : public Installer {
public:
    void Describe(Fields& f) override;
    void InstallBindings(Container& scene) override;

private:
    // Static because the player bindings capture only a config and call this without an installer
    // at hand.
    static ControllerBase* CreatePlayer(const PlayerConfig& config, Container& container);
    void BindControls(Container& scene);

    // A control added here also needs a line in Describe, which fills it, and one in BindControls,
    // which offers it to the container.
    Ref<PassButton> passButton;
    Ref<SortButton> sortButton;
    Ref<KnockGinButton> knockGinButton;
    Ref<NextRoundTimer> nextRoundTimer;
    Ref<OutOfCardsPrompt> outOfCardsPrompt;
    Ref<BroadcastText> broadcastText;
    Ref<HUD> hud;
    Ref<PauseMenuPanel> pauseMenu;
    Ref<TableSpawnRoot> tableSpawnRoot;
    Ref<SimpleAnimationController> cardShufflingAnimation;
    Ref<SummaryCardStacks> summaryCardStacks;
    Ref<KnockGinController> knockGinController;
    Ref<SummaryPointsController> summaryPointsController;
    Ref<GameAmbientSoundPlayer> ambience;
};

}
