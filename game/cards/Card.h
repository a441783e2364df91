#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace kivo {

// The order of the members is also the order in which suits sort.
enum class CardSuit : int32_t { Clubs = 0, Diamonds = 1, Hearts = 2, Spades = 3, None = 4 };

// The member's name, or the number of a value that has none.
std::string ToString(CardSuit suit);

// One playing card, a plain value. `Uid` names the physical card within a game: two cards of the
// same suit and number exist only where two decks are in play.
struct Card {
    CardSuit Suit = CardSuit::None;
    int32_t Number = -1; // 1 (ace) to 13 (king)
    int32_t Uid = -1;

    // What the card counts as deadwood.
    int32_t ValuePoints() const { return std::min(Number, 10); }

    bool operator==(const Card&) const = default;
    bool SameCardAs(const Card& other) const { return Suit == other.Suit && Number == other.Number; }
    bool SameCardAsWithUID(const Card& other) const { return *this == other; }

    // The face-down placeholder: stock pile and opponent's hand are made of it.
    static Card CreateFakeCard() { return {CardSuit::None, -1, -1}; }
    bool IsFakeCard() const { return Suit == CardSuit::None || Number == -1 || Uid == -1; }

    // -1, 0 or 1: by number, then suit, then id.
    static int CompareNumber(const Card& lhs, const Card& rhs);

    std::string ToString() const;
};

using CardList = std::vector<Card>;
using CardGroups = std::vector<CardList>;

} // namespace kivo

template <> struct std::hash<kivo::Card> {
    size_t operator()(const kivo::Card& card) const noexcept {
        const auto mix = [](uint64_t seed, int32_t value) { return (seed ^ uint32_t(value)) * 0x9E3779B97F4A7C15ull; };
        const uint64_t mixed = mix(mix(mix(0, int32_t(card.Suit)), card.Number), card.Uid);
        return size_t(mixed ^ (mixed >> 32));
    }
};
