/*
 * Runs a calendar of doors that players open with keys from won games, and delivers giftboxes made
 * of the pieces that the doors yield. A won match sets a flag in the player's KeyRing, AddKey
 * turns it into a key, and OpenLock spends keys on a door's reward and one piece. MindDelivery
 * exchanges full sets of pieces for boxes, one at a time, and a timer calls it again when a box is
 * due. Code that needs a ring gets it from KeyRingOf, which first brings it up to date.
 */
#include "protocol/server/KeyGameEventService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/accounts/UserService.h"
#include "devserver/collections/Charges.h"
#include "devserver/collections/Items.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/events/WonGames.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "devserver/store/Products.h"

namespace kivo::devserver {

namespace keys = DataMainServer::KeyGameEvent;

namespace {

// The 24 doors cost 36 keys in all, so at five keys a day a player needs at least eight days of
// wins. Their 24 pieces make four giftboxes.
constexpr int calendarDoors = 24, keysADay = 5, piecesOfGiftbox = 6, winterDice = 36, priceOfWinterDice = 200;
constexpr double deliverySeconds = 4 * 3600;

// Computed from the number alone, so the list in State and the payout in OpenLock agree. Door 12
// costs 3 keys and holds 3 * 900 = 2700 coins and 15 charges; door 9 costs 2 keys and holds 1500
// coins and no charges.
keys::RewardWithCost BehindDoor(int number) {
    keys::RewardWithCost door;
    door.KeysCost = number % 6 == 0 ? 3 : number % 3 == 0 ? 2 : 1;
    door.Reward.Edit().Coins = door.KeysCost * (300 + 50 * number);
    door.Reward->Charges = number % 2 == 0 ? 5 * door.KeysCost : 0;
    return door;
}

// The doors shut for the last sixth of the event: in one of 24 days, after day 20.
// ClaimDiceForCharges works only in the time that is left.
std::int64_t LastMomentForDoors(const GameEvent& event) {
    return event.EndTimestampUTC - (event.EndTimestampUTC - event.StartTimestampUTC) / 6;
}

struct KeyRing {
    std::string event;
    int keys = 0, keysToday = 0, giftboxPieces = 0;
    std::int64_t day = 0, delivery = 0; // 0: no giftbox is on its way
    std::vector<int> opened;
    Shared<keys::OpenLockRes> lastOpening;
    // A flag, not a count: two wins before the next AddKey give one key.
    bool hasUnclaimedWin = false;
    KIVO_KEPT(KeyRing, event, keys, keysToday, giftboxPieces, day, delivery, opened, lastOpening, hasUnclaimedWin)
};

// A new occurrence empties the ring, pieces included, but a giftbox already on its way still
// arrives. While no calendar runs, the old ring stays as it is.
KeyRing& KeyRingOf(Player& player) {
    auto& ring = player.Get<KeyRing>();
    if (const auto event = RunningEvent(player.world, GameEventId::ADVENT_CALENDAR); event && event->Guid != ring.event)
        ring = {.event = event->Guid, .delivery = ring.delivery};
    World::BringWithin(deliverySeconds, ring.delivery);
    // The exchange stores today and yields the day of the last access, so the first access on a
    // later day resets the daily count.
    if (const std::int64_t today = World::Today(); std::exchange(ring.day, today) < today)
        ring.keysToday = 0;
    return ring;
}

class KeyGameEvent : public Service<DevServer::MainServer::KeyGameEventServiceHandler> {
public:
    // Hands over a giftbox that is due, sends the next on its way, and wakes up when that arrives.
    void MindDelivery() {
        KeyRing& ring = Mine();
        if (ring.delivery != 0 && ring.delivery <= World::UtcTicks()) {
            // Clearing this frees the slot, so that the next box can leave in this same call.
            ring.delivery = 0;
            DataMainServer::PersistentNotifications::PersistentNotificationReward box;
            box.GiftboxTier1Tickets = 1;
            Notify(GetPlayer(), DataMainServer::PersistentNotifications::PersistentNotificationType::KeyEventReward,
                   keys::AddKeyReq(), box);
        }
        // Only one box travels at a time. With 12 pieces, six are spent now and the other six wait
        // until the first box has arrived.
        if (ring.delivery == 0 && ring.giftboxPieces >= piecesOfGiftbox) {
            ring.giftboxPieces -= piecesOfGiftbox;
            ring.delivery = World::UtcTicks(deliverySeconds);
        }
        // Ticks are ten millionths of a second. The extra 0.1 keeps the timer from firing just
        // before the box is due.
        if (ring.delivery != 0)
            WakeAfter((ring.delivery - World::UtcTicks()) / 1e7 + 0.1);
    }

private:
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        // Comes before the check for a running event, so boxes also arrive after the calendar has
        // ended. The work is left to the timer instead of being done while the log-in answer is
        // built.
        if (Mine().delivery != 0 || Mine().giftboxPieces >= piecesOfGiftbox)
            WakeAfter(0);
        const Shared<GameEvent> event = RunningEvent(GetWorld(), GameEventId::ADVENT_CALENDAR);
        if (!event)
            return;
        auto& info = answer.KeyGameEventInfoPerUser.Edit().EventInfo.Edit();
        info.LastMomentWhenCanUnlockTicks = LastMomentForDoors(*event);
        info.MaxKeysEarnablePerDay = keysADay;
        info.UnlockableElementsCount = calendarDoors;
        info.GiftboxPiecesRequiredToGetGiftbox = piecesOfGiftbox;
        info.EarnableDice.Edit().DiceId = winterDice;
        info.EarnableDice->RequiredDiceParts = calendarDoors;
        info.TimePlayersHaveToWaitForGiftboxTicks = static_cast<std::int64_t>(deliverySeconds * 1e7);
        answer.KeyGameEventInfoPerUser->UserState = State();
    }

