#pragma once
#include "game/services/account/UserRepStorage.h"

namespace kivo {

// The coins that have come in since this was made: the prize of a claim whose answer was lost.
class CoinsGained {
public:
    explicit CoinsGained(const UserRepStorage& user)
        : user(&user)
        , before(user.UserRepData()->Coins) {}

    std::int64_t Count() const { return user->UserRepData()->Coins - before; }
    // None if something else has changed the coins as well.
    std::optional<std::int64_t> AsOneOf(const std::vector<std::int64_t>& prizes, int multiplier = 1) const {
        for (const std::int64_t prize : prizes)
            if (prize * multiplier == Count())
                return prize;
        return std::nullopt;
    }

private:
    const UserRepStorage* user;
    std::int64_t before;
};

}
