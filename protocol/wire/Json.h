#pragma once
#include "protocol/wire/Record.h"

// Thrift's JSON protocol: {"1":{"i32":9},"2":{"tf":0}}. The records that the device keeps are stored in it.

namespace kivo::wire {

std::string ToJson(const Record& record);

// Reads into the record as it stands; fields that the text lacks keep their values. A fault in the text throws
// ProtocolError and leaves what was read before it.
void FromJson(std::string_view text, Record& record);

}
