#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/adverts/rewarded/AdRewardFlight.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/net/rpc/RpcCall.h"

namespace kivo {

class IDialog;
class TicketCache;
class WaitForAdManager;

// A call to the server that can be made, and made again.
struct RewardClaim {
    template <class T> static std::shared_ptr<RewardClaim> Of(std::function<RpcEventDistributor<T>()> call) {
        return std::make_shared<RewardClaim>(RewardClaim{typeid(T), [call](Callback<> onSuccess, Callback<> onFailed) {
                                                             const RpcEventDistributor<T> outcome = call();
                                                             outcome.OnSuccess->Add([onSuccess] { onSuccess(); });
                                                             outcome.OnFailed->Add(std::move(onFailed));
                                                         }});
    }

    std::type_index answer;
    std::function<void(Callback<> onSuccess, Callback<> onFailed)> send;
    AdReward reward = {}; // what flies to the counters, and from where, when its dialog is gone
    AdRewardFlight::Sources sources = {};
};

// Doubled claims whose advert was watched and that haven't succeeded yet. They outlive their dialog and its scene.
class WatchAdToDoubleDialogStateCacher : public Mortal {
public:
    using Claim = std::shared_ptr<RewardClaim>;

    void Inject(Container& c);

    void Register(const Claim& claim);
    void Unregister(const Claim& claim);
    bool IsWatched(const Claim& claim) const { return std::ranges::count(watched, claim) > 0; }
    void Send(const Claim& claim, Callback<> onSuccess, Callback<> onFailed);

    // For the menu's opening, by the type of the server's answer: the oldest is sent again, and its reward flies.
    template <class T> bool HasWatchedClaim() const { return Find(typeid(T)) != nullptr; }
    template <class T> void HandleAdWatchedIfHasTickets(Container& scene, Callback<> onDone = {}) {
        if (const Claim claim = Find(typeid(T)))
            SendAgain(scene, claim, onDone);
        else
            onDone();
    }

private:
    void SendAgain(Container& scene, const Claim& claim, const Callback<>& onDone);
    Claim Find(std::type_index answer) const;

    TicketCache* ticketCache = nullptr;
    std::vector<Claim> watched;
};

// Collect a reward as it is, or twice as much after an advert. The opener says how each is claimed:
//
//   dialogManager->CreateDialog<WatchAdToDoubleDialog>()
//       ->Set<OpenLockRes>("KeyEvent", {500, 0}, {1000, 0}, {}, {}, [=] { return keys->Open(door, false); }, …, true);
//
// The doubled claim may be called after the scene has ended.
class WatchAdToDoubleDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/WatchAdToDoubleDialog";
    using Sources = AdRewardFlight::Getters;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnDestroy() override { flight.Release(); }

    template <class T>
    void Set(std::string origin, AdReward normalReward, AdReward forAdReward, Sources priorityEarningAnimSourceGetters,
             Sources fallbackEarningAnimSourceGetters, std::function<RpcEventDistributor<T>()> normalClaim,
             std::function<RpcEventDistributor<T>()> forAdClaim, bool animateEarning) {
        _origin = std::move(origin);
        _priorityEarningAnimSourceGetters = std::move(priorityEarningAnimSourceGetters);
        _fallbackEarningAnimSourceGetters = std::move(fallbackEarningAnimSourceGetters);
        _animateEarning = animateEarning;
        Offer(normalReward, forAdReward, RewardClaim::Of(std::move(normalClaim)),
              RewardClaim::Of(std::move(forAdClaim)));
    }
    void Withdraw(); // the reward can't be claimed any more: no advert is shown for it

private:
    using Claim = WatchAdToDoubleDialogStateCacher::Claim;

    void Offer(AdReward normalReward, AdReward forAdReward, Claim normal, Claim doubled);
    void NormalClick();
    void ForAdClick();
    void HandleAdWatched();
    void EnableButtons(bool enabled);
    void PauseCounters();
    void Finish(const Ref<Button>& pressed, const AdReward& reward);

    Container* scene = nullptr;
    Ref<IDialog> _dialog;
    WaitForAdManager* _waitForAdManager = nullptr;
    WatchAdToDoubleDialogStateCacher* _registerer = nullptr;

    Ref<Button> _normalButton, _outsideButton, _adButton;
    Ref<Text> _normalCoinsText, _normalChargesText, _multipliedCoinsText, _multipliedChargesText;
    std::vector<Ref<SceneObject>> _coinPictures, _chargePictures; // the latter where there are no coins

    std::string _origin;
    AdReward _normalReward, _forAdReward;
    Claim normalClaim, forAdClaim;
    Sources _priorityEarningAnimSourceGetters, _fallbackEarningAnimSourceGetters;
    bool _animateEarning = true;
    AdRewardFlight flight;
};

}
