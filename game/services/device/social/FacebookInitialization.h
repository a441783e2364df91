#pragma once
#include "engine/core/Container.h"

namespace kivo {

class IFacebookManager;

// Holds work back until the social network's library has started.
class FacebookInitialization {
public:
    ~FacebookInitialization();
    static FacebookInitialization* Instance() { return instance; } // none where the program has none

    void RunAfterInitialized(Callback<> action); // never, where the library failed to start
    void SetAdvertiserTrackingEnabled(bool enabled);

    void Inject(Container& c);

private:
    void HandleInitialized();

    static inline FacebookInitialization* instance = nullptr;
    IFacebookManager* facebookManager = nullptr;
    std::vector<Callback<>> initializeWaitingCalls;
    bool initializationFailed = false;
};

}
