#pragma once
#include "engine/core/Fields.h"
#include "protocol/wire/Field.h"

namespace kivo::wire {

// Lets templates name a member of one of the wire's enumerations:  forEvent="LUCKY_BOX"
inline int ReadEnum(const EnumTable& table, const FieldSource& source) {
    if (const std::optional<int> value = table.Find(source.Text()))
        return *value;
    source.Fail("there is no such member: " + std::string(source.Text()));
}

}
