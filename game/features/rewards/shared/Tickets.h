/*
 * Reads ticket counts by tier: a tier missing from the map has none, and tiers with a count of
 * zero are passed over.
 */
#pragma once
#include "protocol/wire/Map.h"

#include <optional>

namespace kivo {

using TicketsByTier = wire::Map<std::int32_t, std::int32_t>;

inline int TicketsOfTier(const TicketsByTier& tickets, int tier) {
    return tickets.contains(tier) ? tickets.at(tier) : 0;
}

// In the server's order.
inline std::optional<int> FirstTierWithTickets(const TicketsByTier& tickets) {
    for (const auto& [tier, count] : tickets)
        if (count > 0)
            return tier;
    return std::nullopt;
}

}
