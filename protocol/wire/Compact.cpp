/*
 * Translates between records and Thrift's compact protocol, led by schema tables and not by code
 * for each record type. CompactReader::Read matches field headers to the schema and ReadValue
 * decodes the content, coming back to Read for nested records; what doesn't match goes through
 * Skip. These share the position, the memory budget and the depth, which stop data that promises
 * too much. CompactWriter::Write goes the opposite way, with Room making space before the
 * unchecked Byte, Varint and ZigZag write into it.
 */
#include "protocol/wire/Compact.h"

#include "protocol/wire/Access.h"

namespace kivo::wire {

namespace {

// The compact protocol's own type codes.
enum WireType : std::uint8_t {
    Stop = 0,
    True = 1,
    False = 2,
    ByteType = 3,
    I16Type = 4,
    I32Type = 5,
    I64Type = 6,
    DoubleType = 7,
    BinaryType = 8,
    ListType = 9,
    SetType = 10,
    MapType = 11,
    StructType = 12,
};

// Indexed by Kind, so the entries must keep its order. Text and Binary share a code, as do Enum
// and I32. The entry of a bool stands for true; Write puts False in its place where needed.
constexpr std::uint8_t wireTypes[] = {True,       ByteType,   I16Type, I32Type,    I64Type,  DoubleType,
                                      BinaryType, BinaryType, I32Type, StructType, ListType, MapType};

constexpr unsigned WireTypeOf(Kind kind) {
    return wireTypes[static_cast<int>(kind)];
}

// Beyond what a record's own bytes explain, decoding may take this much memory.
constexpr std::size_t freeMemory = 1 << 20;
// 1000 bytes may take 1,048,576 + 128,000 = 1,176,576 bytes of memory.
constexpr std::size_t memoryPerByte = 128;

}

// Only pointers are kept, so the bytes must outlive the reader.
CompactReader::CompactReader(ByteView bytes)
    : next(bytes.data())
    , end(bytes.data() + bytes.size())
    , budget(freeMemory + bytes.size() * memoryPerByte) {}

void CompactReader::Truncated() {
    throw ProtocolError("The data ends early");
}

void CompactReader::Spend(std::size_t memory) {
    if (memory > budget)
        throw ProtocolError("The data asks for more memory than it explains");
    budget -= memory;
}

// Seven bits per byte, lowest first, with the top bit set on all but the last: AC 02 gives 44 + (2
// << 7) = 300. Ten bytes are enough for 64 bits; if the tenth still announces another, it throws.
std::uint64_t CompactReader::Varint() {
    if (next != end && *next < 0x80)
        return *next++;
    std::uint64_t value = 0;
    for (int shift = 0; shift < 70; shift += 7) {
        const std::uint8_t byte = Byte();
        value |= static_cast<std::uint64_t>(byte & 0x7F) << shift;
        if (byte < 0x80)
            return value;
    }
    throw ProtocolError("A number is too long");
}

ByteView CompactReader::Take(std::uint64_t count) {
    if (count > static_cast<std::uint64_t>(end - next))
        Truncated();
    const ByteView taken(next, count);
    next += count;
    return taken;
}

// Lets a count through only if the bytes that are left can hold so many elements.
std::size_t CompactReader::Count(std::uint64_t count, std::size_t wireBytes, std::size_t memory) {
    // Checked before anything is multiplied or allocated: with 10 bytes left, 6 map entries of at
    // least 2 bytes each are refused, as 10 / 2 = 5.
    if (count > static_cast<std::uint64_t>(end - next) / wireBytes)
        Truncated();
    Spend(count * memory);
    return count;
}

// Fields that the bytes don't mention stay as they are, so only a fresh record ends up with
// exactly what was sent.
void CompactReader::Read(Record& record) {
    const Level level(depth);
    const RecordInfo& info = record.GetSchema();
    auto* base = reinterpret_cast<std::uint8_t*>(&record);
    const FieldInfo* const first = info.fields.data();
    const FieldInfo* const last = first + info.fields.size();
    const FieldInfo* field = first; // fields mostly arrive by ascending id, so the search goes on where it was
    std::int16_t id = 0;

    while (true) {
        const unsigned head = Byte();
        const unsigned wireType = head & 0x0F;
        if (wireType == Stop)
            return;
        // The upper half of the header is the step from the last id: 0x25 after id 1 means id 3
        // with an I32. Zero means that the full id follows.
        id = head >> 4 ? static_cast<std::int16_t>(id + (head >> 4)) : static_cast<std::int16_t>(ZigZag());

        // If the entry just passed has this id or a higher one, the search starts over, so
        // repeated and unordered fields are found too. The table itself must ascend by id.
        if (field != first && field[-1].id >= id)
            field = first;
        while (field != last && field->id < id)
            ++field;
        if (field == last || field->id != id) {
            Skip(wireType);
            continue;
        }
        const FieldInfo& found = *field++;
        std::uint8_t* const value = base + found.value;
        bool* const flags = reinterpret_cast<bool*>(base + found.flags);
        if (found.type.kind == Kind::Bool) {
            // A bool has no content here: its value is the type code itself.
            if (wireType != True && wireType != False) {
                Skip(wireType);
                continue;
            }
            *reinterpret_cast<bool*>(value) = wireType == True;
            flags[0] = true;
            continue;
        }
        // A value of another type than the schema's is stepped over, and the field stays as it
        // was.
        if (wireType != WireTypeOf(found.type.kind)) {
            Skip(wireType);
            continue;
        }
        // A field counts as there before its content is read, also when that fails.
        flags[0] = true;
        if (IsHeld(found.type.kind))
            flags[1] = true;
        ReadValue(found.type, value);
    }
}

void CompactReader::ReadValue(Type type, std::uint8_t* value) {
    switch (type.kind) {
    // Inside lists and maps a bool has no header to hide in, so it takes a byte of its own.
    case Kind::Bool:
        *reinterpret_cast<bool*>(value) = Byte() == True;
        return;
    case Kind::Byte:
        *reinterpret_cast<std::int8_t*>(value) = static_cast<std::int8_t>(Byte());
        return;
    case Kind::I16:
        *reinterpret_cast<std::int16_t*>(value) = static_cast<std::int16_t>(ZigZag());
        return;
    case Kind::Enum:
    case Kind::I32:
        Store(value, static_cast<std::int32_t>(ZigZag()));
        return;
    case Kind::I64:
        *reinterpret_cast<std::int64_t*>(value) = ZigZag();
        return;
    case Kind::Double:
        std::memcpy(value, Take(8).data(), 8);
        return; // little-endian on the wire and here
    case Kind::Text: {
        const ByteView text = Take(Varint());
        reinterpret_cast<std::string*>(value)->assign(reinterpret_cast<const char*>(text.data()), text.size());
        return;
    }
    case Kind::Binary: {
        const ByteView bytes = Take(Varint());
        reinterpret_cast<Bytes*>(value)->assign(bytes.begin(), bytes.end());
        return;
    }
    case Kind::Record:
        ReadNew(*static_cast<const RecordInfo*>(type.type), value);
        return;
    case Kind::List:
        ReadList(*static_cast<const ListInfo*>(type.type), value);
        return;
    case Kind::Map:
        ReadMap(*static_cast<const MapInfo*>(type.type), value);
        return;
    }
}

void CompactReader::ReadNew(const RecordInfo& type, std::uint8_t* reference) {
    // Charged before creating, as an empty record costs one byte in the data but type.size in
    // memory.
    Spend(type.size);
    auto& shared = *reinterpret_cast<SharedRecord*>(reference);
    // The new record is in place before it is read, so an error leaves the part that was read. A
    // repeated field starts over with a new record.
    shared = SharedRecord(type.create());
    Read(*shared.Raw());
}

void CompactReader::ReadList(const ListInfo& list, void* value) {
    const unsigned head = Byte();
    // 0x35 announces three I32. 15 in the upper half means that the count follows as a number.
    const std::size_t count = Count(head >> 4 == 15 ? Varint() : head >> 4, 1, list.stride);
    std::uint8_t* item = list.resize(value, count);
    for (std::size_t i = 0; i < count; ++i, item += list.stride)
        ReadValue(list.element, item);
}

void CompactReader::ReadMap(const MapInfo& map, void* value) {
    map.clear(value);
    const std::uint64_t announced = Varint();
    // An empty map is a single zero, without the byte for the types.
    if (!announced)
        return;
    Byte(); // the types of keys and values: they are read as the schema says
    const std::size_t count = Count(announced, 2, map.stride);
    for (std::size_t i = 0; i < count; ++i) {
        std::uint8_t* entry = map.append(value);
        ReadValue(map.key, entry);
        ReadValue(map.value, entry + map.valueOffset);
        map.settle(value);
    }
}

// A field's value; that of a bool is in the field's header.
void CompactReader::Skip(unsigned wireType) {
    if (wireType == True || wireType == False)
        const Level level(depth);
    else
        SkipContent(wireType);
}

// Steps over a value by its wire type alone. Each call takes a level, since without a schema the
// data decides how deep lists and maps nest.
void CompactReader::SkipContent(unsigned wireType) {
    const Level level(depth);
    switch (wireType) {
    case True:
    case False:
    case ByteType:
        Byte();
        return;
    case I16Type:
    case I32Type:
    case I64Type:
        Varint();
        return;
    case DoubleType:
        Take(8);
        return;
    case BinaryType:
        Take(Varint());
        return;
    case SetType:
    case ListType: {
        const unsigned head = Byte();
        // Nothing is stored, so the memory is 0, but the count must still fit the bytes that are
        // left.
        const std::size_t count = Count(head >> 4 == 15 ? Varint() : head >> 4, 1, 0);
        for (std::size_t i = 0; i < count; ++i)
            SkipContent(head & 0x0F);
        return;
    }
    case MapType: {
        const std::uint64_t announced = Varint();
        if (!announced)
            return;
        const unsigned types = Byte();
        const std::size_t count = Count(announced, 2, 0);
        for (std::size_t i = 0; i < count; ++i) {
            SkipContent(types >> 4);
            SkipContent(types & 0x0F);
        }
        return;
    }
    case StructType:
        while (const unsigned field = Byte()) {
            if ((field & 0x0F) == Stop)
                return;
            if (!(field >> 4))
                ZigZag();
            Skip(field & 0x0F);
        }
        return;
    default:
        throw ProtocolError("Unknown type of value");
    }
}

void CompactWriter::Append(ByteView bytes) {
    Room(bytes.size());
    std::copy(bytes.begin(), bytes.end(), buffer.begin() + used);
    used += bytes.size();
}

void CompactWriter::Text(const void* data, std::size_t size) {
    // Ten bytes are the longest that a 64-bit number gets.
    Room(size + 10);
    Varint(size);
    // An empty text or binary may come with a null pointer, which memcpy must not be given.
    if (size)
        std::memcpy(buffer.data() + used, data, size);
    used += size;
}

void CompactWriter::Write(const Record& record) {
    const Level level(depth);
    const auto* base = reinterpret_cast<const std::uint8_t*>(&record);
    int lastId = 0;
    for (const FieldInfo& field : record.GetSchema().fields) {
        if (!IsWritten(field, base))
            continue;
        const std::uint8_t* const value = base + field.value;
        unsigned wireType = WireTypeOf(field.type.kind);
        if (field.type.kind == Kind::Bool && !*reinterpret_cast<const bool*>(value))
            wireType = False;
        // Covers two single bytes and two numbers of up to ten bytes each: the header, the id, and
        // a plain value or the opening of a list or map. Texts and nested records make their own
        // room.
        Room(32);
        // From id 1 to 3 an I32 gets 0x25. From 1 to 20 the step of 19 doesn't fit into four bits,
        // so 0x05 is written and then the id itself.
        const int step = field.id - lastId;
        if (step > 0 && step <= 15)
            Byte(step << 4 | wireType);
        else {
            Byte(wireType);
            ZigZag(field.id);
        }
        lastId = field.id;
        if (field.type.kind != Kind::Bool)
            WriteValue(field.type, value);
    }
    Room(1);
    Byte(Stop);
}

// The caller has made room for a number.
void CompactWriter::WriteValue(Type type, const std::uint8_t* value) {
    switch (type.kind) {
    case Kind::Bool:
        Byte(*reinterpret_cast<const bool*>(value) ? True : False);
        return;
    case Kind::Byte:
        Byte(*value);
        return;
    case Kind::I16:
        ZigZag(*reinterpret_cast<const std::int16_t*>(value));
        return;
    case Kind::Enum:
    case Kind::I32:
        ZigZag(Load(value));
        return;
    case Kind::I64:
        ZigZag(*reinterpret_cast<const std::int64_t*>(value));
        return;
    case Kind::Double:
        std::memcpy(buffer.data() + used, value, 8);
        used += 8;
        return;
    case Kind::Text: {
        const auto& text = *reinterpret_cast<const std::string*>(value);
        Text(text.data(), text.size());
        return;
    }
    case Kind::Binary: {
        const auto& bytes = *reinterpret_cast<const Bytes*>(value);
        Text(bytes.data(), bytes.size());
        return;
    }
    case Kind::Record:
        // An absent record throws only as an entry of a list or map, which can't leave it out; as
        // a field, IsWritten has already passed it over.
        Write(Nested(type, value));
        return;
    case Kind::List: {
        const auto& list = *static_cast<const ListInfo*>(type.type);
        const Row items = list.items(value);
        const unsigned element = WireTypeOf(list.element.kind);
        // Three I32 open with 0x35, twenty with 0xF5 0x14.
        if (items.count < 15)
            Byte(static_cast<unsigned>(items.count) << 4 | element);
        else {
            Byte(0xF0 | element);
            Varint(items.count);
        }
        for (std::size_t i = 0; i < items.count; ++i) {
            Room(32);
            WriteValue(list.element, items.first + i * list.stride);
        }
        return;
    }
    case Kind::Map: {
        const auto& map = *static_cast<const MapInfo*>(type.type);
        const Row entries = map.items(value);
        Varint(entries.count);
        if (!entries.count)
            return;
        // Text keys with I32 values give 0x85.
        Byte(WireTypeOf(map.key.kind) << 4 | WireTypeOf(map.value.kind));
        for (std::size_t i = 0; i < entries.count; ++i) {
            const std::uint8_t* const entry = entries.first + i * map.stride;
            Room(32);
            WriteValue(map.key, entry);
            // The key may have used up its room, say with a long text.
            Room(32);
            WriteValue(map.value, entry + map.valueOffset);
        }
        return;
    }
    }
}

}
