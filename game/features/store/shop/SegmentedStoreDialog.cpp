/*
 * Opens the store strip at a chosen segment. Start places the strip, waits scrollToDelay and then
 * lets AnimateScrollTo move to scrollToTarget, which Set has to fill in before Start runs.
 */
#include "game/features/store/shop/SegmentedStoreDialog.h"
#include "game/features/store/free_coins/FreeStoreItems.h"
#include "game/services/analytics/Analytics.h"
#include "game/ui/widgets/ScrollRectPosition.h"

namespace kivo {

KIVO_COMPONENT(SegmentedStoreDialog)

void SegmentedStoreDialog::Describe(Fields& f) {
    StoreDialogBase::Describe(f);
    f("scrollRectPosition", scrollRectPosition).Required()("scrollToDelay", scrollToDelay);
    f("starterPackSegment", starterPackSegment)("timedOfferSegment", timedOfferSegment);
    f("starterPackSpacerSegment", starterPackSpacerSegment)("coinsSegment", coinsSegment)("chargesSegment",
                                                                                          chargesSegment);
    f("giftboxSegment", giftboxSegment)("freeBonusesSegment", freeBonusesSegment);
    // AnimateScrollTo is listed by name beside the fields, so the string has to be kept when the
    // method is renamed.
    f("watchAdForRewardStoreItem", watchAdForRewardStoreItem)("AnimateScrollTo",
                                                              &SegmentedStoreDialog::AnimateScrollTo);
}

void SegmentedStoreDialog::Start() {
    StoreDialogBase::Start();
    watchAdForRewardStoreItem->Set(Origin);
    // Default and Coins begin at 0.2 and glide from there; for Giftbox, say, the strip begins at
    // 0, and the way to the segment is movement enough.
    const bool isNearStart = scrollToTarget == StoreSegment::Default || scrollToTarget == StoreSegment::Coins;
    scrollRectPosition->SetNormalizedPosition({isNearStart ? 0.2f : 0, 0}); // a first movement shows that it scrolls
    RunAfter(scrollToDelay, [this] { AnimateScrollTo(scrollToTarget); });
    // Waits a frame, so that segments switched on or off during the first one are settled. The
    // spacer shows only when there is a starter pack and no timed offer beside it.
    RunNextFrame([this] {
        starterPackSpacerSegment->SetActive(starterPackSegment->IsActiveSelf() && !timedOfferSegment->IsActiveSelf());
    });
    Analytics::Event("SegmentedStoreShown");
}

void SegmentedStoreDialog::AnimateScrollTo(StoreSegment storeSegment) {
    if (storeSegment == StoreSegment::Default)
        return scrollRectPosition->ScrollTo(Vec2(0, 0), true);
    const std::pair<StoreSegment, Ref<RectTransform>> segments[] = {{StoreSegment::Coins, coinsSegment},
                                                                    {StoreSegment::Charges, chargesSegment},
                                                                    {StoreSegment::Giftbox, giftboxSegment},
                                                                    {StoreSegment::FreeBonuses, freeBonusesSegment}};
    // A segment that is not in the table, or whose reference is unset, leaves the strip where it
    // is.
    for (const auto& [name, segment] : segments)
        if (name == storeSegment && segment)
            scrollRectPosition->ScrollTo(segment, true);
}

}
