/*
 * Binds the calendar and its purchase tracker eagerly, and hands the calendar in each log-in
 * answer to the manager.
 */
#include "game/net/LoginSteps.h"
#include "game/services/calendar/IAPStore_OfferParticipationTracker.h"

namespace kivo::install {

void Calendar(Container& project) {
    project.Bind<GameEventsManager>().Eager();
    project.Bind<IAPStore_OfferParticipationTracker>().Eager();
    OnLogin<GameEventsManager>(project, 6, [](GameEventsManager& calendar, const AuthenticateRes& answer) {
        calendar.SetGameEventsInfo(answer.GameEventsInfo);
    });
}

}
