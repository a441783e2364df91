#pragma once
#include "game/cards/GameCard.h"

#include <optional>

// Reads a hand exactly as it is shown, left to right: only neighbouring cards meld. Knock and gin
// are decided with it. A hand is a list of table cards, or of plain cards where there is no table.
namespace kivo::GameCardGroupHelper {

inline constexpr int MIN_GROUP_SIZE = 3;
inline constexpr int MAX_KNOCK_POINTS = 10;

// A stretch of neighbouring cards of the hand.
struct Stretch {
    int start;
    int length;
    bool Holds(int index) const { return index >= start && index < start + length; }
};

// The same questions as below, answered in places of the hand; -1 is no card.
std::vector<Stretch> FindGroups(const CardList& hand);
int MinimumValuePoints(const CardList& hand);
int WorstPlaceToKnock(const CardList& hand);

template <class Item> int32_t SumValues(const std::vector<Item>& cards) {
    int32_t sum = 0;
    for (const auto& card : cards)
        sum += CardOf(card).ValuePoints();
    return sum;
}

// The melds, in the order in which they were found.
template <class Item> std::vector<std::vector<Item>> GetValidGroups(const std::vector<Item>& hand) {
    std::vector<std::vector<Item>> groups;
    for (const Stretch& found : FindGroups(ToCardArray(hand)))
        groups.emplace_back(hand.begin() + found.start, hand.begin() + found.start + found.length);
    return groups;
}

// The cards that are in none of the groups, in hand order.
template <class Item>
std::vector<Item> GetDeadwoodInternal(const std::vector<Item>& hand, const std::vector<std::vector<Item>>& groups) {
    std::vector<Item> deadwood;
    for (const Item& card : hand) {
        const bool melded = std::any_of(groups.begin(), groups.end(), [&](const auto& group) {
            return std::find(group.begin(), group.end(), card) != group.end();
        });
        if (!melded)
            deadwood.push_back(card);
    }
    return deadwood;
}

template <class Item> std::vector<Item> GetDeadwood(const std::vector<Item>& hand) {
    return GetDeadwoodInternal(hand, GetValidGroups(hand));
}

// Ten cards count in full; of any other hand the most valuable deadwood card is about to be discarded.
template <class Item>
int32_t CalculateDeadwoodPoints(const std::vector<Item>& hand, const std::vector<Item>& deadwood) {
    if (deadwood.empty())
        return 0;
    if (hand.size() == 10)
        return SumValues(deadwood);
    int32_t highest = CardOf(deadwood.front()).ValuePoints();
    for (const auto& card : deadwood)
        highest = std::max(highest, CardOf(card).ValuePoints());
    return SumValues(deadwood) - highest;
}

template <class Item> int32_t CalculateDeadwoodPoints(const std::vector<Item>& hand) {
    return CalculateDeadwoodPoints(hand, GetDeadwood(hand));
}

// The points with which the hand would knock; the largest 32-bit value for an empty hand.
template <class Item> int32_t CalculateMinimumValuePoints(const std::vector<Item>& hand) {
    return MinimumValuePoints(ToCardArray(hand));
}

// The card to discard when knocking.
template <class Item> std::optional<Item> FindWorstCardToKnock(const std::vector<Item>& hand) {
    const int place = WorstPlaceToKnock(ToCardArray(hand));
    return place < 0 ? std::nullopt : std::optional<Item>(hand[place]);
}

inline bool CanGin(int32_t minimumPoints) {
    return minimumPoints == 0;
}
inline bool CanKnockOrGin(int32_t minimumPoints, bool justGinGame) {
    return CanGin(minimumPoints) || (!justGinGame && minimumPoints <= MAX_KNOCK_POINTS);
}

// How a hand is laid down when its player knocks or goes gin.
template <class Item> struct Declaration {
    Item discarded;
    std::vector<std::vector<Item>> groups;
    std::vector<Item> deadwood;
};

// None for a hand without a card to discard. Without deadwood the discard comes out of its meld, and
// a meld of three that loses it is deadwood.
template <class Item> std::optional<Declaration<Item>> Declare(const std::vector<Item>& hand) {
    const std::optional<Item> discarded = FindWorstCardToKnock(hand);
    if (!discarded)
        return std::nullopt;
    Declaration<Item> declared{*discarded, GetValidGroups(hand), {}};
    declared.deadwood = GetDeadwoodInternal(hand, declared.groups);
    if (declared.deadwood.empty()) {
        const auto broken = std::find_if(declared.groups.begin(), declared.groups.end(), [&](const auto& group) {
            return std::find(group.begin(), group.end(), *discarded) != group.end();
        });
        if (broken->size() == MIN_GROUP_SIZE) {
            declared.deadwood = std::move(*broken);
            declared.groups.erase(broken);
        } else {
            std::erase(*broken, *discarded);
        }
    }
    std::erase(declared.deadwood, *discarded);
    return declared;
}

} // namespace kivo::GameCardGroupHelper
