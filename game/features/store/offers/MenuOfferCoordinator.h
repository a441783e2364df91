#pragma once
#include "game/features/store/offers/SpecialOffer.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/calendar/GameEventsManager.h"

namespace kivo {

class DateTimeTimer;

// An offer's small button in the menu. It is seen while its event runs and hasn't been taken up.
class SpecialOfferButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

    void Set(const Shared<GameEvent>& gameEvent, std::shared_ptr<SpecialOfferBase> offer);
    void Refresh();
    void OnButtonClick();

    Shared<GameEvent> Event;
    std::shared_ptr<SpecialOfferBase> Offer;

private:
    Container* scene = nullptr;
    Ref<DateTimeTimer> specialOfferTimer;
    bool _openOfferDialogOnClick = true;
};

// Gives each running offer its button in the menu's bar, once, as the menu opens.
class MenuOfferCoordinator : public Initializable, public Mortal {
public:
    void Inject(Container& c) { scene = &c; }
    void Initialize() override;

    std::shared_ptr<SpecialOfferBase> GetOffer(GameEventId kind) const;
    Ref<SpecialOfferButton> GetMiniOfferButton(const std::string& eventGuid) const;
    Ref<SpecialOfferButton> GetMiniOfferButton(GameEventId kind) const;
    const std::vector<Ref<SpecialOfferButton>>& MiniOfferButtons() const { return buttons; }
    std::vector<Ref<Transform>> ActiveTransformsInContainer() const; // what else stands in the bar, too

    // If the dialog is one that flies away, it closes into the event's button.
    void AimAtButton(const Component& dialog, const GameEvent& event) const;

private:
    void SpawnButtons();

    Container* scene = nullptr;
    std::vector<Ref<SpecialOfferButton>> buttons;
};

}
