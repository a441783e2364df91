#pragma once
#include "engine/core/Callback.h"

#include <string>

namespace kivo {

// Addresses that open the program, or reach it while it runs. They may carry log-in codes and are never logged here.
class Links : public Mortal {
public:
    ~Links() override;

    std::string launchAddress; // what the program was opened with, else empty
    Event<const std::string&> OnActivated;

    // The service that shortens links and tells, some time after the activation, what a short one stood for.
    struct DynamicLink {
        std::string address;
        int matchStrength = 3; // 0: it belongs to somebody else
    };
    Event<const DynamicLink&> OnDynamicLink;

    // Gives an address to the program that runs on this data folder already. False where there is none; then the
    // caller is the one to open it.
    static bool HandOver(const std::string& address);
    void Listen(); // for later starts that hand theirs over
    void Update(); // once a frame

    // Steering.
    void Activate(std::string address);
    void Deliver(DynamicLink link);

private:
    int socket = -1;
};

}
