/*
 * Lets scene objects follow the calendar by asking GameEventsManager whether an event is valid for
 * the player and active. Some components ask once, in Start or Awake, and keep that answer; one
 * asks again each frame. The timer looks its event up once and then counts against the clock.
 */
#include "game/services/calendar/GameEventViews.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/Translator.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(GameEventEnableSceneObject)
KIVO_COMPONENT(GameEventDisableSceneObject)
KIVO_COMPONENT(GameEventEnableSceneObjectUpdate)
KIVO_COMPONENT(GameEventSelectVariant)
KIVO_COMPONENT(GameEventSpawnPrefab)
KIVO_COMPONENT(GameEventTimer)

void GameEventBehaviour::Describe(Fields& f) {
    f("forEvent", forEvent).Required();
}

void GameEventEnableSceneObjectUpdate::Start() {
    // Run drives the routine instead of this component, so it can still switch the object back on
    // after hiding it.
    Run::Routine(Follow(this)); // a hidden object has no frames of its own
}

Routine GameEventEnableSceneObjectUpdate::Follow(Ref<GameEventEnableSceneObjectUpdate> self) {
    // The Ref turns false when the component is destroyed, which ends the loop before IsOn could
    // touch a dead object.
    while (self) {
        SetActive(IsOn());
        co_await NextFrame();
    }
}

void GameEventSelectVariant::EventToInstance::Describe(Fields& f) {
    f("gameEvent", gameEvent).Required()("instance", instance).Required();
}

void GameEventSelectVariant::Describe(Fields& f) {
    f("eventsToInstances", eventsToInstances)("defaultInstance", defaultInstance);
}

void GameEventSelectVariant::Start() {
    // Several events may run at once, and then each of their instances is shown; the default one
    // appears only if none runs.
    bool any = false;
    for (const EventToInstance& look : eventsToInstances) {
        const bool runs = calendar->IsEventActive(look.gameEvent);
        look.instance->SetActive(runs);
        any |= runs;
    }
    if (defaultInstance)
        defaultInstance->SetActive(!any);
}

void GameEventSpawnPrefab::Describe(Fields& f) {
    GameEventBehaviour::Describe(f);
    f("spawnPrefab", spawnPrefab).Required();
}

void GameEventSpawnPrefab::Inject(Container& c) {
    GameEventBehaviour::Inject(c);
    instantiator = &c;
}

void GameEventSpawnPrefab::Awake() {
    // Without the event nothing is instantiated, so SpawnedSceneObject() stays empty and callers
    // have to check it.
    if (!IsOn())
        return;
    spawned = instantiator->Instantiate(spawnPrefab.Path(), &GetTransform());
    spawned->GetTransform().SetLocalPosition(Vec3(0));
    spawned->GetTransform().SetLocalEuler(Vec3(0));
}

void GameEventTimer::Describe(Fields& f) {
    f("gameEventId", gameEventId)("timeLeftText", timeLeftText).Required();
    f("showDays", showDays)("localizedTextKey", localizedTextKey);
}

void GameEventTimer::Start() {
    timeLeftText->SetText(TimeLeftText::Clock({}));
    event = calendar->FindFirstEvent(gameEventId);
}

void GameEventTimer::Update() {
    if (!event)
        return;
    const DateTime now = TimeGetter::UtcNow(), start = UtcMoment(event->StartTimestampUTC);
    // For an event from 12:00 to 14:00, 11:30 gives 30 minutes to the start and 13:00 gives one
    // hour to the end; after 14:00 the result is held at zero.
    const TimeSpan left = std::max((start >= now ? start : UtcMoment(event->EndTimestampUTC)) - now, TimeSpan());
    const auto seconds = static_cast<std::int64_t>(left.TotalSeconds());
    // The text is rebuilt only when the whole second changes. As the time left is never negative,
    // the initial -1 makes the first update write.
    if (std::exchange(shownSeconds, seconds) == seconds)
        return;
    const std::string time = showDays ? TimeLeftText::DaysOrClock(left) : TimeLeftText::Clock(left);
    timeLeftText->SetText(localizedTextKey.empty() ? time : Translator::T(localizedTextKey, time));
}

}
