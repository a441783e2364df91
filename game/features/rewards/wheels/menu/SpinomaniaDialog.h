#pragma once
#include "engine/ui/Button.h"
#include "game/features/rewards/shared/StoredChoices.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/calendar/IGameEventOfferDialog.h"
#include "game/ui/dialogs/DialogSimple.h"

namespace kivo {

class SpinTheWheelDeluxeManager;

// Announces an event of the wheels and leads to the paid wheel. Its template says which event it is.
class SpinomaniaDialog : public KivoBehaviour, public IGameEventOfferDialog {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void LetsGoClicked();

private:
    Container* scene = nullptr;
    Ref<DialogFadeTo> _dialog;
    std::vector<Ref<Button>> _letsGoButtons;
    std::string source = "MainMenu/SpinomaniaDialog", analyticsName = "Spinomania";
    WheelOrigin origin = WheelOrigin::SPINOMANIA;
};

// Puts the running event's own counter beside the wheel.
class SpinomaniaCounterSelector : public KivoBehaviour {
public:
    struct CounterEntry {
        GameEventId EventId{};
        TemplatePath counter;
        void Describe(Fields& f);
    };
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

private:
    Container* _instantiator = nullptr;
    GameEventsManager* calendar = nullptr;
    SpinTheWheelDeluxeManager* offer = nullptr;
    std::vector<CounterEntry> _entries;
    TemplatePath _defaultSpinomania;
};

// Appears a moment after the wheel, and only during such an event.
class SpinomaniaCounterFade : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;

private:
    SpinTheWheelDeluxeManager* offer = nullptr;
};

}
