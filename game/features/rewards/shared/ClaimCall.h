#pragma once
#include "game/net/rpc/RpcCall.h"
#include "protocol/wire/Map.h"

#include <optional>

namespace kivo {

// Sends a claim: it waits for the log-in and is repeated until its time is up. The store always takes the answer; the
// screen that asked hears of it only while it owns its callbacks.
//
// A claim that spends a ticket names the server's time of the last one. When a log-in brings another time, only the
// answer was lost: the claim is not sent again, for it would spend the next ticket.
template <class Answer>
void SendClaim(
    const RpcCall<Answer>& call, std::string failure, std::type_identity_t<Callback<const Answer&>> store,
    std::type_identity_t<Callback<const Answer&>> onComplete, Callback<> onFail,
    std::function<std::int64_t()> lastClaimTime = [] { return 0; }) {
    call.NotSettingTargetOnPurpose()
        .DelayUntil([lastClaimTime, before = lastClaimTime()] {
            return RpcCallExtensions::IsAuthenticated() && lastClaimTime() == before;
        })
        .RetryUponFailure(1)
        .OnComplete([store, onComplete, onFail](const Answer& answer) {
            if (Guard("answer to a claim", [&] { store(answer); }))
                onComplete(answer);
            else
                onFail();
        })
        .OnFailed([failure = std::move(failure), onFail] {
            onFail();
            Log::Info(failure);
        });
}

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
