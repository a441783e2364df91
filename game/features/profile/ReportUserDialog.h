#pragma once
#include "game/ui/dialogs/IDialog.h"
#include "protocol/records/shared/User.h"

namespace kivo {

class DropDown;
class MainServerConnection;

class ReportUserDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    // How somebody plays can only be reported by who has seen it; picture and name by anybody.
    void SetUserToReport(Shared<DataMainServer::UserRep> userRep, bool allowAllReasons);

private:
    void Report();

    MainServerConnection* mainServerConnection = nullptr;
    Ref<IDialog> dialog;
    Ref<DropDown> reportReasonDropdown;
    Shared<DataMainServer::UserRep> _userRep;
};

}
