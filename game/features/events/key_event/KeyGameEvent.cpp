/*
 * Keeps the player's state in the key event and carries out its changes: winning keys, opening
 * doors and buying the dice for charges. Server answers pass through Set, which replaces the user
 * state, checks whether the event is complete and then raises OnInfoChanged for the views and
 * analytics. Requests that change something go through SendChange with callbacks for applying the
 * answer and reporting the outcome. A dice purchase is also noted in the player prefs, so that
 * SettleEarlierPurchase can finish paying for it later.
 */
#include "game/features/events/key_event/KeyGameEvent.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/table/results/WinCounters.h"
#include "game/ui/text/Countdowns.h"
#include "protocol/clients/KeyGameEventService.h"

namespace kivo {

namespace key_records = DataMainServer::KeyGameEvent;

namespace {

// Gives the time left until a moment, or nothing if that moment is now or past. Ten seconds ahead
// gives ten seconds; ten seconds ago gives an empty value, never a negative one.
std::optional<TimeSpan> TimeAheadOf(std::int64_t ticks) {
    const TimeSpan left = UtcMoment(ticks) - DateTime::UtcNow();
    return left > TimeSpan() ? std::optional(left) : std::nullopt;
}

}

// Single source for the contents of the offer: the offer dialog shows the coins from here and buys
// the same rewards.
DataMainServer::InAppPurchase::PersonalizedIapRewards KeyGameEvent::SpecialGiftboxOfferRewards() {
    DataMainServer::InAppPurchase::PersonalizedIapRewards rewards;
    rewards.Coins = 20'000;
    rewards.Giftboxes[DataMainServer::Giftboxes::GiftboxType::NORMAL_TIER2] = 1;
    rewards.ExtraInfo.Edit().IsKeyEventSpecialOffer = true;
    return rewards;
}

void KeyGameEvent::Inject(Container& c) {
    project = &c;
    c(mainServer, calendar, user, charges).WithId(dice, CollectionIds::Dice);
}

void KeyGameEvent::Initialize() {
    project->Get<UserWinCountTracker>()->OnGameWonByPlayer.Subscribe(this, &KeyGameEvent::GameWon);
    mainServer->KeyGameEventService->OnScheduledGiftboxesCancelled.Subscribe(this, &KeyGameEvent::DeliveryCancelled);
    // The remembered dice belong to the old account and must not be presented to the next one.
    project->Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, [this] { UnlockedDiceId.reset(); });
}

void KeyGameEvent::Set(const Shared<Record>& record) {
    KeyGameEventInfoPerUser = record;
    // Completion is checked before the event is raised, so listeners already find the calendar's
    // participation mark updated.
    TryMarkAsComplete();
    OnInfoChanged.RaiseGuarded("change of the key event");
}

void KeyGameEvent::Set(const Shared<KeyGameEventUserState>& state) {
    // A user state without a record has nothing to attach to, and an empty one would wipe what is
    // known, so both are ignored.
    if (!KeyGameEventInfoPerUser || !state)
        return;
    KeyGameEventInfoPerUser->UserState = state;
    Set(KeyGameEventInfoPerUser);
}

// IsOpen, IsDeliveryPending and DiceId read State() or Rules() without this check, so their
// callers must make sure of it first.
bool KeyGameEvent::IsSet() const {
    return KeyGameEventInfoPerUser && KeyGameEventInfoPerUser->EventInfo && KeyGameEventInfoPerUser->UserState;
}

Shared<GameEvent> KeyGameEvent::TryGetEvent() const {
    return IsSet() ? calendar->GetActiveEvent(GameEventId::ADVENT_CALENDAR) : nullptr;
}

std::optional<TimeSpan> KeyGameEvent::TryGetTimeTillLastMomentWhenCanUnlock() const {
    return TryGetEvent() ? TimeAheadOf(Rules().LastMomentWhenCanUnlockTicks) : std::nullopt;
}

std::optional<TimeSpan> KeyGameEvent::TryGetTimeTillEventEnd() const {
    const Shared<GameEvent> event = TryGetEvent();
    return event ? TimeAheadOf(event->EndTimestampUTC) : std::nullopt;
}

