#include "engine/core/SceneServices.h"

namespace kivo::install {

void Account(Container&) {}

}
