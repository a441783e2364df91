#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Single services of the project.

// Gives the input of a new scene to the event system that stands first in it.
class EventSystemFixer : public Mortal, public Initializable {
public:
    using Implements = Interfaces<Initializable>;
    void Initialize() override;

private:
    void OnActiveSceneChange();
};

// Closes the keyboard that a field of the last scene left open.
class MobileKeyboardSceneChangeFixer : public Mortal, public Initializable {
public:
    using Implements = Interfaces<Initializable>;
    void Initialize() override;

private:
    void OnSceneChange();
};

}
