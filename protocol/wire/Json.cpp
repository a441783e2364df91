#include "protocol/wire/Json.h"

#include "protocol/wire/Access.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

namespace kivo::wire {

namespace {

using Json = nlohmann::ordered_json; // maps keep their order

const char* const typeNames[] = {"tf", "i8", "i16", "i32", "i64", "dbl", "str", "str", "i32", "rec", "lst", "map"};

const char* NameOf(Kind kind) {
    return typeNames[static_cast<int>(kind)];
}

constexpr std::string_view base64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

class JsonWriter {
public:
    std::string text;

    void Write(const Record& record) {
        const Level level(depth);
        const auto* const base = reinterpret_cast<const std::uint8_t*>(&record);
        char separator = '{';
        for (const FieldInfo& field : record.GetSchema().fields) {
            if (!IsWritten(field, base))
                continue;
            text += separator;
            text += '"' + std::to_string(field.id) + "\":{\"" + NameOf(field.type.kind) + "\":";
            WriteValue(field.type, base + field.value);
            text += '}';
            separator = ',';
        }
        text += separator == '{' ? "{}" : "}";
    }

private:
    void WriteValue(Type type, const std::uint8_t* value) {
        switch (type.kind) {
        case Kind::Bool:
            text += *reinterpret_cast<const bool*>(value) ? '1' : '0';
            return;
        case Kind::Byte:
            text += std::to_string(*reinterpret_cast<const std::int8_t*>(value));
            return;
        case Kind::I16:
            text += std::to_string(*reinterpret_cast<const std::int16_t*>(value));
            return;
        case Kind::Enum:
        case Kind::I32:
            text += std::to_string(Load(value));
            return;
        case Kind::I64:
            text += std::to_string(*reinterpret_cast<const std::int64_t*>(value));
            return;
        case Kind::Double:
            WriteDouble(*reinterpret_cast<const double*>(value));
            return;
        case Kind::Text:
            WriteText(*reinterpret_cast<const std::string*>(value));
            return;
        case Kind::Binary:
            WriteBinary(*reinterpret_cast<const Bytes*>(value));
            return;
        case Kind::Record:
            Write(Nested(type, value));
            return;
        case Kind::List: {
            const auto& list = *static_cast<const ListInfo*>(type.type);
            const Row items = list.items(value);
            text += std::string("[\"") + NameOf(list.element.kind) + "\"," + std::to_string(items.count);
            for (std::size_t i = 0; i < items.count; ++i) {
                text += ',';
                WriteValue(list.element, items.first + i * list.stride);
            }
            text += ']';
            return;
        }
        case Kind::Map: {
            const auto& map = *static_cast<const MapInfo*>(type.type);
            const Row entries = map.items(value);
            text += std::string("[\"") + NameOf(map.key.kind) + "\",\"" + NameOf(map.value.kind) + "\"," +
                std::to_string(entries.count) + ",{";
            for (std::size_t i = 0; i < entries.count; ++i) {
                const std::uint8_t* const entry = entries.first + i * map.stride;
                if (i)
                    text += ',';
                const bool quoted = map.key.kind != Kind::Text && map.key.kind != Kind::Binary;
                if (quoted)
                    text += '"';
                WriteValue(map.key, entry);
                if (quoted)
                    text += '"';
                text += ':';
                WriteValue(map.value, entry + map.valueOffset);
            }
            text += "}]";
            return;
        }
        }
    }

    void WriteDouble(double value) {
        if (std::isnan(value))
            text += "\"NaN\"";
        else if (std::isinf(value))
            text += value > 0 ? "\"Infinity\"" : "\"-Infinity\"";
        else {
            char digits[40];
            text.append(digits, std::to_chars(digits, digits + sizeof(digits), value).ptr);
        }
    }

    void WriteText(std::string_view value) {
        static constexpr std::string_view escaped = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
        text += '"';
        for (const char c : value) {
            if (const auto place = escaped.find(c); place != escaped.npos) {
                text += '\\';
                text += letters[place];
            } else if (static_cast<unsigned char>(c) < 0x20) {
                text += "\\u00";
                text += c < 0x10 ? '0' : '1';
                text += "0123456789abcdef"[c & 15];
            } else
                text += c;
        }
        text += '"';
    }

    void WriteBinary(ByteView bytes) {
        text += '"';
        for (std::size_t i = 0; i < bytes.size(); i += 3) {
            const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
            unsigned group = 0;
            for (std::size_t j = 0; j < 3; ++j)
                group = group << 8 | (j < count ? bytes[i + j] : 0);
            for (std::size_t j = 0; j <= count; ++j)
                text += base64[group >> (18 - 6 * j) & 63];
        }
        text += '"';
    }

