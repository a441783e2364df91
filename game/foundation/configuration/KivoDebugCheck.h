#pragma once

#include <functional>
#include <optional>

namespace kivo {

// Whether testers' tools may show and work.
class KivoDebugCheck {
public:
    // A developers' build, or one that talks to a test server.
    static bool IsDebugWeakCheck();

    // How to find out whether the main server is the real one; the connection says it. Asked once a run.
    static void SetProductionCheck(std::function<bool()> isProduction);

private:
    static std::function<bool()> isProduction;
    static std::optional<bool> answer;
};

}
