#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Binds the manager of links and the roads by which they come.
struct DeepLinkDependencyBinder {
    static void BindToContainer(Container& project);
};

}
