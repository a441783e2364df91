#pragma once
#include "engine/core/Container.h"
#include "game/services/device/links/DeepLink.h"

namespace kivo {

// Where every link arrives. Subscribers hear of it a frame later; who comes later still walks the unconsumed ones.
class DeepLinkManager : public Mortal {
public:
    using Link = std::shared_ptr<DeepLink>;

    void TryHandleLink(const std::string& url, bool ignoreProcessedLinks);
    void TryHandleLink(const Link& link, bool ignoreProcessedLinks);
    void TryHandleAppsflyerLink(const DeepLink::Values& data);

    void ConsumeLink(const Link& link) { link->Consumed = true; }
    std::vector<Link> UnconsumedLinks() const; // oldest first

    Event<const Link&> OnHandleLink;

private:
    bool Accept(const Link& link, bool ignoreProcessedLinks);

    std::vector<Link> _processedLinks;
};

// Asks the web where a short link leads. Doesn't answer for one that leads nowhere else.
struct RedirectLinkGetter {
    static void Redirect(const std::string& url, Callback<const std::string&> onRedirectUrlReceived);
};

}
