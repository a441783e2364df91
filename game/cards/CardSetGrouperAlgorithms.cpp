/*
 * Turns a hand into melds and deadwood, then reworks that arrangement. The grouping class takes
 * its first arrangement from CardSetAI; each transform receives a result by value, moves cards
 * between ValidGroups and RemainingCards and hands the changed copy back. Two of the transforms
 * share the same steps: list the places of the sets, look for a deadwood run that one set card
 * completes, then meld it. These two return their input even when nothing moved, while the one
 * that works from long runs answers none.
 */
#include "game/cards/CardSetGrouperAlgorithms.h"

#include "game/cards/CardSet.h"
#include "game/cards/CardSetAI.h"

namespace kivo {
namespace {

using CardSet::MIN_VALIDGROUP_CARD_COUNT;

void RemoveCards(CardList& cards, const CardList& removed) {
    std::erase_if(cards,
                  [&](const Card& card) { return std::find(removed.begin(), removed.end(), card) != removed.end(); });
}

// Places of the sets of at least `minimum` cards, in group order.
std::vector<size_t> PlacesOfSets(const CardGroups& groups, int minimum) {
    // The places come out ascending and callers walk them backwards: erasing a group or appending
    // a run then leaves the places still to be visited unchanged.
    std::vector<size_t> places;
    for (size_t i = 0; i < groups.size(); ++i)
        if (CardSet::IsValidSet(groups[i], minimum))
            places.push_back(i);
    return places;
}

// Takes the card out of its set and melds the run.
void MoveToRun(CardSetGrouperResult& result, size_t set, size_t card, CardList run) {
    result.ValidGroups[set].erase(result.ValidGroups[set].begin() + card);
    // The run also holds the card just taken from the set; RemoveCards passes over cards it
    // doesn't find, so the run can be given whole.
    RemoveCards(result.RemainingCards, run);
    result.ValidGroups.push_back(std::move(run));
}

} // namespace

std::optional<CardList> CardSetGrouperUtils::FindRunWithCardInIt(const CardList& deadwood, const Card& extraCard) {
    const auto find = [&](int32_t number) {
        return std::find_if(deadwood.begin(), deadwood.end(),
                            [&](const Card& card) { return card.Suit == extraCard.Suit && card.Number == number; });
    };
    // Grows from the extra card both ways until a number is missing. With 5h 6h 9h in the deadwood
    // and 7h as the extra card, highest stays 7, lowest falls to 5, and the three cards make a
    // run; 9h is out of reach without 8h.
    int32_t lowest = extraCard.Number, highest = extraCard.Number;
    while (find(highest + 1) != deadwood.end())
        ++highest;
    while (find(lowest - 1) != deadwood.end())
        --lowest;
    if (highest - lowest + 1 < MIN_VALIDGROUP_CARD_COUNT)
        return std::nullopt;

    CardList run;
    // The extra card is put in directly, because the deadwood needn't hold it and find would then
    // give the end iterator.
    for (int32_t number = lowest; number <= highest; ++number)
        run.push_back(number == extraCard.Number ? extraCard : *find(number));
    return run;
}

CardSetGrouperResult CardSetGrouperAlgorithm_GroupCards::GroupCards(const CardList& cards) const {
    CardSetGrouperResult result;
    CardGroups sets;
    CardSetAI::GroupCards(cards, result.ValidGroups, sets, result.RemainingCards, MIN_VALIDGROUP_CARD_COUNT,
                          _runsFirst);
    std::move(sets.begin(), sets.end(), std::back_inserter(result.ValidGroups));
    return result;
}

std::optional<CardSetGrouperResult>
CardSetGrouperTransformAlgorithm_UseLongRunsToMakeNewGroup::Transform(CardSetGrouperResult input) const {
    CardGroups pairs, pairRuns;
    CardList rest;
    // A minimum of two makes the finder report pairs in the deadwood. Only the pairs are used;
    // pairRuns and rest just take the other output.
    CardSetAI::GroupCards(input.RemainingCards, pairRuns, pairs, rest, 2, false);

    // An end card can leave a run without splitting it: from 4-5-6-7, a pair of sevens can take
    // the 7 and 4-5-6 stays. run.end() means that neither end has the pair's number.
    const auto endCardFor = [](const CardList& pair, CardList& run) {
        const int32_t number = CardSet::GetNumberOfSet(pair);
        return run.front().Number == number ? run.begin() : run.back().Number == number ? run.end() - 1 : run.end();
    };
    for (CardList& pair : pairs) {
        for (CardList& run : input.ValidGroups) {
            if (run.size() <= size_t(MIN_VALIDGROUP_CARD_COUNT) || !CardSet::IsValidRun(run, MIN_VALIDGROUP_CARD_COUNT))
                continue;
            const bool sharesSuit = std::any_of(
                pair.begin(), pair.end(), [&](const Card& card) { return card.Suit == CardSet::GetRunSuit(run); });
            const auto candidate = endCardFor(pair, run);
            if (sharesSuit || candidate == run.end())
                continue;
            // The card is copied into the pair before erase invalidates its iterator. Appending to
            // ValidGroups can reallocate it and leave `run` dangling, so the method returns at
            // once, with one pair melded per call.
            RemoveCards(input.RemainingCards, pair);
            pair.push_back(*candidate);
            run.erase(candidate);
            input.ValidGroups.push_back(std::move(pair));
            return input;
        }
    }
    return std::nullopt;
}

std::optional<CardSetGrouperResult>
CardSetGrouperTransformAlgorithm_CreateRunsWithSetsAndDeadwood::Transform(CardSetGrouperResult input) const {
    const std::vector<size_t> sets = PlacesOfSets(input.ValidGroups, MIN_VALIDGROUP_CARD_COUNT);
    for (auto set = sets.rbegin(); set != sets.rend(); ++set) {
        // Measured once, before a card leaves. If cards count their number, three fives are worth
        // 15, so a run 5-6-7 worth 18 may break them up, but 3-4-5 worth 12 may not.
        const int32_t setPoints = CardSet::GetPointsOfCards(input.ValidGroups[*set]);
        // The card that moves into an emptied place is passed over.
        for (size_t place = 0; place < input.ValidGroups[*set].size(); ++place) {
            auto run = CardSetGrouperUtils::FindRunWithCardInIt(input.RemainingCards, input.ValidGroups[*set][place]);
            if (!run || CardSet::GetPointsOfCards(*run) <= setPoints)
                continue;
            MoveToRun(input, *set, place, std::move(*run));
            // A copy, since the group is erased before its cards are added to the deadwood. Sets
            // visited later can use those cards for their own runs.
            const CardList left = input.ValidGroups[*set];
            if (left.size() >= size_t(MIN_VALIDGROUP_CARD_COUNT))
                continue;
            input.ValidGroups.erase(input.ValidGroups.begin() + *set);
            input.RemainingCards.insert(input.RemainingCards.end(), left.begin(), left.end());
            break;
        }
    }
    return input;
}

std::optional<CardSetGrouperResult>
CardSetGrouperTransformAlhorithm_UseLongSetsToMakeNewRuns::Transform(CardSetGrouperResult input) const {
    const std::vector<size_t> sets = PlacesOfSets(input.ValidGroups, 4);
    for (auto set = sets.rbegin(); set != sets.rend(); ++set) {
        // The test comes before the decrement, so a set of four is tried at 3, 2, 1, 0 and the
        // unsigned index ends the loop without being used after it wraps.
        for (size_t place = input.ValidGroups[*set].size(); place-- > 0;) {
            auto run = CardSetGrouperUtils::FindRunWithCardInIt(input.RemainingCards, input.ValidGroups[*set][place]);
            if (!run)
                continue;
            MoveToRun(input, *set, place, std::move(*run));
            // One card per set is enough: a set of four keeps three and stays a meld, which is why
            // no points are compared here.
            break;
        }
    }
    return input;
}

} // namespace kivo
