#pragma once
#include "engine/core/Callback.h"
#include "game/foundation/configuration/KivoDebugCheck.h"

namespace kivo {

// Whether testers' tools may show and work. KivoDebugCheck::IsDebugWeakCheck answers at once; this adds the office.
struct DebugGates {
    static bool IsDebug();
};

// What the debug console switches and features read:  DebugSwitches::Current().ForceLuckyBoxJackpot
struct DebugSwitches {
    static DebugSwitches& Current(); // as at the start of the run until the console changes them

    bool DebugConsoleInitialized = false, PanelWasEverOpened = false;
    bool IgnoreDontMatchWithUsers = false, CancelMatchMakingAnytime = false;
    bool ForceLuckyBoxJackpot = false;
    bool DisconnectAfterDebugIAPs = true, AccelerateTimedOfferSwitching = false;
    bool ForceShowMockData = false; // of the club clash
};

// Switches that developers keep from run to run; a player's program forgets them.
class DebugPrefsOptions {
public:
    bool InstantMatchmakingWithAI() const { return instantMatchmaking.Get(); }
    void SetInstantMatchmakingWithAI(bool on) { instantMatchmaking.Set(on); }
    bool UseDebugIAPs() const { return debugPurchases.Get(); }
    void SetUseDebugIAPs(bool on) { debugPurchases.Set(on); }

private:
    struct Switch {
        const char* key;
        bool inMemory = false;
        bool Get() const;
        void Set(bool on);
    };
    Switch instantMatchmaking{"INSTANT_MATCHMAKING_WITH_AI_PREFS_KEY"}, debugPurchases{"USE_DEBUG_IAPS_PREFS_KEY"};
};

// While the automatic tester touches everything, nothing may leave the program or wait for a person.
struct MonkeyTester {
    static inline bool MonkeyTesterActive = false;
    static inline Event<> OnMonkeyTesterStarted;
    static inline std::vector<std::string> IgnoreLogsThatCoinsList; // errors that don't stop it
};

}
