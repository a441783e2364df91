#pragma once
#include "engine/core/Scheduler.h"

namespace kivo {

// Lets a routine wait until somebody calls back:
//
//   Signal landed;
//   Drop(deck, landed.Setter());
//   co_await landed.Wait();
class Signal {
public:
    Callback<> Setter() const {
        return Callback<>([set = set] { *set = true; });
    }
    kivo::Wait Wait() const {
        const auto isSet = [set = set] { return *set; };
        return Until(isSet);
    }
    bool IsSet() const { return *set; }

private:
    std::shared_ptr<bool> set = std::make_shared<bool>(false);
};

}
