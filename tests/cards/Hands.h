/*
 * Turns short texts such as "7d 12s" into cards and cards back into text, so that tests can state
 * hands and results in one notation, and deals repeatable random hands.
 */
#pragma once
#include "game/cards/CardStringParser.h"

#include <random>
#include <string>

namespace kivo {

// The parser refuses empty text, so the empty hand is made here. Ids count from 1.
inline CardList Hand(std::string_view text) {
    return text.empty() ? CardList() : CardStringParser::ParseClientCards(text, 1);
}

inline std::string Text(const Card& card) {
    return std::to_string(card.Number) + "cdhs-"[int(card.Suit)];
}

inline std::string Text(const CardList& cards) {
    std::string text;
    for (const Card& card : cards)
        text += (text.empty() ? "" : " ") + Text(card);
    return text;
}

inline std::string Text(const CardGroups& groups) {
    std::string text;
    for (const CardList& group : groups)
        text += "[" + Text(group) + "]";
    return text;
}

// The first cards of a shuffled deck; ids are the places in the unshuffled one.
inline CardList RandomHand(std::mt19937& random, int size, int decks = 1) {
    CardList deck;
    for (int i = 0; i < 52 * decks; ++i)
        deck.push_back({CardSuit(i % 52 / 13), i % 13 + 1, i});
    // Shuffles just the places that are kept, so size must not exceed the deck.
    for (int i = 0; i < size; ++i)
        std::swap(deck[i], deck[i + random() % (deck.size() - i)]);
    deck.resize(size);
    return deck;
}

} // namespace kivo
