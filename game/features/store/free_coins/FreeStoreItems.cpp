/*
 * Runs the store's free offers, the gift of the period and coins for an advert, and the mark that
 * points to the gift. The base item refreshes button, countdown and veil from the derived class's
 * CanClaim and RemainingTime, and a click goes to its Claim. The gift takes its amounts and its
 * answer from FreeRewardsInfoRepresentation, while the advert goes through
 * WatchAdEarnCoinsManager. Where a derived class overrides Describe, Inject, Start or Update, it
 * calls the base first.
 */
#include "game/features/store/free_coins/FreeStoreItems.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/features/store/StoreDialogLauncher.h"
#include "game/features/store/free_coins/WatchAdEarnCoinsManager.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(FreeRewardStoreItem)
KIVO_COMPONENT(WatchAdForRewardStoreItem)
KIVO_COMPONENT(FreeRewardsClaimableIndicator)

void FreeStoreItem::Describe(Fields& f) {
    f("_timerText", _timerText)
        .Required()("_unclaimableFade", _unclaimableFade)
        .Required()("_claimButton", _claimButton)
        .Required();
}

void FreeStoreItem::Inject(Container& c) {
    scene = &c;
    c(_freeRewardsInfoRepresentation);
}

void FreeStoreItem::Start() {
    _claimButton->OnClick(this, &FreeStoreItem::Claim);
    // The veil is set here without a fade; RefreshTime then finds _fadeShown already right and
    // starts no tween.
    _fadeShown = !CanClaim();
    _unclaimableFade->SetActive(_fadeShown);
    _unclaimableFade->alpha = _fadeShown ? 1 : 0;
    RefreshTime();
}

void FreeStoreItem::Update() {
    if (Time::Frame() % 5 == 0)
        RefreshTime();
}

void FreeStoreItem::RefreshTime() {
    const bool isVeiled = !CanClaim();
    _claimButton->SetInteractable(!isVeiled);
    if (isVeiled) {
        const TimeSpan left = RemainingTime();
        // Hours are left out below one hour: 59 minutes 5 seconds reads 59:05, while 1 hour 2
        // minutes 3 seconds reads 01:02:03.
        _timerText->SetText(Format(left.TotalHours() < 1 ? "{1:00}:{2:00}" : "{0:00}:{1:00}:{2:00}", left.Hours(),
                                   left.Minutes(), left.Seconds()));
    }
    // Stores the wanted state and goes on only if it has changed. A fade started at each refresh
    // would be killed and begun again before it could end.
    if (std::exchange(_fadeShown, isVeiled) == isVeiled)
        return;
    // The previous fade may still be running the other way.
    Tween::Kill(_unclaimableFade);
    _unclaimableFade->SetActive(true);
    Tween::Fade(_unclaimableFade, isVeiled ? 1 : 0, 0.35f).Ease(Ease::OutSine).OnComplete(this, [this] {
        // A veil that has faded out is made inactive, not left in place at zero alpha.
        _unclaimableFade->SetActive(_fadeShown);
    });
}

// --- the gift of the period

void FreeRewardStoreItem::Describe(Fields& f) {
    FreeStoreItem::Describe(f);
    f("_coins", _coins)("_charges", _charges)("_coinsRewardText", _coinsRewardText)("_chargesRewardText",
                                                                                    _chargesRewardText);
}

void FreeRewardStoreItem::Inject(Container& c) {
    FreeStoreItem::Inject(c);
    flights.Inject(c);
}

void FreeRewardStoreItem::Start() {
    FreeStoreItem::Start();
    _freeRewardsInfoRepresentation->OnInfoChanged.Subscribe(this, &FreeRewardStoreItem::RefreshUI);
    RefreshUI();
}

void FreeRewardStoreItem::Update() {
    FreeStoreItem::Update();
    if (_freeRewardsInfoRepresentation->IsOutDated() != _showsNext) // the next period begins while the store is open
        RefreshUI();
}

