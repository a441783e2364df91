/*
 * Declares the scrolling store dialog, its segments and the one it should move to.
 */
#pragma once
#include "game/features/store/StoreDialogLauncher.h"
#include "game/features/store/shop/StoreDialog.h"

namespace kivo {

class ScrollRectPosition;
class WatchAdForRewardStoreItem;

// All that is sold or given away, on one strip that scrolls.
class SegmentedStoreDialog : public StoreDialogBase {
public:
    void Describe(Fields& f) override;
    void Start() override;

    // Only stores the target; once the dialog is open, AnimateScrollTo does the moving.
    void Set(StoreSegment storeSegment) { scrollToTarget = storeSegment; }
    void AnimateScrollTo(StoreSegment storeSegment);

private:
    Ref<ScrollRectPosition> scrollRectPosition;
    // The wait before the first scroll, long enough for the starting position to be seen.
    float scrollToDelay = 0.25f;
    Ref<SceneObject> starterPackSegment, timedOfferSegment, starterPackSpacerSegment;
    Ref<RectTransform> coinsSegment, chargesSegment, giftboxSegment, freeBonusesSegment;
    Ref<WatchAdForRewardStoreItem> watchAdForRewardStoreItem;
    StoreSegment scrollToTarget = StoreSegment::Default;
};

}
