/*
 * Puts dialogs on the opening queue for two things the scene has pending, a requested match and
 * the weekly ring. Both steps test their condition first and leave the queue alone when it fails.
 */
#include "game/features/competition/tournament/WeeklyRing.h"
#include "game/features/match/AfterTheGame.h"
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/menu/MainMenuUI.h"
#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// The search for a new opponent that was asked for at the table.
void opening::CarriedMatchmaking(MenuOpening& o) {
    auto* request = o.Get<MainMenuStartMatchMaking>();
    if (!request->ShouldStartMatchMaking())
        return;
    // The match is copied into the lambda, while the request is captured as a pointer: it has to
    // live until the dialog is set up, and Clear() at the end leaves the copy intact.
    const auto aim = [request, scene = o.scene, match = *request->MatchData](MatchMakingDialog& search) {
        if (MatchMakingDialog::ShouldMatchmakeWithAI(match.BetCoins, *scene))
            search.SetFakeGameTarget(match, MatchMakingDialog::AIType::DUMB);
        else
            search.SetTarget(match);
        request->Clear();
    };
    o.queue->AddDialog(o.Dialog<MatchMakingDialog>(MatchMakingDialog::resource, aim));
}

// The ring of this week's tournament.
void opening::WeeklyRing(MenuOpening& o) {
    if (!TournamentWeeklyRingDialog::ShouldShow(*o.scene))
        return;
    const Ref<Transform> button = o.Get<Transform>("TournamentButtonRing");
    o.queue->AddDialog(o.Dialog<TournamentWeeklyRingDialog>(
        TournamentWeeklyRingDialog::resource, [button](auto& dialog) { dialog.SetTrophyAnimTarget(button); }));
    o.queue->AddDelay(1.5f);
    o.queue->AddAction({o.Get<MainMenuUI>(), &MainMenuUI::ShowTournamentButtonNotification});
}

}
