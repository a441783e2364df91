#pragma once
#include "engine/core/Container.h"

namespace kivo {

// For authors (--editor) who want to see the later game: once a preference says so, the account jumps to level 20 and
// logs in anew, without the news of all those levels.
class DEBUG_LevelUpTo20HandlerEditor : public Tickable, public Mortal {
public:
    void Inject(Container& c) { project = &c; }
    void Tick() override;

private:
    void DropNewsAndReconnect();

    Container* project = nullptr;
};

}
