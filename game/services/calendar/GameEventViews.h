#pragma once
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/calendar/GameEventsManager.h"

// Parts of screens that follow the calendar.

namespace kivo {

class GameEventBehaviour : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(calendar); }
    GameEventId ForEvent() const { return forEvent; }

protected:
    bool IsOn() const { return calendar->IsEventActive(forEvent); }

    GameEventsManager* calendar = nullptr;
    GameEventId forEvent{};
};

// Its object stays only if the event runs when the screen opens.
class GameEventEnableSceneObject : public GameEventBehaviour {
public:
    void Start() override { SetActive(IsOn()); }
};

// Its object stays only if it doesn't.
class GameEventDisableSceneObject : public GameEventBehaviour {
public:
    void Start() override { SetActive(!IsOn()); }
};

// Its object comes and goes with the event.
class GameEventEnableSceneObjectUpdate : public GameEventBehaviour {
public:
    void Start() override;

private:
    Routine Follow(Ref<GameEventEnableSceneObjectUpdate> self);
};

// Shows the look of every event that runs, and the usual one if none does.
class GameEventSelectVariant : public KivoBehaviour {
public:
    struct EventToInstance {
        GameEventId gameEvent{};
        Ref<SceneObject> instance;
        void Describe(Fields& f);
    };
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(calendar); }
    void Start() override;

private:
    GameEventsManager* calendar = nullptr;
    std::vector<EventToInstance> eventsToInstances;
    Ref<SceneObject> defaultInstance;
};

// Puts a template below itself if the event runs.
class GameEventSpawnPrefab : public GameEventBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    const Ref<SceneObject>& SpawnedSceneObject() const { return spawned; }

private:
    Container* instantiator = nullptr;
    TemplatePath spawnPrefab;
    Ref<SceneObject> spawned;
};

// Counts down to an event's start, then to its end. The part <EventTimer> carries one.
class GameEventTimer : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(calendar); }
    void Start() override;
    void Update() override;

private:
    GameEventsManager* calendar = nullptr;
    GameEventId gameEventId{};
    Ref<Text> timeLeftText;
    bool showDays = true;
    std::string localizedTextKey; // a sentence around the time

    Shared<GameEvent> event;
    std::int64_t shownSeconds = -1;
};

}
