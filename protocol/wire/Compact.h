#pragma once
#include "protocol/wire/Record.h"

#include <cstring>
#include <stdexcept>

namespace kivo::wire {

// Bytes that are no record, or a record that can't be written.
class ProtocolError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

inline constexpr int depthLimit = 64;

// Reads records from bytes in Thrift's compact protocol. The bytes may come from anywhere: nothing is reserved that
// they can't hold, and what the records take up stays in proportion to them.
class CompactReader {
public:
    explicit CompactReader(ByteView bytes);

    void Read(Record& record);

private:
    void ReadValue(Type type, std::uint8_t* value);
    void ReadNew(const RecordInfo& type, std::uint8_t* reference);
    void ReadList(const ListInfo& list, void* value);
    void ReadMap(const MapInfo& map, void* value);
    void Skip(unsigned wireType);
    void SkipContent(unsigned wireType);

    std::uint8_t Byte() {
        if (next == end)
            Truncated();
        return *next++;
    }
    std::uint64_t Varint();
    std::int64_t ZigZag() {
        const std::uint64_t n = Varint();
        return static_cast<std::int64_t>((n >> 1) ^ (~(n & 1) + 1));
    }
    ByteView Take(std::uint64_t count);
    std::size_t Count(std::uint64_t count, std::size_t wireBytes, std::size_t memory);
    void Spend(std::size_t memory);
    [[noreturn]] static void Truncated();

    const std::uint8_t* next;
    const std::uint8_t* end;
    std::size_t budget; // memory that these bytes may still ask for
    int depth = 0;
};

// Writes records in the same protocol into one growing buffer.
class CompactWriter {
public:
    explicit CompactWriter(std::size_t capacity = 256)
        : buffer(capacity < 32 ? 32 : capacity) {}

    void Write(const Record& record);

    // Plain bytes between records.
    void Append(ByteView bytes);

    Bytes Finish() {
        buffer.resize(used);
        used = 0;
        return std::move(buffer);
    }

private:
    void WriteValue(Type type, const std::uint8_t* value);
    void Text(const void* data, std::size_t size);

    void Room(std::size_t count) {
        if (buffer.size() - used < count)
            buffer.resize((buffer.size() + count) * 2);
    }
    // The callers have made room.
    void Byte(unsigned value) { buffer[used++] = static_cast<std::uint8_t>(value); }
    void Varint(std::uint64_t value) {
        std::uint8_t* out = buffer.data() + used;
        while (value >= 0x80) {
            *out++ = static_cast<std::uint8_t>(value | 0x80);
            value >>= 7;
        }
        *out++ = static_cast<std::uint8_t>(value);
        used = out - buffer.data();
    }
    void ZigZag(std::int64_t value) { Varint((static_cast<std::uint64_t>(value) << 1) ^ (value >> 63)); }

    Bytes buffer;
    std::size_t used = 0;
    int depth = 0;
};

// One level of nesting, given back when it ends, by an error too.
class Level {
public:
    explicit Level(int& depth)
        : depth(depth) {
        if (depth >= depthLimit)
            throw ProtocolError("Depth limit exceeded");
        ++depth;
    }
    ~Level() { --depth; }
    Level(const Level&) = delete;

private:
    int& depth;
};

}
