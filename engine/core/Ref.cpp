/*
 * Words the message of a NullReference, with the missing type's name in it.
 */
#include "engine/core/Ref.h"
#include "engine/core/TypeText.h"

namespace kivo {

NullReference::NullReference(const std::type_info& type)
    : std::runtime_error("nothing used as a " + TypeText(type)) {}

}
