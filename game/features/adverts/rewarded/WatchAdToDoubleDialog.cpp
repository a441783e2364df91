/*
 * Offers a reward as it is or a larger one after an advert, and keeps the larger claim alive until
 * the server accepts it. The dialog sends the normal claim directly. The other goes through the
 * wait for an advert, is registered with the state cacher once watched, and is then sent. A claim
 * that fails or loses its dialog stays registered, so it can be sent again without another advert.
 * Counters are held before each sending and let go when the answer comes.
 */
#include "game/features/adverts/rewarded/WatchAdToDoubleDialog.h"
#include "game/features/adverts/rewarded/WaitForAdManager.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/helpers/Caches.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(WatchAdToDoubleDialog)

void WatchAdToDoubleDialogStateCacher::Inject(Container& c) {
    c(ticketCache);
    c.Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, [this] {
        // Goes through a copy, because Unregister erases from the list itself.
        for (const Claim& claim : std::vector(watched))
            Unregister(claim);
    });
}

void WatchAdToDoubleDialogStateCacher::Register(const Claim& claim) {
    watched.push_back(claim);
    // One ticket goes with each registered claim, and Unregister takes it back.
    ticketCache->Increment(Constants::WATCH_AD_TO_DOUBLE_DIALOG_TICKET_CACHE_KEY);
}

void WatchAdToDoubleDialogStateCacher::Unregister(const Claim& claim) {
    // A claim that isn't in the list costs no ticket, so a repeated call, or one for a claim never
    // watched, changes nothing.
    if (std::erase(watched, claim) > 0)
        ticketCache->TryConsume(Constants::WATCH_AD_TO_DOUBLE_DIALOG_TICKET_CACHE_KEY);
}

void WatchAdToDoubleDialogStateCacher::Send(const Claim& claim, Callback<> onSuccess, Callback<> onFailed) {
    const auto succeeded = [this, claim, onSuccess] {
        // Comes before the callback, so whoever is told of the success no longer finds the claim.
        // On failure it stays in the list for another try.
        Unregister(claim);
        onSuccess();
    };
    claim->send({this, succeeded}, std::move(onFailed));
}

// Both callbacks share the flight, which keeps it alive until the answer without any dialog to own
// it. The caller hears onDone after success and failure alike.
void WatchAdToDoubleDialogStateCacher::SendAgain(Container& scene, const Claim& claim, const Callback<>& onDone) {
    const auto flight = std::make_shared<AdRewardFlight>();
    flight->PauseCounters(scene);
    const auto succeeded = [flight, claim, onDone] {
        flight->Fly(claim->reward, claim->sources);
        onDone();
    };
    const auto failed = [flight, onDone] {
        flight->Release();
        onDone();
    };
    Send(claim, succeeded, failed);
}

WatchAdToDoubleDialogStateCacher::Claim WatchAdToDoubleDialogStateCacher::Find(std::type_index answer) const {
    // Register appends, so the first match is the oldest. Claims match by the type of their
    // answer, not by what they pay.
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
    f("_coinPictures", _coinPictures)("_chargePictures", _chargePictures);
}

void WatchAdToDoubleDialog::Inject(Container& c) {
    scene = &c;
    c(_dialog, _waitForAdManager, _registerer);
}

