#pragma once
#include "engine/core/Fields.h"
#include "protocol/wire/Field.h"

namespace kivo::wire {

// Lets templates name a member of one of the wire's enumerations:  forEvent="LUCKY_BOX"
inline int ReadEnum(const EnumTable& table, const FieldSource& source) {
    const std::optional<int> value = table.Find(source.Text());
    if (!value)
        source.Fail("there is no such member: " + std::string(source.Text()));
    return *value;
}

}