// The daily count is only valid for the day on which it was saved. With 2 keys saved on the 3rd,
// asking for the 4th gives 0, while asking for the 3rd gives 2. If no save time is set, the count
// is taken as it is.
int KeyGameEvent::KeysEarnedOn(DateTime utcDay, const KeyGameEventUserState& state) {
    const bool isOld = state.LastSaveTimeTicks.Isset && UtcMoment(state.LastSaveTimeTicks).Date() != utcDay.Date();
    return isOld ? 0 : static_cast<int>(state.KeysEarnedTodayCount);
}

// Limited by the rewards actually listed, so that a door index always has an entry: 24 doors in
// the rules with 20 reward entries give 20. Without event data there are no doors.
int KeyGameEvent::DoorCount() const {
    return IsSet()
        ? std::clamp<int>(Rules().UnlockableElementsCount, 0, static_cast<int>(State().RewardsInEachItem.size()))
        : 0;
}

bool KeyGameEvent::IsOpen(int door) const {
    // Doors are counted from 0 here but from 1 in the user state, so door 0 is looked up as number
    // 1.
    return std::ranges::count(State().UnlockedItemNumbers, door + 1) > 0;
}

// Picks the lowest closed door that the current keys can pay for, not the cheapest one. Without
// event data DoorCount is 0, so the loop never touches State().
std::optional<int> KeyGameEvent::FirstUnlockableDoor() const {
    for (int door = 0; door < DoorCount(); ++door)
        if (!IsOpen(door) && CostOf(door) <= State().KeysCount)
            return door;
    return std::nullopt;
}

bool KeyGameEvent::IsDeliveryPending() const {
    // The flag alone is not enough: once the delivery time has passed, the giftbox no longer
    // counts as pending even if the flag is still set.
    return State().HasIncomingGiftboxDelivery && TimeAheadOf(State().NextGiftboxDeliveryTimeTicks);
}

int KeyGameEvent::DiceId() const {
    // -1 stands for an event without dice; OwnsDice tests for it before asking the inventory.
    return Rules().EarnableDice ? static_cast<int>(Rules().EarnableDice->DiceId) : -1;
}

bool KeyGameEvent::OwnsDice() const {
    return DiceId() >= 0 && dice->IsUnlocked(DiceId());
}

void KeyGameEvent::GameWon(const std::string& winnerId, const NetworkGameData& game) {
    // The time check comes first because it also proves that the event data is set, which the
    // later use of Rules() relies on. Games from an invite or between friends earn nothing, and
    // neither does a win once the daily limit is reached: with a limit of 3 and 3 keys earned
    // today, no request is sent.
    if (TryGetTimeTillLastMomentWhenCanUnlock() && !(game.MatchData && game.MatchData->FromInvite) &&
        !game.GameJoinData()->PlayersWereFriendsAtGameStartTime &&
        GetKeysEarnedToday() < Rules().MaxKeysEarnablePerDay && winnerId == user->UserId())
        AddKey();
}

void KeyGameEvent::AddKey(Callback<const key_records::AddKeyRes&> onComplete, Callback<> onFail) {
    const auto keys = [this] { return IsSet() ? static_cast<int>(State().KeysCount) : 0; };
    // The key count is captured when the request is made and compared after the new state is
    // stored. Going from 4 to 5 raises OnKeysAdded with 4 and 1; an unchanged count raises
    // nothing.
    const auto take = [this, keys, before = keys()](const key_records::AddKeyRes& answer) {
        Set(answer.UserState);
        if (keys() > before)
            OnKeysAdded.RaiseGuarded("new keys", before, keys() - before);
    };
    // Rebuilds an answer from the local state if the key count has grown since the request was
    // made, and returns null otherwise.
    const auto recall = [this, keys, before = keys()] {
        if (keys() <= before)
            return Shared<key_records::AddKeyRes>();
        key_records::AddKeyRes answer;
        answer.UserState = KeyGameEventInfoPerUser->UserState;
        return Shared<key_records::AddKeyRes>(answer);
    };
    mainServer->SendChange(mainServer->KeyGameEventService->AddKey(key_records::AddKeyReq()),
                           {take, recall, std::move(onComplete), std::move(onFail)});
}

