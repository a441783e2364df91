#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Button.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class AdRewardedHelper;
class IDialog;

// Shows a rewarded advert, after the consent form if one is pending and a small wait that the player may give up:
//
//   waitForAdManager->Show("HourlyBonus", {this, &Dialog::Claim}, {this, &Dialog::EnableButtons}, &Owner());
//
// At most one of the two follows, and neither once a given target is gone.
class WaitForAdManager : public Mortal {
public:
    void Inject(Container& c);

    bool IsSupported() const;
    void ForcePreload();
    void Show(const std::string& locationId, Callback<> onWatched, Callback<> onCancelled = {},
              const Ref<SceneObject>& targetObject = {});

private:
    Container* scene = nullptr;
    AdRewardedHelper* adRewardedHelper = nullptr;
};

class WaitForAdDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void Set(std::string locationId, Callback<> onWatch, Callback<> onCancel, Callback<> onFailed);

private:
    void Cancel();

    Ref<IDialog> dialog;
    AdRewardedHelper* adRewardedHelper = nullptr;
    Ref<Button> cancelButton;
    Callback<> _onWatch, _onCancel, _onFailed;
    std::string _locationId;
    bool _done = false;
};

}
