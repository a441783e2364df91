/*
 * Announces a wheel event in the menu and leads from there to the paid wheel, and sets up the
 * counter shown during such an event. A click puts the opening of the wheel into the start
 * sequence and then closes this dialog, so the two follow each other. The counter classes ask the
 * calendar and the offer once, when they wake or start, and don't look again later.
 */
#include "game/features/rewards/wheels/menu/SpinomaniaDialog.h"
#include "game/features/rewards/frenzy/SpinningFrenzyEvent.h"
#include "game/features/rewards/wheels/SpinTheWheelContainerDialog.h"
#include "game/features/rewards/wheels/menu/WheelButtons.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(SpinomaniaDialog)
KIVO_COMPONENT(SpinomaniaCounterSelector)
KIVO_COMPONENT(SpinomaniaCounterFade)

void SpinomaniaDialog::Describe(Fields& f) {
    f("_letsGoButtons", _letsGoButtons)("source", source)("analyticsName", analyticsName)("origin", origin);
}

void SpinomaniaDialog::Inject(Container& c) {
    scene = &c;
}

void SpinomaniaDialog::Start() {
    _dialog = GetComponent<DialogFadeTo>();
    Analytics::Event(analyticsName + "DialogShown");
    for (const Ref<Button>& button : _letsGoButtons)
        button->OnClick(this, &SpinomaniaDialog::LetsGoClicked);
    if (origin == WheelOrigin::SPINNING_FRENZY)
        scene->Get<SpinningFrenzyEvent>()->GetEventInfo();
    if (const auto button = scene->Get<SpinTheWheelMiniButtonProvider>()->Button())
        _dialog->SetFadeOutTransform(&button->GetRect());
}

void SpinomaniaDialog::LetsGoClicked() {
    // The buttons can still be pressed while the dialog fades out; without this check a second
    // click would queue another wheel.
    if (_dialog->CurrentState() == DialogState::FADING_OUT)
        return;
    Analytics::Event(analyticsName + "LetsGoClick");
    // Source and origin are copied because the queue may run this after the dialog is gone. The
    // tier is read when it runs, so it is the one current at that time.
    const auto open = [dialogs = scene->Get<DialogManager>(), offer = scene->Get<SpinTheWheelDeluxeManager>(),
                       source = source, origin = origin] {
        return SpinTheWheelContainerDialog::Open(*dialogs)->ShowPremiumWheel(offer->CurrentWheelTier(), source, origin,
                                                                             true);
    };
    // Where no start sequence exists, the click just closes the dialog.
    if (auto* queue = scene->TryGet<StartSequence>())
        queue->InsertDialog(0, open);
    _dialog->CloseDialog();
}

void SpinomaniaCounterSelector::CounterEntry::Describe(Fields& f) {
    f("EventId", EventId).Required()("counter", counter).Required();
}

void SpinomaniaCounterSelector::Describe(Fields& f) {
    f("_entries", _entries)("_defaultSpinomania", _defaultSpinomania).Required();
}

void SpinomaniaCounterSelector::Inject(Container& c) {
    _instantiator = &c;
    c(calendar, offer);
}

void SpinomaniaCounterSelector::Awake() {
    // The first active entry wins, so the order in the template decides when several events run at
    // once.
    const auto entry =
        std::ranges::find_if(_entries, [this](const auto& e) { return calendar->IsEventActive(e.EventId); });
    // With neither a matching entry nor a spinomania, no counter is created.
    if (entry != _entries.end())
        _instantiator->Instantiate(entry->counter.Path(), &GetTransform());
    else if (offer->IsSpinomania()) {
        Log::Error("Spinomania event is active, but no spinomania prefab is found. Defaulting to default spinomania.");
        _instantiator->Instantiate(_defaultSpinomania.Path(), &GetTransform());
    }
}

void SpinomaniaCounterFade::Inject(Container& c) {
    c(offer);
}

void SpinomaniaCounterFade::Start() {
    // Invisible for half a second, then faded in over 0.2, so it is fully there after 0.7 seconds.
    if (offer->IsSpinomania())
        Tween::Fade(GetComponent<CanvasGroup>(), 1, 0.2f).From(0.0f).Delay(0.5f).Ease(Ease::OutSine);
    else
        SetActive(false);
}

}
