#pragma once
#include <string>
#include <vector>

namespace kivo {

// Every template below "UI" that is a dialog. The first call reads them all.
const std::vector<std::string>& AllDialogTemplates();

}
