#pragma once

namespace kivo {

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

}
