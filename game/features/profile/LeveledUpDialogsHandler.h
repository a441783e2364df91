#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Lets earned experience pop up over whatever the scene shows.
class LeveledUpDialogsHandler {
public:
    void Inject(Container& c) { instantiator = &c; }
    void PlayXPEarnedAnimation(int earningsXP, Callback<> onDone); // done at once where nothing was earned

private:
    Container* instantiator = nullptr;
};

}
