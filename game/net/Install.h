#pragma once

namespace kivo {

class Container;

// Binds the connections in the project's container. They need an IAuthenticationManager and an ILocalUser there; an
// IAnalytics and an IDebugConsole are welcome.
void InstallConnections(Container& project);

}
