#pragma once
#include "engine/core/Callback.h"

#include <string>

// One source of adverts for each kind. The network's are bound without an id, the game's own as the fallback.

namespace kivo {

class InterstitialAdController : public Mortal {
public:
    virtual void LoadAd() {}
    virtual bool IsLoaded() const = 0;
    virtual void ShowAd(const std::string& location, Callback<> onShown, Callback<> onClosed) = 0;
};

class RewardedAdController : public Mortal {
public:
    Event<> OnAdLoadingFailed;

    virtual bool IsSupported() const { return true; }
    virtual void RequestAd() {}
    virtual bool IsLoaded() const = 0;
    virtual bool IsLoading() const { return false; }
    // Of an advert that was shown, exactly one of the two is heard.
    virtual void ShowAd(const std::string& locationId, Callback<> onReward, Callback<> onCancelled) = 0;
};

class InterstitialAdControllerUnsupported : public InterstitialAdController {
public:
    bool IsLoaded() const override { return false; }
    void ShowAd(const std::string&, Callback<>, Callback<>) override {}
};

class RewardedAdControllerUnsupported : public RewardedAdController {
public:
    bool IsSupported() const override { return false; }
    bool IsLoaded() const override { return false; }
    void ShowAd(const std::string&, Callback<>, Callback<>) override {}
};

}
