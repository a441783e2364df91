#pragma once
#include "engine/phone/PhonePanel.h"

#include <map>

namespace kivo {

// The network that sells full-screen adverts. What it shows here is a question on the phone's panel.
class Adverts : public AskingService {
public:
    enum class Kind { Interstitial, Rewarded };
    struct AdapterStatus {
        bool isReady;
        std::string description;
    };

    // A loaded advert; it is shown once.
    class Advert : public Mortal {
    public:
        Event<> OnOpened, OnClosed;
        bool CanShow() const { return state == State::Loaded; }
        void Show(Callback<> onReward = {}); // the reward comes while the advert is still open
        void Destroy() { state = State::Gone; }

    private:
        friend class Adverts;
        enum class State { Loaded, Shown, Gone } state = State::Loaded;
        Kind kind{};
        std::weak_ptr<Advert> self;
        Adverts* network = nullptr;
        std::weak_ptr<void> networkLife;
    };

    void Start(Callback<const std::map<std::string, AdapterStatus>&> onDone); // the partner networks by name
    void SetConsent(const std::string& partner, const std::string& setting, const std::string& value);
    // Answers the advert, or none and why.
    void Load(Kind kind, const std::string& unitId, const std::map<std::string, std::string>& extras,
              Callback<std::shared_ptr<Advert>, const std::string&> onDone);

    // Steering. A shown advert is answered "Watch to the end" or "Close early", an interstitial "Close".
    bool hasAdverts = true;
    std::map<std::string, AdapterStatus> partners{{"TestNetwork", {true, "ready"}}};
    std::map<std::string, std::string> consents;   // "partner setting" → value
    std::map<std::string, std::string> lastExtras; // of the latest load
};

}
