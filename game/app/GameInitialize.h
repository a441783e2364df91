#pragma once
#include "engine/core/Container.h"

namespace kivo {

// What belongs to the whole process, brought up once a run.
class GameInitialize : public Initializable {
public:
    static constexpr const char *Key_StartupCount = "STARTUP_COUNT", *StagingPrefix = "__STAGING__";

    // Before all other bindings: services use preferences, texts and the web as they are made.
    static void Install(Container& project);
    void Initialize() override;

    static int StartupCount();
};

}
