/*
 * Runs the season pass: points lift a player through levels, and the levels offer free and paid
 * rewards. HolderOf is the usual way in: it settles a season that ended, counts a new one and
 * returns the player's PassHolder, which log-in answers, claims, sales and points then read or
 * change. Rewards are worked out from the level number and not stored; only the claimed levels
 * are. Settle pays what was left unclaimed, and runs at start, after a season's end and whenever
 * HolderOf is asked.
 */
#include "devserver/services/BattlePassService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/Residents.h"
#include "devserver/Rewards.h"
#include "devserver/Service.h"
#include "devserver/collections/Items.h"
#include "devserver/events/GameEventsService.h"
#include "devserver/services/EventBroadcastService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "devserver/store/Products.h"
#include "protocol/server/BattlePassService.h"

// One season after the other, of four weeks each. The final level needs no points: whoever reaches it has completed it.

namespace kivo::devserver::season_pass {

using namespace DataMainServer::BattlePassService;
using Answer = DataMainServer::BattlePassService::ClaimRewardRes;

// Levels count from 0 to 29 here. From 30 on they are the infinite levels, which are all alike and
// need the boost.
constexpr int levelCount = 30, seasonsWithArt = 3, firstPlayerLevel = 5;
constexpr int boostLevels = 10, infiniteLevelPoints = 1'000, mostPointsAtOnce = 2'000;
constexpr double boostMultiplier = 2;

const PlannedEvent seasons({.kind = GameEventId::BATTLE_PASS, .firstDay = -2, .days = 28, .every = 28});

struct SeasonCount {
    std::string guid;
    int begun = 0;
    KIVO_KEPT(SeasonCount, guid, begun)
};

// level is how many levels are completed, so those below it can be claimed; points count towards
// completing the next one.
struct PassHolder {
    std::string guid; // of the season that all this is about; none between two
    int season = 0, highestSeason = -1, level = 0, points = 0;
    bool hasTicket = false, hasBoost = false;
    std::set<int> claimedFree, claimedPaid;
    KIVO_KEPT(PassHolder, guid, season, highestSeason, level, points, hasTicket, hasBoost, claimedFree, claimedPaid)
};

// What it takes to complete this level: 150 for levels 0 to 2, 200 for 3 to 5, up to 600 for 27
// and 28. Level 29 costs 0, so Earn passes through it at once.
int PointsOf(int level) {
    return level >= levelCount ? infiniteLevelPoints : level == levelCount - 1 ? 0 : 150 + 50 * (level / 3);
}

Reward Coins(std::int64_t amount) {
    Reward reward;
    reward.CoinReward.Edit().CoinAmount = amount;
    reward.CoinReward->CoinChangeReason = DataMainServer::CoinChangeReason::BATTLE_PASS;
    return reward;
}

Reward FreeRewardOf(int level) {
    Reward reward;
    // The final level is asked first, or as an odd number it would give charges. Even levels
    // without a ticket give coins: level 6 gives 200 + 600 = 800.
    if (level == levelCount - 1)
        reward.GiftboxTier2TicketsReward = 1;
    else if (level % 10 == 4)
        reward.GiftboxTier1TicketsReward = 1;
    else if (level % 10 == 8)
        reward.BaseSpinTheWheelSpinTickets = 1;
    else if (level % 2 == 1)
        reward.Charges = 5;
    else
        reward = Coins(200 + 100 * level);
    return reward;
}

Reward PaidCoinsOf(int level) {
    return Coins(1'000 + 500 * level);
}

Reward PaidRewardOf(int level, int season) {
    static const std::map<int, const char*> itemLevels = {
        {0, "Dice"}, {7, "Emotes"}, {13, "AvatarFrames"}, {19, "Boards"}, {25, "Tables"}};
    Reward reward;
    const auto collection = itemLevels.find(level);
    // Without an item for this season, each of the five item levels falls through to PaidCoinsOf;
    // level 7 then gives 1,000 + 3,500 = 4,500 coins.
    const auto item = collection == itemLevels.end() ? std::nullopt : SeasonItem(collection->second, season);
    if (item && level == 0)
        reward.DiceToUnlock = *item;
    else if (item) {
        reward.CollectableReward.Edit().CollectionId = collection->second;
        reward.CollectableReward->ItemIdToGive = *item;
        reward.CollectableReward->ItemPiecesCount = piecesOfAnItem;
    } else if (level >= levelCount - 1)
        reward = Coins(level == levelCount - 1 ? 100'000 : 10'000);
    else if (level % 12 == 3)
        reward.ScratchcardTicketsByTiers[0] = 1;
    else if (level % 12 == 5)
        reward.GiftboxTier2TicketsReward = 1;
    else if (level % 12 == 9)
        reward.HasWildCard = true;
    else if (level % 12 == 11)
        reward.GiftboxTier3TicketsReward = 1;
    else if (level % 4 == 2)
        reward.Charges = 20;
    else
        reward = PaidCoinsOf(level);
    return reward;
}

// Seasons return, and some players have their items already.
Reward PaidRewardFor(Player& player, const PassHolder& holder, int level) {
    const Reward reward = PaidRewardOf(level, holder.season);
    const auto& item = reward.CollectableReward;
    const bool isOwned = item ? Owns(player, item->CollectionId, item->ItemIdToGive)
                              : reward.DiceToUnlock > 0 && Owns(player, "Dice", reward.DiceToUnlock);
    // A claimed level keeps showing its item. The player owns it by then, and without the second
    // test it would turn into coins.
    return isOwned && !holder.claimedPaid.contains(level) ? PaidCoinsOf(level) : reward;
}

BattlePassLevel LevelOf(int level, int season) {
    BattlePassLevel described;
    described.RequiredPoints = PointsOf(level);
    described.PaidReward = PaidRewardOf(level, season);
    if (level < levelCount)
        described.FreeReward = FreeRewardOf(level);
    return described;
}

bool MayClaim(const PassHolder& holder, int level, bool paid) {
    if (level < 0 || level >= holder.level || (paid ? holder.claimedPaid : holder.claimedFree).contains(level))
        return false;
    // Levels below 30 give the free reward to anyone and the paid one with a ticket. Infinite
    // levels have only a paid reward, and it needs the boost.
    return level < levelCount ? !paid || holder.hasTicket : paid && holder.hasBoost;
}

// Pays what a season that is over still owes, and says so.
void Settle(Player& player) {
    PassHolder& holder = player.Get<PassHolder>();
    const Shared<GameEvent> running = RunningEvent(player.world, GameEventId::BATTLE_PASS);
    if (holder.guid.empty() || (running && running->Guid == holder.guid))
        return;
    UncollectedRewardsNotification left;
    left.SeasonNumber = holder.season;
    for (int level = 0; level < holder.level; ++level)
        for (const bool paid : {false, true})
            if (MayClaim(holder, level, paid))
                left.Uncollected.push_back(paid ? PaidRewardFor(player, holder, level) : FreeRewardOf(level));
    const int highest = holder.highestSeason;
    // The rewards are gathered before the reset, since MayClaim reads the holder. After it the
    // guid is empty, so a second call pays nothing; only highestSeason outlives a season.
    holder = {};
    holder.highestSeason = highest;
    if (left.Uncollected.empty())
        return;
    for (const Shared<Reward>& reward : left.Uncollected)
        Pay(player, *reward);
    // The rewards were paid just above, so the notification carries none of its own.
    Notify(player, DataMainServer::PersistentNotifications::PersistentNotificationType::UncollectedBattlePassRewards,
           left, {});
}

// The player's pass of the running season; none between two.
PassHolder* HolderOf(Player& player) {
    // Settling comes first: if the new guid were written over the old one, the levels and claims
    // of the last season would count for this one.
    Settle(player);
    const Shared<GameEvent> running = RunningEvent(player.world, GameEventId::BATTLE_PASS);
    if (!running)
        return nullptr;
    SeasonCount& count = player.world.Get<SeasonCount>();
    // The first look at a new guid counts the season, whichever player causes it. The first three
    // get the numbers 1, 2 and 3, and the fourth gets 1 again, so highestSeason never passes 3.
    if (std::exchange(count.guid, running->Guid) != running->Guid)
        ++count.begun;
    PassHolder& holder = player.Get<PassHolder>();
    holder.guid = running->Guid;
    holder.season = (count.begun - 1) % seasonsWithArt + 1;
    holder.highestSeason = std::max(holder.highestSeason, holder.season);
    return &holder;
}

BattlePassUserInfo InfoOf(const PassHolder& holder) {
    BattlePassUserInfo info;
    info.GameEventId = holder.guid;
    info.ClaimedFreeRewardNumbers = std::vector(holder.claimedFree.begin(), holder.claimedFree.end());
    info.ClaimedPaidRewardNumbers = std::vector(holder.claimedPaid.begin(), holder.claimedPaid.end());
    info.DidPurchasePaidPass = holder.hasTicket;
    // The multiplier is only reported; Earn adds points as they come. Below, the plain fields stop
    // at the final level and the infinite ones go on: level 33 with 400 points is sent as 30 with
    // 0, and as 33 with 400.
    info.PointEarningMultiplier = holder.hasBoost ? boostMultiplier : 1;
    info.CurrentLevelInfinite = holder.level;
    info.PointsInCurrentLevelInfinite = holder.points;
    info.CurrentLevel = std::min(holder.level, levelCount);
    info.PointsInCurrentLevel = holder.level < levelCount ? holder.points : 0;
    info.VisibleInfiniteLevel = LevelOf(levelCount, holder.season);
    return info;
}

// Surplus points carry over several levels. From level 27 with none, 1,300 points pay 600 and 600,
// pass level 29 for 0 and reach 30 with 100 over. With infinite these 100 stay; without it they
// are dropped.
void Earn(PassHolder& holder, int points, bool infinite) {
    holder.points += points;
    while ((infinite || holder.level < levelCount) && holder.points >= PointsOf(holder.level))
        holder.points -= PointsOf(holder.level++);
    if (!infinite && holder.level == levelCount)
        holder.points = 0;
}

void Announce(Player& player, const Reward& reward) {
    BroadcastRewardClaimedEvt news;
    news.UserRep = player.rep;
    news.Reward = reward;
    Broadcast(player.world, "battlePassRewardClaimed_v2", news);
}

class BattlePass : public Service<DevServer::MainServer::BattlePassServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        if (const PassHolder* holder = HolderOf(GetPlayer())) {
            BattlePassEventInfo& pass = answer.BattlePassFullInfo.Edit().PassInfo.Edit();
            pass.GameEventId = holder->guid;
            pass.SeasonNumber = holder->season;
            pass.BoostPointEarningMultiplier = boostMultiplier;
            pass.BoostAdvanceLevels = boostLevels;
            pass.InfiniteLevelRequiredPts = infiniteLevelPoints;
            for (int level = 0; level < levelCount; ++level)
                pass.BattlePassLevelList.emplace_back(LevelOf(level, holder->season))->PaidReward =
                    PaidRewardFor(GetPlayer(), *holder, level);
            answer.BattlePassFullInfo->UserInfo = InfoOf(*holder);
        }
        answer.HighestPlayedSeasonPassNumber = GetPlayer().Get<PassHolder>().highestSeason;
    }

