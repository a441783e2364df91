#pragma once
#include "engine/core/Container.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class DialogManager;
class IAPStore;
class IDialog;

KIVO_ENUM(StoreSegment, Default, Coins, Charges, Giftbox, FreeBonuses)

// The one way into the store. An offer and an invitation to an advert may come before it, one after the other, until
// something has just been bought. One in every scene.
class StoreDialogLauncher : public KivoBehaviour {
public:
    void Inject(Container& c) override;

    // The store closes by flying into the transform. Whether an offer comes first is the remote configuration's choice.
    void Show(const std::string& origin, StoreSegment targetSegment = StoreSegment::Default,
              Ref<RectTransform> fadeOutTransform = {});
    Ref<IDialog> ShowStore(const std::string& origin, StoreSegment targetSegment, Ref<RectTransform> fadeOutTransform);
    bool PurchasedRecently() const;

    int StoreVersion = 0; // 1: the segmented store, else the coin store

private:
    using LauncherTask = std::function<Ref<IDialog>()>;
    LauncherTask OfferBeforeStore(const std::string& origin);
    Routine RunLaunchSequence(std::vector<LauncherTask> tasks);

    Container* scene = nullptr;
    DialogManager* dialogManager = nullptr;
    IAPStore* iapStore = nullptr;
    std::optional<double> lastPurchaseTime;
};

// An advert may cost the connection, and with it the open store. This remembers to open the store again.
class PostAdStoreOpen : public Initializable, public Mortal {
public:
    void Inject(Container& c) { project = &c; }
    void Initialize() override;

    void RequestStoreOpenIfDisconnectsInNextSec(StoreSegment segment);
    void Reset() { ShouldOpenStore = false; }

    bool ShouldOpenStore = false;
    StoreSegment Segment = StoreSegment::Default;

private:
    void SetShouldOpenStore();

    Container* project = nullptr;
    std::optional<double> requestTime, notAuthenticatedTime;
};

}
