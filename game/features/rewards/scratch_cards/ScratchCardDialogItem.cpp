/*
 * Runs one scratch card from offer to payout. A ticket may be there at the start, come from a
 * purchase, be taken for free, or turn up after a new log-in; each way leads to
 * TryStartScratching, which claims it at most once per card. The claim's answer then starts
 * Scratch, which plays the animations, waits for the player to finish and sends the coins flying.
 * An unusable answer or a failed claim ends in Fail instead.
 */
#include "game/features/rewards/scratch_cards/ScratchCardDialogItem.h"
#include "game/features/rewards/scratch_cards/ScratchCardScratcher.h"
#include "game/features/rewards/shared/SpinTheWheelConfirmCloseDialog.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(ScratchCardDialogItem)

void ScratchCardDialogItem::Describe(Fields& f) {
    RewardGame::Describe(f);
    f("_scratchCardScratcher", _scratchCardScratcher).Required()("_localizedPrice", _localizedPrice);
    f("_multiplierText", _multiplierText)("_earnUpToText", _earnUpToText).Required()("_wonText", _wonText).Required();
    f("buyButtons", buyButtons)("_coinParticlesSource", _coinParticlesSource).Required();
    f("_coinsFlyingDelay", _coinsFlyingDelay)("_rewardCheerSound", _rewardCheerSound).Required();
}

void ScratchCardDialogItem::Inject(Container& c) {
    RewardGame::Inject(c);
    c(claim, manager, store, mainServer, personalizedPurchases, dialogManager, events);
}

void ScratchCardDialogItem::Set(int tier, std::string offerSource) {
    _tier = tier;
    _offerSource = std::move(offerSource);
    SetClosing(true, false);
}

bool ScratchCardDialogItem::LoadPrizes() {
    if (_tier < 0 || _tier >= std::ssize(manager->PriceStepList())) {
        Log::Warning(Format("The server knows no scratch card of tier {0}.", _tier));
        return false;
    }
    // Kept for later: TryPurchaseTicket and ConfirmClose both use it, so the prizes must be loaded
    // before either runs.
    productId = manager->PriceStepList()[_tier]->ProductId;
    _earnUpToText->SetText(GameUtil::FormatChips(manager->GetMaxCoinPrizeForTier(_tier)));
    _localizedPrice->SetText(_tier == 0 ? Translator::T("FREE_TEXT") : store->GetLocalizedPriceOfProduct(productId));
    if (_multiplierText)
        _multiplierText->SetText(Format("x {0}", manager->GetMultiplier(_tier)));
    return true;
}

void ScratchCardDialogItem::Start() {
    for (const Ref<Button>& button : buyButtons)
        button->OnClick(this, &ScratchCardDialogItem::BuyClicked);
    claim->AddHandler(this, 2);
    // A purchase whose answer was lost has brought its ticket all the same.
    mainServer->OnAuthenticated.Subscribe(this, [this] { TryStartScratching(); });
    // With a ticket already in hand the card goes straight to claiming, and Scratch waits for the
    // fade-in instead of Enter.
    if (!TryStartScratching())
        StartRoutine(Enter());
}

void ScratchCardDialogItem::OnDestroy() {
    RewardGame::OnDestroy();
    // Undoes AddHandler from Start, so that a later ticket isn't offered to a destroyed card.
    claim->RemoveHandler(this);
}

Routine ScratchCardDialogItem::Enter() {
    co_await StateEnded("FadeIn");
    // _scratching is read after the wait, because a ticket may have arrived during the fade-in.
    SetClosing(true, !_scratching);
}

void ScratchCardDialogItem::EnableButtons(bool enabled) {
    for (const Ref<Button>& button : buyButtons)
        button->SetInteractable(enabled);
}

void ScratchCardDialogItem::BuyClicked() {
    // Clicks count only in the idle state, so one during the fade-in does nothing.
    if (!IsIdlePurchase())
        return;
    if (_tier != 0)
        return TryPurchaseTicket();
    if (!events->IsEventActive(GameEventId::SCRATCH_CARD))
        return Banners::DisplayNotification(Translator::T("EVENT_ENDED"));
    EnableButtons(false);
    // Serves success and failure alike, because the ticket itself decides. If one was already
    // held, ClaimTier0Ticket fails at once, yet the card can start; without one the buttons come
    // back and an error is shown.
    const Callback<> answered(this, [this] {
        if (TryStartScratching())
            return;
        EnableButtons(true);
        Banners::DisplayNotification(Translator::T("NOTIFICATION_ERROR_COMMON"));
    });
    manager->ClaimTier0Ticket(answered, answered);
}

