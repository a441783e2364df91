/*
 * Finds a grouping of a hand that leaves few deadwood points. Group algorithms each propose a
 * whole result, the best valid one is chosen, and transform algorithms then improve it step by
 * step. Every proposal is checked against the input cards before it can replace the current
 * result, and an exception in an algorithm is logged and costs only that proposal. The log
 * function is shared by all groupers.
 */
#include "game/cards/CardSetGrouper.h"

#include "game/cards/CardSet.h"
#include "game/cards/CardSetGrouperAlgorithms.h"

#include <cstdio>
#include <stdexcept>
#include <tuple>

namespace kivo {
namespace {

void LogToStandardError(std::string_view line) {
    // A string view need not end in a zero, so its length is passed along.
    std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
}

// Never null, as SetErrorLog puts the default in place of a null pointer; callers need no check.
void (*errorLog)(std::string_view) = LogToStandardError;

// Ascending order puts the best candidate first.
using Rank = std::tuple<int32_t, int64_t, int64_t>;

// Fewer deadwood points come first. Ties go to the larger sum of each group's highest number, then
// to the larger sum of grouped ids; both are negated because the smaller rank wins.
Rank RankOf(const CardSetGrouperResult& result, CardSetGrouper::ResultChooseMethod chooseMethod) {
    int64_t highestNumbers = 0, uids = 0;
    for (const CardList& group : result.ValidGroups) {
        // Needs groups that are not empty; BestCandidate ensures this by validating a candidate
        // before ranking it.
        int32_t highest = group.front().Number;
        for (const Card& card : group) {
            highest = std::max(highest, card.Number);
            uids += card.Uid;
        }
        highestNumbers += highest;
    }
    return {CardSetGrouper::GetDeadwoodPointsForMethod(result, chooseMethod), -highestNumbers, -uids};
}

void AppendUids(std::vector<int32_t>& uids, const CardList& cards) {
    for (const Card& card : cards)
        uids.push_back(card.Uid);
}

} // namespace

int32_t CardSetGrouperResult::DeadwoodPoints() const {
    return CardSet::GetPointsOfCards(RemainingCards);
}

// Leaves out the most expensive leftover card, so one card or none gives 0. With 13, 5 and 2 left,
// the sum of 17 less 10 gives 7.
int32_t CardSetGrouperResult::DeadwoodForKnockPoints() const {
    if (RemainingCards.size() <= 1)
        return 0;
    int32_t highest = RemainingCards.front().ValuePoints();
    for (const Card& card : RemainingCards)
        highest = std::max(highest, card.ValuePoints());
    return DeadwoodPoints() - highest;
}

void CardSetGrouper::SetErrorLog(void (*log)(std::string_view)) {
    errorLog = log ? log : LogToStandardError;
}

// Extends the simpler grouper by two more transforms, which run after its own in each round.
CardSetGrouper CardSetGrouper::CreateDefault() {
    CardSetGrouper grouper = CreateDefaultWithoutSetOptimization();
    grouper.AddTransformAlgorithm(std::make_unique<CardSetGrouperTransformAlgorithm_CreateRunsWithSetsAndDeadwood>());
    grouper.AddTransformAlgorithm(std::make_unique<CardSetGrouperTransformAlhorithm_UseLongSetsToMakeNewRuns>());
    return grouper;
}

CardSetGrouper CardSetGrouper::CreateDefaultWithoutSetOptimization() {
    CardSetGrouper grouper;
    // The same algorithm is added once for each value of its flag, and BestCandidate picks between
    // the two results.
    grouper.AddGroupAlgorithm(std::make_unique<CardSetGrouperAlgorithm_GroupCards>(true));
    grouper.AddGroupAlgorithm(std::make_unique<CardSetGrouperAlgorithm_GroupCards>(false));
    grouper.AddTransformAlgorithm(std::make_unique<CardSetGrouperTransformAlgorithm_UseLongRunsToMakeNewGroup>());
    return grouper;
}

// The grouper takes ownership. The order of adding matters, since an earlier algorithm wins a full
// tie.
void CardSetGrouper::AddGroupAlgorithm(std::unique_ptr<ICardSetGroupAlgorithm> algorithm) {
    _groupAlgorithms.push_back(std::move(algorithm));
}

void CardSetGrouper::AddTransformAlgorithm(std::unique_ptr<ICardSetResultTransformAlgorithm> algorithm) {
    _transformAlgorihms.push_back(std::move(algorithm));
}

CardSetGrouperResult CardSetGrouper::GroupCards(const CardList& inputCards, ResultChooseMethod chooseMethod) const {
    CardSetGrouperResult best = BestCandidate(inputCards, chooseMethod);
    // The points for this method are already 0 here, so no transform could improve on them.
    if (chooseMethod == ResultChooseMethod::FOR_KNOCK_OR_GIN && best.RemainingCards.size() <= 1)
        return best;

    // Ends because every step taken lowers a number that is never negative.
    for (bool changed = true; changed;) {
        changed = false;
        for (const auto& transform : _transformAlgorihms) {
            try {
                // The transform gets a copy, so the current best survives whatever it does, even
                // if it throws halfway.
                std::optional<CardSetGrouperResult> result = transform->Transform(best.Clone());
                // Only a strict gain counts; accepting equal results could let two transforms undo
                // each other forever. The next transform continues from the improved result.
                if (result &&
                    GetDeadwoodPointsForMethod(*result, chooseMethod) <
                        GetDeadwoodPointsForMethod(best, chooseMethod) &&
                    ValidateCardSetResultAgainstInput(inputCards, *result)) {
                    best = std::move(*result);
                    changed = true;
                }
            } catch (const std::exception& error) {
                errorLog(error.what());
            }
        }
    }
    return best;
}

CardSetGrouperResult CardSetGrouper::BestCandidate(const CardList& inputCards, ResultChooseMethod chooseMethod) const {
    // Starts with no groups and all cards left over, which is valid in itself. This is the answer
    // when there are no algorithms or none offers anything better.
    CardSetGrouperResult best{{}, inputCards};
    Rank bestRank = RankOf(best, chooseMethod);
    for (const auto& algorithm : _groupAlgorithms) {
        try {
            CardSetGrouperResult candidate = algorithm->GroupCards(inputCards);
            // A candidate that loses, doubles or invents a card is dropped before it is ranked.
            if (!ValidateCardSetResultAgainstInput(inputCards, candidate))
                continue;
            // Of equals the earlier candidate stays.
            if (const Rank rank = RankOf(candidate, chooseMethod); rank < bestRank) {
                best = std::move(candidate);
                bestRank = rank;
            }
        } catch (const std::exception&) {
            errorLog("ICardSetGroupAlgorithm error: " + std::string(algorithm->Name()));
        }
    }
    return best;
}

int32_t CardSetGrouper::GetDeadwoodPointsForMethod(const CardSetGrouperResult& result,
                                                   ResultChooseMethod chooseMethod) {
    switch (chooseMethod) {
    case ResultChooseMethod::FOR_KNOCK_OR_GIN:
        return result.DeadwoodForKnockPoints();
    case ResultChooseMethod::MINIMIZE_DEADWOOD:
        return result.DeadwoodPoints();
    }
    // Reached only by a value outside the enum. BestCandidate ranks its starting result outside
    // any try block, so this error reaches the caller of GroupCards.
    throw std::logic_error("Not implemented: ResultChooseMethod " + std::to_string(int32_t(chooseMethod)));
}

// The groups must be sets or runs, and the sorted ids of groups and leftovers must equal those of
// the input. For input 1, 2, 3, 4, a group of 1, 2, 3 with 3 left over gives 1, 2, 3, 3 and fails.
bool CardSetGrouper::ValidateCardSetResultAgainstInput(const CardList& inputCards, const CardSetGrouperResult& result) {
    if (!CardSet::IsGroupsValid(result.ValidGroups))
        return false;
    std::vector<int32_t> wanted, used;
    AppendUids(wanted, inputCards);
    AppendUids(used, result.RemainingCards);
    for (const CardList& group : result.ValidGroups)
        AppendUids(used, group);
    std::sort(wanted.begin(), wanted.end());
    std::sort(used.begin(), used.end());
    return wanted == used;
}

} // namespace kivo
