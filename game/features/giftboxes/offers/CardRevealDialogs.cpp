/*
 * Runs the dialogs in which one face-down card is moved to the middle, turned by a first tap and
 * closed by a second. Both kinds of dialog end up in PushCardToMiddleAndAllowClaimingReward, which
 * stores the reward; until then taps can't turn the card. The extra rewards dialog gets there by a
 * claim to the server, made after an advert or for one already watched. The wild card dialog is
 * handed its rewards and goes there after a short hover.
 */
#include "game/features/giftboxes/offers/CardRevealDialogs.h"

#include "game/features/adverts/rewarded/WaitForAdManager.h"
#include "game/foundation/helpers/Caches.h"
#include "game/localization/Translator.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/earning/EarningTarget.h"

namespace kivo {

KIVO_COMPONENT(GiftboxExtraRewardsDialog)
KIVO_COMPONENT(WildCardDialog)

void CardRevealDialog::Describe(Fields& f) {
    f("_cardCanvasGroup", _cardCanvasGroup)
        .Required()("_cardRect", _cardRect)
        .Required()("_cardBack", _cardBack)
        .Required();
    f("_cardPanelRect", _cardPanelRect).Required()("_targetCardPos", _targetCardPos).Required();
    f("_giftboxViews", _giftboxViews).Required()("_cardView", _cardView).Required();
    f("_claimRewardButton", _claimRewardButton).Required()("_bottomGroup", _bottomGroup).Required();
    f("_bottomText", _bottomText).Required()("_cardFireworksParticles", _cardFireworksParticles).Required();
    f("_backgroundImage", _backgroundImage).Required();
}

void CardRevealDialog::Inject(Container& c) {
    container = &c;
    c(_giftboxManager, _dialog);
}

void CardRevealDialog::Awake() {
    // The resting place is kept before any tween moves the card, since hovering is measured from
    // it and the card later returns to it.
    _initialCardPos = _cardRect->AnchoredPosition();
    _claimRewardButton->OnClick(this, &CardRevealDialog::TapToContinueClick);
}

void CardRevealDialog::ShowCard() {
    if (_cardCanvasGroup->Owner().IsActiveSelf())
        return;
    _cardCanvasGroup->SetActive(true);
    Tween::Fade(_cardCanvasGroup, 1, 0.12f).From(0.f).Ease(Ease::OutSine);
}

void CardRevealDialog::StartCardHovering() {
    // Offsets from the resting place, not from the step before. The last step is back at zero, so
    // the endless loop of six half-second steps repeats every 3 seconds without a jump.
    const Vec3 steps[] = {{-7, 7, 0.5f}, {-7, -7, 1}, {0, 0, 1 / 3.f},
                          {7, 7, -0.5f}, {7, -7, -1}, {0, 0, 0}}; // x, y, angle
    const TweenSequence hovering = Tween::Sequence();
    for (int number = 0; const Vec3& step : steps) {
        const Ease ease = number++ % 2 == 0 ? Ease::OutSine : Ease::InSine;
        hovering.Append(Tween::AnchoredPosition(_cardRect, _initialCardPos + Vec2(step), 0.5f).Ease(ease))
            .Join(Tween::LocalRotate(_cardRect, Vec3(0, 0, step.z), 0.5f).Ease(ease));
    }
    _cardHoveringSeq = hovering.LinkTo(*this).Loops(-1);
}

// The server tells of the new balance before the card is turned.
void CardRevealDialog::HoldCounters() {
    for (const auto& counter : _giftboxViews->GetComponentsInChildren<EarningTarget>())
        counter->SetPaused(true);
}

void CardRevealDialog::PushCardToMiddleAndAllowClaimingReward(const BoxRewards& rewards) {
    // Checked before anything is paused or moved: with no reward, or none that a view can show,
    // the dialog just closes.
    if (rewards.empty() || !_giftboxViews->FindViewForReward(*rewards.front()))
        return _dialog->CloseDialog();
    HoldCounters();
    // The endless hovering has to stop first, or it would go on moving the card against the tweens
    // that bring it to rest.
    _cardHoveringSeq.Kill();
    Tween::AnchoredPosition(_cardRect, _initialCardPos, 0.2f).Ease(Ease::OutSine);
    Tween::LocalRotate(_cardRect, Vec3(0), 0.2f).Ease(Ease::OutSine);
    ShowCard();
    Tween::Fade(_backgroundImage, 0.8f, 0.15f).Ease(Ease::OutSine);
    ClearTheStage();
    // The reward is stored only after half a second, when the card starts for its target.
    // CanTurnCard is false until then, so earlier taps are passed to the observer but turn
    // nothing.
    RunAfter(0.5f, [this, reward = rewards.front()] {
        _claimRewardButton->SetActive(true);
        Tween::AnchoredPosition(_cardPanelRect, _targetCardPos->AnchoredPosition(), 0.3f).Ease(Ease::OutSine);
        Tween::Scale(_cardPanelRect, 1.15f, 0.3f).Ease(Ease::OutSine);
        ShowBottomText("TAP_TO_REVEAL_TEXT");
        _reward = reward;
    });
}

void CardRevealDialog::ShowBottomText(const char* key) {
    _bottomText->SetText(Translator::T(key));
    Tween::Fade(_bottomGroup, 0.7f, 0.3f).Ease(Ease::OutSine);
}

void CardRevealDialog::TapToContinueClick() {
    container->Get<GiftboxOpeningObserver>()->NotifyTap();
    if (_cardTurned)
        _dialog->CloseDialog();
    else if (CanTurnCard()) {
        _claimRewardButton->SetInteractable(false); // a double tap mustn't close what nobody has seen
        _cardTurned = true;
        StartRoutine(TurnCard());
    }
}

// The turn is a squeeze to zero width, a swap of back and face while nothing can be seen, and a
// stretch back to full width.
Routine CardRevealDialog::TurnCard() {
    const auto view = _giftboxViews->FindViewForReward(*_reward);
    view->PauseReward(*_reward);
    Tween::Fade(_bottomGroup, 0, 0.3f).Ease(Ease::OutSine);
    co_await Seconds(0.3f);
    co_await Tween::ScaleX(_cardRect, 0, 0.15f).Ease(Ease::OutBack).Ended();
    _cardBack->SetActive(false);
    _cardView->SetActive(true);
    _cardView->Set(view->GetCardFace(*_reward));
    _cardFireworksParticles->SetActive(true);
    co_await Tween::ScaleX(_cardRect, 1, 0.15f).Ease(Ease::OutSine).Ended();
    // Taps count again once the face is visible, so the player may close the dialog before
    // ShowReward has finished.
    _claimRewardButton->SetInteractable(true);
    co_await view->ShowReward(*_reward, *_cardView).Ended();
    ShowBottomText("TAP_TO_CLAIM_TEXT");
}

// --- for an advert

void GiftboxExtraRewardsDialog::Describe(Fields& f) {
    CardRevealDialog::Describe(f);
    f("_buttonsCanvasGroup", _buttonsCanvasGroup).Required()("_loadingSpinner", _loadingSpinner).Required();
    f("ClaimClick", &GiftboxExtraRewardsDialog::ClaimClick);
}

void GiftboxExtraRewardsDialog::ShowOffer() {
    Analytics::Event("GiftboxExtraRewards_Offered");
    _buttonsCanvasGroup->SetActive(true);
    _cardCanvasGroup->SetActive(true);
    StartCardHovering();
}

void GiftboxExtraRewardsDialog::ClaimClick() {
    if (claiming || !_buttonsCanvasGroup->Owner().IsActiveSelf())
        return;
    auto* adverts = container->Get<TicketCache>();
    const Callback<> failed = [] { Banners::DisplayNotification(Translator::T("NOTIFICATION_ERROR_COMMON")); };
    // A ticket left from an earlier advert is used for the claim, so the player doesn't have to
    // watch another.
    if (adverts->Has(GiftboxManager::EXTRA_REWARDS_TICKET)) // watched already
        return Claim({}, failed);
    const auto watched = [this, adverts, failed] {
        // The ticket is recorded before the claim is sent, so the watched advert is already noted
        // when the request goes out.
        adverts->Increment(GiftboxManager::EXTRA_REWARDS_TICKET);
        Claim({}, failed);
    };
    container->Get<WaitForAdManager>()->Show("MainMenu/GiftboxExtraRewardsDialog", {this, watched}, {}, &Owner());
}

void GiftboxExtraRewardsDialog::TryClaimRewards(const Ref<RectTransform>& dialogFadeTarget) {
    // The claim is identified by this guid; without one there is nothing to ask for.
    if (_giftboxManager->LastKnownSecurityGuid.empty())
        return _dialog->CloseDialog();
    // The spinner waits 0.3 seconds, and a quicker answer kills this tween before it has shown
    // anything.
    Tween::Fade(_loadingSpinner, 1, 0.2f).Delay(0.3f).Ease(Ease::OutSine).OnStart(this, [this] {
        _loadingSpinner->SetActive(true);
    });
    const auto claimed = [this, dialogFadeTarget] {
        Tween::Kill(_loadingSpinner);
        Tween::Fade(_loadingSpinner, 0, 0.2f).Ease(Ease::OutSine).OnComplete(this, [this] {
            _loadingSpinner->SetActive(false);
        });
        GetComponent<DialogFadeTo>()->SetFadeOutTransform(dialogFadeTarget);
    };
    Claim({this, claimed}, {this, [this] { _dialog->CloseDialog(); }});
}

// From now on it is paid: the back key no longer puts it aside.
void GiftboxExtraRewardsDialog::SetClaiming(bool on) {
    claiming = on;
    // While claiming, the dialog's own closing by escape is off and the BackKeyStopper is on; a
    // failure reverses both.
    GetComponent<FadingDialog>()->AutoEscapeClose = !on;
    GetComponent<BackKeyStopper>()->SetEnabled(on);
}

void GiftboxExtraRewardsDialog::Claim(Callback<> onClaimed, Callback<> onFail) {
    SetClaiming(true);
    const auto claimed = [this, onClaimed](const DataMainServer::Giftboxes::ClaimExtraRewardsRes& answer) {
        // The caller's callback runs first, so TryClaimRewards can start hiding its spinner and
        // set the fade target before the card moves, or before the dialog closes for lack of a
        // reward.
        onClaimed();
        PushCardToMiddleAndAllowClaimingReward(answer.Rewards);
    };
    const auto failed = [this, onFail] {
        // The claiming state is undone before onFail, so after a click the offer can be tried
        // again, while TryClaimRewards closes the dialog.
        SetClaiming(false);
        onFail();
    };
    _giftboxManager->ClaimExtraRewards(_giftboxManager->LastKnownSecurityGuid, {this, claimed}, {this, failed});
}

void GiftboxExtraRewardsDialog::ClearTheStage() {
    _buttonsCanvasGroup->SetInteractable(false);
    // Relative makes 350 a distance from the present position. The fade starts at 0.2 seconds and
    // ends with the slide at 0.4, and only then are the buttons deactivated.
    Tween::AnchoredX(&_buttonsCanvasGroup->GetRect(), 350, 0.4f).Relative().Ease(Ease::OutSine);
    Tween::Fade(_buttonsCanvasGroup, 0, 0.2f).Delay(0.2f).Ease(Ease::OutSine).OnComplete(this, [this] {
        _buttonsCanvasGroup->SetActive(false);
    });
}

void WildCardDialog::Set(const BoxRewards& rewards) {
    // No claim is sent for these rewards; the manager is told of them under a newly made box id.
    _giftboxManager->InformRewardsEarnedFromExternalSource(_giftboxManager->NewBoxId(), rewards);
    HoldCounters();
    StartCardHovering();
    // With the further half second inside the push, the card can be turned 1.25 seconds after Set
    // at the earliest.
    RunAfter(0.75f, [this, rewards] { PushCardToMiddleAndAllowClaimingReward(rewards); });
}

}
