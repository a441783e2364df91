/*
 * Lays out a gin rummy hand and judges whether doing so helps. ArrangeHand has the grouper split
 * the cards into melds and leftovers, joins them in one row and reads that row back, to see that
 * its deadwood is no higher than the grouper's. WillSortLowerDeadwood compares the sorted result
 * with the hand as it lies and changes nothing.
 */
#include "game/cards/HandArrangement.h"

#include "game/cards/CardSet.h"
#include "game/cards/CardSetGrouper.h"
#include "game/cards/CardSetRemainingCardSorter.h"
#include "game/cards/GameCardGroupHelper.h"

namespace kivo {
namespace {

constexpr size_t HAND_BEFORE_DISCARD = 11;

using Method = CardSetGrouper::ResultChooseMethod;

CardList InOneRow(const CardGroups& groups, const CardList& deadwood) {
    CardList row;
    for (const CardList& group : groups)
        row.insert(row.end(), group.begin(), group.end());
    row.insert(row.end(), deadwood.begin(), deadwood.end());
    return row;
}

} // namespace

CardList ArrangeHand(const CardList& hand) {
    const Method method = hand.size() < HAND_BEFORE_DISCARD ? Method::MINIMIZE_DEADWOOD : Method::FOR_KNOCK_OR_GIN;
    CardSetGrouperResult result = CardSetGrouper::CreateDefault().GroupCards(hand, method);

    // front() needs a card in each group. The sort is stable, so groups with equal first numbers
    // keep the grouper's order.
    std::stable_sort(result.ValidGroups.begin(), result.ValidGroups.end(),
                     [](const CardList& a, const CardList& b) { return a.front().Number > b.front().Number; });
    for (CardList& group : result.ValidGroups)
        if (CardSet::IsValidSet(group, CardSet::MIN_VALIDGROUP_CARD_COUNT))
            std::sort(group.begin(), group.end(), [](const Card& a, const Card& b) { return a.Suit < b.Suit; });
    const CardList deadwood = CardSetRemainingCardSorter::SortRemainingCards(result.RemainingCards);
    const CardList order = InOneRow(result.ValidGroups, deadwood);
    // A set 7 7 7 before a run 7 8 9 can read as four 7s with 8 and 9 left over, 17 points instead
    // of 0.
    if (CardSet::GetPointsOfCards(GameCardGroupHelper::GetDeadwood(order)) <= result.DeadwoodPoints())
        return order;
    // A set has taken the first card of the run beside it. The other way round they keep to themselves.
    std::reverse(result.ValidGroups.begin(), result.ValidGroups.end());
    return InOneRow(result.ValidGroups, deadwood);
}

bool WillSortLowerDeadwood(const CardList& hand) {
    const CardSetGrouperResult sorted = CardSetGrouper::CreateDefault().GroupCards(hand, Method::FOR_KNOCK_OR_GIN);
    const CardGroups shown = GameCardGroupHelper::GetValidGroups(hand);
    // The finder doesn't know every gin: a hand that is better as it lies stays so.
    return sorted.DeadwoodPoints() < CardSet::GetPointsOfCards(hand) - CardSet::GetPointsOfGroups(shown) &&
        GameCardGroupHelper::MinimumValuePoints(ArrangeHand(hand)) <= GameCardGroupHelper::MinimumValuePoints(hand);
}

} // namespace kivo
