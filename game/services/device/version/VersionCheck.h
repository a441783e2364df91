#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

struct HttpAnswer;

// Asks once a run for the oldest version that the servers accept. An older one gets no further than "UpdateApp".
class VersionCheck : public KivoBehaviour {
public:
    void Awake() override;

private:
    void HandleAnswer(const std::string& address, const HttpAnswer& answer);
};

// The server's softer wish, as of the last log-in: the menu then offers the update.
class PromptForVersionUpdateRepresentation {
public:
    void Set(bool promptForVersionUpdate) { ShouldPromptForVersionUpdate = promptForVersionUpdate; }
    bool ShouldPromptForVersionUpdate = false;
};

void InstallVersionCheck(Container& project);

}