    // Stricter than HolderOf: the requests also need player level 5, which log-in, sales and
    // EarnPassPoints don't check.
    PassHolder& Holder() {
        PassHolder* holder = HolderOf(GetPlayer());
        if (!holder || GetPlayer().rep.Level < firstPlayerLevel)
            throw std::runtime_error("no season runs for this player");
        return *holder;
    }

    EarnPointsRes EarnPoints(const EarnPointsReq& request) override {
        PassHolder& holder = Holder();
        if (request.Points < 0 || request.Points > mostPointsAtOnce)
            throw std::runtime_error("nothing earns so many points");
        Earn(holder, request.Points, holder.hasBoost && request.AllowInfiniteLevelUps);
        EarnPointsRes answer;
        answer.UserInfo = InfoOf(holder);
        return answer;
    }

    Answer ClaimReward(const ClaimRewardReq& request) override {
        PassHolder& holder = Holder();
        const int level = request.LevelToClaim;
        const bool paid = request.PassType == PassType::PAID;
        if (!MayClaim(holder, level, paid))
            throw std::runtime_error("this reward can't be claimed");
        // The reward is worked out before the level is marked as claimed; afterwards PaidRewardFor
        // would give an owned item again instead of coins.
        Reward reward = paid ? PaidRewardFor(GetPlayer(), holder, level) : FreeRewardOf(level);
        // Watching an ad doubles the charges and coins of a free reward; tickets and spins stay as
        // they are.
        if (request.WatchedAd && !paid) {
            reward.Charges = reward.Charges * 2;
            if (reward.CoinReward)
                reward.CoinReward->CoinAmount = reward.CoinReward->CoinAmount * 2;
        }
        (paid ? holder.claimedPaid : holder.claimedFree).insert(level);

        Answer answer;
        answer.ClaimedReward = reward;
        answer.ClaimedRewardRes = Pay(GetPlayer(), reward);
        answer.UserInfo = InfoOf(holder);
        answer.NextInfiniteLevel = answer.UserInfo->VisibleInfiniteLevel;
        Announce(GetPlayer(), reward);
        return answer;
    }
};
const MainService<BattlePass> offered;

