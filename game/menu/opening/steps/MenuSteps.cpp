/*
 * Small steps that either queue something at once or set a flag on the shared MenuOpening. The
 * queued entrance lambda holds the MenuOpening by reference, so that object has to outlive the
 * action.
 */
#include "game/menu/InitialMainMenuAnim.h"
#include "game/menu/opening/OpeningTasks.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/menu/tutorials/MenuLessons.h"
#include "game/player/inventory/giftboxes/WinPointManager.h"
#include "game/tutorial/engine/TutorialState.h"

namespace kivo {

// Dice that came as a gift take the place of the dialogs that follow a giftbox.
void opening::NoteReceivedDice(MenuOpening& o) {
    o.hadDiceReceived = !o.Notifications(PersistentNotificationType::DiceReceived).empty();
}

void opening::PlayEntrance(MenuOpening& o) {
    // Freshness is tested now, while the animation is looked up only when the action runs. The
    // pause follows on either path.
    if (o.fresh)
        o.queue->AddAction([&o] { o.Get<InitialMainMenuAnim>()->Play(); });
    Pause(o);
}

void opening::Pause(MenuOpening& o) {
    o.queue->AddDelay(0.5f);
}

void opening::GiveWayToTutorial(MenuOpening& o) {
    // A plain assignment, so a value set by an earlier step is replaced.
    o.endsHere = o.Get<TutorialState>()->HasSteps();
}

void opening::ClosestBetRoom(MenuOpening& o) {
    o.queue->Add(std::make_shared<BehaviourSetMainMenuClosestBetRoom>(o.findClosestBet));
}

// The first time that the win points are full.
void opening::GiftboxClaimTutorial(MenuOpening& o) {
    // Gives way to a tutorial that is already queued; one added later isn't seen by this count.
    if (o.Get<WinPointManager>()->CanClaim() && MenuLessons::ShouldShowGiftboxClaimTutorial() &&
        o.queue->GetCountOfType<BehaviourRunTutorial>() == 0)
        o.queue->Add(std::make_shared<BehaviourRunTutorial>(o.Get<MenuLessons>()->GetGiftboxClaimTutorial(),
                                                            "Giftbox claim tutorial", true, true));
}

void opening::BackToArenaOrTournament(MenuOpening& o) {
    o.queue->Add(std::make_shared<BehaviourSetMainMenuArenaTournament>());
}

}