RpcEventDistributor<OpenLockRes> KeyGameEvent::OpenLock(int lockNumber, bool doubleRewards) {
    // The caller gets these events back before the answer arrives and subscribes to them
    // afterwards. The callbacks below hold copies, which keep the events alive until the request
    // ends.
    const RpcEventDistributor<OpenLockRes> outcome(std::make_shared<Event<const OpenLockRes&>>(),
                                                   std::make_shared<Event<>>());
    key_records::OpenLockReq request;
    request.LockNumber = LastRequestedLockNumber = lockNumber;
    request.DoubleRewards = doubleRewards;
    const auto take = [this, doubleRewards](const OpenLockRes& answer) {
        Set(answer.UserState);
        if (answer.EarnedDiceId > 0)
            UnlockedDiceId = answer.EarnedDiceId;
        Log::Info("KeyEventDialog - Lock unlocked!");
        (doubleRewards ? OnRewardsCollectedDouble : OnRewardsCollectedNormal).RaiseGuarded("an opened door");
    };
    const auto completed = [outcome](const OpenLockRes& answer) {
        outcome.OnSuccess->RaiseGuarded("an opened door", answer);
    };
    const auto failed = [outcome] { outcome.OnFailed->RaiseGuarded("a door that stayed shut"); };
    // Asked again for the door that it has just opened, the server repeats its answer: also after a connection that has
    // died, which takes longer than usual calls wait.
    mainServer->SendChange(mainServer->KeyGameEventService->OpenLock(request).SetTimeout(20).RetryUponFailure(1),
                           {.take = take, .onComplete = completed, .onFail = failed});
    return outcome;
}

// The server hands the dice over and leaves the paying to the game, so the order is noted until its outcome is known:
// the game may end before.
void KeyGameEvent::SpendChargesAndEarnDice(Callback<> onComplete, Callback<> onFail) {
    // Too few charges end the attempt before anything is noted or sent.
    if (charges->TotalCharges() < CHARGES_COST_LAST_DAY_DICE)
        return onFail();
    KivoPlayerPrefs::SetInt(OrderedDiceKey(), DiceId());
    // Saved at once, so that the note is on disk before the request goes out.
    KivoPlayerPrefs::Save();
    using Answer = key_records::ClaimDiceForChargesRes;
    // The id is captured now, because the event's record may have been replaced by the time this
    // runs.
    const auto showLater = [this, id = DiceId()] { UnlockedDiceId = id; };
    order = mainServer->SendChange(
        mainServer->KeyGameEventService->ClaimDiceForCharges(key_records::ClaimDiceForChargesReq()),
        {.take = [this] { PayForDice(); },
         .recall = [this] { return HasOrderedDice() ? Shared<Answer>::New() : nullptr; },
         .onComplete = [=] { onComplete.IsAlive() ? onComplete() : showLater(); },
         .onFail = std::move(onFail),
         .onUnseen = showLater});
}

// True only if an order was noted and the inventory already contains those dice, which means that
// they were handed over but not yet paid for.
bool KeyGameEvent::HasOrderedDice() const {
    const int ordered = KivoPlayerPrefs::GetInt(OrderedDiceKey(), -1);
    return ordered >= 0 && dice->IsUnlocked(ordered);
}

void KeyGameEvent::SettleEarlierPurchase() {
    // A request still under way does its own paying; settling it here too would charge the player
    // twice.
    if (order && order->IsOpen())
        return;
    // A note without the dice in the inventory has nothing to be paid for, so it is dropped.
    if (!HasOrderedDice())
        return KivoPlayerPrefs::DeleteKey(OrderedDiceKey());
    // The id must be read before PayForDice, which deletes the note.
    UnlockedDiceId = KivoPlayerPrefs::GetInt(OrderedDiceKey());
    PayForDice();
}

std::string KeyGameEvent::OrderedDiceKey() const {
    // The user id keeps accounts on one device from paying for each other's orders.
    return "KEY_EVENT_ORDERED_DICE_" + user->UserId();
}

