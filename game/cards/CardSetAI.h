#pragma once
#include "game/cards/Card.h"

// Splits any list of cards into sets, runs and leftovers. Second copies of a card, which only two
// decks bring, get groups of their own.
namespace kivo::CardSetAI {

// One way to place a joker.
struct sJokerMeldPlan {
    int32_t InsertedIdx;
    bool RunOrSet; // true for a run
    CardList finalGroup;
    int32_t pointsIncrease;
};

// The output lists are emptied first.
void GroupSets(const CardList& cards, int min_card_count, CardGroups& sets, CardList& unused_cards);
void GroupRuns(const CardList& cards, int min_card_count, CardGroups& runs, CardList& unused_cards);
void GroupCards(const CardList& cards, CardGroups& runs, CardGroups& sets, CardList& rest, int min_card_count,
                bool runsFirst);

// Splits long runs in which an unused card is a second copy; true when it split any.
bool TrySplitRuns(CardGroups& runs, CardList& unused_cards);
// Lengthens runs at either end for as long as an unused card fits.
void MeldUnusedCardsToRuns(CardGroups& runs, CardList& unused_cards);

bool CanCardFitSetsAndRuns(const CardGroups& runs, const CardGroups& sets, const Card& card, int min_card_count);
// False when no group can take the joker.
bool AddJokerCardToGroupsForMaxPoints_Complex(const Card& joker_card, CardGroups& runs, CardGroups& sets);

} // namespace kivo::CardSetAI
