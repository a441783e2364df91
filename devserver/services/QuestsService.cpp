/*
 * Draws challenges, counts their progress and pays for them. Each player has a QuestBook, and the
 * World's QuestCalendar shifts the date for testers. TurnPage brings a book to the present day and
 * week; InfoOf and WeekOf call it before they build an answer. A claim empties the slot, pays the
 * coins and may add a weekly point, which both services show. A timer looks for the new day and
 * pushes it to players who are online.
 */
#include "devserver/services/QuestsService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/Residents.h"
#include "devserver/Rewards.h"
#include "devserver/Service.h"
#include "devserver/accounts/UserService.h"
#include "devserver/services/EventBroadcastService.h"
#include "protocol/server/QuestsService.h"
#include "protocol/server/WeeklyQuestsProgressionService.h"

// Three challenges a day; an empty slot is filled when the next day begins. Each claim counts towards the week's
// rewards.

namespace kivo::devserver::quests {

using namespace DataMainServer::Quests;
using DataMainServer::CoinChangeReason;

// Below level 12 the slots can't be used, though quests are still drawn, with the player taken as
// level 12.
constexpr int slotCount = 3, firstLevel = 12;

struct Kind {
    QuestType type;
    // The tournament kinds ask for level 20; the rest are open from the first level.
    int target, minLevel = firstLevel;
};
// The third slot has the hard ones.
const std::vector<Kind> kindsOfSlot[slotCount] = {
    {{QuestType::PLAY_GAMES, 3},
     {QuestType::USE_EMOTICONS, 2},
     {QuestType::PLAY_ARENA_GAME, 2},
     {QuestType::PLAY_WITH_A_FRIEND, 1},
     {QuestType::PLAY_TOURNAMENT_GAME, 2, 20}},
    {{QuestType::WIN_GAMES, 3}, {QuestType::GIN, 2}, {QuestType::OVER_30, 2}, {QuestType::UNDERCUT, 1}},
    {{QuestType::OVER_35, 2},
     {QuestType::OVER_40, 1},
     {QuestType::COMPLETE_AN_ARENA, 1},
     {QuestType::WIN_GAME_IN_1_ROUND, 1},
     {QuestType::INVITE_FRIEND_TO_INSTALL, 1},
     {QuestType::RANK_UP_IN_TOURNAMENT, 1, 20}}};

// How many days and weeks testers have ended early.
struct QuestCalendar {
    // Added to the real day and week, so they only move the calendar forward.
    std::int64_t daysEnded = 0, weeksEnded = 0;
    KIVO_KEPT(QuestCalendar, daysEnded, weeksEnded)
};

struct QuestBook {
    // By slot number, from 1. A null quest is an empty slot.
    std::map<int, Shared<Quest>> slots;
    // A new book starts at 0, so its first TurnPage counts as a new day and fills the slots.
    std::int64_t day = 0, week = 0;
    // Each swap adds 5 charges to the price of the next: 0, 5, 10, 15, then 20 for the rest of the
    // day.
    int swapsToday = 0, weeklyPoints = 0;
    KIVO_KEPT(QuestBook, slots, day, week, swapsToday, weeklyPoints)

