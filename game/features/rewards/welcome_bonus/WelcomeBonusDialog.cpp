/*
 * Shows the daily gifts as slots, claims the one that is due, and drives the menu button and the
 * countdown text. A claim starts from a slot or the close button, asks for each kind of item the
 * day offers, sends the choices to the manager, then flies coins and charges into their counters.
 * While the claimed slot is set, further claims and redraws are held off; Finish clears it after
 * success, failure or a picker left without an answer. A gift becomes due by time alone, without
 * an event, so the dialog and the button keep asking the manager as frames pass.
 */
#include "game/features/rewards/welcome_bonus/WelcomeBonusDialog.h"
#include "game/features/collections/unlocked/ItemDialogs.h"
#include "game/features/giftboxes/offers/GiftboxChances.h"
#include "game/features/giftboxes/opening/GiftboxOpeningDialog.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/time/TimeGetter.h"
#include "game/localization/Translator.h"
#include "game/net/WireEnumFields.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/DialogSimple.h"
#include "game/ui/earning/EarningKind.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(WelcomeBonusSlot)
KIVO_COMPONENT(WelcomeBonusDialog)
KIVO_COMPONENT(WelcomeBonusMainMenuButton)
KIVO_COMPONENT(WelcomeBonusTimer)

namespace {

// What a day may let the player choose, in the order of asking.
const struct {
    // Member pointers let Pick treat the kinds alike: offered is read from the slot, and picked is
    // written into the pending Picks. A new row makes Pick ask for it, but Claim must also copy
    // its id into the request.
    bool WelcomeBonusSlot::*offered;
    int WelcomeBonusManager::Picks::*picked;
    const char *collection, *callToAction, *allOwned;
} welcomePicks[] = {
    {&WelcomeBonusSlot::HasNormalDice, &WelcomeBonusManager::Picks::diceId, CollectionIds::Dice, "COMMON_DICE_CHOOSE",
     "COMMON_DICE_ALLOWNED"},
    {&WelcomeBonusSlot::HasNormalBoard, &WelcomeBonusManager::Picks::boardId, CollectionIds::Boards,
     "COMMON_BOARD_CHOOSE", "COMMON_BOARD_ALLOWNED"},
    {&WelcomeBonusSlot::HasNormalFrame, &WelcomeBonusManager::Picks::frameId, CollectionIds::AvatarFrames,
     "COMMON_FRAME_CHOOSE", "COMMON_FRAME_ALLOWNED"},
};

}

// Days count from 0 here. With nextNum 2, days 0 and 1 are CLAIMED, day 3 and later are LOCKED,
// and day 2 is CLAIMABLE, or NEXT while its time hasn't come.
WelcomeBonusSlot::WelcomeBonusState WelcomeBonusSlot::CalculateSlotState(int slotNum, int nextNum, bool claimable) {
    using enum WelcomeBonusState;
    return slotNum < nextNum ? CLAIMED : slotNum > nextNum ? LOCKED : claimable ? CLAIMABLE : NEXT;
}

void WelcomeBonusSlot::Describe(Fields& f) {
    f("_claimButton", _claimButton)("_dayText", _dayText)("_coinsText", _coinsText)("_claimedSection", _claimedSection);
    f("_lockedSection", _lockedSection)("_claimableSection", _claimableSection)("_nextSection", _nextSection);
    f("_hasNormalDice", HasNormalDice)("_hasNormalBoard", HasNormalBoard)("_hasNormalFrame", HasNormalFrame);
    f("_hasGiftbox", _hasGiftbox)("_giftboxType", _giftboxType)("coins", coins);
}

void WelcomeBonusSlot::Inject(Container& c) {
    c(_giftboxChancesCache);
}