void WatchAdToDoubleDialog::Offer(AdReward normalReward, AdReward forAdReward, Claim normal, Claim doubled) {
    _normalReward = normalReward;
    _forAdReward = forAdReward;
    normalClaim = std::move(normal);
    forAdClaim = std::move(doubled);
    // Reward and sources are stored with the claim for SendAgain, which has no dialog to ask. The
    // priority getters are left out there.
    forAdClaim->reward = forAdReward;
    forAdClaim->sources = {{}, _fallbackEarningAnimSourceGetters};
    _outsideButton->OnClick(this, &WatchAdToDoubleDialog::NormalClick);
    _normalButton->OnClick(this, &WatchAdToDoubleDialog::NormalClick);
    _adButton->OnClick(this, &WatchAdToDoubleDialog::ForAdClick);
    EnableButtons(true);

    const auto show = [](const Ref<Text>& text, std::int64_t amount) {
        if (!text)
            return;
        text->SetText(GameUtil::FormatWithCommas(amount));
        // The parent is hidden too, so nothing around an empty amount remains: {500, 0} shows the
        // coins and hides the charges.
        text->Owner().Parent()->SetActive(amount > 0);
    };
    show(_normalCoinsText, normalReward.Coins);
    show(_normalChargesText, normalReward.Charges);
    show(_multipliedCoinsText, forAdReward.Coins);
    show(_multipliedChargesText, forAdReward.Charges);
    for (const Ref<SceneObject>& picture : _coinPictures)
        picture->SetActive(normalReward.Coins > 0);
    // Only the coins decide: a reward of both shows the coin pictures, though both texts appear.
    for (const Ref<SceneObject>& picture : _chargePictures)
        picture->SetActive(normalReward.Coins <= 0);
}

void WatchAdToDoubleDialog::NormalClick() {
    EnableButtons(false);
    PauseCounters();
    const auto claimed = [this] {
        _registerer->Unregister(forAdClaim); // there is nothing left to double
        Finish(_normalButton, _normalReward);
    };
    // A failed normal claim closes the dialog too, with an empty reward, so nothing flies and the
    // counters are released.
    normalClaim->send({this, claimed}, {this, [this] { Finish(_normalButton, {}); }});
}

void WatchAdToDoubleDialog::ForAdClick() {
    EnableButtons(false);
    if (_registerer->IsWatched(forAdClaim))
        return HandleAdWatched(); // only the claim failed: nobody watches twice
    // The cacher and the claim are captured apart from the dialog, and no target is passed to
    // Show, so a watched advert is registered even if the dialog has gone.
    const auto watched = [cacher = _registerer, claim = forAdClaim,
                          goOn = Callback<>(this, &WatchAdToDoubleDialog::HandleAdWatched)] {
        cacher->Register(claim);
        goOn();
    };
    _waitForAdManager->Show(_origin, watched, {this, [this] { EnableButtons(true); }});
}

void WatchAdToDoubleDialog::HandleAdWatched() {
    // Held before sending, so the counters don't move before the reward reaches them.
    PauseCounters();
    const auto failed = [this] {
        LogUtil::Log("WatchAdToDoubleDialog ForAdClick failed. Enabling buttons.");
        flight.Release();
        EnableButtons(true);
    };
    // Failure leaves the claim registered and the buttons enabled, so the next press on the advert
    // button comes straight back here.
    _registerer->Send(forAdClaim, {this, [this] { Finish(_adButton, _forAdReward); }}, {this, failed});
}

void WatchAdToDoubleDialog::Withdraw() {
    // The fade-out of the waiting dialog runs its Cancel, after which its Update starts no advert.
    if (const auto wait = scene->Get<DialogManager>()->GetDialog<WaitForAdDialog>())
        wait->GetComponent<IDialog>()->CloseDialog();
    _dialog->CloseDialog();
}

void WatchAdToDoubleDialog::EnableButtons(bool enabled) {
    for (const Ref<Button>& button : {_normalButton, _outsideButton, _adButton})
        button->SetInteractable(enabled);
}

// Where the opener shows the earnings, the counters are his as well.
void WatchAdToDoubleDialog::PauseCounters() {
    if (_animateEarning)
        flight.PauseCounters(*scene);
}

void WatchAdToDoubleDialog::Finish(const Ref<Button>& pressed, const AdReward& reward) {
    AdRewardFlight::Sources sources{_priorityEarningAnimSourceGetters, _fallbackEarningAnimSourceGetters};
    // The pressed button comes after the opener's priority sources and before the fallbacks.
    // Capturing by reference is enough, as Fly asks the getters before it returns.
    sources.priority.push_back([&] { return Ref<Transform>(&pressed->GetTransform()); });
    // When the opener animates the earnings himself, nothing was held and this does nothing.
    flight.Fly(reward, sources);
    // Closed only after the flight has begun, while the button can still serve as its source.
    _dialog->CloseDialog();
}

}
