/*
 * Runs the season's main dialog from opening to closing. Start dresses it, builds the rows and
 * plans what it does by itself: the notice of risen levels, the first scroll and the pointing
 * hand, which Update ends at a touch. A click on a row comes to Click, which claims, offers to
 * double or refuses, and a claim that succeeds ends in ShowReward, which then scrolls on to what
 * is next. Changes of the pass come back as events that refresh the header and rebuild the rows,
 * reusing those already made.
 */
#include "game/features/battle_pass/track/BattlePassEventDialog.h"

#include "engine/core/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/features/adverts/rewarded/WatchAdToDoubleDialog.h"
#include "game/features/battle_pass/BattlePassMiniButton.h"
#include "game/features/battle_pass/selling/PassDialogs.h"
#include "game/features/battle_pass/track/TicketCelebration.h"
#include "game/features/collections/unlocked/ItemDialogs.h"
#include "game/features/giftboxes/offers/CardRevealDialogs.h"
#include "game/features/giftboxes/opening/GiftboxOpeningDialog.h"
#include "game/features/rewards/scratch_cards/ScratchCardContainerDialog.h"
#include "game/features/rewards/wheels/SpinTheWheelContainerDialog.h"
#include "game/foundation/device/KivoInput.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/DialogSimple.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "game/ui/widgets/ScrollRectPosition.h"
#include "protocol/clients/BattlePassService.h"