    // The timer's callback holds this service's pointer, so the timer is dropped when the
    // connection closes.
    void Closed() override { postman = nullptr; }

    keys::AddKeyRes AddKey(const keys::AddKeyReq&) override {
        KeyRing& ring = Mine();
        // The order matters. While the doors are shut the win stays unclaimed, but with open doors
        // it is used up even if the daily limit is reached: a sixth win of the day gives no key,
        // and none tomorrow either.
        if (AreDoorsOpen() && std::exchange(ring.hasUnclaimedWin, false) && ring.keysToday < keysADay) {
            ++ring.keys;
            ++ring.keysToday;
        }
        return WithState(keys::AddKeyRes());
    }

    keys::OpenLockRes OpenLock(const keys::OpenLockReq& request) override {
        KeyRing& ring = Mine();
        const int number = request.LockNumber;
        if (ring.lastOpening && !ring.opened.empty() && ring.opened.back() == number) // the answer was lost on its way
            return WithState(*ring.lastOpening);
        // The game knows when the doors are shut. If it asks for one later, its reward stood open at the last moment.
        if (ring.event.empty() || number < 1 || number > calendarDoors || std::ranges::count(ring.opened, number) > 0)
            throw std::runtime_error("this door can't be opened");
        const keys::RewardWithCost door = BehindDoor(number);
        if (ring.keys < door.KeysCost)
            throw std::runtime_error("not enough keys");

        ring.keys -= door.KeysCost;
        ring.opened.push_back(number);
        ++ring.giftboxPieces;
        using Reason = DataMainServer::CoinChangeReason;
        keys::OpenLockRes answer;
        // Only the reward doubles, not the price: door 12 then gives 5400 coins and 30 charges,
        // still for 3 keys.
        answer.EarnedCoins = door.Reward->Coins * (request.DoubleRewards ? 2 : 1);
        answer.EarnedCharges = door.Reward->Charges * (request.DoubleRewards ? 2 : 1);
        ChangeCoins(GetPlayer(), answer.EarnedCoins,
                    request.DoubleRewards ? Reason::GAMEEVENT_BONUS_WITH_AD_REWARD : Reason::GAMEEVENT_BONUS_REWARD);
        if (answer.EarnedCharges > 0)
            GiveCharges(GetPlayer(), static_cast<int>(answer.EarnedCharges));
        if (std::ssize(ring.opened) == calendarDoors && GivePieces(GetPlayer(), "Dice", winterDice) > 0)
            answer.EarnedDiceId = winterDice;
        // Stored without the user state, which WithState adds afresh if the same door is asked for
        // again. MindDelivery runs before the answer is completed, so that a sixth piece already
        // shows as a delivery.
        ring.lastOpening = answer;
        MindDelivery();
        return WithState(answer);
    }

    // The game takes the charges itself and reports them.
    keys::ClaimDiceForChargesRes ClaimDiceForCharges(const keys::ClaimDiceForChargesReq&) override {
        // The dice can be bought only while the event runs and its doors are shut, by a player who
        // has the level, lacks the dice and has enough charges.
        if (!RunningEvent(GetWorld(), GetPlayer(), GameEventId::ADVENT_CALENDAR) || AreDoorsOpen() ||
            Owns(GetPlayer(), "Dice", winterDice) || ChargesOf(GetPlayer()) < priceOfWinterDice)
            throw std::runtime_error("the dice are not for sale");
        GivePieces(GetPlayer(), "Dice", winterDice);
        return {};
    }