void KeyGameEvent::PayForDice() {
    // The note goes first, so a later SettleEarlierPurchase finds no order and cannot take the
    // charges again.
    KivoPlayerPrefs::DeleteKey(OrderedDiceKey());
    if (charges->ConsumeCharges(CHARGES_COST_LAST_DAY_DICE))
        OnDiceForChargesPurchase.RaiseGuarded("dice for charges");
    else
        Log::Error("Failed to spend charges, but dice might have already been given. If you see this error, this "
                   "could be a problem.");
}

// Only the state is updated; OnKeysAdded is not raised, so these keys are neither displayed nor
// reported as won.
void KeyGameEvent::DEBUG_AddKeys(int count) {
    key_records::DEBUG_GiveKeysReq request;
    request.KeysCount = count;
    mainServer->KeyGameEventService->DEBUG_GiveKeys(request).SetTarget(this).OnComplete(
        [this](const key_records::DEBUG_GiveKeysRes& answer) { Set(answer.UserState); });
}

void KeyGameEvent::DeliveryCancelled() {
    Analytics::Event("KeyGameEvent_GiftboxUpgradeSuccess");
    if (!IsSet())
        return Log::Error("A giftbox was upgraded, but nothing is known of the key event.");
    // Both fields are cleared before the event is raised, so listeners see at once that no
    // delivery is pending.
    KeyGameEventInfoPerUser->UserState->HasIncomingGiftboxDelivery = false;
    KeyGameEventInfoPerUser->UserState->NextGiftboxDeliveryTimeTicks = 0;
    OnInfoChanged.RaiseGuarded("change of the key event");
}

// The event counts as complete when no giftbox is on its way and the player either owns the dice
// or has opened every door, such as 24 numbers for 24 doors. It runs on every Set, so the
// participation check keeps it from marking the same event again. Exceptions stop here so that Set
// can still raise OnInfoChanged.
void KeyGameEvent::TryMarkAsComplete() {
    try {
        if (!IsSet() || IsDeliveryPending() ||
            !(OwnsDice() || std::ssize(State().UnlockedItemNumbers) == Rules().UnlockableElementsCount))
            return;
        const Shared<GameEvent> event = TryGetEvent();
        if (!event)
            return Log::Error("Active event should not be null");
        if (calendar->DidParticipated(event->Guid))
            return;
        Log::Info("Marking key event as participated");
        calendar->MarkAsParticipated(event->Guid);
    } catch (const std::exception& problem) {
        Log::Error(std::string("Problem in KeyGameEvent TryMarkAsComplete: ") + problem.what());
    }
}

void KeyGameEventAnalytics::Initialize() {
    // Builds one handler for each way of collecting. The pointer in how stays valid because string
    // literals are passed in. OpenLock stores the new state before raising these events, so
    // KeysCount is already the number left after paying.
    const auto collected = [this](const char* how) {
        return [this, how] {
            if (event->IsSet())
                Analytics::Event("KeyGameEvent_KeysUsed", {{"KeysAfter", event->State().KeysCount}});
            Analytics::Event(how);
        };
    };
    event->OnRewardsCollectedNormal.Subscribe(this, collected("KeyGameEvent_CollectedRewardNormal"));
    event->OnRewardsCollectedDouble.Subscribe(this, collected("KeyGameEvent_CollectedRewardDouble"));
    event->OnKeysAdded.Subscribe(this, [](int before, int earned) {
        Analytics::Event("KeyGameEvent_KeysReceived", {{"KeysAfter", before + earned}});
    });
    event->OnDiceForChargesPurchase.Subscribe(this,
                                              [] { Analytics::Event("KeyGameEvent_DiceForChargesOfferPurchased"); });
    event->OnInfoChanged.Subscribe(this, [this] {
        if (!event->IsSet())
            return;
        const bool hasDelivery = event->State().HasIncomingGiftboxDelivery;
        // The exchange always stores the new value, and only a step from false to true is
        // reported: false, true, true sends one event.
        if (std::exchange(hadDelivery, hasDelivery) == false && hasDelivery)
            Analytics::Event("KeyGameEvent_GiftboxScheduled");
    });
}

}
