#pragma once
#include "protocol/wire/Compact.h"

#include <functional>

namespace kivo {

using wire::Bytes;
using wire::ByteView;

// Records into bytes and back, without any envelope.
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

    // A copy that shares nothing with the value; none gives none.
    template <class T> static Shared<T> DeepCopy(const Shared<T>& value) {
        return value ? DeserializeThrift<T>(SerializeThrift(*value)) : nullptr;
    }

    // Where exceptions are logged; the program sets it to its own log.
    static std::function<void(const std::exception&)> LogException;

private:
    static bool TryDeserialize(ByteView bytes, wire::Record& record);
};

}
