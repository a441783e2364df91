/*
 * Collects links from all sources, drops recent repeats and announces the rest. Both TryHandleLink
 * overloads and the Appsflyer entry end in Accept, which remembers the link and raises
 * OnHandleLink on the next frame. A link without parameters is announced too, and in addition
 * RedirectLinkGetter asks the web for its target, which then goes through Accept as a link of its
 * own. Remembered links stay available through UnconsumedLinks until they are consumed or pushed
 * out by newer ones.
 */
#include "game/services/device/links/DeepLinkManager.h"

#include "engine/net/Http.h"
#include "engine/phone/Records.h"
#include "game/foundation/behaviours/Run.h"
#include "game/foundation/logging/LogUtil.h"

namespace kivo {

void DeepLinkManager::TryHandleLink(const std::string& url, bool ignoreProcessedLinks) {
    if (const Link link = DeepLink::TryCreateFromUrl(url))
        TryHandleLink(link, ignoreProcessedLinks);
    else
        LogUtil::LogError("Failed to parse url: {0}", WithoutLoginCodes(url));
}

// Where a short link leads is a link of its own, but is never followed further.
void DeepLinkManager::TryHandleLink(const Link& link, bool ignoreProcessedLinks) {
    // Accept comes first, so a repeated short link doesn't cause a second web request.
    if (!Accept(link, ignoreProcessedLinks) || !link->Parameters().empty())
        return;
    LogUtil::Log("No parameters found in link: {0}. Will try to make a HEAD HTTP request to get the underlying url.",
                 *link);
    RedirectLinkGetter::Redirect(link->Url(), {this, [this](const std::string& url) {
                                                   LogUtil::Log("[RedirectLinkGetter] responseUrl: {0}",
                                                                WithoutLoginCodes(url));
                                                   // Calling Accept instead of TryHandleLink is what
                                                   // ends the chain after one step. An unreadable
                                                   // target arrives as null, which Accept refuses.
                                                   Accept(DeepLink::TryCreateFromUrl(url), false);
                                               }});
}

bool DeepLinkManager::Accept(const Link& link, bool ignoreProcessedLinks) {
    constexpr std::size_t remembered = 30;
    if (!link)
        return false;
    // Only the known link's age counts. Ten seconds after it was first seen, the same link is
    // accepted again.
    const auto repeats = [&](const Link& known) { return known->IsFresh() && known->MightItBeTheSameLink(*link); };
    if (!ignoreProcessedLinks && std::ranges::any_of(_processedLinks, repeats)) {
        LogUtil::Log("Already processed link: {0} recently. Will not process again.", *link);
        LogUtil::Log("Ignoring link: {0}", *link);
        return false;
    }
    _processedLinks.push_back(link);
    // The 31st link pushes out the oldest, even if nobody has consumed that one.
    if (_processedLinks.size() > remembered)
        _processedLinks.erase(_processedLinks.begin());
    std::string all;
    for (const Link& known : _processedLinks)
        all += (all.empty() ? "" : "\n") + known->ToString();
    LogUtil::Log("Added link: {0} to _processedLinks. Now have: {1}", *link, all);
    // The callback holds its own reference, so the link survives even if it leaves the list before
    // the next frame.
    Run::NextFrame({this, [this, link] {
                        LogUtil::LogWarning("Handling DeepLink URL: {0}", *link);
                        OnHandleLink.RaiseGuarded("a link", link);
                    }});
    return true;
}

void DeepLinkManager::TryHandleAppsflyerLink(const DeepLink::Values& data) {
    LogUtil::Log("TryHandleAppsflyerLink: {0}", WithoutLoginCodes(ToJson(data)));
    // The data is already split into names and values, so it skips ParseQuery and gets a fixed
    // address in place of a real one.
    TryHandleLink(std::make_shared<DeepLink>("appsflyer://deeplink", data), false);
    if (const auto inner = data.find("link"); inner != data.end() && Device::Current().platform == Platform::iOS)
        TryHandleLink(DeepLink::TryCreateFromUrl(inner->second), false);
}

std::vector<DeepLinkManager::Link> DeepLinkManager::UnconsumedLinks() const {
    // Works on a copy, so a caller may consume links or hand in new ones while walking the result.
    std::vector<Link> links = _processedLinks;
    std::erase_if(links, [](const Link& link) { return link->Consumed; });
    return links;
}

void RedirectLinkGetter::Redirect(const std::string& url, Callback<const std::string&> onRedirectUrlReceived) {
    const std::string logged = WithoutLoginCodes(url);
    // Other schemes can't be asked over HTTP. The callback isn't called then, nor when the answer
    // shows no redirect.
    if (!url.starts_with("http://") && !url.starts_with("https://"))
        return LogUtil::Log("Url was not redirected: {0}", logged);
    HttpRequest request;
    request.address = url;
    request.method = HttpRequest::Method::Head;
    request.connectTimeout = 5;
    request.totalTimeout = 10;
    request.keepAlive = false;
    Http::Send(std::move(request), [logged, onRedirectUrlReceived](const HttpAnswer& answer) {
        if (!answer.wasRedirected || answer.finalAddress.empty())
            return LogUtil::Log("Url was not redirected: {0}", logged);
        LogUtil::Log("Resolved redirected URL {0} to {1}", logged, WithoutLoginCodes(answer.finalAddress));
        onRedirectUrlReceived(answer.finalAddress);
    });
}

}
