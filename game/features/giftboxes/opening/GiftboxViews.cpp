/*
 * Chooses the views for boxes and rewards, fades reward views in and out, and lays out the closing
 * summary. A view is found by asking the configured ones in order whether they can show the thing,
 * so their order decides when several can. The summary takes its faces from the same reward views
 * as the opening, and so a card looks alike in both places.
 */
#include "game/features/giftboxes/opening/GiftboxViews.h"

#include "game/foundation/helpers/Numbers.h"

namespace kivo {

KIVO_COMPONENT(GiftboxViews)
KIVO_COMPONENT(GiftboxRewardSummaryView)

using DataMainServer::Giftboxes::GiftboxRewardType;

Tween GiftboxRewardView::ShowReward(const BoxRewardItem& reward, GiftboxCardView& card) {
    // Active but transparent before Reveal runs, so a subclass works on a live object that nobody
    // sees yet.
    SetActive(true);
    canvasGroup->alpha = 0;
    const TweenSequence reveal = Tween::Sequence().Append(Tween::Fade(canvasGroup, 1, 0.3f).Ease(Ease::InSine));
    // A subclass may add its own movements to the sequence. What it adds is finished when the
    // caller completes the returned tween; what it starts elsewhere, like the coin flight, runs on
    // and is left to Hidden.
    Reveal(reward, card, reveal);
    return reveal.LinkTo(*this);
}

Tween GiftboxRewardView::HideReward() {
    return Tween::Fade(canvasGroup, 0, 0.2f).Ease(Ease::InSine).OnComplete(this, [this] {
        // Runs while the view is still active, so the subclass can settle what is open before it
        // is switched off.
        Hidden();
        SetActive(false);
    });
}

void GiftboxViews::Describe(Fields& f) {
    f("rewardViews", rewardViews).Required()("boxViews", boxViews)("giftboxCardTemplate", giftboxCardTemplate);
}

Ref<GiftboxRewardView> GiftboxViews::FindViewForReward(const BoxRewardItem& reward) const {
    const auto found = std::ranges::find_if(rewardViews, [&](const auto& view) { return view->CanShowReward(reward); });
    return found == rewardViews.end() ? nullptr : *found;
}

Ref<GiftboxBoxView> GiftboxViews::FindViewForBox(GiftboxType type) const {
    const auto found = std::ranges::find_if(boxViews, [&](const auto& view) { return view->CanShowBox(type); });
    return found == boxViews.end() ? nullptr : *found;
}

Ref<GiftboxCardView> GiftboxViews::SpawnCard(Transform& parent) const {
    return instantiator->Instantiate<GiftboxCardView>(giftboxCardTemplate.Path(), &parent);
}

void GiftboxRewardSummaryView::Describe(Fields& f) {
    f("giftboxViews", giftboxViews).Required()("summaryCentralRow", summaryCentralRow).Required();
    f("summaryTopRow", summaryTopRow).Required()("summaryBottomRow", summaryBottomRow).Required();
    f("summaryCanvasGroup", summaryCanvasGroup)
        .Required()("tapToContinueCanvasGroup", tapToContinueCanvasGroup)
        .Required();
    f("totalCoinsSummary", totalCoinsSummary).Required()("totalChargesSummary", totalChargesSummary).Required();
    f("totalFragmentsSummary", totalFragmentsSummary).Required()("showAnimationLength", showAnimationLength);
    f("showAnimationDelayBetweenFirstAndLast", showAnimationDelayBetweenFirstAndLast);
}

Transform& GiftboxRewardSummaryView::SelectRowToUse(int place, int cardCount) const {
    // Up to 4 cards share the central row. Above that the top row gets the larger half: of 5
    // cards, places 0 to 2 go to the top and 3 and 4 to the bottom.
    return cardCount <= 4 ? *summaryCentralRow : place < cardCount - cardCount / 2 ? *summaryTopRow : *summaryBottomRow;
}

float GiftboxRewardSummaryView::DisplaySummary(const BoxRewards& rewards, int gainedCardFragments) {
    SetActive(true);
    std::int64_t coins = 0, charges = 0;
    std::vector<GiftboxCardFace> faces;
    for (const auto& reward : rewards) {
        coins += reward->Type == GiftboxRewardType::COINS ? +reward->Count : 0;
        // What spare cards have brought: above the limit of free charges they are worth nothing.
        charges += reward->Type == GiftboxRewardType::CHARGE ? reward->Count : reward->ActuallyEarnedCharges;
        // The faces are gathered first because rows and delays depend on their final number. A
        // reward without a view gets no card, but still counts in the totals.
        if (const auto view = giftboxViews->FindViewForReward(*reward))
            faces.push_back(view->GetCardFace(*reward));
    }
    const int count = static_cast<int>(faces.size());
    const float spread = showAnimationDelayBetweenFirstAndLast;
    for (int place = 0; place < count; ++place) {
        const auto card = giftboxViews->SpawnCard(SelectRowToUse(place, count));
        card->Set(faces[place]);
        card->GetRect().SetSize({300, 415});
        // With a spread of 0.5 and 5 cards the delays are 0, 0.1, 0.2, 0.3 and 0.4, so the last
        // card is done before the returned time is up. Without cards the loop, and with it the
        // division, is never reached.
        const float delay = spread * static_cast<float>(place) / static_cast<float>(count);
        Tween::Fade(card->CardAlphaGroup(), 1, showAnimationLength).From(0.f).Delay(delay).Ease(Ease::InSine);
    }
    const auto showTotal = [](Text& text, std::int64_t total, const std::string& written) {
        // The parent is the bar around the text; a total of zero hides it whole.
        text.GetTransform().Parent()->SetActive(total > 0);
        text.SetText(written);
    };
    showTotal(*totalCoinsSummary, coins, GameUtil::FormatWithCommas(coins));
    showTotal(*totalChargesSummary, charges, std::to_string(charges));
    showTotal(*totalFragmentsSummary, gainedCardFragments, std::to_string(gainedCardFragments));
    Tween::Fade(summaryCanvasGroup, 1, showAnimationLength).From(0.f).Ease(Ease::InSine);
    Tween::Fade(tapToContinueCanvasGroup, 1, showAnimationLength).From(0.f).Delay(spread).Ease(Ease::InSine);
    // The prompt is the last to finish, after its delay and its fade: 0.5 + 0.5 = 1 second by
    // default.
    return showAnimationLength + spread;
}

}
