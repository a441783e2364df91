#pragma once
#include "game/cards/Card.h"

#include <memory>
#include <optional>
#include <string_view>

namespace kivo {

// One arrangement of a hand.
struct CardSetGrouperResult {
    CardGroups ValidGroups;
    CardList RemainingCards;

    int32_t DeadwoodPoints() const;
    // Without the most valuable card, which is discarded when knocking.
    int32_t DeadwoodForKnockPoints() const;
    CardSetGrouperResult Clone() const { return *this; }
};

// Proposes an arrangement of a hand.
class ICardSetGroupAlgorithm {
public:
    virtual ~ICardSetGroupAlgorithm() = default;
    virtual CardSetGrouperResult GroupCards(const CardList& cards) const = 0;
    virtual std::string_view Name() const = 0;
};

// Moves cards between melds and deadwood in one way of its own; none when it finds nothing to do.
class ICardSetResultTransformAlgorithm {
public:
    virtual ~ICardSetResultTransformAlgorithm() = default;
    virtual std::optional<CardSetGrouperResult> Transform(CardSetGrouperResult input) const = 0;
};

// Arranges a hand into melds with little deadwood: the best of a few candidates, then improved for
// as long as a transform lowers the deadwood. It doesn't search all arrangements.
class CardSetGrouper {
public:
    enum class ResultChooseMethod : int32_t { FOR_KNOCK_OR_GIN = 0, MINIMIZE_DEADWOOD = 1 };

    // Receives the lines about algorithms that failed; the game sends them to its log.
    static void SetErrorLog(void (*log)(std::string_view line));

    static CardSetGrouper CreateDefault();
    static CardSetGrouper CreateDefaultWithoutSetOptimization();

    void AddGroupAlgorithm(std::unique_ptr<ICardSetGroupAlgorithm> algorithm);
    void AddTransformAlgorithm(std::unique_ptr<ICardSetResultTransformAlgorithm> algorithm);

    CardSetGrouperResult GroupCards(const CardList& inputCards, ResultChooseMethod chooseMethod) const;

    static int32_t GetDeadwoodPointsForMethod(const CardSetGrouperResult& result, ResultChooseMethod chooseMethod);
    // True when all groups are melds and every card of the input is used exactly once, none added.
    static bool ValidateCardSetResultAgainstInput(const CardList& inputCards, const CardSetGrouperResult& result);

private:
    CardSetGrouperResult BestCandidate(const CardList& inputCards, ResultChooseMethod chooseMethod) const;

    std::vector<std::unique_ptr<ICardSetGroupAlgorithm>> _groupAlgorithms;
    std::vector<std::unique_ptr<ICardSetResultTransformAlgorithm>> _transformAlgorihms;
};

} // namespace kivo
