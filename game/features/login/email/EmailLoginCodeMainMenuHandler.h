#pragma once
#include "engine/core/Container.h"

#include <set>

namespace DataMainServer::AuthEmail {
struct ProcessLoginLinkCodeRes;
}

namespace kivo {

class ConfirmationDialog;
class DeepLink;
class IDialog;
class MainServerConnection;

// Follows the links of log-in mails: the account is tied to the address, or the player changes to the one that is.
// Each link is tried once.
class EmailLoginCodeMainMenuHandler : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    using Answer = DataMainServer::AuthEmail::ProcessLoginLinkCodeRes;

    void TryLink(const std::shared_ptr<DeepLink>& link);
    Ref<ConfirmationDialog> Decide(const Answer& answer);
    Ref<ConfirmationDialog> AskToLink(const std::string& email);
    Ref<ConfirmationDialog> AskToSwitch(const Answer& answer);
    Ref<ConfirmationDialog> TellIsLinked(const std::string& email);
    void LinkAccount(const std::string& email);
    Ref<ConfirmationDialog> Open(std::string_view resource);
    void ShowNext(std::function<Ref<ConfirmationDialog>()> open);
    bool IsWorthAQuestion() const; // what the player leaves by a switch

    std::set<std::string> underway; // codes whose question is open, or will be

    Container* scene = nullptr;
    MainServerConnection* mainServer = nullptr;
};

}
