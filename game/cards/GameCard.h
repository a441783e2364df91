#pragma once
#include "game/cards/Card.h"

namespace kivo {

enum class CardLayer : int32_t { DEFAULT = 0, RAISED = 1 };
enum class CardViewShadow : int32_t { NONE = 0, SLIGHT = 1, FULL = 2 };

// A card as the table shows it: the card and its view. The card table, which knows the engine,
// names the three handles once (`using GameCard = BasicGameCard<…>`); so the rules stay free of it.
// Table cards are told apart by identity and therefore live behind shared pointers.
template <class CardViewHandle, class SceneObjectHandle, class TransformHandle> struct BasicGameCard {
    Card card;
    CardViewHandle CardView{};
    SceneObjectHandle cardSceneObject{};
    TransformHandle transform{};
    bool Dragged = false; // while the player holds the card

    CardSuit Suit() const { return card.Suit; }
    int32_t Number() const { return card.Number; }
    int32_t ValuePoints() const { return card.ValuePoints(); }

    void PostDrop() { CardView->SetLayer(CardLayer::DEFAULT); }
    void ToggleShadow(CardViewShadow shadow) { CardView->ToggleShadow(shadow); }

    std::string ToString() const { return card.ToString() + " - dragged: " + (Dragged ? "True" : "False"); }
};

// What the rules read of a list's entry: the card itself, or the card of a table card.
inline const Card& CardOf(const Card& card) {
    return card;
}
template <class GameCardPointer> const Card& CardOf(const GameCardPointer& tableCard) {
    return tableCard->card;
}

template <class GameCardPointer> void ToCardArray(const std::vector<GameCardPointer>& tableCards, CardList& cards) {
    cards.reserve(cards.size() + tableCards.size());
    for (const auto& tableCard : tableCards)
        cards.push_back(CardOf(tableCard));
}

template <class GameCardPointer> CardList ToCardArray(const std::vector<GameCardPointer>& tableCards) {
    CardList cards;
    ToCardArray(tableCards, cards);
    return cards;
}

// Appends, for each card of the reference, the first table card that `matches` it; none, none.
template <class GameCardPointer, class Matches>
void AppendInOrderOf(const CardList& sortReference, const std::vector<GameCardPointer>& tableCards, Matches matches,
                     std::vector<GameCardPointer>& sorted) {
    sorted.reserve(std::max(sorted.capacity(), tableCards.size()));
    for (const Card& wanted : sortReference) {
        const auto found = std::find_if(tableCards.begin(), tableCards.end(),
                                        [&](const auto& tableCard) { return matches(CardOf(tableCard), wanted); });
        if (found != tableCards.end())
            sorted.push_back(*found);
    }
}

template <class GameCardPointer>
void SortBoardCheckersAccordingToReference(const std::vector<GameCardPointer>& boardCheckers,
                                           const CardList& sortReference, std::vector<GameCardPointer>& sortedList) {
    AppendInOrderOf(sortReference, boardCheckers, std::equal_to<Card>(), sortedList);
}

template <class GameCardPointer>
std::vector<GameCardPointer> SortBoardCheckersAccordingToReferenceUID(const std::vector<GameCardPointer>& boardTiles,
                                                                      const CardList& sortReference) {
    std::vector<GameCardPointer> sorted;
    AppendInOrderOf(
        sortReference, boardTiles, [](const Card& a, const Card& b) { return a.Uid == b.Uid; }, sorted);
    return sorted;
}

} // namespace kivo
