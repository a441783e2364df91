#include "game/features/adverts/rewarded/WatchAdToDoubleDialog.h"
#include "game/features/adverts/rewarded/WaitForAdManager.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/helpers/Caches.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(WatchAdToDoubleDialog)

void WatchAdToDoubleDialogStateCacher::Inject(Container& c) {
    c(ticketCache);
    c.Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, [this] {
        for (const Claim& claim : std::vector(watched))
            Unregister(claim);
    });
}

void WatchAdToDoubleDialogStateCacher::Register(const Claim& claim) {
    watched.push_back(claim);
    ticketCache->Increment(Constants::WATCH_AD_TO_DOUBLE_DIALOG_TICKET_CACHE_KEY);
}

void WatchAdToDoubleDialogStateCacher::Unregister(const Claim& claim) {
    if (std::erase(watched, claim) > 0)
        ticketCache->TryConsume(Constants::WATCH_AD_TO_DOUBLE_DIALOG_TICKET_CACHE_KEY);
}

void WatchAdToDoubleDialogStateCacher::Send(const Claim& claim, Callback<> onSuccess, Callback<> onFailed) {
    const auto succeeded = [this, claim, onSuccess] {
        Unregister(claim);
        onSuccess();
    };
    claim->send({this, succeeded}, std::move(onFailed));
}

WatchAdToDoubleDialogStateCacher::Claim WatchAdToDoubleDialogStateCacher::Find(std::type_index answer) const {
    const auto found = std::ranges::find(watched, answer, &RewardClaim::answer);
    return found == watched.end() ? nullptr : *found;
}

void WatchAdToDoubleDialog::Describe(Fields& f) {
    f("_normalButton", _normalButton)
        .Required()("_outsideButton", _outsideButton)
        .Required()("_adButton", _adButton)
        .Required();
    f("_normalCoinsText", _normalCoinsText)("_normalChargesText", _normalChargesText);
    f("_multipliedCoinsText", _multipliedCoinsText)("_multipliedChargesText", _multipliedChargesText);
}

void WatchAdToDoubleDialog::Inject(Container& c) {
    c(_dialog, _waitForAdManager, _registerer, _earningAnimatorManager, _earningAnimations, _earningKinds);
}

void WatchAdToDoubleDialog::Offer(AdReward normalReward, AdReward forAdReward, Claim normal, Claim doubled) {
    _normalReward = normalReward;
    _forAdReward = forAdReward;
    normalClaim = std::move(normal);
    forAdClaim = std::move(doubled);
    _outsideButton->OnClick(this, &WatchAdToDoubleDialog::NormalClick);
    _normalButton->OnClick(this, &WatchAdToDoubleDialog::NormalClick);
    _adButton->OnClick(this, &WatchAdToDoubleDialog::ForAdClick);
    EnableButtons(true);

    const auto show = [](const Ref<Text>& text, std::int64_t amount) {
        if (!text)
            return;
        text->SetText(GameUtil::FormatWithCommas(amount));
        text->Owner().Parent()->SetActive(amount > 0);
    };
    show(_normalCoinsText, normalReward.Coins);
    show(_normalChargesText, normalReward.Charges);
    show(_multipliedCoinsText, forAdReward.Coins);
    show(_multipliedChargesText, forAdReward.Charges);
}

void WatchAdToDoubleDialog::NormalClick() {
    EnableButtons(false);
    PauseCounters();
    const auto claimed = [this] {
        _registerer->Unregister(forAdClaim); // there is nothing left to double
        Finish(_normalButton, _normalReward);
    };
    normalClaim->send({this, claimed}, {this, [this] { Finish(_normalButton, {}); }});
}

void WatchAdToDoubleDialog::ForAdClick() {
    EnableButtons(false);
    if (_registerer->IsWatched(forAdClaim))
        return HandleAdWatched(); // only the claim failed: nobody watches twice
    const auto watched = [cacher = _registerer, claim = forAdClaim,
                          goOn = Callback<>(this, &WatchAdToDoubleDialog::HandleAdWatched)] {
        cacher->Register(claim);
        goOn();
    };
    _waitForAdManager->Show(_origin, watched, {this, [this] { EnableButtons(true); }});
}

void WatchAdToDoubleDialog::HandleAdWatched() {
    PauseCounters();
    const auto failed = [this] {
        LogUtil::Log("WatchAdToDoubleDialog ForAdClick failed. Enabling buttons.");
        ReleaseCounters();
        EnableButtons(true);
    };
    _registerer->Send(forAdClaim, {this, [this] { Finish(_adButton, _forAdReward); }}, {this, failed});
}

void WatchAdToDoubleDialog::EnableButtons(bool enabled) {
    for (const Ref<Button>& button : {_normalButton, _outsideButton, _adButton})
        button->SetInteractable(enabled);
}

// Where the opener shows the earnings, the counters are his as well.
void WatchAdToDoubleDialog::PauseCounters() {
    if (!_animateEarning)
        return;
    coins.Pause(*_earningAnimatorManager, _earningKinds->Coins);
    charges.Pause(*_earningAnimatorManager, _earningKinds->Charges);
}

void WatchAdToDoubleDialog::ReleaseCounters() {
    coins.Release();
    charges.Release();
}

void WatchAdToDoubleDialog::Finish(const Ref<Button>& pressed, const AdReward& reward) {
    if (const Ref<Transform> source = _animateEarning ? TryGetSourceTransform(pressed) : nullptr) {
        const Vec2 from = RectTransformUtils::GetRectAnchorScreenPosition(*source);
        if (reward.Coins > 0)
            coins.Fly({.earningKind = &_earningKinds->Coins,
                       .count = reward.Coins,
                       .sourceScreenPosition = from,
                       .animationToUse = _earningAnimations->SmallCircleCoinsAnimation()});
        if (reward.Charges > 0)
            charges.Fly(
                {.earningKind = &_earningKinds->Charges, .count = reward.Charges, .sourceScreenPosition = from});
    }
    ReleaseCounters();
    _dialog->CloseDialog();
}

Ref<Transform> WatchAdToDoubleDialog::TryGetSourceTransform(const Ref<Button>& pressed) const {
    Sources sources = _priorityEarningAnimSourceGetters;
    sources.push_back([&] { return Ref<Transform>(&pressed->GetTransform()); });
    sources.insert(sources.end(), _fallbackEarningAnimSourceGetters.begin(), _fallbackEarningAnimSourceGetters.end());
    for (const auto& getter : sources) {
        Ref<Transform> source;
        Guard("looking where earnings fly from", [&] { source = getter(); });
        if (source && source->Owner().IsActive())
            return source;
    }
    LogUtil::LogError("TryGetSourceTransform did not find any valid anim source. Animation won't play.");
    return nullptr;
}

}
