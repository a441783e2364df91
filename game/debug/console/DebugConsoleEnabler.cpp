/*
 * Creates the debug console, at most once at a time, and stands between it and the objects that
 * offer options. The start can come from the address check, from a debug build, from a key there,
 * or from a caller through IDebugConsole. Options offered before that wait in a list and are
 * handed over at the start. The first opening of the panel then sets its layout and tabs.
 */
#include "game/debug/console/DebugConsoleEnabler.h"

#include "engine/draw/Screen.h"
#include "engine/phone/Device.h"
#include "game/foundation/configuration/FeatureFlagManager.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/services/device/gates/OfficeIPChecker.h"

namespace kivo {

static std::vector<DebugConsole::Tab> ConsoleTabs(bool withFlags) {
    // Each entry is a title, its categories and their order. Extras and Tech / Others give no
    // order, so CategoriesOf lists theirs alphabetically, Ads before Advent before BattlePass.
    std::vector<DebugConsole::Tab> tabs = {
        {"Main",
         {"Game Forced Win TEST", "Game",         "Server",     "Reset",       "Charges", "Debug",        "Scenes",
          "Other~Main",           "Localization", "Tournament", "MatchMaking", "IAPs",    "AUTO TESTING", "Diamonds",
          "OnlineChips",          "Coins",        "Friend",     "PiggyBank",   "Piggy",   "HourlyBonus"},
         {"Game", "Game Forced Win TEST", "Server", "Scenes", "Debug", "Localization", "AUTO TESTING", "PiggyBank",
          "Piggy", "OnlineChips"}},
        {"Extras",
         {"DiceRollEvents", "BoardBrawl", "Giftboxes", "SpinTheWheel", "ScratchCards", "Collectables", "Ads",
          "Hypergammon", "Advent", "BattlePass", "LuckyBox", "WelcomeBonus", "Challenges", "Quests", "ClubClash"}},
        {"Tech / Others",
         {"Network", "ShowMediationTestSuite", "Chat", "AssetBundles", "Other", "Save Games", "Notifications",
          "Mails"}},
    };
    if (withFlags)
        tabs.push_back({"Flags", {"FeatureFlags"}});
    // Needs no categories, as the last flag lets everything in; those not named in the order
    // follow behind it.
    tabs.push_back({"All", {}, {"FilterAll", "Server", "Scenes", "Debug", "Localization"}, true});
    return tabs;
}

void DebugConsoleEnabler::Inject(Container& c) {
    container = &c;
}

void DebugConsoleEnabler::Initialize() {
    Log::Info("DebugConsoleEnabler Initialize will check IP now. ");
    container->Get<OfficeIPChecker>()->RunAfterChecked({this, [this](bool inside) {
                                                            Log::Info(std::string("DebugConsoleEnabler Initialize ") +
                                                                      (inside ? "True" : "False"));
                                                            if (inside)
                                                                WARNING_InitializeDebugConsole();
                                                        }});
    // A debug build doesn't depend on the check's answer. If both ask for the start, the second
    // call finds the console and returns.
    if (Device::Current().isDebugBuild)
        WARNING_InitializeDebugConsole();
}

void DebugConsoleEnabler::Tick() {
    if (!Device::Current().isDebugBuild || !Input::WasKeyPressed(FunctionKey(2)))
        return;
    WARNING_InitializeDebugConsole();
    console->ShowPanel();
}

void DebugConsoleEnabler::AddOptionsObject(const DebugOptions* options) {
    if (console)
        console->Add(options);
    else
        optionsToAddAfterInitialize.push_back(options);
}

void DebugConsoleEnabler::RemoveOptionsObject(const DebugOptions* options) {
    // Takes the set out of the waiting list as well, or the start would hand the console a pointer
    // to something that may be gone.
    std::erase(optionsToAddAfterInitialize, options);
    if (console)
        console->Remove(options);
}

void DebugConsoleEnabler::HidePanel() const {
    if (console)
        console->HidePanel();
}

void DebugConsoleEnabler::WARNING_InitializeDebugConsole() {
    if (console)
        return;
    // From here on AddOptionsObject goes straight to the console. The waiting list is emptied by
    // the exchange below, so nothing is added twice from it.
    console = container->Instantiate<DebugConsole>("Debug/Console/DebugConsole");
    console->Owner().KeepAcrossScenes();
    DebugSwitches::Current().DebugConsoleInitialized = true;
    console->PanelVisibilityChanged.Subscribe(this, &DebugConsoleEnabler::OnPanelVisibilityChanged);
    for (const DebugOptions* options : std::exchange(optionsToAddAfterInitialize, {}))
        console->Add(options);

    for (const DebugSwitch& flag : container->Get<FeatureFlagManager>()->OnDebugConsoleStarted())
        flags.Category(flag.category).Switch(flag.name, flag.get, flag.set);
    // Added only after the loop has filled it, because the console keeps the addresses of the
    // single options for its shortcuts.
    console->Add(&flags);
    // Comes last, so handlers find the console with its waiting options and flags in place.
    OnDebuggerInitialized.RaiseGuarded("Error in OnDebuggerInitialized handler(s)");
}

void DebugConsoleEnabler::OnPanelVisibilityChanged(bool visible) {
    // Closing leaves the switch untouched, since the exchange isn't reached. The first opening
    // sets it and goes on; later ones find it true and return.
    if (!visible || std::exchange(DebugSwitches::Current().PanelWasEverOpened, true))
        return;
    Log::Info("DebugConsole panel opened. Disabling certain functions (such as leaderboard score reporting).");
    console->GetComponent<Canvas>()->referenceSize =
        Screen::Width() > Screen::Height() ? Vec2(1200, 600) : Vec2(600, 1200);
    // Runs inside the panel's event, before SetVisible fills the page, so the first page shown
    // already has these tabs. Whether there is a Flags tab is settled at this moment.
    console->SetTabs(ConsoleTabs(!container->Get<FeatureFlagManager>()->GetAllFlags().empty()));
}

}
