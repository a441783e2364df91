/*
 * Turns records into compact-protocol bytes and back, with a fresh reader or writer for each call,
 * and can let a failed read end in a logged false.
 */
#include "protocol/NetworkUtil.h"

#include <iostream>

namespace kivo {

std::function<void(const std::exception&)> NetworkUtil::LogException = [](const std::exception& problem) {
    std::cerr << problem.what() << '\n';
};

Bytes NetworkUtil::SerializeThrift(const wire::Record& record) {
    wire::CompactWriter writer;
    writer.Write(record);
    return writer.Finish();
}

void NetworkUtil::DeserializeThrift(ByteView bytes, wire::Record& record) {
    wire::CompactReader(bytes).Read(record);
}

bool NetworkUtil::TryDeserialize(ByteView bytes, wire::Record& record) {
    try {
        // On failure the record keeps what was read before the error.
        DeserializeThrift(bytes, record);
        return true;
    } catch (const std::exception& problem) {
        LogException(problem);
        return false;
    }
}

}
