#include "game/cards/HandArrangement.h"

#include "game/cards/CardSet.h"
#include "game/cards/CardSetGrouper.h"
#include "game/cards/CardSetRemainingCardSorter.h"
#include "game/cards/GameCardGroupHelper.h"

namespace kivo {
namespace {

constexpr size_t HAND_BEFORE_DISCARD = 11;

using Method = CardSetGrouper::ResultChooseMethod;

} // namespace

CardList ArrangeHand(const CardList& hand) {
    const Method method = hand.size() < HAND_BEFORE_DISCARD ? Method::MINIMIZE_DEADWOOD : Method::FOR_KNOCK_OR_GIN;
    CardSetGrouperResult result = CardSetGrouper::CreateDefault().GroupCards(hand, method);

    std::stable_sort(result.ValidGroups.begin(), result.ValidGroups.end(),
                     [](const CardList& a, const CardList& b) { return a.front().Number > b.front().Number; });
    CardList order;
    order.reserve(hand.size());
    for (CardList& group : result.ValidGroups) {
        if (CardSet::IsValidSet(group, CardSet::MIN_VALIDGROUP_CARD_COUNT))
            std::sort(group.begin(), group.end(), [](const Card& a, const Card& b) { return a.Suit < b.Suit; });
        order.insert(order.end(), group.begin(), group.end());
    }
    const CardList deadwood = CardSetRemainingCardSorter::SortRemainingCards(result.RemainingCards);
    order.insert(order.end(), deadwood.begin(), deadwood.end());
    return order;
}

bool WillSortLowerDeadwood(const CardList& hand) {
    const CardSetGrouperResult sorted = CardSetGrouper::CreateDefault().GroupCards(hand, Method::FOR_KNOCK_OR_GIN);
    const CardGroups shown = GameCardGroupHelper::GetValidGroups(hand);
    return sorted.DeadwoodPoints() < CardSet::GetPointsOfCards(hand) - CardSet::GetPointsOfGroups(shown);
}

} // namespace kivo
