/*
 * Asks for advert consent once the menu is quiet. LateUpdate queues the question in the sequence
 * runner together with a wait for its answer, and ForceAskNowIfNeeded does the asking; it can also
 * be called directly.
 */
#include "game/features/adverts/consent/AdGdprConsentRequesterAdmob.h"
#include "game/features/adverts/network/AdManagerAdmob.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/SequenceRunner.h"

namespace kivo {

KIVO_COMPONENT(AdGdprConsentRequesterAdmob)

void AdGdprConsentRequesterAdmob::Inject(Container& c) {
    c(_sequenceRunner, _dialogManager).Optional(_adManager); // only phones have a network
}

bool AdGdprConsentRequesterAdmob::MustAsk() const {
    return !_done && _adManager && _adManager->ShouldRequestAdGDPRConsent();
}

void AdGdprConsentRequesterAdmob::LateUpdate() {
    // Until the queued action runs, MustAsk stays true; the filled sequence is what keeps the next
    // frame from queueing a second one.
    if (!MustAsk() || _dialogManager->CreatedDialogCount() > 0 || !_sequenceRunner->IsEmpty())
        return;
    LogUtil::Log("Will ask for GDPR CMP consent");
    // Shared, because the form may still answer after the seven seconds are over and the wait is
    // gone.
    const auto answered = std::make_shared<bool>(false);
    _sequenceRunner->AddAction({this, [this, answered] { ForceAskNowIfNeeded([answered] { *answered = true; }); }});
    // A form that never reports its end mustn't hold the menu.
    _sequenceRunner->Add(
        std::make_shared<WaitFor>([answered](Container&) { return *answered; }, TimeSpan::FromSeconds(7)));
}

void AdGdprConsentRequesterAdmob::ForceAskNowIfNeeded(Callback<> onDone) {
    if (!MustAsk())
        return onDone();
    _done = true;
    _adManager->RequestAdGDPRConsent(std::move(onDone));
}

}
