#pragma once
#include "engine/core/Container.h"

#include <limits>

namespace kivo {

// Something countable that is earned and spent. Each kind is one object: kinds are compared by identity.
class EarningKind {
public:
    explicit EarningKind(std::string name, std::function<std::int64_t()> limit = {})
        : name(std::move(name))
        , limit(std::move(limit)) {}
    EarningKind(const EarningKind&) = delete;

    const std::string& Name() const { return name; } // for the log
    bool HasLimit() const { return static_cast<bool>(limit); }
    std::int64_t Limit() const { return limit ? limit() : std::numeric_limits<std::int64_t>::max(); }

    bool HapticFeedbackUponParticleHit = true;

private:
    std::string name;
    std::function<std::int64_t()> limit; // asked anew every time
};

// Knows how many charges are given for nothing; more of them must be bought.
class IFreeChargeLimit {
public:
    virtual ~IFreeChargeLimit() = default;
    virtual int FreeChargeLimit() const = 0;
};

// The kinds of the game, the same for every scene.
class EarningKinds {
public:
    void Inject(Container& c) { c(charges); }

    EarningKind Coins{"coins"};
    EarningKind Charges{"charges", [this] { return charges->FreeChargeLimit(); }};

private:
    IFreeChargeLimit* charges = nullptr;
};

}
