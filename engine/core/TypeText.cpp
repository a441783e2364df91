/*
 * Asks the C++ ABI for a type's readable name and falls back to the raw one.
 */
#include "engine/core/TypeText.h"

#include <cstdlib>
#include <cxxabi.h>

namespace kivo {

std::string TypeText(const std::type_info& type) {
    int status = 0;
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string text = readable ? readable : type.name();
    std::free(readable);
    return text;
}

}