    keys::DEBUG_GiveKeysRes DEBUG_GiveKeys(const keys::DEBUG_GiveKeysReq& request) override {
        // The request is limited before the addition, so the sum can't overflow. 995 keys plus 50
        // end at 999, and 3 minus 10 at 0.
        Mine().keys = std::clamp(Mine().keys + std::clamp<int>(request.KeysCount, -999, 999), 0, 999);
        return WithState(keys::DEBUG_GiveKeysRes());
    }

    KeyRing& Mine() const { return KeyRingOf(GetPlayer()); }

    bool AreDoorsOpen() const {
        const Shared<GameEvent> event = RunningEvent(GetWorld(), GetPlayer(), GameEventId::ADVENT_CALENDAR);
        return event && World::UtcTicks() < LastMomentForDoors(*event);
    }

    void WakeAfter(double seconds) {
        // Assigning the new timer replaces the earlier one, so calling this repeatedly leaves one
        // wake-up. The callback checks for a player because MindDelivery works on the player's
        // ring.
        postman = GetWorld().schedule.After(seconds, [this] {
            if (GetClient().player)
                MindDelivery();
        });
    }

    keys::KeyGameEventUserState State() const {
        const KeyRing& ring = Mine();
        keys::KeyGameEventUserState state;
        state.KeysCount = ring.keys;
        state.KeysEarnedTodayCount = ring.keysToday;
        state.GiftboxPiecesCount = ring.giftboxPieces;
        state.HasIncomingGiftboxDelivery = ring.delivery != 0;
        state.NextGiftboxDeliveryTimeTicks = ring.delivery;
        state.UnlockedItemNumbers = ring.opened;
        // Each opened door counts as one part of the dice, which is why the log-in gives the
        // number of doors as the parts required.
        state.DicePiecesCount = static_cast<int>(ring.opened.size());
        state.LastSaveTimeTicks = World::UtcTicks();
        for (int number = 1; number <= calendarDoors; ++number)
            state.RewardsInEachItem.push_back(BehindDoor(number));
        return state;
    }

    template <class Answer> Answer WithState(Answer answer) const {
        answer.UserState = State();
        return answer;
    }

    Timer postman;
};

const MainService<KeyGameEvent> keyGameEvent;

const WhenMatchIsWon keyWin([](Player& winner, const MatchRequest& match) {
    if (!match.areFriends)
        KeyRingOf(winner).hasUnclaimedWin = true; // until it is fetched
});

// The better box takes the place of the one that is on its way.
const Seller giftboxUpgrade([](Sale& sale) {
    if (!sale.declared.ExtraInfo || !sale.declared.ExtraInfo->IsKeyEventSpecialOffer)
        return;
    // The pieces of the cancelled box are not given back. An online player's game hears of the
    // cancellation first, and then MindDelivery may send the next box; for others the next log-in
    // sees to that.
    KeyRingOf(sale.player).delivery = 0;
    if (KeyGameEvent* service = Online<KeyGameEvent>(&sale.player)) {
        service->PushScheduledGiftboxesCancelled(keys::ScheduledGiftboxesCancelledEvt());
        service->MindDelivery();
    }
});

const Page keysPage("/debug/keys", "everybody's keys for the winter calendar: ?count=10",
                    [](World& world, const HttpRequest& request) {
                        for (const auto& player : world.Players()) {
                            // Sets the number of keys instead of adding to it.
                            KeyRingOf(*player).keys =
                                static_cast<int>(std::clamp(QueryNumber(request, "count", 10), 0.0, 999.0));
                            if (player->client) // only a log-in tells the game
                                player->client->Drop();
                        }
                    });

const Page deliverPage("/debug/keys/deliver", "the calendar's giftboxes that are on their way arrive",
                       [](World& world, const HttpRequest&) {
                           for (const auto& player : world.Players()) {
                               // Players who are offline get their box after the next log-in,
                               // since a delivery that isn't 0 wakes MindDelivery there.
                               if (KeyRing& ring = KeyRingOf(*player); ring.delivery != 0)
                                   ring.delivery = World::UtcTicks();
                               if (KeyGameEvent* service = Online<KeyGameEvent>(player.get()))
                                   service->MindDelivery();
                           }
                       });

}

}
