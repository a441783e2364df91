#pragma once
#include "engine/core/Container.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class DeepLinkManager;
class OfficeIPChecker;

// Tells the attribution service what became of a player. What developers and testers do is only logged.
class AppsFlyerWrapper {
public:
    using Values = std::vector<std::pair<std::string, std::string>>;

    void Inject(Container& c);

    void SendEvent(const std::string& name, const Values& values = {});
    void SendEventOnlyOnce(const std::string& name, const Values& values = {}); // on this device
    void SendAdViewEvent() { SendEvent("af_ad_view"); }
    void SendLevelAchievedEvent(int level) { SendEvent("af_level_achieved", {{"af_level", std::to_string(level)}}); }
    void SendPurchaseEvent(const std::string& contentId, const std::string& contentType, double localizedPrice,
                           const std::string& currencyCode);
    static bool ShouldSend();

private:
    OfficeIPChecker* officeIPChecker = nullptr;
};

// Starts the attribution service and hears through which link the game was opened.
class AppsFlyerIntegration : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;

private:
    DeepLinkManager* _deepLinkManager = nullptr;
};

}
