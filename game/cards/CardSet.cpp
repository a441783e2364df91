/*
 * Judges whether cards form a set or a run, and adds up their points. The functions keep no state
 * and leave their input cards as they are. The single checks take the least size from the caller,
 * while the checks of whole groupings use the fixed minimum of three.
 */
#include "game/cards/CardSet.h"

namespace kivo::CardSet {
namespace {

constexpr int MAX_SET_SIZE = 4;
constexpr int KING = 13;

// An empty list fails even when the least count is 0, so callers may read the first card once this
// has passed.
bool CountFits(const CardList& cards, int least, int most) {
    const int count = int(cards.size());
    return count > 0 && count >= least && count <= most;
}

bool HasOneSuit(const CardList& cards) {
    return std::all_of(cards.begin(), cards.end(), [&](const Card& card) { return card.Suit == cards[0].Suit; });
}

// Each group may pass as a run or as a set, and a list without groups passes. The run check is a
// parameter, so that the sorted and the unsorted variant share the rest.
bool AllGroups(const CardGroups& groups, bool (*isRun)(const CardList&, int)) {
    return std::all_of(groups.begin(), groups.end(), [&](const CardList& group) {
        return isRun(group, MIN_VALIDGROUP_CARD_COUNT) || IsValidSet(group, MIN_VALIDGROUP_CARD_COUNT);
    });
}

} // namespace

bool IsValidSet(const CardList& cards, int min_card_count) {
    if (!CountFits(cards, min_card_count, MAX_SET_SIZE))
        return false;
    for (size_t i = 0; i < cards.size(); ++i) {
        if (cards[i].Number != cards[0].Number)
            return false;
        // Comparing with the earlier cards is enough to meet every pair once.
        for (size_t j = 0; j < i; ++j)
            if (cards[i].Suit == cards[j].Suit)
                return false;
    }
    return true;
}

bool IsValidRun(const CardList& cards, int min_card_count) {
    if (!CountFits(cards, min_card_count, KING) || !HasOneSuit(cards))
        return false;
    // Thirteen places suffice because CountFits has refused longer lists; that check must stay
    // ahead of the copy.
    std::array<int32_t, KING> numbers;
    const auto end =
        std::transform(cards.begin(), cards.end(), numbers.begin(), [](const Card& c) { return c.Number; });
    std::sort(numbers.begin(), end);
    // Looks for the first neighbours that are not one apart. Gaps and duplicates both fail: 4, 5,
    // 5 stops at the two fives, and 1, 12, 13 at the ace. The wider type keeps the addition from
    // overflowing.
    return std::adjacent_find(numbers.begin(), end, [](int64_t a, int64_t b) { return b != a + 1; }) == end;
}

bool IsValidSortedRun(const CardList& cards, int min_card_count) {
    if (!CountFits(cards, min_card_count, KING) || !HasOneSuit(cards))
        return false;
    // Testing both ends covers the cards between, since the loop below demands steps of one.
    if (cards.front().Number < 1 || cards.back().Number > KING)
        return false;
    for (size_t i = 0; i < cards.size(); ++i)
        if (cards[i].Number != cards[0].Number + int64_t(i))
            return false;
    return true;
}

bool IsGroupsValid(const CardGroups& groups) {
    return AllGroups(groups, IsValidRun);
}
bool IsGroupsValidSorted(const CardGroups& groups) {
    return AllGroups(groups, IsValidSortedRun);
}

int32_t GetSortedRunLowestNumber(const CardList& run) {
    return run.at(0).Number;
}
int32_t GetSortedRunsHighestNumber(const CardList& run) {
    // For an empty run the index wraps round to a huge number, so at() throws.
    return run.at(run.size() - 1).Number;
}
CardSuit GetRunSuit(const CardList& run) {
    return run.at(0).Suit;
}
int32_t GetNumberOfSet(const CardList& set) {
    return set.at(0).Number;
}

// Picture cards count ten, so 1, 9 and 12 give 20.
int32_t GetPointsOfCards(const CardList& cards) {
    int32_t points = 0;
    for (const Card& card : cards)
        points += card.ValuePoints();
    return points;
}

int32_t GetPointsOfGroups(const CardGroups& groups) {
    int32_t points = 0;
    for (const CardList& group : groups)
        points += GetPointsOfCards(group);
    return points;
}

bool VerifyUIDUniqueness(const CardList& cards) {
    std::vector<int32_t> uids;
    for (const Card& card : cards)
        uids.push_back(card.Uid);
    // Sorting puts equal ids side by side, where one pass finds them.
    std::sort(uids.begin(), uids.end());
    return std::adjacent_find(uids.begin(), uids.end()) == uids.end();
}

bool VerifyCardsetUniqueness(const CardList& cards) {
    return std::all_of(cards.begin(), cards.end(), [&](const Card& card) {
        // The count includes the card itself, so it takes a third copy to fail.
        return std::count_if(cards.begin(), cards.end(), [&](const Card& other) { return card.SameCardAs(other); }) <=
            2;
    });
}

CardList SortRun(const CardList& run) {
    CardList sorted = run;
    // The stable sort keeps cards of equal number in the order they came in.
    std::stable_sort(sorted.begin(), sorted.end(), [](const Card& a, const Card& b) { return a.Number < b.Number; });
    return sorted;
}

// Adds to what the output already holds. The sorted copy is made first, so both arguments may be
// the same list.
void SortRun(const CardList& run, CardList& sorted) {
    const CardList ascending = SortRun(run);
    sorted.insert(sorted.end(), ascending.begin(), ascending.end());
}

} // namespace kivo::CardSet
