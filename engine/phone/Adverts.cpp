/*
 * Loads adverts and plays them as a question to the player. Load makes the Advert and ties it to
 * this network; Show works once per advert, asks through the network, and the answer brings the
 * reward and then the closing. Results and events are posted to the main thread, while the reward
 * runs inside the answer itself.
 */
#include "engine/phone/Adverts.h"
#include "engine/core/MainThread.h"

namespace kivo {

void Adverts::Start(Callback<const std::map<std::string, AdapterStatus>&> onDone) {
    MainThread::Post(Callback<>(this, [this, onDone] { onDone(partners); }));
}

void Adverts::SetConsent(const std::string& partner, const std::string& setting, const std::string& value) {
    consents[partner + " " + setting] = value;
}

void Adverts::Load(Kind kind, const std::string&, const std::map<std::string, std::string>& extras,
                   Callback<std::shared_ptr<Advert>, const std::string&> onDone) {
    lastExtras = extras;
    MainThread::Post(Callback<>(this, [this, kind, onDone] {
        if (!hasAdverts) {
            onDone(nullptr, "No fill.");
            return;
        }
        auto advert = std::make_shared<Advert>();
        advert->kind = kind;
        // Show needs a shared pointer to its own advert, and a weak one doesn't make the advert
        // keep itself alive.
        advert->self = advert;
        advert->network = this;
        advert->networkLife = LifeToken();
        onDone(advert, {});
    }));
}

void Adverts::Advert::Show(Callback<> onReward) {
    // Show calls through a raw network pointer, so an expired life token has to end it first.
    if (!CanShow() || networkLife.expired())
        return;
    state = State::Shown;
    const auto advert = self.lock(); // stays until it is closed, whatever its owner does
    MainThread::Post([advert] { advert->OnOpened.RaiseGuarded("advert opened"); });

    const bool isRewarded = kind == Kind::Rewarded;
    network->Ask(
        {"Advert", isRewarded ? "A test advert with a reward at its end." : "A test advert.",
         isRewarded ? std::vector<std::string>{"Watch to the end", "Close early"} : std::vector<std::string>{"Close"}},
        [advert, isRewarded, onReward](int choice) {
            // The first choice of an interstitial is "Close", so the number alone doesn't earn a
            // reward.
            if (isRewarded && choice == 0)
                onReward.Run("advert reward");
            MainThread::Post([advert] { advert->OnClosed.RaiseGuarded("advert closed"); });
        });
}

}
