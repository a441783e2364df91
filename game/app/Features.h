#pragma once

namespace kivo {

class Container;

// Binds the services of the whole game. Each folder binds its own, in its Install.cpp.
void InstallFeatures(Container& project);

}
