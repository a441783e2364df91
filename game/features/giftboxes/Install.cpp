/*
 * Registers the chances cache for the whole project, and the ticket handler for the MainMenu scene
 * only.
 */
#include "engine/core/SceneServices.h"
#include "game/features/giftboxes/MainMenuGiftboxTicketHandler.h"
#include "game/features/giftboxes/offers/GiftboxChances.h"

namespace kivo::install {

void Giftboxes(Container& project) {
    project.Bind<GiftboxChancesCache>();
    ForScene(project, "MainMenu", [](Container& scene) { scene.Bind<MainMenuGiftboxTicketHandler>(); });
}

}
