#pragma once
#include "engine/core/Fields.h"

namespace kivo {

// For what a screen can do without, such as a picture or a font: the log says where it is missing, and the screen is
// shown all the same.
void LogMissing(const FieldSource& source, std::string_view problem);

}
