/*
 * Registers the services of the game events in the project's container and ties them to the
 * log-in. Each log-in handler copies its part of the server's answer into a service and then lets
 * that service go on from there. Events is the entry point; it also adds what a network game, the
 * game scene and one slot of the user interface need.
 */
#include "engine/core/SceneServices.h"
#include "game/features/events/collect/EventEarnings.h"
#include "game/features/events/just_gin/JustGinDialog.h"
#include "game/features/events/just_gin/JustGinOffers.h"
#include "game/features/events/key_event/KeyGameEvent.h"
#include "game/features/events/leaderboard/LeaderboardGameEventManager.h"
#include "game/net/LoginSteps.h"
#include "game/table/interfaces/NetworkGame.h"
#include "game/ui/layout/FeatureSlot.h"

namespace kivo::install {

namespace {

void BindCollectEvents(Container& project) {
    // Makes one manager for each set of rules, with the kind as its id. Whoever wants a certain
    // event has to ask with that id.
    for (const UniversalEventManager::Rules& rules : UniversalEventManager::AllEvents())
        project.Bind<UniversalEventManager>().With(rules).WithId(rules.kind);
    // The service passed to the handler isn't used; the handler goes through all the collection
    // events. It keeps a reference to the container, which must therefore outlive it.
    OnLogin<GameEventsManager>(project, 6, [&project](auto&, const AuthenticateRes& answer) {
        for (UniversalEventManager* event : project.GetAll<UniversalEventManager>())
            event->LoggedIn(answer.UserRep->UserId);
    });
}

}

void Events(Container& project) {
    BindCollectEvents(project);

    project.Bind<NonStandardModeEventOfferUsedInformServer>();
    project.Bind<LeaderboardEventInfoRepresentation>();
    project.Bind<LeaderboardGameEventManager>();
    OnLogin<LeaderboardEventInfoRepresentation>(project, 13, [&project](auto& state, const AuthenticateRes& answer) {
        // An answer without this part leaves the stored event as it was.
        if (!answer.LeaderboardEventInfoPerUser)
            return;
        state.SetEventInfo(answer.LeaderboardEventInfoPerUser->EventInfo);
        state.SetRoomInfo(answer.LeaderboardEventInfoPerUser->SelfRoomInfo);
        // Comes after both setters, so the manager starts with the new event and room in place.
        project.Get<LeaderboardGameEventManager>()->LoggedIn();
    });

    project.Bind<KeyGameEvent>();
    project.Bind<KeyGameEventAnalytics>();
    OnLogin<KeyGameEvent>(project, 42, [](auto& keys, const AuthenticateRes& answer) {
        // The new state goes in before an earlier purchase is settled against it.
        keys.Set(answer.KeyGameEventInfoPerUser);
        keys.SettleEarlierPurchase();
    });

    ForNetworkGames(project, [](Container& scene) { scene.Bind<EventGameObserver>(); });
    ForScene(project, "Game",
             [](Container& scene) { scene.Bind<EventEarnings>(); }); // a lesson's end tells of them too
    FillSlot(project, "PopOuts", "UI/Events/TableNotices");
}

}