// Here slotNum counts from 1, unlike in CalculateSlotState, since it goes straight into the day
// text.
void WelcomeBonusSlot::Set(WelcomeBonusState state, int slotNum) {
    // Undoes DisableButtonUntilNextSet, whatever the new state is.
    _claimButton->SetInteractable(true);
    _dayText->SetText(Translator::T("DAY_X_TEXT", slotNum));
    _claimedSection->SetActive(state == WelcomeBonusState::CLAIMED);
    _lockedSection->SetActive(state == WelcomeBonusState::LOCKED);
    _claimableSection->SetActive(state == WelcomeBonusState::CLAIMABLE);
    _nextSection->SetActive(state == WelcomeBonusState::NEXT);
    if (!_hasGiftbox)
        _coinsText->SetText(GameUtil::FormatChips(coins));
    // A giftbox day shows the range of coins for its type of box. If the cache holds no entry for
    // that type, the text stays as it was.
    for (const auto& [type, box] : _giftboxChancesCache->CachedResponse())
        if (_hasGiftbox && type == _giftboxType)
            _coinsText->SetText(CoinFormats::ShortRoundingDown(box->CoinDropRangeStart) + " - " +
                                CoinFormats::ShortRoundingDown(box->CoinDropRangeEnd));
}

void WelcomeBonusDialog::Describe(Fields& f) {
    f("_closeButton", _closeButton).Required()("_dayText", _dayText).Required()("_bonusSlots", _bonusSlots).Required();
}

void WelcomeBonusDialog::Inject(Container& c) {
    c(_dialog, _dialogManager, _welcomeBonusManager, _giftboxManager, earnings, kinds);
    flights.Inject(c);
}

void WelcomeBonusDialog::Start() {
    UpdateWelcomeBonusState();
    _closeButton->OnClick(this, [this] { ClaimBonus(true); });
    // Every slot's button claims the day that is next, whichever slot was pressed: ClaimBonus
    // takes the day from the manager.
    for (const Ref<WelcomeBonusSlot>& slot : _bonusSlots)
        slot->ClaimButton()->OnClick(this, [this] { ClaimBonus(false); });
    _giftboxManager->AddHandler(this, 10);
    // Giftboxes are held back until the dialog has faded out, not just until the claim ends.
    _dialog->OnFadeOutComplete.Subscribe(this, [this] { _giftboxManager->StopHolding(this); });
    // The answer to the dialog's own claim raises this event too. A redraw at that point would
    // change the slot and enable its button in the middle of the claim, so it is left to Finish.
    _welcomeBonusManager->WelcomeBonusChanged.Subscribe(this, [this] {
        if (!claimed)
            UpdateWelcomeBonusState();
    });
}

void WelcomeBonusDialog::Update() {
    if (isPicking && !picker) { // it was left without a choice: the day stays unclaimed
        isPicking = false;
        Finish();
    }
    if (!claimed && _canClaimNext != _welcomeBonusManager->CanClaimNext())
        UpdateWelcomeBonusState();
}

void WelcomeBonusDialog::OnDestroy() {
    // A dialog destroyed during a claim may not reach Finish, so what Send held is released here
    // as well.
    flights.Release();
    _giftboxManager->RemoveHandler(this);
}

void WelcomeBonusDialog::UpdateWelcomeBonusState() {
    const Shared<WelcomeBonusInfo>& bonus = _welcomeBonusManager->WelcomeBonus;
    // With no bonus running, next is 7, so the days 0 to 6 all show as CLAIMED and the text says
    // 7.
    const int next = bonus ? static_cast<int>(bonus->NextClaimedTier) : WelcomeBonusManager::EXPECTED_DAYS;
    _canClaimNext = _welcomeBonusManager->CanClaimNext();
    // The bool adds one for a gift that is due. With next 2 the text says 3 if that day can be
    // claimed now, else 2, the number of days claimed so far.
    _dayText->SetText(std::to_string(next + _canClaimNext));
    for (int day = 0; day < std::ssize(_bonusSlots); ++day)
        _bonusSlots[day]->Set(WelcomeBonusSlot::CalculateSlotState(day, next, _canClaimNext), day + 1);
}

