#pragma once
#include "game/cards/ServerCardExtensions.h"

#include <string_view>

// Hands written as text, for scripts and debugging: "10h 1s" is the ten of hearts and the ace of spades.
// Anything else than single blanks between cards, a decimal number and a letter of c, d, h, s throws.
namespace kivo::CardStringParser {

CardSuit CharToClientCardSuit(char letter);

template <class NetworkCardSuit> NetworkCardSuit CharToNetworkCardSuit(char letter) {
    return ToServerSuit<NetworkCardSuit>(CharToClientCardSuit(letter));
}

// The ids count up from `firstCardId`.
CardList ParseClientCards(std::string_view cardsList, int32_t firstCardId);

template <class NetworkCardNoUID> std::vector<NetworkCardNoUID> ParseNetworkCards(std::string_view cardsList) {
    std::vector<NetworkCardNoUID> cards;
    for (const Card& card : ParseClientCards(cardsList, 0)) {
        NetworkCardNoUID& sent = cards.emplace_back();
        sent.No = card.Number;
        sent.Suit = ToServerSuit<Wire::SuitOf<NetworkCardNoUID>>(card.Suit);
    }
    return cards;
}

template <class NetworkCard>
std::vector<NetworkCard> ParseNetworkCardsWithId(std::string_view cardsList, int32_t firstId) {
    std::vector<NetworkCard> cards;
    for (const Card& card : ParseClientCards(cardsList, firstId))
        cards.push_back(ToServerCard<NetworkCard>(card));
    return cards;
}

} // namespace kivo::CardStringParser
