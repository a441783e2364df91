#pragma once

namespace kivo {

class Container;

// Binds the connections in the project's container. What they ask of features above them stands in
// net/Neighbours.h.
void InstallConnections(Container& project);

}
