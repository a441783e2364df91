#pragma once
#include "engine/core/Base64.h"
#include "protocol/NetworkUtil.h"

#include <nlohmann/json.hpp>

// A record of the wire inside stored JSON: its bytes as base64 text, or null for none.
namespace kivo {

template <class T> nlohmann::ordered_json RecordAsJson(const Shared<T>& record) {
    if (!record)
        return nullptr;
    const Bytes bytes = NetworkUtil::SerializeThrift(*record);
    return ToBase64({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

template <class T> Shared<T> RecordFromJson(const nlohmann::ordered_json& text) {
    if (text.is_null())
        return nullptr;
    const auto bytes = FromBase64(text.get<std::string>());
    if (!bytes)
        throw std::runtime_error("a stored record is no base64 text");
    return NetworkUtil::DeserializeThrift<T>({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()});
}

}
