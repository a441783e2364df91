#pragma once

namespace kivo {

class Container;

// Binds what lessons at the card table show: markers, darkness, the box in which the hostess speaks.
void InstallLessonTable(Container& scene);

}
