/*
 * Feeds links from the system, Firebase and the social network into DeepLinkManager, and binds
 * these sources to the project container. The system's links skip the test for repeats, while
 * those from the other two must pass it, since the same link may already have come another way.
 * The Firebase source additionally needs a recent activation, which each admitted link uses up.
 * The social network is asked at the start and again whenever the game resumes.
 */
#include "game/services/device/links/DeepLinkSources.h"

#include "engine/phone/Phone.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/configuration/FirebaseInitializer.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/services/device/links/DeepLinkManager.h"

namespace kivo {

namespace {

// What the system itself hands over is never a repeat: the player has touched it again.
class DeepLinkHandlerEngineGeneric : public Initializable, public Mortal {
public:
    void Inject(Container& c) { c(deepLinkManager); }
    void Initialize() override {
        Links& links = Phone::Current().links;
        links.OnActivated.Subscribe(this, &DeepLinkHandlerEngineGeneric::Handle);
        if (!links.launchAddress.empty())
            Handle(links.launchAddress);
    }

private:
    void Handle(const std::string& url) {
        LogUtil::Log("TryHandleLink: {0}", WithoutLoginCodes(url));
        deepLinkManager->TryHandleLink(url, true);
    }

    DeepLinkManager* deepLinkManager = nullptr;
};

// The service of short links may also tell of old ones: each activation admits one, for half a minute.
class DeepLinkHandlerFirebase : public Initializable, public Mortal {
public:
    void Inject(Container& c) { c(appDeepLinkManager, firebaseInitializer); }
    void Initialize() override {
        Links& links = Phone::Current().links;
        // Activations are noted from the start, while dynamic links are heard only after Firebase
        // is initialized. An activation during that wait is therefore not lost.
        links.OnActivated.Subscribe(this, [this] { lastActivation = TimeGetter::UtcNow(); });
        firebaseInitializer->RunAfterInitialized(
            {this, [this] { Phone::Current().links.OnDynamicLink.Subscribe(this, &DeepLinkHandlerFirebase::Handle); }});
        // Being launched by an address counts as an activation as well.
        if (!links.launchAddress.empty())
            lastActivation = TimeGetter::UtcNow();
    }

private:
    void Handle(const Links::DynamicLink& link) {
        const std::string logged = WithoutLoginCodes(link.address);
        LogUtil::LogWarning("{0} - {1}", logged, link.matchStrength);
        // A link of strength 0 is dropped before the activation is touched, so a better one can
        // still use it.
        if (link.matchStrength == 0)
            return;
        // An activation at 12:00:00 still admits a link at 12:00:30, but no longer at 12:00:31.
        if (!lastActivation || lastActivation->AddSeconds(30) < TimeGetter::UtcNow())
            return LogUtil::LogWarning("No activation lately ({0}), dropping {1} - {2}", lastActivation, logged,
                                       link.matchStrength);
        // Cleared before the link is handed over, so the next one needs a new activation.
        lastActivation.reset();
        LogUtil::Log("TryHandleLink");
        appDeepLinkManager->TryHandleLink(DeepLink::TryCreateFromUrl(link.address), false);
    }

    DeepLinkManager* appDeepLinkManager = nullptr;
    FirebaseInitializer* firebaseInitializer = nullptr;
    std::optional<DateTime> lastActivation;
};

// A link that was touched in the social network before the game was installed.
class DeepLinkHandlerFacebook : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(appDeepLinkManager); }
    void Start() override {
        started = true;
        Try();
    }
    void OnApplicationPause(bool paused) override {
        // Resuming before Start has run asks nothing; Start makes the first attempt itself.
        if (!paused && started)
            Try();
    }

private:
    void Try() {
        if (!Ask())
            RunAfter(5, [this] { Ask(); });
    }
    bool Ask() {
        SocialNetwork& network = Phone::Current().socialNetwork;
        if (network.IsInitialized())
            network.GetDeferredLink({this, [this](const std::string& url) {
                                         appDeepLinkManager->TryHandleLink(DeepLink::TryCreateFromUrl(url), false);
                                     }});
        // Tells whether the network could be asked, not whether it had a link.
        return network.IsInitialized();
    }

    DeepLinkManager* appDeepLinkManager = nullptr;
    bool started = false;
};

}

void DeepLinkDependencyBinder::BindToContainer(Container& project) {
    project.Bind<DeepLinkManager>().Eager();
    project.Bind<DeepLinkHandlerEngineGeneric>().Eager();
    // The manager and the system's handler are bound before this test, so they exist on other
    // platforms too.
    if (!Device::Current().IsMobilePlatform())
        return;
    project.Bind<DeepLinkHandlerFirebase>().Eager();
    // This source is a behaviour with Start and pause events, so it gets an object of its own,
    // unlike the plain classes above.
    project.Bind<DeepLinkHandlerFacebook>().OnNewObject().Eager();
}

}