    int SwapPrice() const { return std::min(swapsToday * 5, 20); }
};

Shared<Quest> Make(const Player& player, int slot, QuestType type, int target) {
    Quest quest;
    quest.SlotNo = slot;
    quest.QuestType = type;
    quest.ProgressTarget = target;
    quest.ProgressCurrent = 0;
    // Slot 3 at level 20 gives 50 * 3 * 20 = 3,000 coins. At level 5 it counts as 12 and gives
    // 1,800.
    quest.RewardCoins = 50 * slot * std::max<int>(player.rep.Level, firstLevel);
    quest.AcquireTimestamp = World::UtcTicks();
    return quest;
}

Shared<Quest> Draw(Player& player, int slot, const Shared<Quest>& replaced = nullptr) {
    // A copy, since kinds are struck from it below. Slots count from 1, the table from 0.
    std::vector<Kind> kinds = kindsOfSlot[slot - 1];
    // A swap never brings the same kind again. At least two kinds per slot must be open at the
    // first level, or a swap could leave nothing to draw from.
    std::erase_if(kinds, [&](const Kind& kind) {
        return kind.minLevel > std::max<int>(player.rep.Level, firstLevel) ||
            (replaced && replaced->QuestType == kind.type);
    });
    const Kind& kind = kinds[player.world.Number(0, static_cast<int>(kinds.size()) - 1)];
    return Make(player, slot, kind.type, kind.target);
}

// Turns to the present day and week; true if a new day has begun. None begins when the machine's clock is set back.
bool TurnPage(Player& player) {
    QuestBook& book = player.Get<QuestBook>();
    const QuestCalendar& calendar = player.world.Get<QuestCalendar>();
    const std::int64_t today = World::Today();
    // The week is looked at before the day, which may return early. The exchange stores the new
    // number and compares the old one, so points are cleared only when the week moves forward.
    if (const std::int64_t week = today / 7 + calendar.weeksEnded; std::exchange(book.week, week) < week)
        book.weeklyPoints = 0;
    // The day is stored even if it is earlier. With the book at 100 and the clock set back to 98,
    // nothing is filled, but 99 then counts as a new day.
    if (const std::int64_t day = today + calendar.daysEnded; std::exchange(book.day, day) >= day)
        return false;
    book.swapsToday = 0;
    // Only empty slots are filled; an unfinished quest stays with its progress.
    for (int slot = 1; slot <= slotCount; ++slot)
        if (!book.slots[slot])
            book.slots[slot] = Draw(player, slot);
    return true;
}

UserQuestsInfo InfoOf(Player& player) {
    // Has to come first, or the answer could show the slots and swap price of a day that is over.
    TurnPage(player);
    const QuestBook& book = player.Get<QuestBook>();
    UserQuestsInfo info;
    info.Slots.Edit();
    for (const auto& [slot, quest] : book.slots)
        if (quest)
            info.Slots.push_back(quest);
    info.NextRefillTimeUTC = World::EndOfCurrent(ticksOfDay);
    info.CanRenewForFree = book.swapsToday == 0;
    info.RenewChargesCost = book.SwapPrice();
    return info;
}

WeeklyQuestsState WeekOf(Player& player) {
    TurnPage(player);
    WeeklyQuestsState week;
    week.PointsUserHas = player.Get<QuestBook>().weeklyPoints;
    week.NextResetTimeTicksUtc = World::EndOfCurrent(7 * ticksOfDay);
    // Claims needed and coins. The 0 at 20 marks the step that gives a gift box ticket instead.
    for (const auto& [count, coins] : {std::pair{4, 2'000}, {9, 5'000}, {14, 12'000}, {20, 0}}) {
        QuestReward step;
        step.QuestCountRequired = count;
        if (coins > 0) {
            step.Reward.Edit().CoinReward.Edit().CoinAmount = coins;
            step.Reward->CoinReward->CoinChangeReason = CoinChangeReason::QUEST_WEEKLY_PROGRESSION;
        } else
            step.Reward.Edit().GiftboxTier2TicketsReward = 1;
        week.QuestRewards.push_back(step);
    }
    return week;
}

// The coins come separately, because a claim may have multiplied the quest's own reward.
void Announce(Player& player, const Quest& quest, std::int64_t coins) {
    BroadcastQuestClaimedEvt news;
    news.UserRep = player.rep;
    news.QuestType = quest.QuestType;
    news.RewardCoins = coins;
    Broadcast(player.world, "questsClaimed", news);
}

class Quests : public Service<DevServer::MainServer::QuestsServiceHandler> {
public:
    void Push() {
        // InfoOf turns the page itself, so a caller that wants to know whether a day has begun
        // must ask TurnPage before this.
        QuestsUpdatedEvt event;
        event.QuestsInfo = InfoOf(GetPlayer());
        PushQuestsUpdated(event);
    }

private:
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.UserQuestsInfo = InfoOf(GetPlayer());
    }

    Shared<Quest>& Slot(std::int64_t slot) {
        // The range is checked before the cast to int and before the map is touched, so no stray
        // slots are created. The result is a reference, through which callers refill or empty the
        // slot.
        if (GetPlayer().rep.Level < firstLevel || slot < 1 || slot > slotCount)
            throw std::runtime_error("the player has no such slot");
        return GetPlayer().Get<QuestBook>().slots[static_cast<int>(slot)];
    }

    GetActiveQuestsRes GetActiveQuests(const GetActiveQuestsReq&) override {
        GetActiveQuestsRes answer;
        answer.QuestsInfo = InfoOf(GetPlayer());
        return answer;
    }

    SetSlotProgressRes SetSlotProgress(const SetSlotProgressReq& request) override {
        const Shared<Quest>& quest = Slot(request.SlotNo);
        // The number sent only shows that there was progress: at 1, a report of 3 leads to 2, and
        // a report of 2 after that changes nothing.
        if (quest && request.Progress > quest->ProgressCurrent && quest->ProgressCurrent < quest->ProgressTarget)
            ++quest->ProgressCurrent; // one step at a time, and a repeated one counts once
        SetSlotProgressRes answer;
        answer.Completed = quest && quest->ProgressCurrent >= quest->ProgressTarget;
        return answer;
    }

    // The game reports the charges that it has spent on this by itself.
    RenewSlotRes RenewSlot(const RenewSlotReq& request) override {
        Shared<Quest>& quest = Slot(request.SlotNo);
        QuestBook& book = GetPlayer().Get<QuestBook>();
        // Tells the two uses apart: a swap needs an unfinished quest in the slot, a refill needs
        // an empty one.
        const bool isSwap = request.AllowModifyRenewPriceTier;
        const bool allowed = isSwap ? quest && quest->ProgressCurrent < quest->ProgressTarget : !quest;
        RenewSlotRes answer;
        answer.Result = allowed ? RenewSlotResult::SUCCESS : RenewSlotResult::CANT_RENEW;
        if (allowed) {
            // Draw gets the old quest to keep its kind out; for a refill that is null and all
            // kinds are open.
            answer.Quest = quest = Draw(GetPlayer(), request.SlotNo, quest);
            // Adds 1 for a swap and 0 for a refill, so refills don't raise the price.
            book.swapsToday += isSwap;
        }
        answer.NextRenewChargesCost = book.SwapPrice();
        return answer;
    }

    ClaimQuestRes ClaimQuest(const ClaimQuestReq& request) override {
        Player& player = GetPlayer();
        // Done before the slot is read, since a new day may fill a slot that was empty.
        if (TurnPage(player))
            Push(); // a refusal tells nothing of the new day
        Shared<Quest>& slot = Slot(request.SlotNo);
        ClaimQuestRes answer;
        answer.Result = ClaimQuestResult::FAIL;
        if (!slot || slot->ProgressCurrent < slot->ProgressTarget || request.RewardMultiplier < 1 ||
            request.RewardMultiplier > 2)
            return answer;

        // The slot is emptied before the coins are paid, so a repeated claim fails. It stays empty
        // until the next day or a refill.
        const Shared<Quest> quest = std::exchange(slot, nullptr);
        answer.Result = ClaimQuestResult::SUCCESS;
        answer.RewardCoins = quest->RewardCoins * request.RewardMultiplier;
        ChangeCoins(player, answer.RewardCoins, CoinChangeReason::QUEST_REWARD);
        Announce(player, *quest, answer.RewardCoins);
        answer.QuestsInfo = InfoOf(player);
        // Without this flag the claim is paid but earns no weekly point.
        if (!request.CanHandleWeeklyQuests)
            return answer;

        const int points = ++player.Get<QuestBook>().weeklyPoints;
        answer.WeeklyQuestState = WeekOf(player);
        // Points rise by one with each claim, so an exact match meets each step in turn: the 9th
        // claim pays 5,000, the 10th nothing.
        for (const Shared<QuestReward>& step : answer.WeeklyQuestState->QuestRewards)
            if (step->QuestCountRequired == points) {
                Pay(player, *step->Reward);
                answer.ClaimedWeeklyProgressionReward = step->Reward;
            }
        return answer;
    }
};
const MainService<Quests> daily;

void TellOfNewDay(Player& player) {
    // Whoever is offline is skipped before TurnPage; that book is turned when it is next used, for
    // instance at log-in.
    if (auto* service = Online<Quests>(&player); service && TurnPage(player))
        service->Push();
}

class WeeklyQuests : public Service<DevServer::MainServer::WeeklyQuestsProgressionServiceHandler> {
    template <class Answer> Answer State() {
        // Must come before WeekOf, which would turn the page itself, and then the new day's
        // challenges would not be pushed.
        TellOfNewDay(GetPlayer()); // the answer has only the week
        Answer answer;
        answer.State = WeekOf(GetPlayer());
        return answer;
    }
    GetWeeklyQuestsStateRes GetWeeklyQuestsState(const GetWeeklyQuestsStateReq&) override {
        return State<GetWeeklyQuestsStateRes>();
    }
    DEBUG_SetQuestWeeklyPointsRes DEBUG_SetQuestWeeklyPoints(const DEBUG_SetQuestWeeklyPointsReq& request) override {
        SetWeeklyQuestPoints(GetPlayer(), request.PointsToSet);
        return State<DEBUG_SetQuestWeeklyPointsRes>();
    }
    DEBUG_ResetQuestWeeklyRewardsRes DEBUG_ResetQuestWeeklyRewards(const DEBUG_ResetQuestWeeklyRewardsReq&) override {
        SetWeeklyQuestPoints(GetPlayer(), 0);
        return State<DEBUG_ResetQuestWeeklyRewardsRes>();
    }
};
const MainService<WeeklyQuests> weekly;

void TellOfNewDay(World& world) {
    for (const auto& player : world.Players())
        TellOfNewDay(*player);
}

void KeepTime(World& world) {
    // Runs once and then sets itself again, so the check repeats every 20 seconds.
    world.schedule.Later(20, [&world] {
        TellOfNewDay(world);
        KeepTime(world);
    });
}

const AtStart begin([](World& world) {
    // Only news for the others to see: the quest drawn is not put into a slot, and the resident
    // gets no coins.
    KeepResidentsBusy(world, 20, 6, [](Player& resident) {
        const Shared<Quest> quest = Draw(resident, resident.world.Number(1, slotCount));
        Announce(resident, *quest, quest->RewardCoins);
    });
    KeepTime(world);
});

const Page endDay("/debug/quests/end-day", "ends the day of the challenges", [](World& world, const HttpRequest&) {
    // Every book now lags a day behind. Players online are turned and told at once, the others
    // when their book is next used.
    ++world.Get<QuestCalendar>().daysEnded;
    TellOfNewDay(world);
});

// Pushes nothing; the points are cleared when a player's page is next turned.
const Page endWeek("/debug/quests/end-week", "ends their week",
                   [](World& world, const HttpRequest&) { ++world.Get<QuestCalendar>().weeksEnded; });

const Page complete("/debug/quests/complete", "completes the challenges of all who are logged in",
                    [](World& world, const HttpRequest&) {
                        for (const auto& player : world.Players())
                            if (auto* service = Online<Quests>(player.get())) {
                                // Quests are completed in place and not claimed, so the reward
                                // still has to be fetched. One push per player follows.
                                for (const auto& [slot, quest] : player->Get<QuestBook>().slots)
                                    if (quest)
                                        quest->ProgressCurrent = quest->ProgressTarget;
                                service->Push();
                            }
                    });

}

namespace kivo::devserver {

void GiveQuest(Player& player, int slot, DataMainServer::Quests::QuestType type, int target, int progress) {
    // Turned first, so that the other empty slots get the day's quests. The given slot is then
    // replaced, whatever it holds.
    quests::TurnPage(player);
    auto& quest = player.Get<quests::QuestBook>().slots[slot] = quests::Make(player, slot, type, target);
    quest->ProgressCurrent = progress;
    if (auto* service = Online<quests::Quests>(&player))
        service->Push();
}

void SetWeeklyQuestPoints(Player& player, int points) {
    // Has to come first: if a new week were still pending, the next TurnPage would clear the
    // points set here.
    quests::TurnPage(player);
    player.Get<quests::QuestBook>().weeklyPoints = std::clamp(points, 0, 1000);
}

}
