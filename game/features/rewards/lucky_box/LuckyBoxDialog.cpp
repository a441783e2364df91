/*
 * Runs the lucky box game as a loop of scenes: boxes appear and are shuffled, the player buys one,
 * its ticket is claimed, the result is shown and the next round begins. A click on a box starts a
 * purchase; the box opens once a ticket is there and the claim is answered. TryClaimLuckyBox is
 * the common gate, tried at the start, after log-in, on a new ticket, on a click and between
 * rounds. The flags _claiming and showsResult and the clover's position tell which step the dialog
 * is in. LuckyBoxMenuButton opens the dialog and wears the look of the current tier.
 */
#include "game/features/rewards/lucky_box/LuckyBoxDialog.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/DialogSimple.h"

namespace kivo {

KIVO_COMPONENT(LuckyBoxDialog)
KIVO_COMPONENT(LuckyBoxMenuButton)

namespace {

constexpr const char* foundCloverKey = "LUCKY_BOX_FOUND_CLOVER_KEY";

}

void LuckyBoxDialog::Describe(Fields& f) {
    f("stage", stage).Required()("panels", panels).Required()("shuffle", shuffle)("assets", assets).Required();
    f("_purchaseButtons", _purchaseButtons)("_buyButtonTexts", _buyButtonTexts)("_rewardsShownButton",
                                                                                _rewardsShownButton);
    f("_nonAnimatedCloseButton", _nonAnimatedCloseButton)("_clickOutsideButton", _clickOutsideButton);
    f("_bonusPercentText", _bonusPercentText)("_guaranteedSumText", _guaranteedSumText)("_basicRewardText",
                                                                                        _basicRewardText);
    f("_cloverRewardText", _cloverRewardText)("_jackpotRewardText", _jackpotRewardText);
    f("_jackpotRewardAdText", _jackpotRewardAdText)("_totalRewardText", _totalRewardText);
    f("_newRewardsJackpotRewardText", _newRewardsJackpotRewardText);
    f("_newRewardsGuaranteedSumText", _newRewardsGuaranteedSumText)("cloverLine", cloverLine)("jackpotLine",
                                                                                              jackpotLine);
    f("additionParts", additionParts)("jackpotSign", jackpotSign).Required();
}

void LuckyBoxDialog::Inject(Container& c) {
    c(dialog, personalizedPurchases, store, purchasesToShow, mainServer, manager, claim, boxes, frameRateControl);
    flights.Inject(c);
}

void LuckyBoxDialog::Start() {
    // SetTier reads the tier with at(), which would throw on an empty list, so the dialog closes
    // before it sets anything up.
    if (manager->TierInfo().empty())
        return dialog->CloseDialog();
    for (const Ref<Button>& button : {_clickOutsideButton, _nonAnimatedCloseButton})
        button->OnClick(this, [this] { dialog->CloseDialog(); });
    // The buttons must be listed in the order of the stage's places, because the index is compared
    // with the clover's position and later tells the stage which box to open.
    for (int place = 0; place < std::ssize(_purchaseButtons); ++place)
        _purchaseButtons[place]->OnClick(this, [this, place] { OnPurchaseButtonClick(place); });
    _rewardsShownButton->OnClick(this, [this] {
        // The scene is checked first, so a click during the result leaves the flag set. Afterwards
        // exchange clears it, and a second click can't start another round.
        if (!playing.IsRunning() && std::exchange(showsResult, false))
            Play(NextRound());
    });
    claim->AddHandler(this, 2);
    purchasesToShow->Register(110, this);
    // A ticket left from earlier may become claimable once the log-in has succeeded.
    mainServer->OnAuthenticated.Subscribe(this, [this](bool success) {
        if (success)
            TryClaimLuckyBox();
    });
    _clickOutsideButton->SetInteractable(false);
    SetTier(manager->CurrentTier());
    // A waiting ticket is opened without a shuffle. _cloverPosition then stays -1, which the
    // failure path and ShowResult rely on.
    if (!TryClaimLuckyBox())
        Play(Appear());
}

// The burst is renewed each frame while a scene runs, so it ends by itself soon after. With
// quickExit the player may leave at any time; otherwise a click outside works once a scene has
// stopped.
void LuckyBoxDialog::Update() {
    const bool moving = playing.IsRunning();
    if (moving)
        frameRateControl->BurstToHighFPS(0.1f);
    _nonAnimatedCloseButton->SetActive(quickExit);
    if (quickExit || !moving)
        _clickOutsideButton->SetInteractable(true);
}

// Release answers the HoldCoins of a claim, which matters when the dialog goes away before the
// reply.
void LuckyBoxDialog::OnDestroy() {
    flights.Release();
    claim->RemoveHandler(this);
    purchasesToShow->Unregister(this);
}

bool LuckyBoxDialog::FoundClover() {
    return KivoPlayerPrefs::GetBool(foundCloverKey);
}

// The tier must be an index into TierInfo(), which CurrentTier() ensures by clamping. A bonus of
// 25 is shown as "+25%".
void LuckyBoxDialog::SetTier(int tier) {
    stage->Dress(*assets, tier);
    const Shared<LuckyBoxTier> box = manager->TierInfo().at(tier);
    const std::string range = GameUtil::FormatChips(box->MinCoins) + " - " + GameUtil::FormatChips(box->MaxCoins);
    for (const Ref<Text>& text : {_guaranteedSumText, _newRewardsGuaranteedSumText})
        text->SetText(Translator::T("LUCKY_BOX_GUARANTEED", range));
    for (const Ref<Text>& text : {_jackpotRewardAdText, _newRewardsJackpotRewardText})
        text->SetText(GameUtil::FormatChips(box->JackpotCoins));
    _bonusPercentText->SetText("+" + std::to_string(box->CloverBonusPercent) + "%");
    for (const Ref<Text>& text : _buyButtonTexts)
        text->SetText(store->GetLocalizedPriceOfProduct(box->ProductId));
}

// Stops the running scene first, since two scenes would move the same boxes and panels. A stopped
// scene can leave them anywhere, so the next one has to set its own starting state.
void LuckyBoxDialog::Play(Routine scene) {
    playing.Stop();
    playing = StartRoutine(std::move(scene));
}

// Waits until the state has played through once, which is a normalized time of 1. The name is a
// copy because the routine outlives the call.
Routine LuckyBoxDialog::ShowPanel(std::string state) {
    panels->Play(state);
    co_await Until([this] { return panels->NormalizedTime() >= 1; });
}

Routine LuckyBoxDialog::Appear() {
    // The whole round is drawn before anything moves; the scene merely plays it back.
    const LuckyBoxShuffle::Round round = shuffle.Draw(stage->BoxCount(), Random::Shared());
    co_await stage->Enter();
    co_await stage->HideClover(round.cloverAtFirst);
    // Each swap takes 82% of the time of the one before, but at least 0.3 s: 0.6, 0.49, 0.40,
    // 0.33, then 0.3.
    float seconds = 0.6f;
    for (const LuckyBoxShuffle::Move& move : round.moves) {
        co_await stage->Swap(move, seconds);
        seconds = std::max(0.3f, seconds * 0.82f);
    }
    // Set after the last swap. Until then it is -1, and OnPurchaseButtonClick ignores clicks.
    _cloverPosition = round.cloverAtLast;
    co_await ShowPanel("UiAppear");
}

Routine LuckyBoxDialog::NextRound() {
    // Blocks purchases from the first moment of the change of rounds.
    _cloverPosition = -1;
    co_await ShowPanel("RewardsClose");
    co_await stage->Leave();
    // The new look is put on while the boxes are shrunk away, so the change isn't seen.
    SetTier(manager->CurrentTier());
    // A further ticket skips the shuffle: the answer to its claim starts the result scene.
    if (TryClaimLuckyBox())
        co_return;
    if (boxes->GetCurrentEventString().empty()) { // an old box was opened, but none is sold
        dialog->CloseDialog();
        co_return;
    }
    co_await ShowPanel("NewRewards");
    co_await Appear();
}

// The order of the conditions matters. A claim is tried when neither a claim nor a result is in
// the way, and the store is asked last, so its message comes up when a purchase would really
// follow.
void LuckyBoxDialog::OnPurchaseButtonClick(int place) {
    // A box that is paid but whose claim failed is opened, not sold again.
    if (_cloverPosition < 0 || _claiming || showsResult || TryClaimLuckyBox() || !store->IsSupportedElseSaySo())
        return;
    _purchaseButtonPressed = place;
    // Saved before the store is called, because the claim reads the choice from the preferences
    // and not from this dialog.
    KivoPlayerPrefs::SetBool(foundCloverKey, place == _cloverPosition);
    KivoPlayerPrefs::Save();
    PersonalizedIapRewards ticket;
    ticket.LuckyBoxTierToTickets[manager->CurrentTier()] = 1;
    personalizedPurchases->DeclareAndPurchase(ticket, manager->CurrentProductId(), "LuckyBox");
    Analytics::Event("LuckyBox_PurchaseButton");
}

// The box shows what was bought, so the store doesn't. Other offers have the same products.
bool LuckyBoxDialog::OnPurchaseSuccess(const PurchaseToShow& purchase) {
    // A purchase without lucky box tickets is left to the other handlers.
    const auto& rewards = purchase->PurchaseRes.PersonalizedIapRewards;
    if (!rewards || rewards->LuckyBoxTierToTickets.empty())
        return false;
    purchasesToShow->RemovePurchaseToShow(purchase);
    return true;
}

bool LuckyBoxDialog::OnTicketPurchased() {
    // Puts the claim off to the next frame, outside the event that reported the ticket.
    RunNextFrame([this] { TryClaimLuckyBox(); });
    return true;
}

// True means that a claim was sent, not that it succeeded.
bool LuckyBoxDialog::TryClaimLuckyBox() {
    // A ticket of another tier was paid for as well: on another device, or before the event began anew.
    const int current = manager->CurrentTier();
    // The offered tier goes first. With tier 2 offered and a ticket for tier 0 alone, tier 0 is
    // claimed.
    const std::optional<int> tier = claim->GetTickets(current) > 0 ? current : FirstTierWithTickets(boxes->Tickets());
    if (_claiming || showsResult || !tier)
        return false;
    // Set before the request, so that further calls return false until one of the two callbacks
    // clears it.
    _claiming = true;
    flights.HoldCoins();
    // With no shuffle on the table and no scene running, a new round is started, or the player
    // would face an empty stage. After a purchase the boxes still stand, and a click tries the
    // claim again.
    const auto failed = [this] {
        _claiming = false;
        flights.Release();
        if (_cloverPosition < 0 && !playing.IsRunning())
            Play(Appear());
    };
    // The choice is copied when the claim is sent, so a later write to the preferences can't
    // change this result.
    const auto answered = [this, failed, clover = FoundClover()](const ClaimLuckyBoxRes& answer) {
        if (!answer.Reward)
            return failed();
        _claiming = false;
        Play(ShowResult(answer.Reward, clover));
    };
    claim->Claim(*tier, FoundClover(), DebugSwitches::Current().ForceLuckyBoxJackpot, {this, answered}, {this, failed});
    return true;
}

Routine LuckyBoxDialog::ShowResult(Shared<DataMainServer::LuckyBoxService::LuckyBoxReward> reward, bool foundClover) {
    // Holds off further claims and purchases until the player dismisses the result.
    showsResult = true;
    quickExit = false;
    // These come from the reward, while foundClover is the stored choice. They can differ: a
    // reward rebuilt from the gained coins has no extras, so it shows as one plain sum.
    const bool jackpot = reward->JackpotExtraCoins != 0, clover = reward->CloverExtraCoins != 0;
    const AnalyticsParameters coins{{"rewardCoins", reward->TotalCoins}};
    Analytics::Event("LuckyBox_BoxPurchased", coins);
    if (jackpot)
        Analytics::Event("LuckyBox_JackpotFound", coins);
    if (clover)
        Analytics::Event("LuckyBox_CloverFound", coins);
    _basicRewardText->SetText(GameUtil::FormatChips(reward->BaseCoins));
    _cloverRewardText->SetText("+" + GameUtil::FormatChips(reward->CloverExtraCoins));
    _jackpotRewardText->SetText("+" + GameUtil::FormatChips(reward->JackpotExtraCoins));
    _totalRewardText->SetText(GameUtil::FormatChips(reward->TotalCoins));
    cloverLine->SetActive(clover);
    jackpotLine->SetActive(jackpot);
    for (const Ref<SceneObject>& part : additionParts)
        part->SetActive(clover || jackpot);

    // Play may have cut off a shuffle halfway, or no box may have entered yet. Either way the
    // boxes must be in place before one opens.
    stage->Stand();
    panels->Play("UiHide");
    co_await stage->Open(_purchaseButtonPressed, clover);
    // Shows a missed clover: if it was in box 2 and box 0 was opened, box 2 is lifted too. At -1
    // there was no shuffle and so nothing to show.
    if (!foundClover && _cloverPosition >= 0 && _cloverPosition != _purchaseButtonPressed)
        co_await stage->ShowWhereCloverWas(_cloverPosition);
    if (jackpot) {
        jackpotSign->SetAnchoredPosition(stage->PlaceOf(_purchaseButtonPressed));
        co_await ShowPanel("Jackpot");
    }
    co_await ShowPanel("RewardsShow");
    flights.FlyCoins(RewardFlights::PointOf(*_totalRewardText), {.count = reward->TotalCoins});
}

void LuckyBoxMenuButton::Describe(Fields& f) {
    f("_openButton", _openButton).Required()("_boxImages", _boxImages);
}

void LuckyBoxMenuButton::Inject(Container& c) {
    c(dialogManager, manager, boxes);
}

void LuckyBoxMenuButton::Start() {
    Dress();
    boxes->TierChanged.Subscribe(this, &LuckyBoxMenuButton::Dress);
    _openButton->OnClick(this, [this] {
        const auto game = dialogManager->CreateDialog<LuckyBoxDialog>();
        game->GetComponent<DialogFadeTo>()->SetFadeOutTransform(&GetRect());
        // quickExit is true by default; from the menu the player has to wait for a running scene
        // before a click outside closes the dialog.
        game->DisableQuickDialogExit();
    });
}

void LuckyBoxMenuButton::Dress() {
    // The images are optional, so a button without them keeps its own look.
    if (_boxImages)
        Asset::Load<LuckyBoxAssets>(LuckyBoxAssets::resource)->ApplyAssetsForTier(manager->CurrentTier(), *_boxImages);
}

}
