/*
 * Gives out giftbox tickets and win points, and turns them into coins and cards. A ticket comes
 * from a reward, from ten win points or from a debug page; OpenBox spends it, Unpack credits the
 * contents at once, and the answer carries a secret with which ClaimExtraRewards gives one more
 * draw. Tickets, points and that secret lie in the player's GiftboxShelf, while RiggedGiftbox
 * belongs to the world and replaces chance for everybody. Cards pass through GiveCards, which
 * turns duplicates into charges.
 */
#include "devserver/collections/Giftboxes.h"

#include "devserver/Client.h"
#include "devserver/Kept.h"
#include "devserver/Pages.h"
#include "devserver/Rewards.h"
#include "devserver/accounts/UserService.h"
#include "devserver/collections/Charges.h"
#include "devserver/collections/Items.h"
#include "devserver/tables/Tables.h"
#include "protocol/server/GiftboxesService.h"

namespace kivo::devserver {

using namespace DataMainServer::Giftboxes;

namespace {

// Also the most that a player can gather; GiveWinPoints stops here.
constexpr int pointsOfABox = 10;

// Below 1 a chance of one card, from there on a number of cards; by rarity.
struct BoxContents {
    // The first box holds 4 common cards, a rare one in 25 of 100 cases and a legendary one in 2
    // of 100.
    std::array<double, 3> cards;
    int fewestCoins, mostCoins;
};
// The index is the value of GiftboxType, as it is for the tickets; both need the same length.
constexpr std::array<BoxContents, 3> boxContents = {
    {{{4, 0.25, 0.02}, 100, 400}, {{6, 2, 0.1}, 500, 2'000}, {{8, 4, 1}, 2'500, 10'000}}};
// For one card, by tier: index 0 is common.
constexpr std::array chargesOfADuplicate = {2, 5, 15};

struct GiftboxShelf {
    std::array<int, 3> tickets{};
    int winPoints = 0;
    std::string extraRewardsGuid; // empty once they are claimed
    KIVO_KEPT(GiftboxShelf, tickets, winPoints, extraRewardsGuid)
};

struct RiggedGiftbox {
    // Points into the catalogue, which lives as long as the program. Null leaves the contents to
    // chance.
    const CatalogueItem* item = nullptr;
};

// A negative value becomes a huge one when it is made unsigned, so a single comparison refuses
// both ends.
std::size_t PlaceOf(GiftboxType type) {
    const auto place = static_cast<std::size_t>(type);
    if (place >= boxContents.size())
        throw std::runtime_error("there is no such giftbox");
    return place;
}

GiftboxTicketInfo TicketsOf(Player& player) {
    GiftboxTicketInfo info;
    for (std::size_t place = 0; place < boxContents.size(); ++place)
        info.BoxTypeToTicketCount[GiftboxType(place)] = player.Get<GiftboxShelf>().tickets[place];
    return info;
}

// Half of the draws go on with something that the player has begun, so that items do get finished.
const CatalogueItem& DrawItem(Player& player, int tier, const std::vector<Shared<BoxRewardItem>>& drawn,
                              std::mt19937& random) {
    std::vector<const CatalogueItem*> all, begun;
    for (const CatalogueItem& item : Catalogue()) {
        // Compares in the form in which GiveCards writes a reward, with the id as text. What is
        // already in the box isn't drawn for it again.
        const auto isIt = [&](const auto& reward) {
            return reward->CollectionId == item.collection && reward->TypeItemId == std::to_string(item.id);
        };
        if (!item.drops || item.tier != tier || std::ranges::any_of(drawn, isIt))
            continue;
        all.push_back(&item);
        // An item counts as begun while pieces of an unfinished copy are there: 2 or 6 pieces do,
        // 0, 4 or 8 don't.
        if (PiecesOf(player, item.collection, item.id) % piecesOfAnItem > 0)
            begun.push_back(&item);
    }
    // The begun items are in both lists, so they come up in more than half of the draws: with 2
    // begun among 10, in about 60 of 100. If none is begun, no random number is spent on the
    // choice of the list.
    const auto& pool = !begun.empty() && random() % 2 == 0 ? begun : all;
    return *pool[random() % pool.size()];
}

BoxRewardItem GiveCards(Player& player, const CatalogueItem& item, int count) {
    BoxRewardItem reward;
    reward.Type = GiftboxRewardType::COLLECTABLE;
    reward.CollectionId = item.collection;
    reward.TypeItemId = std::to_string(item.id);
    reward.Count = count;
    // What GivePieces doesn't take in is the duplicate part.
    reward.DuplicateCardsCount =
        count - GivePieces(player, item.collection, item.id, count, CollectionModifiedReason::GIFTBOX_OPEN);
    // Three rare duplicates are worth 15 charges. With a balance of 190 only 10 of them fit below
    // the limit, and the answer shows both numbers.
    reward.DuplicateCardsConvertedChargesCount = reward.DuplicateCardsCount * chargesOfADuplicate[item.tier - 1];
    reward.ActuallyEarnedCharges = GiveFreeCharges(player, reward.DuplicateCardsConvertedChargesCount);
    return reward;
}

// Coins first, the rarest cards last.
std::vector<Shared<BoxRewardItem>> Unpack(World& world, Player& player, const BoxContents& box) {
    BoxRewardItem coins;
    coins.Type = GiftboxRewardType::COINS;
    // Drawn in tens, so that the player sees round amounts.
    coins.Count = world.Number(box.fewestCoins / 10, box.mostCoins / 10) * 10;
    // The coins are credited here; the entry in the list only tells the game about them.
    ChangeCoins(player, coins.Count, DataMainServer::CoinChangeReason::GIFTBOX_DROP);
    std::vector<Shared<BoxRewardItem>> rewards{coins};
    // A rigged box still has its coins, but the one wanted card replaces the draws of all tiers.
    if (const CatalogueItem* wanted = world.Get<RiggedGiftbox>().item) {
        rewards.push_back(GiveCards(player, *wanted, 1));
        return rewards;
    }
    for (int tier = 1; tier <= 3; ++tier) {
        const double cards = box.cards[tier - 1];
        // From 1 on, the number itself is the count; below 1, the comparison yields 1 or 0 cards.
        for (int left = cards >= 1 ? static_cast<int>(cards) : world.Chance() < cards; left > 0;) {
            // Cards come in stacks of one item, and the last stack takes what is left: 4 cards may
            // become 4, or 3 and 1. The rewards so far are passed on, so that each stack shows
            // another item.
            const int count = std::min(left, world.Number(2, piecesOfAnItem));
            rewards.push_back(GiveCards(player, DrawItem(player, tier, rewards, world.random), count));
            left -= count;
        }
    }
    return rewards;
}

BoxRewardItem GiveOneCard(Player& player, std::mt19937& random) {
    // Of 100 values 5 give a legendary card, 35 a rare one and 60 a common one, which comes twice.
    // Nothing is excluded from this draw.
    const auto luck = random() % 100;
    const int tier = luck < 5 ? 3 : luck < 40 ? 2 : 1;
    return GiveCards(player, DrawItem(player, tier, {}, random), tier == 1 ? 2 : 1);
}

class Giftboxes : public Service<DevServer::MainServer::GiftboxesServiceHandler> {
    GiftboxShelf& Shelf() { return GetPlayer().Get<GiftboxShelf>(); }

    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        answer.GiftboxInfo.Edit().GiftboxTicketInfo = TicketsOf(GetPlayer());
        answer.GiftboxInfo.Edit().WinPointsInfo.Edit().CurrentWinPointCount = Shelf().winPoints;
    }

    GetGiftboxTypeInfoRes GetGiftboxTypeInfo(const GetGiftboxTypeInfoReq&) override {
        GetGiftboxTypeInfoRes answer;
        for (std::size_t place = 0; place < boxContents.size(); ++place) {
            const BoxContents& box = boxContents[place];
            GiftboxTypeInfo info;
            info.Tier1CardChance = box.cards[0];
            info.Tier2CardChance = box.cards[1];
            info.Tier3CardChance = box.cards[2];
            info.CoinDropRangeStart = box.fewestCoins;
            info.CoinDropRangeEnd = box.mostCoins;
            answer.BoxTypeInfo[GiftboxType(place)] = info;
        }
        return answer;
    }

    OpenBoxRes OpenBox(const OpenBoxReq& request) override {
        // Throws for an unknown type before any ticket is touched.
        const std::size_t place = PlaceOf(request.TypeToOpen);
        OpenBoxRes answer;
        if (Shelf().tickets[place] < 1) {
            answer.Status = OpenBoxStatus::NO_TICKETS;
            // Adding 0 changes nothing, but it pushes the true counts to the game.
            GiveTickets(GetPlayer(), request.TypeToOpen, 0); // the game has counted wrong
            return answer;
        }
        --Shelf().tickets[place];
        answer.Rewards = Unpack(GetWorld(), GetPlayer(), boxContents[place]);
        // Read after the ticket has been taken, so the game gets the remaining counts.
        answer.PostOpenTicketInfo = TicketsOf(GetPlayer());
        answer.ExtraRewardCount = 1;
        // Replaces the secret of an earlier box: an extra reward that wasn't claimed before the
        // next box is opened is lost.
        answer.ExtraRewardsSecurityGuid = Shelf().extraRewardsGuid = World::NewSecret();
        return answer;
    }

    ClaimExtraRewardsRes ClaimExtraRewards(const ClaimExtraRewardsReq& request) override {
        ClaimExtraRewardsRes answer;
        // The shelf's secret is empty when nothing is due, so an empty request has to be refused
        // on its own or it would match.
        if (request.Guid.empty() || request.Guid != Shelf().extraRewardsGuid) {
            answer.Status = ClaimExtraRewardsStatus::REWARD_UNAVAILABLE;
            return answer;
        }
        // Cleared before the card is given, so the same secret can't be used twice.
        Shelf().extraRewardsGuid.clear();
        answer.Rewards.push_back(GiveOneCard(GetPlayer(), GetWorld().random));
        return answer;
    }

    ClaimWinPointBoxRes ClaimWinPointBox(const ClaimWinPointBoxReq&) override {
        ClaimWinPointBoxRes answer;
        if (Shelf().winPoints < pointsOfABox) {
            answer.Result = ClaimWinPointBoxResult::NOT_ENOUGH_POINTS;
            return answer;
        }
        // Points never exceed the price of a box, so nothing is lost by starting again from 0.
        Shelf().winPoints = 0;
        const double luck = GetWorld().Chance();
        // The bounds add up: 3 of 100 boxes are of the highest type, 17 of the middle one and 80
        // of the lowest.
        answer.EarnedBoxType = GiftboxType(luck < 0.03 ? 2 : luck < 0.2 ? 1 : 0);
        // The box arrives as a ticket, and the player opens it through OpenBox like any other.
        GiveTickets(GetPlayer(), answer.EarnedBoxType);
        return answer;
    }

    AddWinPointsRes DEBUG_AddWinPoints(const AddWinPointsReq& request) override {
        GiveWinPoints(GetPlayer(), request.WinPointCount);
        return {};
    }

    AddGiftboxTicketRes DEBUG_AddGiftboxTicket(const AddGiftboxTicketReq& request) override {
        GiveTickets(GetPlayer(), request.TypeToGive, std::clamp<int>(request.BoxCount, 0, 100));
        return {};
    }
};
const MainService<Giftboxes> giftboxesService;

const Payer giftboxesPayer([](Player& player, const Reward& reward, ClaimRewardRes& answer) {
    const std::array<int, 3> tickets = {reward.GiftboxTier1TicketsReward, reward.GiftboxTier2TicketsReward,
                                        reward.GiftboxTier3TicketsReward};
    // Places without tickets are skipped, which spares the game an event that changes nothing.
    for (std::size_t place = 0; place < tickets.size(); ++place)
        if (tickets[place] > 0)
            GiveTickets(player, GiftboxType(place), tickets[place]);
    if (reward.HasWildCard)
        answer.WildCardRewards.push_back(GiveOneCard(player, player.world.random));
});

const AfterMatch winsGivePoints([](World&, const MatchReport& report) {
    // A match without a winner whom the report can name gives no points.
    if (Player* winner = report.Winner())
        GiveWinPoints(*winner, 1);
});

const Page rigGiftbox("/debug/giftboxes/rig",
                      "every box holds one card of this item: ?collection=Boards&item=6; without, chance decides",
                      [](World& world, const HttpRequest& request) {
                          const int id = static_cast<int>(QueryNumber(request, "item", -1));
                          // Holds for all players until the page is called without an item. An
                          // unknown item makes ItemOf throw, and the earlier setting stays. Extra
                          // rewards and wild cards don't look at it.
                          world.Get<RiggedGiftbox>().item =
                              id < 0 ? nullptr : &ItemOf(QueryText(request, "collection"), id);
                      });

const Page giveGiftbox("/debug/giftboxes/give", "?tier=1…3: a giftbox for everybody who is online",
                       [](World& world, const HttpRequest& request) {
                           // The page counts tiers from 1, the type from 0. GiveTickets refuses
                           // what lies outside.
                           const auto type = GiftboxType(static_cast<int>(QueryNumber(request, "tier", 1)) - 1);
                           for (const auto& player : world.Players())
                               if (player->client)
                                   GiveTickets(*player, type);
                       });

}

void GiveTickets(Player& player, GiftboxType type, int count) {
    // The tickets are booked for players who are offline too; they see them at their next login.
    player.Get<GiftboxShelf>().tickets[PlaceOf(type)] += count;
    GiftboxTicketCountChangedEvt event;
    event.GiftboxTicketInfo = TicketsOf(player);
    if (auto* service = Online<Giftboxes>(&player))
        service->PushGiftboxTicketCountChanged(event);
}

void GiveWinPoints(Player& player, int count) {
    int& points = player.Get<GiftboxShelf>().winPoints;
    // The inner clamp keeps a huge count from overflowing the sum: 7 points and a gift of 500 make
    // 17, which the outer one cuts to 10. Wins beyond the tenth are lost until the box is claimed.
    points = std::clamp(points + std::clamp(count, -pointsOfABox, pointsOfABox), 0, pointsOfABox);
    WinPointsChangedEvt event;
    event.CurrentWinPointCount = points;
    if (auto* service = Online<Giftboxes>(&player))
        service->PushWinPointsChanged(event);
}

}
