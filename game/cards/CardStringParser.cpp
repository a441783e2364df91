/*
 * Reads cards from text by cutting the list at blanks; the last letter of each piece is the suit
 * and what precedes it the number. Errors surface as std::invalid_argument.
 */
#include "game/cards/CardStringParser.h"

#include <charconv>

namespace kivo::CardStringParser {
namespace {

int32_t ParseNumber(std::string_view text) {
    int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Checking the end as well rejects digits followed by something else, such as "1x".
    if (error != std::errc() || end != text.data() + text.size())
        throw std::invalid_argument("Not a card number: \"" + std::string(text) + "\"");
    return number;
}

Card ParseCard(std::string_view text, int32_t uid) {
    if (text.empty())
        throw std::invalid_argument("A card is missing between two blanks or at an end of the list");
    return {CharToClientCardSuit(text.back()), ParseNumber(text.substr(0, text.size() - 1)), uid};
}

} // namespace

CardSuit CharToClientCardSuit(char letter) {
    const size_t suit = std::string_view("cdhs").find(letter);
    if (suit == std::string_view::npos)
        throw std::invalid_argument(std::string("Unknown card suit for character: ") + letter);
    // The position in "cdhs" becomes the enum value, so the letters must keep the order of
    // CardSuit.
    return CardSuit(suit);
}

CardList ParseClientCards(std::string_view cardsList, int32_t firstCardId) {
    CardList cards;
    for (size_t start = 0, blank = 0; blank != std::string_view::npos; start = blank + 1) {
        // At the last card blank is npos, and substr cuts the oversized length to the rest. An
        // empty list gives one empty piece, which throws.
        blank = cardsList.find(' ', start);
        cards.push_back(ParseCard(cardsList.substr(start, blank - start), firstCardId + int32_t(cards.size())));
    }
    return cards;
}

} // namespace kivo::CardStringParser