void WelcomeBonusDialog::ClaimBonus(bool thenClose) {
    // The wish to close is noted even if a claim is already running, and |= keeps a later press on
    // a slot from dropping it. Finish acts on it.
    closesAfterClaim |= thenClose;
    if (claimed)
        return;
    // With nothing due, Finish redraws the slots and closes the dialog if that was asked for.
    if (!_welcomeBonusManager->CanClaimNext())
        return Finish();
    // CanClaimNext has just shown that a bonus runs, so WelcomeBonus can be read. The slots must
    // cover the tier, as at() throws beyond the end.
    claimed = _bonusSlots.at(_welcomeBonusManager->WelcomeBonus->NextClaimedTier);
    claimed->DisableButtonUntilNextSet();
    picks = {};
    Pick(0);
}

// Asks for one kind at a time and continues from the answer. On a day with dice and a frame,
// Pick(0) opens the dice picker, its answer calls Pick(1), which skips the board and opens the
// frame picker, and Pick(3) sends the claim. A day without choices is sent at once.
void WelcomeBonusDialog::Pick(std::size_t kind) {
    while (kind < std::size(welcomePicks) && !((*claimed).*welcomePicks[kind].offered))
        ++kind;
    // Must be false before the claim is sent, or Update would take the vanished picker for a
    // choice not made and end the claim early.
    isPicking = kind < std::size(welcomePicks);
    if (!isPicking)
        return Send();
    const auto& choice = welcomePicks[kind];
    const auto chosen = [this, kind](const CollectablePtr& item) {
        // An answer without an item leaves the id at -1 and still goes on, so the rest of the gift
        // is claimed.
        if (item)
            picks.*welcomePicks[kind].picked = item->Id;
        Pick(kind + 1);
    };
    picker = _dialogManager->CreateDialog("UI/DiceDialogs/CollectableSelectionDialog");
    picker->GetComponent<CollectableSelectionDialog>()->Set(choice.collection, SelectableItemTier::Common, 5,
                                                            Translator::T(choice.callToAction),
                                                            Translator::T(choice.allOwned), {this, chosen});
}

void WelcomeBonusDialog::Send() {
    // Coins and charges are held before the request goes out, because the balance changes before
    // their flights start. Finish releases them.
    flights.HoldCoins();
    flights.HoldCharges();
    _welcomeBonusManager->Claim(picks, {this, &WelcomeBonusDialog::ShowReward}, {this, &WelcomeBonusDialog::Finish});
}

// The reward is in the balance by now, but hasn't flown yet.
void WelcomeBonusDialog::ShowCounter(EarningKind& kind, std::int64_t earned, Callback<> shown) {
    earnings->ToggleDefaultTarget(&kind, true, std::move(shown));
    // Takes the earned amount off what the counter shows. With 1,500 in the balance and 500 earned
    // it shows 1,000, which leaves 500 for the flight to add.
    RunNextFrame([this, &kind, earned] {
        const Ref<IEarningTarget> counter = earnings->GetCurrentTargetForEarning(&kind);
        counter->SetPaused(true);
        counter->SetVisibleCurrency(counter->VisibleCurrency() - earned);
    });
}

