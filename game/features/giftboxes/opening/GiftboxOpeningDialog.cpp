/*
 * Plays the opening of one box as a chain of coroutines, with Open at the top. The server is asked
 * for the contents while the box still fades in, and its answer reaches the routine through the
 * optional rewards, which Open polls until it is filled. Then the cards come one after the other,
 * followed by the summary and, if allowed, an offer. Set has to come before Start, which closes
 * the dialog at once if no type is there. Every way out passes Closed, whose work is done once.
 */
#include "game/features/giftboxes/opening/GiftboxOpeningDialog.h"

#include "engine/ui/EventSystem.h"
#include "game/features/collections/charges/DiceChargesCounter.h"
#include "game/features/collections/unlocked/NewCollectableUnlockedDialog.h"
#include "game/features/giftboxes/offers/CardRevealDialogs.h"
#include "game/features/giftboxes/offers/GiftboxChances.h"
#include "game/features/giftboxes/offers/GiftboxSellOffer.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/device/KivoInput.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/giftboxes/GiftboxList.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/LaterDialog.h"

namespace kivo {

KIVO_COMPONENT(GiftboxOpeningDialog)

void GiftboxOpeningDialog::Describe(Fields& f) {
    f("giftboxViews", giftboxViews).Required()("giftboxSummaryView", giftboxSummaryView).Required();
    f("userCoinsText", userCoinsText).Required()("diceChargesCounter", diceChargesCounter).Required();
    f("cardTargetPoint", cardTargetPoint).Required()("boxNameText", boxNameText).Required();
    f("bottomPromptCanvasGroup", bottomPromptCanvasGroup).Required()("bottomPromptText", bottomPromptText).Required();
    f("giftboxAppearSound", giftboxAppearSound)("giftboxOpeningSound", giftboxOpeningSound);
    f("giftboxDisappearSound", giftboxDisappearSound);
}

void GiftboxOpeningDialog::Inject(Container& c) {
    container = &c;
    c(dialog, giftboxManager, frameRateControl);
}

void GiftboxOpeningDialog::Set(GiftboxType type, bool showPostOpening) {
    giftboxType = type;
    showPostOpeningDialogs = showPostOpening;
}

void GiftboxOpeningDialog::Start() {
    // The dialog can also fade out without Close having been called here, and Closed has to run
    // then too.
    dialog->OnFadingOut.Subscribe(this, &GiftboxOpeningDialog::Closed);
    if (!giftboxType) {
        LogUtil::LogError("Call Set(GiftboxType) first.");
        return Close(false);
    }
    container->Get<GiftboxChancesCache>()->TryDownloadInfo();
    // The counters stay behind the truth, and are counted up card by card.
    diceChargesCounter->InitializeInactive();
    diceChargesCounter->SetPaused(true);
    userCoinsText->SetPaused(true);
    if (const auto box = container->Get<GiftboxList>()->GetByType(*giftboxType))
        boxNameText->SetText(box->LocalizedName());
    if (auto* music = container->TryGet<MenuMusicManager>())
        music->ChangeToGiftboxMusic();
    // Stays registered until Closed takes it off again.
    giftboxManager->AddHandler(this, 2);
    StartRoutine(Open());
}

void GiftboxOpeningDialog::Update() {
    // Renewed with each frame, so nobody has to switch it off: it runs out after the last update.
    frameRateControl->BurstToHighFPS(0.1f);
}

// What is tapped above the box, a friend's invitation for one, says nothing about it.
bool GiftboxOpeningDialog::Tapped() const {
    // The release counts, not the press. It holds for one frame, so whoever waits for a tap has to
    // ask in each frame.
    if (!KivoInput::GetMouseButtonUp(0))
        return false;
    const Ref<SceneObject> hit = EventSystem::HitAt(Vec2(KivoInput::mousePosition())).object;
    // A hit on nothing counts as well. Only an object that doesn't lie below this dialog's
    // transform swallows the tap.
    const bool tapped = !hit || hit->GetTransform().IsBelow(GetTransform());
    if (tapped)
        container->Get<GiftboxOpeningObserver>()->NotifyTap();
    return tapped;
}

// Spent charges first: the server works out what fits into the balance.
void GiftboxOpeningDialog::RequestRewards() {
    // Shared by three cases: the charges could not be reported, the request failed, or the server
    // answered with another status than SUCCESS. In each of them rewards stays empty, so Closed
    // neither queues further dialogs nor reports an opened box.
    const Callback<> failed(this, [this] {
        Banners::DisplayNotification(Translator::T("NOTIFICATION_ERROR_COMMON"));
        Close(false);
    });
    const auto answered = [this, failed](const DataMainServer::Giftboxes::OpenBoxRes& answer) {
        if (answer.Status != DataMainServer::Giftboxes::OpenBoxStatus::SUCCESS)
            return failed();
        // Filling this releases the wait in Open.
        rewards = answer.Rewards;
        extraRewardCount = answer.ExtraRewardCount;
    };
    const auto open = [this, answered, failed] {
        // Reporting the charges takes time, and the dialog may have been closed meanwhile; then
        // the box is not opened at all.
        if (!closed)
            giftboxManager->OpenBox(*giftboxType, {this, answered}, failed);
    };
    container->Get<ChargesManager>()->RunAfterReportingConsumedCharges({this, open}, failed);
}

Routine GiftboxOpeningDialog::Open() {
    co_await Seconds(0.15f);
    // Asked before the box is looked up and faded in, so that the animation covers the time the
    // server needs.
    RequestRewards();
    const auto box = giftboxViews->FindViewForBox(*giftboxType);
    if (!box) {
        LogUtil::LogError("Unable to find box view for giftbox type {0}.", *giftboxType);
        // The request is under way already, so its answer is awaited even without a picture. With
        // rewards filled, Closed still queues the dialogs that follow an opening.
        co_await Until([this] { return rewards.has_value(); });
        Close(true);
        co_return;
    }
    SoundManager2D::playOneShotSound(giftboxAppearSound);
    co_await box->FadeInBox().Ended();
    // The fade and the request run side by side; the slower of the two decides when the box can be
    // tapped.
    co_await Until([this] { return rewards.has_value(); });

    box->PlayIdleClosedAnimation();
    co_await AwaitTap("TAP_TO_OPEN");
    SoundManager2D::playOneShotSound(giftboxOpeningSound);
    Tween::Scale(boxNameText->GetTransform().Parent(), 0, 0.25f).Ease(Ease::InBack);
    co_await box->OpenBox().Ended();
    box->PlayIdleOpenedAnimation();
    HideBottomText();
    for (const auto& reward : *rewards)
        co_await ShowReward(box, reward);

    SoundManager2D::playOneShotSound(giftboxDisappearSound);
    co_await box->FadeOutBox().Ended();
    co_await ShowSummary();
    co_await NextFrame();
    Close(true);
}

// Box and reward are taken by value: the coroutine keeps its own copies, which last through all
// its waits.
Routine GiftboxOpeningDialog::ShowReward(Ref<GiftboxBoxView> box, Shared<BoxRewardItem> reward) {
    const auto view = giftboxViews->FindViewForReward(*reward);
    if (!view) {
        LogUtil::LogError("Unable to find reward view for reward with type {0}.",
                          static_cast<int>(DataMainServer::Giftboxes::GiftboxRewardType(reward->Type)));
        co_return;
    }
    box->PlayItemAnimation();
    const auto card = giftboxViews->SpawnCard(*cardTargetPoint->Parent());
    card->Set(view->GetCardFace(*reward));

    bool hurried = false; // a tap during the flight finishes the reveal as well
    std::vector<Tween> movements{card->AnimateFlying(box->CardOriginPoint(), *cardTargetPoint)};
    co_await Hurried(movements, hurried);
    movements = {view->ShowReward(*reward, *card)};
    // If the flight was cut short, hurried is still true here, and the reveal is completed without
    // waiting for a single frame.
    co_await Hurried(movements, hurried);
    box->InstantlyFinishLastAnimation();
    co_await AwaitTap("TAP_TO_CONTINUE");
    HideBottomText();

    hurried = false;
    movements = {card->AnimateHiding(), view->HideReward()};
    co_await Hurried(movements, hurried);
    // Only now, after both movements: the coin view starts its particles from this card's
    // transform, and clears them away at the end of HideReward.
    card->Owner().Destroy();
}

Routine GiftboxOpeningDialog::Hurried(std::vector<Tween> movements, bool& hurried) {
    // Ends when all movements have run out or a tap comes. The flag belongs to the caller, so one
    // tap can carry over into the next call; the caller resets it where a new tap shall be needed.
    while (!hurried && std::ranges::any_of(movements, [](const Tween& movement) { return movement.IsActive(); })) {
        co_await NextFrame();
        hurried = Tapped();
    }
    if (!hurried)
        co_return;
    // Completing jumps to the end state, whereas killing would leave card and view halfway.
    for (const Tween& movement : movements)
        movement.Complete();
    SoundManager2D::stopAllOneShotSounds();
}

Routine GiftboxOpeningDialog::AwaitTap(const char* promptKey) {
    bottomPromptText->SetText(Translator::T(promptKey));
    bottomPromptCanvasGroup->SetActive(true);
    // A fade-out begun by HideBottomText may still be running, and would deactivate the prompt
    // when it ends.
    Tween::Kill(bottomPromptCanvasGroup);
    Tween::Fade(bottomPromptCanvasGroup, 1, 0.35f);
    // Waits a frame before it first asks, so the tap that ended the step before isn't counted a
    // second time.
    do
        co_await NextFrame();
    while (!Tapped());
}

void GiftboxOpeningDialog::HideBottomText() {
    Tween::Kill(bottomPromptCanvasGroup);
    Tween::Fade(bottomPromptCanvasGroup, 0, 0.35f).OnComplete(this, [this] {
        bottomPromptCanvasGroup->SetActive(false);
    });
}

Routine GiftboxOpeningDialog::ShowSummary() {
    // Only pieces that found a slot count: 10 pieces with 4 duplicates make 6, and more duplicates
    // than pieces make 0.
    int pieces = 0;
    for (const auto& reward : *rewards)
        if (reward->Type == DataMainServer::Giftboxes::GiftboxRewardType::COLLECTABLE)
            pieces += std::max(0, reward->Count - reward->DuplicateCardsCount);
    // The charges counter is released as the summary begins, the coin counter when its cards have
    // appeared.
    diceChargesCounter->SetPaused(false);
    co_await Seconds(giftboxSummaryView->DisplaySummary(*rewards, pieces));
    userCoinsText->SetPaused(false);
    co_await Until([this] { return Tapped(); });
    if (!showPostOpeningDialogs || !FirebaseRemote::Bool(FirebaseRemoteKeys::ShowGiftboxOfferOpeningDialog, true))
        co_return;

    giftboxSummaryView->HidePrompt(); // it would show beneath the offer
    auto* store = container->Get<IAPStore>();
    const Ref<IDialog> offer = GiftboxSellOfferDialog::Open(
        *container->Get<DialogManager>(), store->DidPurchaseAnyGiftbox() ? 1 : 2, "GiftboxOpeningDialog");
    // After a purchase nothing else is queued. When the routine later reaches its own Close(true),
    // Closed has already run and ignores it.
    store->OnPurchaseSuccess.Subscribe(this, [this] {
        LogUtil::Log("closing giftboxOpening because a purchase occurred.");
        Close(false);
    });
    co_await NextFrame();
    // An offer that is gone, or that never opened, ends the wait just as a hidden one does.
    co_await Until([&offer] { return !offer || offer->CurrentState() == DialogState::HIDDEN; });
    container->Get<GiftboxOpeningObserver>()->NotifyTap(); // the next offer may open under the player's next click
}

void GiftboxOpeningDialog::Close(bool showExtraDialogs) {
    // Set before Closed, which reads it. When the dialog fades out without Close, the initial true
    // applies.
    withExtraDialogs = showExtraDialogs;
    Closed();
    dialog->CloseDialog();
}

void GiftboxOpeningDialog::Closed() {
    // Close calls this directly, and the fading dialog calls it again; only the first call does
    // the work. The flag also keeps a late RequestRewards from opening the box.
    if (std::exchange(closed, true))
        return;
    giftboxManager->RemoveHandler(this);
    if (auto* music = container->TryGet<MenuMusicManager>())
        music->ChangeToMenuMusic();
    if (!rewards) // the next opening would fail like this one
        return;
    if (withExtraDialogs && showPostOpeningDialogs)
        QueuePostOpeningDialogs();
    container->Get<GiftboxOpeningObserver>()->NotifyGiftboxOpened();
}

void GiftboxOpeningDialog::QueuePostOpeningDialogs() {
    auto* queue = container->TryGet<StartSequence>();
    if (!queue)
        return;
    // Taken out here for the lambda below, which runs when this dialog may be gone and therefore
    // captures no this.
    const Ref<DialogManager> dialogs = container->Get<DialogManager>();
    if (extraRewardCount > 0)
        queue->AddDialog(LaterDialog<GiftboxExtraRewardsDialog>(*container, [](auto& offer) { offer.ShowOffer(); }));
    for (auto* tracker : container->Get<AllCollectionResolver>()->ResolveAll<CollectionGiftboxTracker>()) {
        const std::string& id = tracker->CollectionId;
        auto* seen = container->Get<LastSeenUnlockedDialogTimeProvider>(id);
        // A collection is skipped if its configuration doesn't want this screen, or if nothing
        // worth showing has changed since its last one.
        if (!container->Get<ICollectableManager>(id)->Config()->ShowUnlockedItemsAfterGiftboxOpening ||
            !NewCollectableUnlockedDialog::ShouldShow(tracker->GetChanges(seen->LastSummaryScreenDisplayTimeUtc)))
            continue;
        // Asked again when its turn comes: the extra card may have completed one more.
        queue->AddDialog(BehaviourDialog::Create([dialogs, tracker, seen]() -> Ref<IDialog> {
            const GetChangesRes changes = tracker->GetChanges(seen->LastSummaryScreenDisplayTimeUtc);
            if (!NewCollectableUnlockedDialog::ShouldShow(changes))
                return nullptr;
            const auto unlocked = dialogs->CreateDialog<NewCollectableUnlockedDialog>();
            unlocked->Set(tracker->CollectionId, changes.UnlockedItems);
            return unlocked->GetComponent<IDialog>();
        }));
    }
}

}
