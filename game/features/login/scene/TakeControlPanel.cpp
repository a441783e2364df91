/*
 * Offers two ways on when the account is in use on another device: authenticating this connection
 * again, or starting over with a new guest account.
 */
#include "engine/phone/Device.h"
#include "engine/ui/Button.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthenticationManager.h"

namespace kivo {

// Takes the account back from the device that has it now.
class TakeControlPanel : public Component {
public:
    void Describe(Fields& f) override {
        f("takeControlButton", takeControlButton)("createGuestAccountButton", createGuestAccountButton);
    }
    void Inject(Container& c) override { c(authenticationManager, mainServer); }
    void Awake() override {
        // The clicks are bound to the services themselves, so both must be injected before Awake.
        takeControlButton->OnClick(mainServer, &MainServerConnection::AuthenticateConnection);
        createGuestAccountButton->OnClick(authenticationManager,
                                          &AuthenticationManager::CreateAndAuthenticateNewGuestAccountAsPrimary);
        // The guest account would become the primary one, so this button shows in debug builds
        // only.
        createGuestAccountButton->SetActive(Device::Current().isDebugBuild);
    }

private:
    Ref<Button> takeControlButton, createGuestAccountButton;
    AuthenticationManager* authenticationManager = nullptr;
    MainServerConnection* mainServer = nullptr;
};
KIVO_COMPONENT(TakeControlPanel)

}