void FreeRewardStoreItem::RefreshUI() {
    const auto& info = _freeRewardsInfoRepresentation->FreeRewardsInfo();
    if (!info)
        return SetActive(false);
    _showsNext = _freeRewardsInfoRepresentation->IsOutDated();
    // After the reset moment the record is still that of the old period, so its Next amounts are
    // the ones now on offer.
    const std::int64_t coins = _showsNext ? info->NextCoins : info->CurrentCoins;
    const int charges = _showsNext ? info->NextCharges : info->CurrentCharges;
    _coins->SetActive(coins > 0);
    _charges->SetActive(charges > 0);
    _coinsRewardText->SetText(GameUtil::FormatChips(coins));
    _chargesRewardText->SetText(GameUtil::FormatChips(charges));
    RefreshTime();
}

void FreeRewardStoreItem::Claim() {
    // A second click while the answer is awaited ends here, before the counters are held again.
    // EndClaim clears the flag after success and failure alike.
    if (std::exchange(_waitingForClaimResponse, true))
        return;
    flights.HoldCoins();
    flights.HoldCharges();
    _freeRewardsInfoRepresentation->ClaimFreeReward({this, &FreeRewardStoreItem::ShowEarnings},
                                                    {this, &FreeRewardStoreItem::EndClaim});
}

void FreeRewardStoreItem::ShowEarnings(const FreeRewardsInfoRepresentation::ClaimFreeRewardRes& answer) {
    const Vec2 from = RectTransformUtils::GetRectAnchorScreenPosition(_claimButton->GetTransform());
    if (answer.EarnedCoins > 0)
        flights.FlyCoins(from, {.count = answer.EarnedCoins, .shape = RewardFlights::From::Panel});
    // Whether charges fly depends on what was earned, but the count is what the limit let in. An
    // answer built by recall with 20 earned and a balance grown by 5 flies with count 5 and earned
    // 20.
    if (answer.EarnedCharges > 0)
        flights.FlyCharges(from, {.count = answer.ClaimedDiceChargesAfterFreeLimit, .earned = answer.EarnedCharges});
    EndClaim();
}

void FreeRewardStoreItem::EndClaim() {
    _waitingForClaimResponse = false;
    flights.Release();
}

// --- coins for an advert

void WatchAdForRewardStoreItem::Describe(Fields& f) {
    FreeStoreItem::Describe(f);
    f("_rewardCoinsText", _rewardCoinsText)
        .Required()("openStoreIfDisconnectedDuringAd", openStoreIfDisconnectedDuringAd);
}

void WatchAdForRewardStoreItem::Start() {
    FreeStoreItem::Start();
    if (const auto& info = _freeRewardsInfoRepresentation->FreeRewardsInfo())
        _rewardCoinsText->SetText(GameUtil::FormatChips(info->NextWatchRewardedAdCoins));
    // WatchAdEarnCoinsProcessor reads this when the server has paid, so the coins start at this
    // button; once the button is gone, it uses its own transform.
    scene->Get<WatchAdEarnCoinsManager>()->OverrideEarningSource = &_claimButton->GetTransform();
}

TimeSpan WatchAdForRewardStoreItem::RemainingTime() const {
    return WatchAdEarnCoinsManager::RemainingTimeForAd();
}

void WatchAdForRewardStoreItem::Claim() {
    // Captures nothing of this item, because the store may have gone by the time the advert ends.
    // A null reopen means that the field asks for no reopening.
    const auto watched = [reopen = openStoreIfDisconnectedDuringAd ? scene->Get<PostAdStoreOpen>() : nullptr] {
        if (reopen)
            reopen->RequestStoreOpenIfDisconnectsInNextSec(StoreSegment::FreeBonuses);
    };
    scene->Get<WatchAdEarnCoinsManager>()->Watch(*scene, _analyticsLocationId, watched);
}

void FreeRewardsClaimableIndicator::Describe(Fields& f) {
    f("indicator", indicator).Required();
}

void FreeRewardsClaimableIndicator::Start() {
    auto* rewards = scene->Get<FreeRewardsInfoRepresentation>();
    const auto refresh = [this, rewards] {
        // The mark needs StoreVersion 1 as well as a claimable reward, and is worked out again
        // whenever the reward's record changes.
        indicator->SetActive(rewards->CanClaim() && scene->Get<StoreDialogLauncher>()->StoreVersion == 1);
    };
    rewards->OnInfoChanged.Subscribe(this, refresh);
    refresh();
}

}
