#include "engine/core/SceneServices.h"

namespace kivo::install {

void Device(Container&) {}

}