void ScratchCardDialogItem::TryPurchaseTicket() {
    if (!store->IsSupportedElseSaySo())
        return;
    Analytics::Event("ScratchcardPurchaseButton");
    PersonalizedIapRewards ticket;
    ticket.ScratchCardTierToTickets[_tier] = 1;
    // Nothing waits for the purchase here. Its ticket reaches the card through OnTicketPurchased
    // or the next log-in.
    personalizedPurchases->DeclareAndPurchase(
        ticket, productId, _offerSource.empty() ? "GenericScratchCard" : "GenericScratchCard_" + _offerSource);
}

bool ScratchCardDialogItem::OnTicketPurchased() {
    // A card that is already being scratched refuses the ticket, since it has claimed its own.
    if (_scratching || !TryStartScratching())
        return false;
    Log::Info("GenericScratchCard handled ticket purchase.");
    return true;
}

bool ScratchCardDialogItem::TryStartScratching() {
    if (_scratching || !HasTickets())
        return _scratching;
    // Set before the claim goes out, so that a log-in or a purchase arriving meanwhile can't claim
    // a second ticket. Nothing in this class sets it back, so a card is good for one try.
    _scratching = true;
    EnableButtons(false);
    Begin();
    Requested.Raise();
    const auto answered = [this](const ClaimScratchCardRes& answer) {
        if (answer.CardContent)
            StartRoutine(Scratch(answer));
        else
            Fail();
    };
    claim->Claim(_tier, {this, answered}, {this, [this] { Fail(); }});
    return true;
}

// The answer is taken by value because the routine outlives the callback that delivers it. The
// claim may be answered before the card has faded in, so that state is awaited before Warmup
// plays.
Routine ScratchCardDialogItem::Scratch(ClaimScratchCardRes answer) {
    Started.Raise();
    co_await StateEnded("FadeIn");
    animator->Play("Warmup");
    co_await StateEnded("Warmup");

    // The flag is shared with the callback, which may still be held by the scratcher after this
    // routine has ended.
    const auto complete = std::make_shared<bool>(false);
    if (!_scratchCardScratcher->Scratch(answer, [complete] { *complete = true; })) {
        Log::Warning("The server's squares make no scratch card.");
        Fail();
        co_return;
    }
    const std::int64_t coins = answer.EarnedReward->Coins;
    const AnalyticsParameters card{{"tier", _tier}, {"rewardCoins", coins}};
    Analytics::Event("ScratchcardStartScratching", card);
    co_await Until([&] { return *complete; });

    _wonText->SetText(GameUtil::FormatChips(coins));
    animator->Play("Win");
    OnRewardsShown.Raise();
    Analytics::Event("ScratchcardFinishScratching", card);
    // The prize text and the win animation come first; the coins follow after this delay, one
    // second unless Describe sets another.
    co_await Seconds(_coinsFlyingDelay);
    _rewardCheerSound->Play();
    flights.FlyCoins(RewardFlights::PointOf(*_coinParticlesSource), {.count = coins});
    co_await Seconds(4);
    Complete.Raise();
}

void ScratchCardDialogItem::ConfirmClose(Callback<> close) {
    // The free card closes without a question, and so does a paid one when the remote switch is
    // off. The switch counts as on by default.
    if (_tier == 0 || !FirebaseRemote::Bool(FirebaseRemoteKeys::ScratchcardConfirmCloseEnabled, true))
        return close();
    const auto buy = [this] {
        TryPurchaseTicket();
        Analytics::Event("ScratchcardConfirm_Scratch");
    };
    const auto prompt =
        dialogManager->CreateDialog<SpinTheWheelConfirmCloseDialog>("UI/ScratchCardClosingPromptDialog");
    // The first two callbacks both close the card. The third leaves it open and starts the
    // purchase.
    prompt->Set(manager->GetMaxCoinPrizeForTier(_tier), store->GetLocalizedPriceOfProduct(productId),
                {close, close, {this, buy}}, Translator::T("SCRATCH_TEXT"));
}

}
