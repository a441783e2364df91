/*
 * Turns this player's wins into requests for event items, counts the items the server grants and
 * shows the count at the table. A win makes the active events whose condition fits the match send
 * their requests; on success each manager raises OnCollectionItemReceived, EventEarnings adds one
 * and OnItemEarned reaches the notifications. Notices are spawned only after the end dialog, so an
 * item may be confirmed before or after its notice exists, and both orders have to work.
 */
#include "game/features/events/collect/EventEarnings.h"
#include "engine/motion/Tween.h"
#include "game/features/match/AfterTheGame.h"
#include "game/net/NetworkGameData.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/results/GameWonEvtBroadcaster.h"

namespace kivo {

KIVO_COMPONENT(EventEarningNotification)
KIVO_ASSET(GameEndEventNotification)
KIVO_COMPONENT(GameEndEventNotificationSpawner)

void EventGameObserver::Initialize() {
    const auto earn = [this](const DataGameServer::GameWonEvt& won) {
        const NetworkGameData& game = scene->Get<NetworkGameDataProvider>()->Data;
        if (won.WinnerSeatId != game.MySeatId())
            return;
        // Without match data a default record is judged, so events that have no condition still
        // earn.
        for (UniversalEventManager* event : scene->GetAll<UniversalEventManager>())
            if (event->IsEventActive() && event->CanEarnItem(game.MatchData.value_or(MatchData())))
                event->SendEarnCollectionItemRequest();
    };
    scene->Get<GameWonEvtBroadcaster>()->OnGameWon.Subscribe(this, earn);
}

void EventEarnings::Initialize() {
    for (UniversalEventManager* event : eventManagers)
        event->OnCollectionItemReceived.Subscribe(this, [this, kind = event->GameEventId()] {
            // The count goes up before the event is raised, because listeners read it back at
            // once.
            ++eventsToItems[kind];
            OnItemEarned.Raise();
        });
}

void EventEarningNotification::Describe(Fields& f) {
    f("gameEvent", gameEvent)("notificationTransform", notificationTransform).Required();
    f("candiesEarnedText", candiesEarnedText)("showDelay", showDelay)("duration", duration);
}

void EventEarningNotification::Start() {
    notificationTransform->SetActive(false);
    earnings->OnItemEarned.Subscribe(this, &EventEarningNotification::ShowIfEarned);
    // Catches items confirmed before this object subscribed.
    ShowIfEarned();
}

void EventEarningNotification::ShowIfEarned() {
    const int count = earnings->GetEarningsForEvent(gameEvent);
    // The count is tested first, so an empty call does not use up the single showing. Items that
    // arrive later leave the displayed number as it is.
    if (count < 1 || std::exchange(isShown, true))
        return;
    if (candiesEarnedText)
        candiesEarnedText->SetText("+" + std::to_string(count));
    const Vec2 shown = notificationTransform->AnchoredPosition();
    // With a width of 200 and a shown x of 100, the hidden x is -200.
    const Vec2 hidden = shown - Vec2(1.5f * notificationTransform->GetRect().Width(), 0); // beyond the left edge
    notificationTransform->SetAnchoredPosition(hidden);
    notificationTransform->SetActive(true);
    // With the default delay and duration this takes 0 + 0.5 + 2 + 0.8 = 3.3 seconds.
    Tween::Sequence()
        .Interval(showDelay)
        .Append(Tween::AnchoredPosition(notificationTransform, shown, 0.5f).Ease(Ease::OutSine))
        .Interval(duration)
        .Append(Tween::AnchoredPosition(notificationTransform, hidden, 0.8f).Ease(Ease::InSine))
        .OnComplete(this, [this] { notificationTransform->SetActive(false); });
}

void GameEndEventNotification::Describe(Fields& f) {
    f("gameEventId", GameEventId).Required()("notification", Notification).Required();
    f("tutorialWinDialog", ShowInTutorialWinDialog)("networkWinDialog", ShowInNetworkWinDialog);
}

void GameEndEventNotificationSpawner::Start() {
    scene->Get<MatchEvents>()->AfterEndDialog.Subscribe(this, &GameEndEventNotificationSpawner::Spawn);
}

void GameEndEventNotificationSpawner::Spawn() {
    if (std::exchange(spawned, true))
        return;
    const bool isLesson = scene->Get<GameLaunchSettings>()->GameType == GameType::TUTORIAL;
    for (const auto& notice : Asset::LoadAll<GameEndEventNotification>("UI/Events/GameEndEventNotifications/Data"))
        if (scene->Get<GameEventsManager>()->IsEventActive(notice->GameEventId) &&
            (isLesson ? notice->ShowInTutorialWinDialog : notice->ShowInNetworkWinDialog))
            scene->Instantiate(notice->Notification.Path(), &GetTransform());
}

}
