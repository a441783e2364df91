#pragma once
#include "game/features/rewards/wheels/state/DeluxeSpinOffer.h"
#include "game/features/rewards/wheels/state/FreeSpinClaims.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

// The menu's ways to the wheels.

namespace kivo {

class DateTimeTimer;
class DialogManager;
class SpinTheWheelDeluxeButtonVersion;

// The offer's button, with a look for each tier. It hides when the offer is over.
class SpinTheWheelDeluxeButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(offer); }
    void Start() override;
    void Update() override;

    void Refresh();
    void RefreshButtonVersion();

private:
    SpinTheWheelDeluxeManager* offer = nullptr;
    std::vector<Ref<SpinTheWheelDeluxeButtonVersion>> buttonTiers;
};

class SpinTheWheelDeluxeButtonVersion : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

    void AssignTimeToTimer();
    void OnClick();

private:
    Ref<DialogManager> dialogManager;
    SpinTheWheelDeluxeManager* offer = nullptr;
    SpinTheWheelDeluxeClaim* claim = nullptr;
    Ref<DateTimeTimer> dateTimeTimer;
};

// Which button stands for the offer: during a spinomania the event's own.
class SpinTheWheelMiniButtonProvider {
public:
    static constexpr const char* normalButtonId = "SpinTheWheelButton";
    void Inject(Container& c);

    Ref<SpinTheWheelDeluxeButton> Button() const; // may be none
    void EnableButtons(bool isSpinomania);
    void RefreshOffer(); // the button appears with the tier that is offered now

private:
    Ref<SpinTheWheelDeluxeButton> NormalButton() const;

    Container* scene = nullptr;
    SpinTheWheelDeluxeManager* offer = nullptr;
};

// On the button of a page that advertises a spinomania.
class OpenCurrentSpinTheWheelButton : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;
    void OnClick();

private:
    Ref<DialogManager> dialogManager;
    SpinTheWheelDeluxeManager* offer = nullptr;
};

// Queues a wheel for a ticket that no open wheel took: a bought spin, or a doubled one of the hourly bonus.
class MainMenuTicketPurchaseHandler : public ITicketPurchaseHandler,
                                      public IDoubleSpinRewardTicketHandler,
                                      public Initializable,
                                      public Disposable,
                                      public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;
    void Dispose() override;

    bool OnTicketPurchased() override;
    bool OnTicketEarned() override;

private:
    Container* scene = nullptr;
    SpinTheWheelManager* manager = nullptr;
    SpinTheWheelDeluxeClaim* paidClaim = nullptr;
    SpinTheWheelClaim* hourlyClaim = nullptr;
    BonusInfoRepresentation* bonus = nullptr;
};

}
