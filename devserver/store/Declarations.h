#pragma once
#include "devserver/Kept.h"
#include "devserver/World.h"

namespace kivo::devserver {

// What a game has said that its next purchase is for. A receipt may come days later, after other purchases were
// declared, made or given up: it belongs to the last declaration before it was paid.
template <class What> using Declarations = std::vector<std::pair<std::int64_t, What>>; // with their times, in order

template <class What> void Declare(Declarations<What>& declarations, What what) {
    constexpr std::size_t remembered = 20;
    if (declarations.size() >= remembered)
        declarations.erase(declarations.begin());
    for (auto& [time, earlier] : declarations) // the machine's clock may have been ahead
        time = std::min(time, World::UtcTicks());
    declarations.emplace_back(World::UtcTicks(), std::move(what));
}

template <class What> std::optional<What> TakeDeclaration(Declarations<What>& declarations, std::int64_t paidAt) {
    if (declarations.empty())
        return std::nullopt;
    auto last = declarations.begin(); // also where the phone's clock is behind
    while (last + 1 != declarations.end() && (last + 1)->first <= paidAt)
        ++last;
    What what = std::move(last->second);
    declarations.erase(last);
    return what;
}

}