void WelcomeBonusDialog::ShowReward(const WelcomeBonusReward& reward) {
    // The flights start at the claimed slot's button, so its position is read before Finish clears
    // the slot.
    const Vec2 from = RewardFlights::PointOf(*claimed->ClaimButton());
    const auto charges = static_cast<int>(reward.Charges);
    const Callback<> done(this, [this] {
        Finish();
        earnings->ToggleDefaultTarget(&kinds->Coins, false);
        earnings->ToggleDefaultTarget(&kinds->Charges, false);
        // One that closes leaves its box to the menu's queue, which shows nothing else meanwhile.
        if (const auto box = closesAfterClaim ? std::nullopt : _giftboxManager->GetAnyTicket())
            _dialogManager->CreateDialog<GiftboxOpeningDialog>()->Set(*box, true);
    });
    // Coins fly at once and charges half a second later. Only the last flight carries done: the
    // charges if there are any, else the coins.
    const Callback<> fly(this, [=, this, coins = std::int64_t(reward.Coins)] {
        if (coins != 0)
            flights.FlyCoins(from, {.count = coins, .onDone = charges == 0 ? done : nullptr});
        if (charges != 0)
            RunAfter(0.5f,
                     [=, this] { flights.FlyCharges(from, {.count = charges, .onDone = done, .earned = charges}); });
    });
    // The counter that is shown last gets fly, so that it runs once: the charges' counter if there
    // are charges, else this one.
    if (reward.Coins != 0 || charges != 0)
        ShowCounter(kinds->Coins, reward.Coins, charges == 0 ? fly : nullptr);
    // A gift with neither coins nor charges has nothing to fly, and finishes on the next frame.
    if (charges != 0)
        ShowCounter(kinds->Charges, charges, fly);
    else if (reward.Coins == 0)
        RunNextFrame(done);
}

void WelcomeBonusDialog::Finish() {
    claimed = nullptr;
    flights.Release();
    UpdateWelcomeBonusState();
    if (closesAfterClaim)
        _dialog->CloseDialog();
}

void WelcomeBonusMainMenuButton::Describe(Fields& f) {
    f("_button", _button)("_timerText", _timerText)("_rewardAvailableSections", _rewardAvailableSections);
    f("_rewardWaitSection", _rewardWaitSection);
}

void WelcomeBonusMainMenuButton::Inject(Container& c) {
    c(_welcomeBonusManager, _dialogManager, _gameEventsManager);
}

void WelcomeBonusMainMenuButton::Start() {
    UpdateState();
    _welcomeBonusManager->WelcomeBonusChanged.Subscribe(this, &WelcomeBonusMainMenuButton::UpdateState);
    _button->OnClick(this, [this] {
        _dialogManager->CreateDialog<DialogFadeTo>(WelcomeBonusDialog::resource)->SetFadeOutTransform(&GetRect());
    });
}

void WelcomeBonusMainMenuButton::Update() {
    // Every 30th frame is enough here, about twice a second at 60 frames per second.
    if (Time::Frame() % 30 != 0)
        return;
    UpdateTimer();
    if (_isClaimable != _welcomeBonusManager->CanClaimNext())
        UpdateState();
}

void WelcomeBonusMainMenuButton::UpdateState() {
    // Remembered so that Update can tell when the passing of time has changed the answer.
    _isClaimable = _welcomeBonusManager->CanClaimNext();
    SetActive(_welcomeBonusManager->IsActive() && !_gameEventsManager->IsEventActive(GameEventId::JUST_GIN_GAME));
    for (const Ref<SceneObject>& section : _rewardAvailableSections)
        section->SetActive(_isClaimable);
    _rewardWaitSection->SetActive(!_isClaimable);
    UpdateTimer();
}

// It stays at a minute and a half rather than promise a gift that the server's clock still holds back.
void WelcomeBonusMainMenuButton::UpdateTimer() {
    const DateTime next = _welcomeBonusManager->NextBonusTime();
    const TimeSpan least = TimeSpan::FromMinutes(1.5);
    // With 40 seconds left, the target becomes 90 seconds from now, and each further call moves it
    // along.
    _timerText->SetDateTime(next - TimeGetter::UtcNow() > least ? next : DateTime::UtcNow() + least);
}

void WelcomeBonusTimer::Update() {
    // Stops at zero, so a gift that is already due shows no negative time.
    const TimeSpan left = std::max(_welcomeBonusManager->NextBonusTime() - DateTime::UtcNow(), TimeSpan());
    const auto seconds = static_cast<std::int64_t>(left.TotalSeconds());
    // The text is rebuilt when the whole second changes, not on every frame.
    if (std::exchange(shownSeconds, seconds) != seconds)
        GetComponent<Text>()->SetText(TimeLeftText::Clock(left));
}

}
