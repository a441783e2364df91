#include "engine/core/SceneServices.h"

namespace kivo::install {

void Store(Container&) {}

}
