#pragma once
#include "game/cards/Card.h"

// The meld rules: what makes a list of cards a set or a run, and what it is worth.
namespace kivo::CardSet {

inline constexpr int MIN_VALIDGROUP_CARD_COUNT = 3;

// Up to four cards of one number, no suit twice.
bool IsValidSet(const CardList& cards, int min_card_count);
// Up to thirteen consecutive cards of one suit, ace low, in any order.
bool IsValidRun(const CardList& cards, int min_card_count);
// The same in ascending order, within ace to king.
bool IsValidSortedRun(const CardList& cards, int min_card_count);

bool IsGroupsValid(const CardGroups& groups);
bool IsGroupsValidSorted(const CardGroups& groups);

// These expect an ascending run and a set; an empty one throws.
int32_t GetSortedRunLowestNumber(const CardList& run);
int32_t GetSortedRunsHighestNumber(const CardList& run);
CardSuit GetRunSuit(const CardList& run);
int32_t GetNumberOfSet(const CardList& set);

int32_t GetPointsOfCards(const CardList& cards);
int32_t GetPointsOfGroups(const CardGroups& groups);

bool VerifyUIDUniqueness(const CardList& cards);
// Two decks hold each card twice, never more.
bool VerifyCardsetUniqueness(const CardList& cards);

CardList SortRun(const CardList& run);
void SortRun(const CardList& run, CardList& sorted);

} // namespace kivo::CardSet
