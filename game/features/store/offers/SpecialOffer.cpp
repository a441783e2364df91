/*
 * Opens the dialog of a calendar event's offer. The catalogue finds the first offer of the event's
 * kind, and OpenDialog creates the dialog from the template that the virtual DialogRes picks, then
 * gives it the event and the origin. The remote choice between two templates thus stays inside
 * DialogRes.
 */
#include "game/features/store/offers/SpecialOffer.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/net/WireEnumFields.h"
#include "game/services/calendar/IGameEventOfferDialog.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_ASSET(SpecialOffer)
KIVO_ASSET(SpecialOfferABTest)

void SpecialOfferBase::Describe(Fields& f) {
    f("gameEventId", gameEventId).Required()("miniOfferButtonTemplate", miniOfferButtonTemplate);
    f("dialogTemplate", dialogTemplate)("showBeforeStoreDialog", showBeforeStoreDialog);
}

Ref<IDialog> SpecialOfferBase::OpenDialog(DialogManager& dialogs,
                                          const Shared<DataMainServer::GameEvents::GameEvent>& event,
                                          const std::string& origin) const {
    const Ref<IDialog> dialog = dialogs.CreateDialog(DialogRes().Path());
    // A dialog without the offer component is still returned, just without the event and origin; a
    // failed creation returns none.
    if (const Ref<IGameEventOfferDialog> offer = dialog ? dialog->GetComponent<IGameEventOfferDialog>() : nullptr) {
        offer->Set(event);
        // Assigned after Set, so a Set override can't read this origin yet.
        offer->OfferOrigin = origin;
    }
    return dialog;
}

void SpecialOfferABTest::Describe(Fields& f) {
    SpecialOfferBase::Describe(f);
    f("dialogTemplateNew", dialogTemplateNew);
}

const TemplatePath& SpecialOfferABTest::DialogRes() const {
    // Read again on each call. 1 picks the new template; 2, say, or the default 0 keeps the base
    // one.
    const bool isNew = FirebaseRemote::Int(FirebaseRemoteKeys::WebImageOfferDialogVersion, 0) == 1;
    return isNew ? dialogTemplateNew : SpecialOfferBase::DialogRes();
}

std::shared_ptr<SpecialOfferBase> SpecialOfferCatalogue::GetOffer(DataMainServer::GameEvents::GameEventId kind) const {
    const auto found = std::ranges::find(offers, kind, &SpecialOfferBase::GameEventId);
    return found == offers.end() ? nullptr : *found;
}

}