const Seller tickets([](Sale& sale) {
    const bool boost = sale.declared.BattlePassBoost || sale.item.BattlePassPointsEarningMultiplier > 1;
    PassHolder* holder = sale.item.HasBattlePassTicket || boost ? HolderOf(sale.player) : nullptr;
    if (!holder)
        return;
    holder->hasTicket = holder->hasTicket || sale.item.HasBattlePassTicket;
    // The boost gives its levels once, however often it is bought. Level 19 becomes 29, and Earn
    // with 0 points moves it on to 30, as the final level costs nothing.
    if (boost && !std::exchange(holder->hasBoost, true)) {
        holder->level += boostLevels;
        Earn(*holder, 0, true);
    }
    if (auto* service = Online<BattlePass>(&sale.player)) {
        BattlePassPurchaseProcessedEvt event;
        event.UserInfo = InfoOf(*holder);
        service->PushBattlePassPurchaseProcessed(event);
    }
});

void SettleAll(World& world) {
    for (const auto& player : world.Players())
        if (!player->isResident)
            Settle(*player);
}

// The games get a moment to notice the end, so that they hold back the giftboxes that come with it.
const WhenEventEnds seasonEnds([](World& world, const GameEvent& event) {
    if (event.EventId == GameEventId::BATTLE_PASS)
        world.schedule.Later(3, [&world] { SettleAll(world); });
});

