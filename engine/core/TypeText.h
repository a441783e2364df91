#pragma once
#include <string>
#include <typeinfo>

namespace kivo {

std::string TypeText(const std::type_info& type); // as it is written in code

}
