/*
 * Makes the club leaderboards entrance create the boards dialog and hand it the club id at once,
 * because the dialog's Start reads that id.
 */
#include "game/features/leaderboards/LeaderboardsTabsTwo.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo::install {

void Leaderboards(Container& project) {
    project.Get<Entrances>()->ClubLeaderboards.LeadsTo([](Container& scene, const std::string& clubId) {
        scene.Get<DialogManager>()->CreateDialog<LeaderboardsTabsTwo>()->OpenClubPanel(clubId);
    });
}

}
