#pragma once
#include "engine/core/Container.h"
#include "game/net/MainServerConnection.h"

namespace kivo {

// Tells the main server which language the player reads, so that its messages come in that language. Before log-in
// there is nothing to tell: the log-in request carries the language itself.
class SetUserLanguageCodeToServer : public Initializable, public Mortal {
public:
    using Implements = Interfaces<Initializable>;
    void Inject(Container& c) { c(mainServer); }
    void Initialize() override;

private:
    void Instance_OnLanguageChanged();
    Ref<MainServerConnection> mainServer;
};

}
