#pragma once
#include "engine/core/Container.h"
#include "game/net/Neighbours.h"

namespace kivo {

class AppsFlyerWrapper;
class IFacebookManager;
class KivoApplication;
class MainServerConnection;

// Counts what concerns no single feature: coins, experience, levels, the social log-in, lost connections. It is also
// the way to Analytics for what lies below it.
class ProjectAnalytics : public IAnalytics, public Mortal {
public:
    void Inject(Container& c);
    void Injected();
    void Event(const std::string& name, const EventParameters& parameters) override;

private:
    void ReachedLevel(int level);

    MainServerConnection* mainServer = nullptr;
    IFacebookManager* facebookManager = nullptr;
    KivoApplication* application = nullptr;
    AppsFlyerWrapper* attribution = nullptr;
};

}
