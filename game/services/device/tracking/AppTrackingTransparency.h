#pragma once
#include "engine/core/Container.h"

namespace kivo {

class FirebaseInitializer;

// May the device's advertising identifier be used?
class IAppTrackingTransparency {
public:
    virtual ~IAppTrackingTransparency() = default;
    virtual bool IsTrackingAllowed() const = 0;
    virtual bool CanRequestPermission() const = 0;
    virtual void RequestPermission() = 0;
    Event<> OnPermissionChanged;
};

// For systems that don't ask.
class AlwaysAllowedAppTrackingTransparency : public IAppTrackingTransparency {
public:
    bool IsTrackingAllowed() const override { return true; }
    bool CanRequestPermission() const override { return false; }
    void RequestPermission() override;
};

// Asks right at the start, where the remote values say so.
class AppTrackingTransparencyAppLaunchPrompt : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    IAppTrackingTransparency* _appTrackingTransparency = nullptr;
    FirebaseInitializer* _firebaseInitializer = nullptr;
};

}
