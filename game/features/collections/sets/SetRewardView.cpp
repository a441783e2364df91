/*
 * Shows a set's progress and claims its reward, with an animation in which the gift opens.
 * SetRewardView::Set draws the state from ISetRewards; TryClaim sends the request and raises
 * `claiming`, which holds back most redrawing until Claimed has the reward. Claimed then hands
 * over to SetRewardCollectedAnimation, which calls back in the moment the closed gift is
 * invisible, so that the view can swap it for the opened one. If the page is left midway, the
 * animation is tidied up when it is enabled again.
 */
#include "game/features/collections/sets/SetRewardView.h"

#include "game/features/collections/unlocked/Celebration.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/CoinsGained.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "protocol/clients/SetsService.h"

namespace kivo {

KIVO_COMPONENT(SetRewardCollectedAnimation)
KIVO_COMPONENT(SetRewardView)

void SetRewardCollectedAnimation::Describe(Fields& f) {
    f("gift", gift).Required()("giftTarget", giftTarget).Required()("background", background).Required();
    f("box", box).Required();
    f("texts", texts).Required()("coinsText", coinsText).Required()("chargesText", chargesText).Required();
    f("continueFade", continueFade)
        .Required()("continueButton", continueButton)
        .Required()("fireworks", fireworks)
        .Required();
    f("fireworkSound", fireworkSound)("cheerSound", cheerSound)("whooshSound", whooshSound)("moneySound", moneySound);
}

void SetRewardCollectedAnimation::PlayAnimation(const DataMainServer::ClaimableReward::Reward& reward,
                                                Callback<> onReturned, Callback<> onReadyToOpen) {
    // A reward may come without coins; it then reads 0.
    coinsText->SetText(GameUtil::FormatWithCommas(reward.CoinReward ? reward.CoinReward->CoinAmount : 0));
    chargesText->SetText(GameUtil::FormatWithCommas(reward.Charges));
    StartRoutine(Play(std::move(onReturned), std::move(onReadyToOpen)));
}

// Leaving the page ends the show midway; its darkness must not meet whoever comes back.
void SetRewardCollectedAnimation::OnEnable() {
    // tidyUp is still set only if Play was cut off. The exchange empties it before it runs, so
    // that it can't run twice.
    if (tidyUp)
        RunNextFrame(std::exchange(tidyUp, nullptr));
}

// Runs in four stages: darken, carry the gift to the middle, open it, and wait for the press that
// sends it home. The button to continue appears after 0.25 + 0.5 + 0.1 + 1.9 = 2.75 seconds.
Routine SetRewardCollectedAnimation::Play(Callback<> onReturned, Callback<> onReadyToOpen) {
    background->FadeIn(0.25f);
    // A canvas of its own with overridden sorting lets the gift be drawn by its own order, apart
    // from its parent's. GetOrAdd takes up the canvas that a broken-off run has left behind.
    const Ref<Canvas> lifted = gift->Owner().GetOrAddComponent<Canvas>();
    lifted->overrideSorting = true;
    lifted->sortingOrder = 14;
    const Vec2 home = gift->AnchoredPosition();
    // Puts the end state in place without the way there. It has to hold `home` from before the
    // first move, and it calls onReadyToOpen even if Play had already done so; that callback must
    // therefore bear a second call.
    tidyUp = [this, lifted, home, onReadyToOpen] {
        background->FadeOut(0, {}, true);
        box->FadeIn(0, {}, true);
        Tween::Kill(gift);
        gift->SetAnchoredPosition(home);
        gift->SetLocalScale(Vec3(1));
        lifted->overrideSorting = false;
        fireworks->SetActive(false);
        onReadyToOpen();
    };
    co_await Seconds(0.25f);

    SoundManager2D::playOneShotSound(whooshSound);
    // LocalMove works in the parent's space, so the target's world position is converted first.
    const Vec3 middle = gift->Parent()->InverseTransformPoint(giftTarget->Position()); // the page may still slide in
    Tween::LocalMove(gift, middle, 0.5f).Ease(Ease::OutSine);
    Tween::Scale(gift, 1.6f, 0.5f).Ease(Ease::OutSine);
    co_await Seconds(0.5f);

    SoundManager2D::playOneShotSound(cheerSound);
    Celebrate(*this, fireworks, fireworkSound);
    box->FadeOut(0.1f);
    co_await Seconds(0.1f);
    // The box has just faded out, so the change from closed to opened gift goes unseen between the
    // two fades.
    onReadyToOpen();
    box->FadeIn(0.1f, {}, true);
    texts->FadeIn(0.25f);
    co_await Seconds(1.9f);

    // Reset for each run, or the press from an earlier one would end the wait at once.
    continued = false;
    continueFade->FadeIn(0.25f);
    continueButton->OnClick(this, [this] { continued = true; });
    co_await Until([this] { return continued; });

    SoundManager2D::playOneShotSound(moneySound);
    SoundManager2D::playOneShotSound(whooshSound);
    background->FadeOut(0.25f);
    Tween::Scale(gift, 1, 0.35f).Ease(Ease::InSine);
    co_await Tween::AnchoredPosition(gift, home, 0.35f).Ease(Ease::InSine).Ended();
    // Cleared before the canvas is destroyed, because tidyUp would still reach for it. From here
    // on the gift is home and there is nothing left to repair.
    tidyUp = nullptr;
    SceneObject::DestroyComponent(*lifted);
    fireworks->SetActive(false);
    onReturned();
}

void SetRewardView::Describe(Fields& f) {
    f("progressText", progressText).Required()("fillBar", fillBar).Required()("claimButton", claimButton).Required();
    f("collected", collected)
        .Required()("collectable", collectable)
        .Required()("notCollectable", notCollectable)
        .Required();
    f("closedGift", closedGift).Required()("openedGift", openedGift).Required()("animation", animation).Required();
    f("infoArea", infoArea).Required();
    f("TryClaim", &SetRewardView::TryClaim);
}

void SetRewardView::Inject(Container& c) {
    c(claimedSets, mainServer, user, setRewards, dialogManager, dialog);
}

// Can be called again to refresh, and is by Claimed. The first call is known by the empty
// _collectionId, so the id passed in must not be empty; only then is the click on the info area
// hooked up.
void SetRewardView::Set(const std::string& collectionId, int setId) {
    using enum ISetRewards::RewardState;
    if (!IsSet()) {
        fillBar->Set(0, 0);
        infoArea->OnClick(this, [this] { dialogManager->CreateDialog("UI/DiceDialogs/GiftboxChancesDialog"); });
    }
    _collectionId = collectionId;
    _setId = setId;
    const auto [state, itemCount, ownedCount] = setRewards->GetProgress(collectionId, setId);
    progressText->SetText(Format("{0}/{1}", ownedCount, itemCount));
    claimButton->SetActive(state == CanClaim && !claiming);
    // During a claim only the count and the claim button are brought up to date. The gift and the
    // bar keep their old look, or the answer would show the opened gift before the animation gets
    // to it.
    if (state == CanNotClaim_NoRewardForThisSet || claiming)
        return;
    if (state == AlreadyClaimed)
        fillBar->Set(1, 0);
    else
        fillBar->Set(static_cast<float>(ownedCount) / static_cast<float>(std::max(itemCount, 1)), 0.35f);
    collected->SetActive(state == AlreadyClaimed);
    collectable->SetActive(state == CanClaim);
    notCollectable->SetActive(state == CanNotClaim_NotEnoughItems);
    infoArea->SetActive(state == CanNotClaim_NotEnoughItems);
    ShowGift(state == AlreadyClaimed, 0.25f);
}

void SetRewardView::ShowGift(bool isOpened, float seconds) {
    (isOpened ? openedGift : closedGift)->FadeIn(seconds);
    (isOpened ? closedGift : openedGift)->FadeOut(seconds);
}

void SetRewardView::TryClaim() {
    if (claiming || setRewards->GetRewardState(_collectionId, _setId) != ISetRewards::RewardState::CanClaim)
        return;
    // Raised before the request goes out, so a second press is turned away by the check above.
    claiming = true;
    claimButton->SetActive(false);
    DataMainServer::Sets::ClaimRewardForCollectingSetReq request;
    request.SetId = _setId;
    request.CollectionId = _collectionId;
    const Callback<const Shared<DataMainServer::ClaimableReward::Reward>&> present(this, &SetRewardView::Claimed);
    using Answer = DataMainServer::Sets::ClaimRewardForCollectingSetRes;
    // Storing the answer raises OnModified, which SetRewards passes on, while `claiming` is still
    // up. This and the two callbacks below hold copies and the store, not the view.
    const auto take = [store = claimedSets](const Answer& answer) { store->Set(answer.ClaimedSetsInfo); };
    // Rebuilds an answer from what is already stored: nothing if the set isn't marked as claimed,
    // otherwise the stored claims with the coins counted by CoinsGained. Without coins the reward
    // stays empty, and Claimed opens the gift with no show.
    const auto recall = [store = claimedSets, request, coins = CoinsGained(*user)] {
        if (!store->IsClaimed(request.CollectionId, request.SetId))
            return Shared<Answer>();
        Answer answer;
        answer.ClaimedSetsInfo = store->ClaimedSetsInfo;
        if (coins.Count() > 0)
            answer.ClaimedReward.Edit().CoinReward.Edit().CoinAmount = coins.Count();
        return Shared<Answer>(answer);
    };
    const auto failed = [dialog = dialog] {
        if (dialog)
            dialog->CloseDialog();
        Banners::DisplayNotification(Translator::T("UNKNOWN_ERROR"));
    };
    mainServer->SendChange(mainServer->SetsService->ClaimRewardForCollectingSet(request),
                           {take, recall, [present](const Answer& answer) { present(answer.ClaimedReward); }, failed});
}

void SetRewardView::Claimed(const Shared<DataMainServer::ClaimableReward::Reward>& reward) {
    const auto open = [this] {
        // Has to drop before Set is called, which would otherwise return early and leave the old
        // state on view.
        claiming = false;
        ShowGift(true, 0); // in the moment in which the box can't be seen
        Set(_collectionId, _setId);
    };
    // The show needs a reward to tell of and an active object to play on. Failing either, the gift
    // opens right away, so that `claiming` doesn't stay up.
    if (reward && Owner().IsActive())
        animation->PlayAnimation(*reward, {}, {this, open});
    else
        open();
}

}
