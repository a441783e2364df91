#include "engine/core/SceneServices.h"

namespace kivo::install {

void Calendar(Container&) {}

}
