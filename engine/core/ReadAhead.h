#pragma once
#include <string_view>

namespace kivo {

// Reads a template that will be wanted later. Files of other kinds stay unread.
void ReadAhead(std::string_view resource);

}
