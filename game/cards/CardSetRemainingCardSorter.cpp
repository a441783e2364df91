/*
 * Sorts deadwood by number and then arranges the cards within each number. Cards are first grouped
 * by number, then each pair of neighbouring groups is visited once from left to right, and a suit
 * they share is rotated to the edge where they meet. Each group remembers the number it was last
 * arranged for, so a nearer neighbour keeps its claim.
 */
#include "game/cards/CardSetRemainingCardSorter.h"

#include <cstdlib>
#include <optional>

namespace kivo::CardSetRemainingCardSorter {
namespace {

struct GroupedCards {
    int32_t Number;
    CardList Cards;
    std::optional<int32_t> OrderedAgainstNumber;

    std::optional<int32_t> OrderedAgainstNumberDiff() const {
        return OrderedAgainstNumber ? std::optional(std::abs(Number - *OrderedAgainstNumber)) : std::nullopt;
    }
    bool IsOrderedCloserThan(int32_t distance) const {
        // The first check matters: an empty optional compares less than any distance.
        return OrderedAgainstNumber && OrderedAgainstNumberDiff() < distance;
    }
    CardList::iterator FirstOf(CardSuit suit) {
        return std::find_if(Cards.begin(), Cards.end(), [&](const Card& card) { return card.Suit == suit; });
    }
    void MarkOrderedAgainst(const GroupedCards& neighbour) {
        // A single card can't be put out of order, so it stays free for both neighbours.
        if (Cards.size() > 1)
            OrderedAgainstNumber = neighbour.Number;
    }
};

std::vector<GroupedCards> GroupByNumber(CardList cards) {
    std::sort(cards.begin(), cards.end(), [](const Card& a, const Card& b) { return Card::CompareNumber(a, b) < 0; });
    std::vector<GroupedCards> groups;
    // Comparing with the last group alone is enough because the sort has put equal numbers
    // together.
    for (const Card& card : cards) {
        if (groups.empty() || groups.back().Number != card.Number)
            groups.push_back({card.Number, {}, {}});
        groups.back().Cards.push_back(card);
    }
    return groups;
}

void BringSharedSuitTogether(GroupedCards& left, GroupedCards& right) {
    const int32_t distance = right.Number - left.Number;
    // In 5, 6, 8 a pair of sixes arranged for the 5 at distance 1 isn't rearranged for the 8 at
    // distance 2. An equal distance doesn't block, so in 5, 6, 7 the 7 may rearrange them.
    if (distance > 2 || right.IsOrderedCloserThan(distance) || left.IsOrderedCloserThan(distance))
        return;
    for (auto inRight = right.Cards.begin(); inRight != right.Cards.end(); ++inRight) {
        const auto inLeft = left.FirstOf(inRight->Suit);
        if (inLeft == left.Cards.end())
            continue;
        std::rotate(inLeft, inLeft + 1, left.Cards.end());
        std::rotate(right.Cards.begin(), inRight, inRight + 1);
        left.MarkOrderedAgainst(right);
        right.MarkOrderedAgainst(left);
        return;
    }
}

} // namespace

CardList SortRemainingCards(const CardList& remainigCards) {
    std::vector<GroupedCards> groups = GroupByNumber(remainigCards);
    for (size_t i = 1; i < groups.size(); ++i)
        BringSharedSuitTogether(groups[i - 1], groups[i]);
    CardList sorted;
    for (const GroupedCards& group : groups)
        sorted.insert(sorted.end(), group.Cards.begin(), group.Cards.end());
    return sorted;
}

} // namespace kivo::CardSetRemainingCardSorter
