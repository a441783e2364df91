/*
 * Connects the project's Entrances to the menu: each one set here gets a handler that fetches the
 * menu's UI or its lessons from a scene's container and opens the wanted screen or tutorial.
 */
#include "engine/core/SceneServices.h"
#include "game/menu/MainMenuUI.h"
#include "game/menu/tutorials/MenuLessons.h"
#include "game/ui/Entrances.h"

namespace kivo::install {

void Menu(Container& project) {
    Entrances& entrances = *project.Get<Entrances>();
    // The target is looked up in the scene handed to the handler, not captured here, so these
    // handlers hold on to nothing from a menu scene.
    entrances.BetRooms.LeadsTo([](Container& scene, bool closest) { scene.Get<MainMenuUI>()->ShowBetRooms(closest); });
    entrances.Tournaments.LeadsTo([](Container& scene) { scene.Get<MainMenuUI>()->ShowTournaments(); });
    entrances.TournamentTutorial.LeadsTo([](Container& scene) { scene.Get<MenuLessons>()->StartTournamentTutorial(); });
    entrances.ArenaTutorial.LeadsTo([](Container& scene) { scene.Get<MenuLessons>()->StartArenaTutorial(); });
    entrances.ResumeTutorial.LeadsTo(
        [](Container& scene) { scene.Get<MenuLessons>()->StartResumeTournamentArenaTutorial(); });
    entrances.Arena.LeadsTo([](Container& scene, const auto& room) { scene.Get<MainMenuUI>()->ShowArena(room); });
}

}
