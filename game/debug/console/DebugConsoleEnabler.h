#pragma once
#include "game/debug/console/DebugConsole.h"
#include "game/net/Neighbours.h"

namespace kivo {

// Starts the console for those who may have it: in a debug build, on the test servers, in the office.
class DebugConsoleEnabler : public IDebugConsole, public Initializable, public Tickable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;
    void Tick() override;

    void AddOptionsObject(const DebugOptions* options); // waits for the start
    void RemoveOptionsObject(const DebugOptions* options);
    void WARNING_InitializeDebugConsole() override;

    const Ref<DebugConsole>& Console() const { return console; } // none before the start
    void HidePanel() const;
    Event<> OnDebuggerInitialized;

private:
    void OnPanelVisibilityChanged(bool visible);

    Container* container = nullptr;
    Ref<DebugConsole> console;
    std::vector<const DebugOptions*> optionsToAddAfterInitialize;
    DebugOptions flags;
};

}
