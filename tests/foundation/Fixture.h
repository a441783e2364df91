#pragma once
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/phone/Device.h"
#include "engine/storage/DataFolder.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"

#include <csignal>
#include <gmock/gmock.h>
#include <sys/resource.h>

namespace kivo {

// As long as it lives files can't grow beyond a few bytes, as on a disk that fills up while something is being written.
struct FullDisk {
    explicit FullDisk(rlim_t bytes) {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &normal);
        const rlimit full{bytes, normal.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &normal); }
    rlimit normal{};
};

// A world whose frames and clocks are stepped by hand, a data folder of its own and preferences in memory. Collects the
// log.
struct FoundationTest : testing::Test {
    FoundationTest() {
        std::string name = (std::filesystem::temp_directory_path() / "kivo-foundation-XXXXXX").string();
        folder = mkdtemp(name.data());
        DataFolder::Choose(folder);
        KivoPlayerPrefs::SetImplementation(std::make_shared<PlayerPrefsInMemory>());
        Time::UseManualClock();
        Device::Current().isDebugBuild = false; // as players have it
        listening = Log::Subscribe([this](const LogLine& line) { log += line.text + "\n"; });
    }
    ~FoundationTest() override {
        listening.reset();
        Time::UseRealClock();
        KivoPlayerPrefs::SetImplementation(nullptr);
        std::filesystem::remove_all(folder);
    }

    void Frames(int count, float length = 0.1f) {
        for (int i = 0; i < count; ++i)
            world.Step(length);
    }

    std::filesystem::path folder;
    World world;
    std::string log;
    std::shared_ptr<void> listening;
};

}
