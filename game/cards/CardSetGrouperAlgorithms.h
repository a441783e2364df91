#pragma once
#include "game/cards/CardSetGrouper.h"

namespace kivo {

namespace CardSetGrouperUtils {
// The longest run that the deadwood makes with one extra card; none below three cards.
std::optional<CardList> FindRunWithCardInIt(const CardList& deadwood, const Card& extraCard);
} // namespace CardSetGrouperUtils

// The set/run finder's answer, with runs or sets searched first; the runs always come first in it.
class CardSetGrouperAlgorithm_GroupCards : public ICardSetGroupAlgorithm {
public:
    explicit CardSetGrouperAlgorithm_GroupCards(bool runsFirst)
        : _runsFirst(runsFirst) {}
    CardSetGrouperResult GroupCards(const CardList& cards) const override;
    std::string_view Name() const override { return "CardSetGrouperAlgorithm_GroupCards"; }

private:
    bool _runsFirst;
};

// Turns a deadwood pair into a set by taking the end card of a long run of another suit.
class CardSetGrouperTransformAlgorithm_UseLongRunsToMakeNewGroup : public ICardSetResultTransformAlgorithm {
public:
    std::optional<CardSetGrouperResult> Transform(CardSetGrouperResult input) const override;
};

// Gives a set's card to a run made with deadwood when the run is worth more than the set.
class CardSetGrouperTransformAlgorithm_CreateRunsWithSetsAndDeadwood : public ICardSetResultTransformAlgorithm {
public:
    std::optional<CardSetGrouperResult> Transform(CardSetGrouperResult input) const override;
};

// Gives one card of a four-card set to a run made with deadwood.
class CardSetGrouperTransformAlhorithm_UseLongSetsToMakeNewRuns : public ICardSetResultTransformAlgorithm {
public:
    std::optional<CardSetGrouperResult> Transform(CardSetGrouperResult input) const override;
};

} // namespace kivo
