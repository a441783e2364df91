#pragma once
#include "protocol/wire/Compact.h"

#include <functional>

// Records into bytes and back, without any envelope.

namespace kivo {

using wire::Bytes;
using wire::ByteView;

class NetworkUtil {
public:
    static Bytes SerializeThrift(const wire::Record& record);

    // Reads up to the record's end; bytes behind it are ignored. Damaged bytes throw wire::ProtocolError.
    static void DeserializeThrift(ByteView bytes, wire::Record& record);

    template <class T> static Shared<T> DeserializeThrift(ByteView bytes) {
        auto record = Shared<T>::New();
        DeserializeThrift(bytes, *record);
        return record;
    }

    // None instead of an exception, which is logged.
    template <class T> static Shared<T> TryDeserializeThrift(ByteView bytes) {
        auto record = Shared<T>::New();
        return TryDeserialize(bytes, *record) ? record : nullptr;
    }

    // Where exceptions are logged; the program sets it to its own log.
    static std::function<void(const std::exception&)> LogException;

private:
    static bool TryDeserialize(ByteView bytes, wire::Record& record);
};

class ThriftUtils {
public:
    static Bytes Serialize(const wire::Record& record, std::size_t initialCapacity);

    template <class T> static Shared<T> Deserialize(ByteView bytes) { return NetworkUtil::DeserializeThrift<T>(bytes); }

    // A copy that shares nothing with the value; none gives none.
    template <class T> static Shared<T> DeepCopy(const Shared<T>& value) {
        return value ? Deserialize<T>(Serialize(*value, 100)) : nullptr;
    }
};

// The same as free functions on a record.
namespace ThriftExtensions {
inline Bytes Serialize(const wire::Record& record, std::size_t initialCapacity = 100) {
    return ThriftUtils::Serialize(record, initialCapacity);
}
template <class T> Shared<T> DeepCopy(const Shared<T>& value) {
    return ThriftUtils::DeepCopy(value);
}
}

}
