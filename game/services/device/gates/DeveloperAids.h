#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class GameServerConnectionManager;
class MainServerConnection;
class OfficeIPChecker;

// Developers see the calls in their log, and in every second run feel the delay that players far away have.
class SetServerConnectionSettingsForDevelopers : public Initializable {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    void TryEnableRpcDelay();
    void EnableLogging();

    OfficeIPChecker* officeIpChecker = nullptr;
    GameServerConnectionManager* gameServerConnManager = nullptr;
    MainServerConnection* mainServer = nullptr;
    bool _triedToEnableRpcDelay = false;
};

// Names the build on screens that talk to a test server; elsewhere it removes itself.
class StagingDebugLabel : public KivoBehaviour {
public:
    static bool IsStaging();
    void Describe(Fields& f) override { f("labelText", labelText).Required(); }
    void Start() override;

private:
    Ref<Text> labelText;
};

}
