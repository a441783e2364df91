#pragma once
#include "game/cards/Card.h"

#include <optional>
#include <stdexcept>
#include <string>

// Cards to and from the wire. The record types are template arguments, so client and server share
// these without the rules knowing the protocol. A record's fields are plain values, or wrappers that
// convert to their `Value` and note what was set.
namespace kivo {

namespace Wire {

template <class Field> struct ValueOf { using Type = Field; };
template <class Field>
requires requires {
    typename Field::Value;
}
struct ValueOf<Field> {
    using Type = typename Field::Value;
};

template <class Record> using SuitOf = typename ValueOf<decltype(Record::Suit)>::Type;

} // namespace Wire

// Clubs is 1 on the wire, spades 4; the face-down placeholder can't be sent.
template <class NetworkCardSuit> NetworkCardSuit ToServerSuit(CardSuit suit) {
    if (suit < CardSuit::Clubs || suit > CardSuit::Spades)
        throw std::invalid_argument("Invalid card suit: " + ToString(suit) + ".");
    return static_cast<NetworkCardSuit>(static_cast<int32_t>(suit) + 1);
}

template <class NetworkCardSuit> CardSuit ToClientSuit(NetworkCardSuit suit) {
    const auto value = static_cast<int32_t>(suit);
    if (value < 1 || value > 4)
        throw std::invalid_argument("Invalid card suit: " + std::to_string(value) + ".");
    return static_cast<CardSuit>(value - 1);
}

template <class NetworkCard> NetworkCard ToServerCard(const Card& card) {
    NetworkCard sent;
    sent.No = card.Number;
    sent.Suit = ToServerSuit<Wire::SuitOf<NetworkCard>>(card.Suit);
    sent.UID = card.Uid;
    return sent;
}

template <class NetworkCard> Card ToClientCard(const NetworkCard& received) {
    const Wire::SuitOf<NetworkCard> suit = received.Suit;
    return {ToClientSuit(suit), received.No, received.UID};
}

// A message may name a card, or none.
template <class Reference> std::optional<Card> CardOrNone(const Reference& received) {
    return received ? std::optional(ToClientCard(*received)) : std::nullopt;
}

} // namespace kivo
