#pragma once
#include "engine/ui/Text.h"
#include "game/features/events/collect/UniversalEventManager.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

// What a won game brings in the events, and how the table tells of it.

namespace kivo {

// In a network game: asks for an item of every event whose condition the won game meets.
class EventGameObserver : public Initializable, public Mortal {
public:
    void Inject(Container& c) { scene = &c; }
    void Initialize() override;

private:
    Container* scene = nullptr;
};

// Counts the items that the server has confirmed in this scene.
class EventEarnings : public Initializable, public Mortal {
public:
    void Inject(Container& c) { c(eventManagers); }
    void Initialize() override;

    int GetEarningsForEvent(GameEventId kind) const {
        return eventsToItems.contains(kind) ? eventsToItems.at(kind) : 0;
    }
    Event<> OnItemEarned;

private:
    std::vector<UniversalEventManager*> eventManagers;
    std::map<GameEventId, int> eventsToItems;
};

// Slides in once its event has earned something, and out again.
class EventEarningNotification : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(earnings); }
    void Start() override;

private:
    void ShowIfEarned();

    EventEarnings* earnings = nullptr;
    GameEventId gameEvent{};
    Ref<RectTransform> notificationTransform;
    Ref<Text> candiesEarnedText;
    float showDelay = 0, duration = 2;
    bool isShown = false;
};

// One file for each event in content/ui/events/gameendeventnotifications/data.
class GameEndEventNotification : public Asset {
public:
    void Describe(Fields& f) override;

    kivo::GameEventId GameEventId{};
    bool ShowInTutorialWinDialog = false, ShowInNetworkWinDialog = false;
    TemplatePath Notification; // checks for itself whether it has anything to say
};

// Puts up the notices of the running events when the game's result is on the screen.
class GameEndEventNotificationSpawner : public KivoBehaviour {
public:
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

private:
    void Spawn();

    Container* scene = nullptr;
    bool spawned = false;
};

}
