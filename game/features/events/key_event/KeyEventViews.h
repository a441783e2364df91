#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/events/key_event/KeyGameEvent.h"
#include "game/features/match/progress/GamePointsDisplay.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

// Sells a better giftbox at once, in place of the one that is on its way.
class AdventSpecialOfferDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;
    void Set(const std::string& origin) { analyticsOrigin = origin + "/AdventSpecialOfferDialog"; }
    void Click();

private:
    Container* scene = nullptr;
    Ref<Text> priceText, coinsText;
    std::string analyticsOrigin;
};

// Hands over a giftbox that arrived after the calendar had gone.
class RewardGiftboxDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/Events/KeyEvent/RewardGiftboxDialog";
    static void Claim(PersistentNotificationsManager& notifications, const PersistentNotification& delivery,
                      Callback<> onClaimed, Callback<> onFail);

    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(dialog, notifications); }
    void Set(const Shared<PersistentNotification>& delivery, const std::string& subtitle);

private:
    Ref<IDialog> dialog;
    PersistentNotificationsManager* notifications = nullptr;
    Ref<Text> subtitleText;
    Ref<Button> button;
};

// Beside a countdown: to the last moment for doors, then to the event's end.
class KeyEventTimer : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(event); }
    void Update() override;

private:
    KeyGameEvent* event = nullptr;
};

// Shows a sign while a door can be opened, or a giftbox waits.
class KeyGameEventUnlockableIndicator : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(event, notifications); }
    void Start() override;

private:
    void Refresh();

    KeyGameEvent* event = nullptr;
    PersistentNotificationsManager* notifications = nullptr;
    Ref<SceneObject> indicator;
};

// On a button that opens the calendar.
class WinterCalendarPage : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;

private:
    Ref<DialogManager> dialogManager;
};

// At the table: a key was won.
class KeyGameEvent_GamePointsDisplay : public GamePointsDisplay {
public:
    void Inject(Container& c) override;
    void Display(int oldPoints, int pointsEarned) {
        ScheduleDisplay({.OldTotalPoints = oldPoints, .OffsetPoints = pointsEarned});
    }

private:
    void PostStart() override { event->OnKeysAdded.Subscribe(this, &KeyGameEvent_GamePointsDisplay::Display); }

    KeyGameEvent* event = nullptr;
};

}
