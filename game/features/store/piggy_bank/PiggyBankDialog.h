#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/purchases/IAPProductIds.h"

// Games put coins into the piggy bank; one purchase breaks it.

namespace kivo {

class CanvasGroup;
class IAPStore;
class IDialog;

// Which of its dialogs the piggy bank has just now.
class PiggyBankDialogName {
public:
    void Inject(Container& c) { project = &c; }
    std::string Get() const;

private:
    Container* project = nullptr;
};

// One colour of the button that buys the break.
class PiggyBankBreakButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void SetExtraPiggyMultiplier(double multiplier) { _extraPiggyMultiplier = multiplier; }

    std::string Origin;

private:
    void Buy();

    IAPStore* store = nullptr;
    IAPProductId productId;
    Ref<Text> priceText;
    std::string analyticsOfferName;
    double _extraPiggyMultiplier = 0;
};

// The piggy bank and what it holds. During just gin it pays more, and has neither the info button nor the tag.
class PiggyBankDialog : public KivoBehaviour {
public:
    static constexpr float DEFAULT_SHOW_TAG_PERCENTAGE_THRESHOLD = 50;

    // What decides whether the menu opens it by itself.
    struct Occasion {
        int level;
        std::int64_t coins, earnedCoins, baseCoins, totalCoins;
        bool isFull, wasEverShown, freshLaunch;
        int menuLaunchTimes, appStartCount;
    };
    static bool ShouldShowPiggyBankDialog(const Occasion& occasion);
    static bool ShouldShowPiggyBankDialog(Container& scene, bool freshLaunch, int menuLaunchTimes);
    // How much more it gives for the money than the smallest pack of coins, if that is worth a tag.
    static std::optional<float> ShouldShowDiscountTag(Container& scene, const IAPProductId& productId);
    static Ref<IDialog> Open(Container& scene, const std::string& origin);

    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

    std::string PiggyBankOrigin;

private:
    int ChooseButton();
    void ShowTag(float value);

    Container* scene = nullptr;
    IAPProductId productId;
    Ref<Text> totalCoinsText, tagText;
    std::vector<Ref<PiggyBankBreakButton>> buyButtonVariants;
    Ref<Button> infoButton;
    Ref<CanvasGroup> valueTag;
};

// The piggy shakes, swells and bursts into its coins.
class PiggyBankBreakingDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/PiggyBank/PiggyBankBreakingDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Set(std::int64_t coins);

private:
    Ref<IDialog> dialog;
    Ref<SceneObject> piggy, explosion;
    Ref<Text> coinsText;
    Ref<CanvasGroup> coinsGroup;
};

}