    int depth = 0;
};

class JsonReader {
public:
    // Takes each field as soon as it has ended: a fault in the text costs only what follows it.
    void Read(std::string_view text, Record& record) {
        using Event = Json::parse_event_t;
        std::string id;
        const auto take = [&](int level, Event event, Json& parsed) {
            if (level == 1 && event == Event::key)
                id = parsed.get<std::string>();
            else if (level == 1 && event == Event::object_end)
                ReadField(record, id, parsed);
            return true;
        };
        try {
            if (!Json::parse(text, take).is_object())
                Fail();
        } catch (const Json::exception&) { // whose words would quote the text
            Fail();
        }
    }

private:
    [[noreturn]] static void Fail() { throw ProtocolError("Not the JSON text of a record"); }

    // {"i32":9}; a value of another type than the field's is skipped.
    void ReadField(Record& owner, const std::string& id, const Json& typed) {
        const auto& fields = owner.GetSchema().fields;
        const auto field = std::ranges::find(fields, Number<std::int64_t>(id), &FieldInfo::id);
        const auto value = field == fields.end() ? typed.end() : typed.find(NameOf(field->type.kind));
        if (value == typed.end())
            return;
        auto* const base = reinterpret_cast<std::uint8_t*>(&owner);
        bool* const flags = reinterpret_cast<bool*>(base + field->flags);
        flags[0] = true;
        if (IsHeld(field->type.kind))
            flags[1] = true;
        ReadValue(field->type, *value, base + field->value);
    }

    // Keys of maps stand in quotes, and so does "NaN".
    template <class T> static T Number(const Json& json) {
        const std::string word = json.is_string() ? json.get<std::string>() : json.dump();
        T number{};
        const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
        if (error != std::errc() || end != word.data() + word.size())
            Fail();
        return number;
    }

    static Bytes Binary(const std::string& text) {
        Bytes bytes;
        unsigned group = 0;
        int bits = 0;
        for (const char c : text) {
            if (c == '=')
                break;
            const auto digit = base64.find(c);
            if (digit == base64.npos)
                Fail();
            group = group << 6 | static_cast<unsigned>(digit);
            bits += 6;
            if (bits >= 8)
                bytes.push_back(static_cast<std::uint8_t>(group >> (bits -= 8)));
        }
        return bytes;
    }

    void ReadValue(Type type, const Json& json, std::uint8_t* value) {
        switch (type.kind) {
        case Kind::Bool:
            *reinterpret_cast<bool*>(value) = Number<int>(json) != 0;
            return;
        case Kind::Byte:
            *reinterpret_cast<std::int8_t*>(value) = static_cast<std::int8_t>(Number<int>(json));
            return;
        case Kind::I16:
            *reinterpret_cast<std::int16_t*>(value) = Number<std::int16_t>(json);
            return;
        case Kind::Enum:
        case Kind::I32:
            Store(value, Number<std::int32_t>(json));
            return;
        case Kind::I64:
            *reinterpret_cast<std::int64_t*>(value) = Number<std::int64_t>(json);
            return;
        case Kind::Double:
            *reinterpret_cast<double*>(value) = Number<double>(json);
            return;
        case Kind::Text:
            *reinterpret_cast<std::string*>(value) = json.get<std::string>();
            return;
        case Kind::Binary:
            *reinterpret_cast<Bytes*>(value) = Binary(json.get<std::string>());
            return;
        case Kind::Record: {
            const Level level(depth);
            auto& shared = *reinterpret_cast<SharedRecord*>(value);
            shared = SharedRecord(static_cast<const RecordInfo*>(type.type)->create());
            for (const auto& [id, typed] : json.get_ref<const Json::object_t&>())
                ReadField(*shared.Raw(), id, typed);
            return;
        }
        case Kind::List: { // ["i32",2,7,9]
            constexpr std::size_t head = 2;
            const auto& list = *static_cast<const ListInfo*>(type.type);
            const auto count = Number<std::uint32_t>(json.at(1));
            if (json.size() != head + count)
                Fail();
            std::uint8_t* item = list.resize(value, count);
            for (std::size_t i = 0; i < count; ++i, item += list.stride)
                ReadValue(list.element, json[head + i], item);
            return;
        }
        case Kind::Map: { // ["str","i32",2,{"a":7,"b":9}]
            const auto& map = *static_cast<const MapInfo*>(type.type);
            map.clear(value);
            for (const auto& [key, item] : json.at(3).get_ref<const Json::object_t&>()) {
                std::uint8_t* const entry = map.append(value);
                ReadValue(map.key, key, entry);
                ReadValue(map.value, item, entry + map.valueOffset);
                map.settle(value);
            }
            return;
        }
        }
    }

    int depth = 0;
};

}

std::string ToJson(const Record& record) {
    JsonWriter writer;
    writer.Write(record);
    return std::move(writer.text);
}

void FromJson(std::string_view text, Record& record) {
    JsonReader().Read(text, record);
}

}
