#pragma once
#include "engine/ui/Button.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class DialogManager;
class IAPStore;
class IDialog;
class StarterPackItem;
class StarterPackManager;

// What the layouts of the store share: the gift code, origins and discounts of all packs, and closing on any purchase.
class StoreDialogBase : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void Start() override;

    std::string Origin;

private:
    Ref<IDialog> dialog;
    IAPStore* iapStore = nullptr;
    DialogManager* dialogManager = nullptr;
    Ref<Button> usePromoCodeButton;
};

// The packs of coins, beside a starter pack for those who can still use one.
class StoreDialog : public StoreDialogBase {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void PopIn();
    void ShowStarterPack(int level);
    void SwitchToNextStarterPack();

    StarterPackManager* _starterPackManager = nullptr;
    std::vector<Ref<Transform>> animationQueue;
    std::vector<Ref<StarterPackItem>> _starterPackPanels;
    Ref<SceneObject> starterPackArea;
    Ref<Button> _switchStarterPackBtn;
    int shownLevel = 0;
};

}
