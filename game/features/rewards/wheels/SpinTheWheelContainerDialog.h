#pragma once
#include "engine/ui/Text.h"
#include "game/features/rewards/shared/RewardGame.h"
#include "game/features/rewards/shared/StoredChoices.h"

namespace kivo {

class DialogManager;
class GameEventsManager;
class PremiumRewardWheel;
class SpinTheWheelDeluxeClaim;
class SpinTheWheelDeluxeManager;
class SpinTheWheelManager;
class SpinTheWheelMiniButtonProvider;
class SpinTheWheelMusic;
class SpinTheWheelRepresentation;

class SpinTheWheelPrefabs : public Asset {
public:
    void Describe(Fields& f) override;
    const TemplatePath& GetPremiumWheel(int tier) const; // the nearest that there is

    TemplatePath Basic, BasicNonHourly;

private:
    std::vector<TemplatePath> premiums;
};

// Every wheel is spun here. After each spin comes the paid wheel of the tier that the player has reached.
//
//   SpinTheWheelContainerDialog::Open(*dialogManager)->ShowBasicNonHourlyWheel();
class SpinTheWheelContainerDialog : public RewardGameDialog {
public:
    static constexpr char resource[] = "UI/SpinTheWheelContainerDialog";
    static Ref<SpinTheWheelContainerDialog> Open(DialogManager& dialogManager);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    // Each answers the dialog, for the menu's queue to wait on.
    Ref<IDialog> ShowBasicWheel();
    Ref<IDialog> ShowBasicNonHourlyWheel();
    // With autoStartOffer the menu shows the offer's button once the dialog closes.
    Ref<IDialog> ShowPremiumWheel(int tier, const std::string& source, WheelOrigin origin, bool autoStartOffer);

    std::optional<int> TryGetCurrentPremiumWheelTier() const;
    bool IsCurrentWheelPremium() const { return TryGetCurrentPremiumWheelTier().has_value(); }
    bool IsWaitingForPlayer() const { return current && current->AllowClosing(); }

private:
    Ref<IDialog> ShowWheel(const Ref<RewardGame>& wheel, WheelOrigin origin);
    Ref<PremiumRewardWheel> CreatePremium(int tier, const std::string& source);
    Ref<RewardGame> CreateNext() override;
    void PreloadNextWheel(int paidWheelTier);
    void OnGameStarted() override;
    void OnClosing() override;

    SpinTheWheelMiniButtonProvider* miniButtons = nullptr;
    Ref<SpinTheWheelMusic> spinTheWheelMusic;
    SpinTheWheelDeluxeManager* offer = nullptr;
    SpinTheWheelDeluxeClaim* spinClaim = nullptr;
    AssetRef<SpinTheWheelPrefabs> wheelPrefabs;
    Ref<RewardGame> nextWheel;
    bool startPremiumSpinTimerOnClose = false;
};

// During a spinsanity the player chooses among the paid wheels. Stands beside the container.
class SpinDialogTierSwitcher : public KivoBehaviour {
public:
    void Inject(Container& c) override;

    bool IsCurrentlyOpen(int tier) const;
    bool IsTierOpenable(int tier) const;
    bool CanSwitchTo(int tier) const;
    void Switch(int tier);

private:
    Ref<SpinTheWheelContainerDialog> ContainerDialog() const { return GetComponent<SpinTheWheelContainerDialog>(); }

    GameEventsManager* calendar = nullptr;
    SpinTheWheelRepresentation* wheels = nullptr;
    SpinTheWheelDeluxeManager* offer = nullptr;
};

class SpinDialogTierSwitcherUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

    void Click(int tier) { _switcher->Switch(tier); }
    void RefreshButtonEnabled();

private:
    Ref<SpinDialogTierSwitcher> _switcher;
    Ref<SpinTheWheelContainerDialog> containerDialog;
    SpinTheWheelManager* manager = nullptr;
    std::vector<Ref<Button>> _buttons; // by tier
    std::vector<Ref<Text>> prizeTexts; // the highest of each
    Ref<SceneObject> _chooseUrWheelText;
    bool wasWaiting = false;
};

}
