#include "protocol/wire/Record.h"

#include "protocol/wire/Access.h"

#include <charconv>

namespace kivo::wire {

std::optional<int> EnumTable::Find(std::string_view name) const {
    for (const Member& member : members)
        if (name == member.name)
            return member.value;
    return std::nullopt;
}

std::string EnumTable::NameOf(int value) const {
    for (const Member& member : members)
        if (member.value == value)
            return member.name;
    return std::to_string(value);
}

Record::~Record() = default;

Record& Record::operator=(const Record& other) {
    if (this == &other)
        return *this;
    auto* const to = reinterpret_cast<std::uint8_t*>(this);
    const auto* const from = reinterpret_cast<const std::uint8_t*>(&other);
    for (const FieldInfo& field : GetSchema().fields) {
        std::uint8_t* const value = to + field.value;
        const std::uint8_t* const source = from + field.value;
        switch (field.type.kind) {
        case Kind::Text:
            *reinterpret_cast<std::string*>(value) = *reinterpret_cast<const std::string*>(source);
            break;
        case Kind::Binary:
            *reinterpret_cast<Bytes*>(value) = *reinterpret_cast<const Bytes*>(source);
            break;
        case Kind::Record:
            *reinterpret_cast<SharedRecord*>(value) = Reference(source);
            break;
        case Kind::List:
            static_cast<const ListInfo*>(field.type.type)->assign(value, source);
            break;
        case Kind::Map:
            static_cast<const MapInfo*>(field.type.type)->assign(value, source);
            break;
        default:
            std::memcpy(value, source, field.flags - field.value); // a number, up to its flag
        }
        std::memcpy(to + field.flags, from + field.flags, IsHeld(field.type.kind) ? 2 : 1);
    }
    return *this;
}

namespace {

std::string NameOf(Type type) {
    static const char* const names[] = {"Bool", "Byte", "I16", "I32", "I64", "Double", "Text", "Binary"};
    switch (type.kind) {
    case Kind::Enum:
        return "Enum";
    case Kind::Record:
        return static_cast<const RecordInfo*>(type.type)->name;
    case Kind::List:
        return "List<" + NameOf(static_cast<const ListInfo*>(type.type)->element) + ">";
    case Kind::Map: {
        const auto& map = *static_cast<const MapInfo*>(type.type);
        return "Map<" + NameOf(map.key) + ", " + NameOf(map.value) + ">";
    }
    default:
        return names[static_cast<int>(type.kind)];
    }
}

std::string DoubleText(double value) {
    char text[400];
    const auto end = std::to_chars(text, text + sizeof(text), value, std::chars_format::fixed).ptr;
    return std::string(text, end);
}

std::string TextOf(Type type, const std::uint8_t* value) {
    switch (type.kind) {
    case Kind::Bool:
        return *reinterpret_cast<const bool*>(value) ? "True" : "False";
    case Kind::Byte:
        return std::to_string(*reinterpret_cast<const std::int8_t*>(value));
    case Kind::I16:
        return std::to_string(*reinterpret_cast<const std::int16_t*>(value));
    case Kind::I32:
        return std::to_string(Load(value));
    case Kind::I64:
        return std::to_string(*reinterpret_cast<const std::int64_t*>(value));
    case Kind::Double:
        return DoubleText(*reinterpret_cast<const double*>(value));
    case Kind::Text:
        return *reinterpret_cast<const std::string*>(value);
    case Kind::Enum:
        return static_cast<const EnumTable*>(type.type)->NameOf(Load(value));
    case Kind::Record:
        return Reference(value).Raw()->ToString();
    default:
        return NameOf(type);
    }
}

}

std::string Record::ToString() const {
    const RecordInfo& info = GetSchema();
    const auto* const base = reinterpret_cast<const std::uint8_t*>(this);
    std::string text = info.name;
    const char* separator = "(";
    for (std::size_t i = 0; i < info.fields.size(); ++i) {
        const FieldInfo& field = info.Declared(i);
        if (!IsWritten(field, base))
            continue;
        text += separator;
        text += field.name;
        text += ": ";
        text += field.secret ? "***" : TextOf(field.type, base + field.value);
        separator = ", ";
    }
    if (*separator == '(')
        text += '(';
    return text + ")";
}

}
