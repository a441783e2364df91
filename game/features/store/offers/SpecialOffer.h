#pragma once
#include "engine/core/Templates.h"
#include "protocol/records/shared/GameEvents.h"

namespace kivo {

class DialogManager;
class IDialog;

// How a kind of event of the calendar is offered: its small button in the menu, and its dialog. One file each in
// content/ui/specialoffers/offers.
class SpecialOfferBase : public Asset {
public:
    void Describe(Fields& f) override;

    DataMainServer::GameEvents::GameEventId GameEventId() const { return gameEventId; }
    const TemplatePath& MiniOfferButtonTemplate() const { return miniOfferButtonTemplate; }
    virtual const TemplatePath& DialogRes() const { return dialogTemplate; }
    bool HasDialog() const { return !DialogRes().IsEmpty(); }
    bool ShowBeforeStoreDialog() const { return showBeforeStoreDialog; }

    Ref<IDialog> OpenDialog(DialogManager& dialogs, const Shared<DataMainServer::GameEvents::GameEvent>& event,
                            const std::string& origin) const;

private:
    DataMainServer::GameEvents::GameEventId gameEventId{};
    TemplatePath miniOfferButtonTemplate, dialogTemplate;
    bool showBeforeStoreDialog = false;
};

class SpecialOffer : public SpecialOfferBase {};

// Has a second dialog, which the remote configuration may choose.
class SpecialOfferABTest : public SpecialOfferBase {
public:
    void Describe(Fields& f) override;
    const TemplatePath& DialogRes() const override;

private:
    TemplatePath dialogTemplateNew;
};

class SpecialOfferCatalogue {
public:
    std::shared_ptr<SpecialOfferBase>
    GetOffer(DataMainServer::GameEvents::GameEventId kind) const; // the first, or none

private:
    std::vector<std::shared_ptr<SpecialOfferBase>> offers = Asset::LoadAll<SpecialOfferBase>("UI/SpecialOffers/Offers");
};

}