namespace kivo {

KIVO_COMPONENT(BattlePassEventDialog)

void BattlePassEventDialog::Describe(Fields& f) {
    PassScreen::Describe(f);
    f("rowTemplate", rowTemplate)("finalRow", finalRow)("infiniteRow", infiniteRow)("scroll", scroll);
    f("tooLowLevelPanel", tooLowLevelPanel)("progressPanel", progressPanel)("content", content);
    f("updateGamePrompt", updateGamePrompt)("buyButton", buyButton)("boostButton", boostButton);
    f("activeBadge", activeBadge)("premiumIndicators", premiumIndicators)("closeButton", closeButton);
    f("_turnOnWhenPassIsComplete", _turnOnWhenPassIsComplete)("_turnOnWhenPassIsIncomplete",
                                                              _turnOnWhenPassIsIncomplete);
    f("infoButton", infoButton)("seasonText", seasonText)("levelText", levelText)("pointsText", pointsText);
    f("tooLowLevelText", tooLowLevelText);
    f("pointsFill", pointsFill)("topImageRoot", topImageRoot)("celebration", celebration);
}

void BattlePassEventDialog::Inject(Container& c) {
    PassScreen::Inject(c);
    flights.Inject(c);
}

Ref<BattlePassEventDialog> BattlePassEventDialog::Open(DialogManager& dialogs) {
    const auto opened = dialogs.CreateDialog<BattlePassEventDialog>("UI/SeasonPassDialog");
    const Ref<DialogFadeTo> frame = opened->GetComponent<DialogFadeTo>();
    frame->OverridePunchFactor(0.2f);
    // Without the menu's button on screen the frame keeps its own way of fading out.
    if (const auto button = World::Current().Find<BattlePassMiniButton>())
        frame->SetFadeOutTransform(&button->GetRect());
    return opened;
}

Ref<IDialog> BattlePassEventDialog::Dialog() const {
    return GetComponent<IDialog>();
}

void BattlePassEventDialog::PlayBuyAnim() {
    RunNextFrame([this] { celebration->Play(); });
}

void BattlePassEventDialog::Start() {
    Analytics::Event("BattlePass_MainDialogShown");
    // Both handlers are added before the early returns below, so OnDestroy has them to remove on
    // whichever path Start ends.
    container->Get<ScratchCardClaim>()->AddHandler(this, 1);
    container->Get<GiftboxManager>()->AddHandler(this, 2);
    if (informer->ShouldHideAllDialogs)
        return Dialog()->CloseDialog();
    content->SetActive(pass->CanDisplayEvent());
    updateGamePrompt->SetActive(!pass->CanDisplayEvent());
    if (!pass->CanDisplayEvent())
        return;

    const BattlePassSeasonData& season = pass->GetCurrentSeasonData();
    Dress();
    season.SpawnBehind(*container, season.Particles, *seasonalImage->GetTransform().Parent());
    season.SpawnBehind(*container, season.MainDialogTopBackground, *topImageRoot);
    closeButton->click.bound.clear(); // the frame would close at once
    closeButton->OnClick(this, &BattlePassEventDialog::CloseClick);
    infoButton->OnClick(
        this, [this] { dialogManager->CreateDialog<BattlePassInfoDialog>()->MakePlayButtonFunctionAsCloseButton(); });

    Refresh();
    // A build may still be waiting between frames. It is stopped before another starts, so that
    // two never fill the same rows side by side.
    building.Stop();
    building = StartRoutine(BuildRows(true));
    const auto refreshAtOnce = [this] {
        Refresh();
        building.Stop();
        building = StartRoutine(BuildRows(false));
    };
    representation->OnChanged.Subscribe(this, refreshAtOnce);
    container->Get<MainServerConnection>()->BattlePassService->OnBattlePassPurchaseProcessed.Subscribe(
        this, [this, refreshAtOnce](const DataMainServer::BattlePassService::BattlePassPurchaseProcessedEvt& event) {
            // The event may come without user information, and only one that reports the paid pass
            // is celebrated.
            if (!event.UserInfo || !event.UserInfo->DidPurchasePaidPass)
                return;
            celebration->Play();
            RunNextFrame(refreshAtOnce);
        });
    informer->OnEnded.Subscribe(this, [this] { Dialog()->CloseDialog(); });

    auto& seen = *container->Get<BattlePassProgressHelperPrefs>();
    // Compares the level last seen here with the current one: last seen 4 and now 6 brings the
    // notice. Marking the progress as seen keeps the next opening from announcing the same levels
    // again.
    const bool hasRisen = seen.GetLastSeenProgress().Level < pass->GetCurrentLevel();
    if (hasRisen) {
        seen.MarkCurrentProgressAsSeen();
        ShowNotice(progressPanel, 0.2f, 2);
        // The notice takes 0.2 seconds to fade in and stays for 2, so the shine comes at 2.2, just
        // as it begins to fade. The first scroll waits as long, and only 1 second when there is no
        // notice.
        shineComing = RunAfter(2.2f, [this] { celebration->Shine(); });
    }
    firstScroll = StartRoutine(ScrollAtOpening(hasRisen ? 2.2f : 1));
    handComing = RunAfter(3.5f, [this] { PointAtFirstClaimable(); });
}

void BattlePassEventDialog::OnDestroy() {
    container->Get<ScratchCardClaim>()->RemoveHandler(this);
    container->Get<GiftboxManager>()->RemoveHandler(this);
    // The hand is shared through the container, so it is stopped only if this dialog set it going.
    if (_isHandAnimatingNow)
        container->Get<TutorialHandController>()->StopInstant();
}

// A touch anywhere ends whatever the dialog does by itself.
void BattlePassEventDialog::Update() {
    if (!KivoInput::GetMouseButtonDown(0))
        return;
    HideNotice(tooLowLevelPanel);
    HideNotice(progressPanel);
    StopHand();
    // Only the opening scroll is cut short. The one that follows a claim runs on, as firstScroll
    // is no longer running by then. The tween is killed apart from the routine, since stopping the
    // routine alone would leave the content moving.
    if (firstScroll.IsRunning())
        Tween::Kill(scroll->ScrollRect()->Content());
    firstScroll.Stop();
    shineComing.Stop();
}

void BattlePassEventDialog::CloseClick() {
    // A second click while the dialog is closing does nothing, so the offer is not queued nor the
    // dialog closed twice.
    if (std::exchange(_dialogClosing, true))
        return;
    PassPrompts& prompts = *container->Get<PassPrompts>();
    // The exchange stands last, so the flag is set only when the offer is really made. It lives in
    // PassPrompts and not here, so it still holds when the dialog is opened again in the same run.
    if (!pass->DidBuyPass() && pass->CanDisplayEvent() && !std::exchange(prompts.wasOfferedOnClosing, true))
        container->Get<StartSequence>()->InsertDialog(0, SeasonPassPurchaseDialogName::Get());
    Dialog()->CloseDialog();
}

// --- what it shows

void BattlePassEventDialog::Refresh() {
    seasonText->SetText(pass->SeasonName());
    buyButton->SetActive(!pass->DidBuyPass());
    boostButton->SetActive(pass->DidBuyPass() && !pass->DidPurchaseBoost());
    activeBadge->SetActive(pass->DidBuyPass());
    ShowAll(premiumIndicators, pass->DidPurchaseBoost());
    // Levels count from 0 in the code and from 1 on screen.
    levelText->SetText(std::to_string(pass->GetCurrentLevel() + 1));
    pointsText->SetText(pass->PointsText());
    pointsFill->Set(pass->GetFill(pass->GetCurrentLevel()), 0.35f);
    ShowAll(_turnOnWhenPassIsComplete, pass->AreAllStandardPassPointsCollected());
    ShowAll(_turnOnWhenPassIsIncomplete, !pass->AreAllStandardPassPointsCollected());
}

// At the opening the rows come six a frame.
Routine BattlePassEventDialog::BuildRows(bool paced) {
    // Without levels the final row would be asked to show level -1.
    if (pass->LevelCount() == 0)
        co_return;
    // The final row is filled before the first wait, and the listed ones follow. With 50 levels
    // that is level 49 first, then 0 to 48.
    ShowLevel(pass->LevelCount() - 1);
    for (int level = 0; level < pass->LevelCount() - 1; ++level) {
        // Level 0 waits as well, so a paced build lets a frame pass before it makes its first
        // listed row.
        if (paced && level % 6 == 0)
            co_await NextFrame();
        ShowLevel(level);
    }
    infiniteRow->SetActive(true);
    // Rows made meanwhile were added to the template's parent, so the infinite row is moved to the
    // end again.
    infiniteRow->GetTransform().SetAsLastSibling();
    ShowLevel(pass->GetCurrentDisplayedInfLevelNumber());
}

// Finds the view for a level, and makes it if it is a listed one not asked for before. With 50
// levels, 0 to 48 live in _itemPool, 49 is the final row, and an infinite level shares the single
// infiniteRow. Rows are kept and filled anew rather than destroyed, so a later refresh costs no
// instantiation.
BattlePassLevelView& BattlePassEventDialog::RowOf(int level) {
    if (level >= pass->LevelCount() - 1)
        return pass->IsInfiniteLevel(level) ? *infiniteRow : *finalRow;
    Ref<BattlePassLevelView>& row = _itemPool[level];
    if (!row) {
        row = container->Instantiate(&rowTemplate->Owner(), rowTemplate->GetTransform().Parent())
                  ->GetComponent<BattlePassLevelView>();
        row->Owner().SetName("Level" + std::to_string(level + 1));
        row->SetActive(true);
    }
    return *row;
}

void BattlePassEventDialog::ShowLevel(int level) {
    BattlePassLevelView& row = RowOf(level);
    // A failure is logged and goes no further, so one row that can't be set does not end the build
    // of the others.
    const auto set = [this, &row, level] {
        try {
            row.Set(level, {this, [this, level] { Click(level, false); }},
                    {this, [this, level] { Click(level, true); }});
        } catch (const std::exception& problem) {
            LogUtil::LogException(problem, "Failed to Set BattlePassLevelView");
        }
    };
    // A listed row keeps its level for good and is set in place. The infinite row is the one whose
    // level moves on, and it fades out and in around the change. A row that was never set has
    // CachedLevel -1 and takes the other branch, where it is filled without fading.
    if (row.CachedLevel == level)
        set();
    else
        row.PlayChangeAnimation({this, set});
}

// Starts from nothing even if the notice is half faded, as the former tween is killed first. In
// all it lasts two fades and the stay: 0.35, 2 and 0.35 make 2.7 seconds for the low level panel.
// It ends inactive, which is how Refuse and HideNotice know that it is gone.
void BattlePassEventDialog::ShowNotice(const Ref<CanvasGroup>& notice, float fadeSeconds, float stays) {
    Tween::Kill(notice);
    notice->alpha = 0;
    notice->SetActive(true);
    Tween::Fade(notice, 1, fadeSeconds).Ease(Ease::OutSine).OnComplete(this, [=] {
        Tween::Fade(notice, 0, fadeSeconds).Delay(stays).Ease(Ease::OutSine).OnComplete([=] {
            notice->SetActive(false);
        });
    });
}

void BattlePassEventDialog::HideNotice(const Ref<CanvasGroup>& notice) {
    if (!notice->Owner().IsActiveSelf())
        return;
    // Killing the tween also drops its completion, which would otherwise begin the slow fade with
    // its delay. The new fade sets out from whatever alpha has been reached.
    Tween::Kill(notice);
    Tween::Fade(notice, 0, 0.2f).Ease(Ease::OutSine).OnComplete([=] { notice->SetActive(false); });
}

void BattlePassEventDialog::PointAtFirstClaimable() {
    const auto first = pass->GetFirstClaimableRewardIndex();
    // The hand stays away when there is nothing to claim or when another dialog is in front, as it
    // would point at a covered button.
    if (!first || dialogManager->ForemostDialog() != Dialog())
        return;
    const RectTransform& button = RowOf(first->level).Item(first->isPremium).ClaimButton()->GetRect();
    container->Get<TutorialHandController>()->PlayClick(RectTransformUtils::GetRectCenterScreenPosition(button), 0,
                                                        Dialog()->DialogCamera().Get());
    _isHandAnimatingNow = true;
}

void BattlePassEventDialog::StopHand() {
    // Stops the hand that is still to come as well as the one that is playing. The exchange makes
    // repeated calls harmless to a hand that others started.
    handComing.Stop();
    if (std::exchange(_isHandAnimatingNow, false))
        container->Get<TutorialHandController>()->Stop();
}

void BattlePassEventDialog::ScrollToWhatIsNext(float delay) {
    if (_itemPool.empty())
        return;
    const auto first = pass->GetFirstClaimableRewardIndex();
    // Goes to the first claimable level or else the current one, but no further than the last
    // listed row. With rows 0 to 48, level 49 or 60 both scroll to row 48. The check for an empty
    // pool is needed because rbegin would have no element to give.
    const int level = std::clamp(first ? first->level : pass->GetCurrentLevel(), 0, _itemPool.rbegin()->first);
    scroll->ScrollTo(&RowOf(level).GetRect(), true, {}, delay);
}

Routine BattlePassEventDialog::ScrollAtOpening(float delay) {
    co_await Seconds(delay);
    ScrollToWhatIsNext(0);
    co_await Seconds(0.5f); // as long as it scrolls, a touch holds the list
}

// --- claims

void BattlePassEventDialog::Click(int level, bool isPremium) {
    const PassProgress::Claimability can = pass->CanClaim(level, isPremium);
    // The reason is read only on refusal. A claim can go on with the reward that came with the
    // answer.
    if (!can)
        return Refuse(level, isPremium, *can.whyNot);
    StopHand();
    // Free coins or charges are not claimed here: the offer's dialog does it, with or without the
    // advert.
    if (!isPremium && pass->IsCoinsOrChargesFreeReward(level))
        return OfferToDouble(level, can.reward);

    pass->ClaimReward(
        level, isPremium ? PassType::PAID : PassType::FREE,
        Callback<const BattlePassHelper::ClaimData&>(this, [this](const auto& claim) { ShowReward(claim); }));
    // For the free reward of the last standard level, level 49 of 50, the ticket is offered 2
    // seconds later, once for each opening of the dialog. Coins and charges have returned above
    // and don't get here.
    if (level == pass->LevelCount() - 1 && !pass->DidBuyPass() && !std::exchange(_purchaseAfterLastClaimShown, true))
        RunAfter(2, [this] { OpenPurchase(); });
}

void BattlePassEventDialog::OfferToDouble(int level, const PassReward& reward) {
    using ClaimData = BattlePassHelper::ClaimData;
    // A reward without coins counts as 0. One of 100 coins and 3 charges is offered as 200 and 6.
    const AdReward normal{reward->CoinReward ? std::int64_t(reward->CoinReward->CoinAmount) : 0, int(reward->Charges)};
    const Callback<const ClaimData&> show(this, [this](const ClaimData& claim) { ShowReward(claim); });
    // Builds a function and claims nothing yet. The offer gets one for the plain claim and one for
    // the claim after the advert, and either adds ShowReward to the outcome's success.
    const auto claim = [pass = pass, level, show](bool watchedAd) {
        return [=] {
            const RpcEventDistributor<ClaimData> outcome = pass->ClaimReward(level, PassType::FREE, watchedAd);
            outcome.OnSuccess->Add(show);
            return outcome;
        };
    };
    const auto offer = dialogManager->CreateDialog<WatchAdToDoubleDialog>();
    offer->Set<ClaimData>("BattlePass", normal, {normal.Coins * 2, normal.Charges * 2}, {}, {}, claim(false),
                          claim(true), false);
    informer->OnEnded.Subscribe(offer.Get(), &WatchAdToDoubleDialog::Withdraw); // the season's end pays it as it is
}

void BattlePassEventDialog::Refuse(int level, bool isPremium, PassProgress::CantClaimReason reason) {
    // A reward with a preview of its own shows that, whatever the reason for the refusal. Reasons
    // not named below, such as a missing boost, get no answer.
    if (const Callback<> preview = RowOf(level).Item(isPremium).OverrideCantClaimClick())
        preview();
    else if (reason == PassProgress::CantClaimReason::TOO_LOW_LEVEL) {
        // A panel that is still up is left alone, so repeated clicks don't start its fade over.
        if (tooLowLevelPanel->Owner().IsActiveSelf())
            return;
        tooLowLevelText->SetText(Translator::T("REACH_SEASON_LEVEL", level + 1));
        ShowNotice(tooLowLevelPanel, 0.35f, 2);
    } else if (reason == PassProgress::CantClaimReason::NOT_PURCHASED)
        OpenPurchase();
}

void BattlePassEventDialog::ShowReward(const BattlePassHelper::ClaimData& claim) {
    const PassReward reward = claim.Reward->ClaimedReward;
    if (!reward)
        return;
    // Layout is brought up to date first, so that the flights set out from where the item now
    // stands.
    Canvas::UpdateAll();
    const Vec2 source = RewardFlights::PointOf(RowOf(claim.LevelNumber).Item(claim.IsPaidPass));
    const auto unlock = [this](int itemId, const std::string& collectionId) {
        dialogManager->CreateDialog<CollectionItemUnlockedDialog>()->Play(collectionId, itemId, {});
    };

    // The parts are tested one by one and not as alternatives, since a reward may hold several of
    // them.
    if (reward->HasWildCard && claim.Reward->ClaimedRewardRes)
        dialogManager->CreateDialog<WildCardDialog>()->Set(claim.Reward->ClaimedRewardRes->WildCardRewards);
    if (reward->Charges > 0) {
        flights.HoldCharges();
        flights.FlyCharges(source, {.count = reward->Charges});
    }
    if (reward->CoinReward && reward->CoinReward->CoinAmount > 0) {
        flights.HoldCoins();
        flights.FlyCoins(source, {.count = reward->CoinReward->CoinAmount, .shape = RewardFlights::From::Panel});
    }
    if (reward->DiceToUnlock > 0)
        unlock(reward->DiceToUnlock, CollectionIds::Dice);
    if (reward->BaseSpinTheWheelSpinTickets > 0)
        SpinTheWheelContainerDialog::Open(*dialogManager)->ShowBasicNonHourlyWheel();
    if (reward->CollectableReward)
        unlock(reward->CollectableReward->ItemIdToGive, reward->CollectableReward->CollectionId);
    ScrollToWhatIsNext(1);
}

bool BattlePassEventDialog::OnTicketReceived() {
    // The result says whether a ticket was there and its opening dialog was made.
    const std::optional<GiftboxType> ticket = container->Get<GiftboxManager>()->GetAnyTicket();
    if (ticket)
        dialogManager->CreateDialog<GiftboxOpeningDialog>()->Set(*ticket, true);
    return ticket.has_value();
}

// Further tickets wait for the menu's next opening.
bool BattlePassEventDialog::OnTicketPurchased() {
    const ScratchCardClaim& cards = *container->Get<ScratchCardClaim>();
    // The answer is true even when no card is there to be opened.
    if (const std::optional<int> tier = cards.TierToOpen())
        ScratchCardContainerDialog::Open(*dialogManager)->ShowScratchCard(*tier, "BattlePass", cards.Origin());
    return true;
}

}
