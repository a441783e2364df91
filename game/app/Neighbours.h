#pragma once

namespace kivo {

class Container;

// The toolkit and the table do without the features above them, so that they can be tried alone. In the game none may
// be missing: a forgotten binding is an error as soon as the menu or the table opens.
void RequireNeighbours(Container& project);

}