const AtStart begin([](World& world) {
    world.schedule.Later(0, [&world] { SettleAll(world); });
    // This only announces and pays nothing. Even levels up to 24 give no items, just charges or
    // coins: 6 gives 20 charges, 8 gives 5,000 coins.
    KeepResidentsBusy(world, 25, 6,
                      [](Player& resident) { Announce(resident, PaidRewardOf(2 * resident.world.Number(1, 12), 1)); });
});

const Page points("/debug/pass/points", "?points=1000 for all who are logged in; they see it after their next log-in",
                  [](World& world, const HttpRequest& request) {
                      const double points = std::clamp(QueryNumber(request, "points", 1'000), 0.0, 1e6);
                      for (const auto& player : world.Players())
                          if (player->client)
                              EarnPassPoints(*player, static_cast<int>(points));
                  });

const Page nextSeason("/debug/pass/next-season", "ends the season and begins the next",
                      [](World& world, const HttpRequest&) {
                          EndEvent(world, GameEventId::BATTLE_PASS);
                          StartEvent(world, GameEventId::BATTLE_PASS, 28);
                      });

}

// True while a season runs and the player hasn't bought this part of it. Asking can change state,
// as HolderOf may settle an old season and pay for it.
bool kivo::devserver::CanUsePass(Player& player, bool boost) {
    const season_pass::PassHolder* holder = season_pass::HolderOf(player);
    return holder && !(boost ? holder->hasBoost : holder->hasTicket);
}

// Between seasons the points are lost. Here the boost alone opens the infinite levels, and there
// is no limit on points per call.
void kivo::devserver::EarnPassPoints(Player& player, int points) {
    if (season_pass::PassHolder* holder = season_pass::HolderOf(player))
        season_pass::Earn(*holder, points, holder->hasBoost);
}
