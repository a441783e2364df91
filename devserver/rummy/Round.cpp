/*
 * Deals two gin rummy hands and enforces the moves. Each turn goes from drawing to discarding or
 * knocking, and Expect refuses a move out of phase or turn before anything changes. A knock checks
 * the declared hand against a copy of the real one, searches for the defender's cheapest laying,
 * lays off cards and scores. The phase, the active seat and the piles are the shared state; a
 * round that runs out of stock ends without a result.
 */
#include "devserver/rummy/Round.h"

#include "game/cards/CardSet.h"
#include "game/cards/CardSetGrouper.h"
#include "game/cards/CardSetRemainingCardSorter.h"
#include "game/cards/GameCardGroupHelper.h"

namespace kivo::rummy {

namespace {

CardList ShuffledPack(std::mt19937& random) {
    CardList pack;
    for (const CardSuit suit : {CardSuit::Clubs, CardSuit::Diamonds, CardSuit::Hearts, CardSuit::Spades})
        for (int number = 1; number <= 13; ++number)
            pack.push_back({suit, number, -1});
    std::shuffle(pack.begin(), pack.end(), random);
    for (std::size_t i = 0; i < pack.size(); ++i)
        pack[i].Uid = static_cast<int>(i); // an id tells nothing about the card
    return pack;
}

Card TakeTop(CardList& pile) {
    const Card top = pile.back();
    pile.pop_back();
    return top;
}

CardList::const_iterator Find(const CardList& cards, int uid) {
    return std::find_if(cards.begin(), cards.end(), [uid](const Card& card) { return card.Uid == uid; });
}

// Runs ascend and sets follow the suits, whatever order they were sent in.
void Arrange(CardGroups& groups) {
    for (CardList& group : groups)
        std::sort(group.begin(), group.end(),
                  [](const Card& a, const Card& b) { return Card::CompareNumber(a, b) < 0; });
}

// The melds whose lowest card is the first one of these. They ascend.
CardGroups MeldsOfFirst(const CardList& cards) {
    // The cards must ascend: the run grows by comparing with its last card, and each valid length
    // is a meld of its own. Clubs 5, 6, 7 and 8 give 5-6-7 and 5-6-7-8.
    const Card& first = cards.front();
    CardGroups melds;
    CardList run{first}, set{first};
    for (const Card& card : cards) {
        if (card.Suit == first.Suit && card.Number == run.back().Number + 1) {
            run.push_back(card);
            if (run.size() >= CardSet::MIN_VALIDGROUP_CARD_COUNT)
                melds.push_back(run);
        } else if (card.Number == first.Number && card.Suit != first.Suit) {
            set.push_back(card);
        }
    }
    if (set.size() >= CardSet::MIN_VALIDGROUP_CARD_COUNT)
        melds.push_back(set);
    // The first card stays in all of these, since spared starts at 1. The set without it comes up
    // later, when ForEachLaying has put that card elsewhere.
    if (set.size() == 4)
        for (const int spared : {1, 2, 3}) {
            melds.push_back(set);
            melds.back().erase(melds.back().begin() + spared);
        }
    return melds;
}

// Every way to lay down these ascending cards, besides what is laid down already.
template <class Visit> void ForEachLaying(CardList cards, Laid& laid, const Visit& visit) {
    // The first card either opens a meld or is deadwood, so the recursion reaches each laying
    // once. All branches share laid and undo their pushes, so visit must copy what it wants to
    // keep.
    if (cards.empty())
        return visit(laid);
    for (const CardList& meld : MeldsOfFirst(cards)) {
        CardList others = cards;
        std::erase_if(others, [&](const Card& card) { return Find(meld, card.Uid) != meld.end(); });
        laid.groups.push_back(meld);
        ForEachLaying(std::move(others), laid, visit);
        laid.groups.pop_back();
    }
    laid.deadwood.push_back(cards.front());
    cards.erase(cards.begin());
    ForEachLaying(std::move(cards), laid, visit);
    laid.deadwood.pop_back();
}

// A card that fits a run and a set goes to the run, where others may follow it.
void LayOff(CardGroups& melds, CardList& deadwood) {
    // One card laid off can make room for another, so the passes repeat until nothing more fits.
    // With a run of 5-6-7 and deadwood 9, 8, the 9 fails at first, the 8 fits, and the second pass
    // takes the 9.
    for (const auto isMeld : {&CardSet::IsValidRun, &CardSet::IsValidSet})
        for (std::size_t before = 0; before != deadwood.size();) {
            before = deadwood.size();
            for (CardList& meld : melds)
                std::erase_if(deadwood, [&](const Card& card) {
                    meld.push_back(card);
                    const bool fits = isMeld(meld, CardSet::MIN_VALIDGROUP_CARD_COUNT);
                    if (!fits)
                        meld.pop_back();
                    return fits;
                });
        }
    Arrange(melds);
}

// The defender's hand against these melds, as it counts least: what will be laid off there stands among the deadwood,
// also where it could have been melded. Among equals it lies as the player has seen it, or with the least deadwood.
Laid Defend(const CardList& hand, const CardGroups& melds) {
    // Compares what is left after laying off, then the deadwood on the table. Against a run of
    // 8-9-10 of hearts, melding hearts 5-6-7 beside two more fives leaves 10. Melding the three
    // fives instead lets the 7 and the 6 be laid off: 0 is left, though that deadwood was 13.
    const auto burden = [&](const Laid& laid) {
        CardGroups longer = melds;
        CardList left = laid.deadwood;
        LayOff(longer, left);
        return std::pair(CardSet::GetPointsOfCards(left), laid.Points());
    };
    const CardSetGrouperResult sorted =
        CardSetGrouper::CreateDefault().GroupCards(hand, CardSetGrouper::ResultChooseMethod::MINIMIZE_DEADWOOD);
    Laid best{sorted.ValidGroups, CardSetRemainingCardSorter::SortRemainingCards(sorted.RemainingCards)};
    auto least = burden(best);
    CardGroups ascending{hand};
    Arrange(ascending);
    Laid laid;
    ForEachLaying(ascending.front(), laid, [&](const Laid& other) {
        if (const auto points = burden(other); points < least) {
            least = points;
            best = other;
        }
    });
    Arrange(best.groups);
    return best;
}

}

Deal Deal::Prepared(const std::array<CardList, 2>& wanted, std::mt19937& random) {
    Deal deal;
    deal.stock = ShuffledPack(random);
    for (const int seat : {0, 1})
        for (const Card& card : wanted[seat]) {
            const auto found = std::find_if(deal.stock.begin(), deal.stock.end(),
                                            [&](const Card& other) { return other.SameCardAs(card); });
            // A wanted card moves out of the stock, so asking for it twice finds it once. Cards
            // past HAND_SIZE are skipped. With 20 cards in the hands and one turned up, 31 stay in
            // the stock.
            if (found == deal.stock.end() || deal.hands[seat].size() == HAND_SIZE)
                continue;
            deal.hands[seat].push_back(*found);
            deal.stock.erase(found);
        }
    for (CardList& hand : deal.hands)
        while (hand.size() < HAND_SIZE)
            hand.push_back(TakeTop(deal.stock));
    deal.upCard = TakeTop(deal.stock);
    return deal;
}

int Laid::Points() const {
    return CardSet::GetPointsOfCards(deadwood);
}

// discards reads the member cards, not the parameter that was moved from, and so relies on cards
// being declared first in the class.
Round::Round(Deal deal, int startingSeat, bool justGin)
    : cards(std::move(deal))
    , discards{cards.upCard}
    , startingSeat(startingSeat)
    , active(startingSeat)
    , justGin(justGin) {}

// Callers run their checks before they touch the state, which keeps a refused move without effect.
// The order decides which message wins: a finished round, then the turn, then the rule itself.
void Round::Expect(int seat, bool allowed, const char* what) const {
    if (phase == Phase::Over)
        throw WrongMove("the round is over");
    if (seat != active)
        throw WrongMove("it is the other player's turn");
    if (!allowed)
        throw WrongMove(what);
}

void Round::EndTurn() {
    active = Other(active);
    ++turn;
    // An empty stock ends the round without a result. Whoever drew the last card may still knock,
    // since only a discard leads here.
    phase = cards.stock.empty() ? Phase::Over : Phase::Draw;
}

std::optional<Card> Round::NextStockCard(int seat) const {
    if (seat != active || phase != Phase::Draw || cards.stock.empty())
        return std::nullopt;
    return cards.stock.back();
}

Card Round::Draw(int seat, Pile pile) {
    const bool fromStock = pile == Pile::Stock;
    Expect(seat, phase == Phase::UpCard || phase == Phase::Draw, "a card was drawn already");
    Expect(seat, !fromStock || phase == Phase::Draw, "the first card of the discard pile is taken or passed");
    Expect(seat, fromStock || CanTakeDiscard(), "both players have passed that card");
    const Card card = TakeTop(fromStock ? cards.stock : discards);
    cards.hands[seat].push_back(card);
    // The bar lasts for one draw; from then on the discard pile is open.
    discardsBarred = false;
    phase = Phase::Discard;
    return card;
}

void Round::Pass(int seat) {
    Expect(seat, CanPass(), "only the first card of the discard pile can be passed");
    active = Other(active);
    ++turn;
    if (++passes == 2) {
        phase = Phase::Draw;
        discardsBarred = true; // the starting player draws from the stock
    }
}

// The player may lay down the very card that came from the discard pile: the table lets them.
void Round::Discard(int seat, int uid) {
    Expect(seat, phase == Phase::Discard, "a card must be drawn first");
    CardList& hand = cards.hands[seat];
    const auto card = Find(hand, uid);
    if (card == hand.end())
        throw WrongMove("that card isn't in the hand");
    discards.push_back(*card);
    hand.erase(card);
    EndTurn();
}

Laid Round::Declared(int seat, int discardUid, const std::vector<std::vector<int>>& groups,
                     const std::vector<int>& deadwood) const {
    // Cards are taken out of a copy, so a refusal leaves the round untouched and a repeated uid is
    // found missing. An empty copy at the end proves that the whole hand was named.
    CardList hand = cards.hands[seat];
    const auto take = [&hand](int uid) {
        const auto card = Find(hand, uid);
        if (card == hand.end())
            throw WrongMove("a declared card isn't in the hand, or was declared twice");
        const Card found = *card;
        hand.erase(card);
        return found;
    };
    Laid laid;
    take(discardUid);
    for (const auto& group : groups)
        for (CardList& meld = laid.groups.emplace_back(); const int uid : group)
            meld.push_back(take(uid));
    for (const int uid : deadwood)
        laid.deadwood.push_back(take(uid));
    if (!hand.empty())
        throw WrongMove("a part of the hand wasn't declared");
    if (!CardSet::IsGroupsValid(laid.groups))
        throw WrongMove("a declared group is neither a set nor a run");
    Arrange(laid.groups);
    return laid;
}

// The declared melds count as they are, even if another laying had less deadwood. Declared and
// CanKnockOrGin can lead to a refusal, so they come before the hand and the piles change.
const RoundResult& Round::Knock(int seat, int discardUid, const std::vector<std::vector<int>>& groups,
                                const std::vector<int>& deadwood) {
    Expect(seat, phase == Phase::Discard, "a card must be drawn first");
    const Laid own = Declared(seat, discardUid, groups, deadwood);
    const int points = own.Points();
    const bool isGin = own.deadwood.empty();
    if (!GameCardGroupHelper::CanKnockOrGin(points, justGin))
        throw WrongMove("too much deadwood to knock: " + std::to_string(points));

    CardList& hand = cards.hands[seat];
    const auto discarded = Find(hand, discardUid);
    RoundResult scored{};
    scored.knocker = seat;
    scored.discarded = *discarded;
    discards.push_back(*discarded);
    hand.erase(discarded);

    const int defender = Other(seat);
    scored.before[seat] = own;
    // Nothing can be laid off against gin, so Defend gets no melds and simply looks for the least
    // deadwood.
    scored.before[defender] = Defend(cards.hands[defender], isGin ? CardGroups() : own.groups);
    scored.after = scored.before;
    if (!isGin)
        LayOff(scored.after[seat].groups, scored.after[defender].deadwood);

    const int defence = scored.after[defender].Points();
    // A tie is an undercut too. Knocking with 8 against 5 gives the defender 3 + 25 = 28; against
    // 20 it gives the knocker 12. Gin against 20 gives 20 + 25 = 45, and even a defence of 0 can't
    // undercut it.
    const bool isUndercut = !isGin && defence <= points;
    scored.winner = isUndercut ? defender : seat;
    scored.ginBonus = isGin ? GIN_BONUS : 0;
    scored.undercutBonus = isUndercut ? UNDERCUT_BONUS : 0;
    scored.points = std::abs(defence - points) + scored.ginBonus + scored.undercutBonus;
    phase = Phase::Over;
    return result.emplace(std::move(scored));
}

}
