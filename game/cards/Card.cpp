/*
 * Turns suits and cards into text and compares cards for sorting.
 */
#include "game/cards/Card.h"

#include <tuple>

namespace kivo {

std::string ToString(CardSuit suit) {
    static constexpr const char* names[] = {"Clubs", "Diamonds", "Hearts", "Spades", "None"};
    // The enum can hold numbers without a name, so the range is checked before the lookup: 3 gives
    // Spades, 7 gives "7".
    const auto value = int32_t(suit);
    return value >= 0 && value < int32_t(std::size(names)) ? names[value] : std::to_string(value);
}

int Card::CompareNumber(const Card& lhs, const Card& rhs) {
    const auto order = std::tie(lhs.Number, lhs.Suit, lhs.Uid) <=> std::tie(rhs.Number, rhs.Suit, rhs.Uid);
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

std::string Card::ToString() const {
    return "Card(" + std::to_string(Uid) + "): " + kivo::ToString(Suit) + " " + std::to_string(Number);
}

} // namespace kivo
