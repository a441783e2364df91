/*
 * Splits cards into runs, sets and leftovers, and improves the result where second copies of a
 * card allow it. Cards are first parted by number or suit, then dealt into buckets in which no
 * card has a twin, and the buckets are cut into groups. GroupCards chains the two kinds, the
 * second working on what the first left over. The later steps move single cards between groups and
 * leftovers, and rely on runs being in ascending order.
 */
#include "game/cards/CardSetAI.h"

#include "game/cards/CardSet.h"

#include <iterator>

namespace kivo::CardSetAI {
namespace {

constexpr int KING = 13;
constexpr size_t FULL_SET = 4;

// The cards that share a key, keys in the order of their first card.
template <class Value> CardGroups Partition(const CardList& cards, Value Card::*key) {
    CardGroups parts;
    for (const Card& card : cards) {
        // Reading the front card is possible because a new part gets its first card at once and so
        // is never empty here.
        auto part = std::find_if(parts.begin(), parts.end(),
                                 [&](const CardList& other) { return other.front().*key == card.*key; });
        if (part == parts.end())
            part = parts.emplace(parts.end());
        part->push_back(card);
    }
    return parts;
}

// The k-th list holds the k-th card of every part: with one deck there is a single list.
CardGroups CopyBuckets(const CardGroups& parts) {
    // With the clubs five twice and the hearts five once, the first bucket gets one card of each
    // suit and the second the other clubs five.
    CardGroups buckets;
    for (const CardList& part : parts) {
        buckets.resize(std::max(buckets.size(), part.size()));
        for (size_t copy = 0; copy < part.size(); ++copy)
            buckets[copy].push_back(part[copy]);
    }
    return buckets;
}

void Append(CardList& cards, const CardList& more) {
    cards.insert(cards.end(), more.begin(), more.end());
}

// Takes the group by value, so that a kept one can be moved into the result.
void KeepGroupOrLeave(CardList group, int min_card_count, CardGroups& groups, CardList& unused) {
    if (int(group.size()) >= min_card_count)
        groups.push_back(std::move(group));
    else
        Append(unused, group);
}

// Each bucket holds one number with no suit twice, so only its size is left to check. The input
// must not be the same list as the unused cards, which are emptied before it is read.
void CollectSets(const CardList& cards, int min_card_count, CardGroups& sets, CardList& unused) {
    sets.clear();
    unused.clear();
    CardGroups numbers = Partition(cards, &Card::Number);
    std::sort(numbers.begin(), numbers.end(),
              [](const CardList& a, const CardList& b) { return a.front().Number < b.front().Number; });
    for (const CardList& number : numbers)
        for (CardList& bucket : CopyBuckets(Partition(number, &Card::Suit)))
            KeepGroupOrLeave(std::move(bucket), min_card_count, sets, unused);
}

// Completes an unused pair with a card of a four-card set; only a second deck leaves such a pair.
bool MoveCardFromFullSetToPair(CardGroups& sets, CardList& unused) {
    CardGroups pairs;
    CardList singles;
    CollectSets(unused, 2, pairs, singles);
    for (CardList& set : sets) {
        if (set.size() != FULL_SET)
            continue;
        for (const CardList& pair : pairs) {
            if (pair.front().Number != set.front().Number)
                continue;
            // Tries the set's cards until one brings a suit the pair lacks. With sevens of all
            // four suits and a spare pair of clubs and diamonds, the hearts seven moves over: the
            // old set keeps three cards and the pair becomes a set of three.
            for (auto card = set.begin(); card != set.end(); ++card) {
                CardList completed = pair;
                completed.push_back(*card);
                if (!CardSet::IsValidSet(completed, CardSet::MIN_VALIDGROUP_CARD_COUNT))
                    continue;
                set.erase(card);
                for (const Card& used : pair)
                    unused.erase(std::find(unused.begin(), unused.end(), used));
                // Adding a set can move the list's storage, which leaves the loops' references
                // invalid. The function therefore returns at once, and the caller starts a new
                // search.
                sets.push_back(std::move(completed));
                return true;
            }
        }
    }
    return false;
}

bool TrySplitOneRun(CardGroups& runs, CardList& unused) {
    for (CardList& run : runs) {
        // At least two cards must stay in front, which the copy makes three, and three from this
        // position on. So only runs of five or more split: hearts 3 to 7 with a spare 5 become 3,
        // 4, 5 and 5, 6, 7.
        for (size_t position = 2; position + 3 <= run.size(); ++position) {
            const auto copy = std::find_if(unused.begin(), unused.end(),
                                           [&](const Card& card) { return card.SameCardAs(run[position]); });
            if (copy == unused.end())
                continue;
            CardList split(run.begin(), run.begin() + position);
            split.push_back(*copy);
            unused.erase(copy);
            // The run is shortened before the new one is added, since the addition may move the
            // storage and invalidate this reference.
            run.erase(run.begin(), run.begin() + position);
            runs.push_back(std::move(split));
            return true;
        }
    }
    return false;
}

// Adds one card to the end of a run that it continues: 5, 6, 7 takes a 4 or an 8 of its suit.
// Inserting at the matching end keeps the run ascending, on which the next call depends.
bool MeldOneUnusedCard(CardGroups& runs, CardList& unused) {
    for (CardList& run : runs) {
        const int32_t below = CardSet::GetSortedRunLowestNumber(run) - 1;
        const int32_t above = CardSet::GetSortedRunsHighestNumber(run) + 1;
        const auto card = std::find_if(unused.begin(), unused.end(), [&](const Card& other) {
            return other.Suit == run.front().Suit && (other.Number == below || other.Number == above);
        });
        if (card == unused.end())
            continue;
        run.insert(card->Number == below ? run.begin() : run.end(), *card);
        unused.erase(card);
        return true;
    }
    return false;
}

} // namespace

void GroupSets(const CardList& cards, int min_card_count, CardGroups& sets, CardList& unused_cards) {
    CollectSets(cards, min_card_count, sets, unused_cards);
    // Only at this minimum are pairs left over that a third card turns into a group. The loop ends
    // because each move uses up two unused cards.
    if (min_card_count == CardSet::MIN_VALIDGROUP_CARD_COUNT)
        while (MoveCardFromFullSetToPair(sets, unused_cards)) {
        }
}

void GroupRuns(const CardList& cards, int min_card_count, CardGroups& runs, CardList& unused_cards) {
    runs.clear();
    unused_cards.clear();
    for (const CardList& suit : Partition(cards, &Card::Suit)) {
        for (CardList& bucket : CopyBuckets(Partition(suit, &Card::Number))) {
            std::sort(bucket.begin(), bucket.end(),
                      [](const Card& a, const Card& b) { return Card::CompareNumber(a, b) < 0; });
            for (auto start = bucket.begin(); start != bucket.end();) {
                // The search returns the last card before a gap, hence the step beyond it. In 3,
                // 4, 5, 8 it stops at 5, so the run is 3 to 5 and the 8 starts the next piece.
                auto end = std::adjacent_find(start, bucket.end(),
                                              [](const Card& a, const Card& b) { return b.Number != a.Number + 1; });
                if (end != bucket.end())
                    ++end;
                KeepGroupOrLeave(CardList(start, end), min_card_count, runs, unused_cards);
                start = end;
            }
        }
    }
    // Before a split no unused card fits: a run has taken its neighbours already, or they lie in
    // the longer run of first copies. Only a split makes new ends.
    if (TrySplitRuns(runs, unused_cards))
        MeldUnusedCardsToRuns(runs, unused_cards);
}

// The kind that goes first takes the cards both could use. Given fives of clubs, diamonds and
// hearts with the hearts 6 and 7, runs first leaves two fives, or 10 points, and sets first leaves
// 6 and 7, or 13.
void GroupCards(const CardList& cards, CardGroups& runs, CardGroups& sets, CardList& rest, int min_card_count,
                bool runsFirst) {
    // A list of its own is needed, because the second grouping empties its outputs before it reads
    // its input.
    CardList leftovers;
    if (runsFirst) {
        GroupRuns(cards, min_card_count, runs, leftovers);
        GroupSets(leftovers, min_card_count, sets, rest);
    } else {
        GroupSets(cards, min_card_count, sets, leftovers);
        GroupRuns(leftovers, min_card_count, runs, rest);
    }
}

bool TrySplitRuns(CardGroups& runs, CardList& unused_cards) {
    bool split = false;
    // Ends because each split uses up one unused card.
    while (TrySplitOneRun(runs, unused_cards))
        split = true;
    return split;
}

void MeldUnusedCardsToRuns(CardGroups& runs, CardList& unused_cards) {
    while (MeldOneUnusedCard(runs, unused_cards)) {
    }
}

bool CanCardFitSetsAndRuns(const CardGroups& runs, const CardGroups& sets, const Card& card, int min_card_count) {
    const auto fits = [&](const CardGroups& groups, auto isValid) {
        // Each group is copied, so the trial leaves the caller's groups alone. The card may go at
        // the back, since neither check depends on order.
        return std::any_of(groups.begin(), groups.end(), [&](CardList group) {
            group.push_back(card);
            return isValid(group, min_card_count);
        });
    };
    return fits(runs, CardSet::IsValidRun) || fits(sets, CardSet::IsValidSet);
}

// Draws up a plan for each group with room, then carries out only the chosen one. Without a plan
// the groups stay unchanged.
bool AddJokerCardToGroupsForMaxPoints_Complex(const Card& joker_card, CardGroups& runs, CardGroups& sets) {
    std::vector<sJokerMeldPlan> plans;
    const auto plan = [&](const CardGroups& groups, int32_t index, bool isRun, bool inFront) {
        CardList group = groups[index];
        group.insert(inFront ? group.begin() : group.end(), joker_card);
        const int32_t increase = CardSet::GetPointsOfCards(group) - CardSet::GetPointsOfCards(groups[index]);
        plans.push_back({index, isRun, std::move(group), increase});
    };
    // A run of thirteen is full. The joker goes behind a run unless that ends in a king, which
    // nothing can follow: 4, 5, 6 takes it at the end, 11, 12, 13 in front.
    for (int32_t i = 0; i < int32_t(runs.size()); ++i)
        if (runs[i].size() < size_t(KING))
            plan(runs, i, true, CardSet::GetSortedRunsHighestNumber(runs[i]) == KING);
    for (int32_t i = 0; i < int32_t(sets.size()); ++i)
        if (sets[i].size() < FULL_SET)
            plan(sets, i, false, false);
    if (plans.empty())
        return false;

    // The stable sort keeps equal plans in the order they were made and the last one is taken, so
    // on a tie a set wins over a run.
    std::stable_sort(plans.begin(), plans.end(),
                     [](const auto& a, const auto& b) { return a.pointsIncrease < b.pointsIncrease; });
    sJokerMeldPlan& best = plans.back();
    (best.RunOrSet ? runs : sets)[best.InsertedIdx] = std::move(best.finalGroup);
    return true;
}

} // namespace kivo::CardSetAI
