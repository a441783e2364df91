#include "protocol/wire/Json.h"

#include "protocol/wire/Access.h"

#include <charconv>
#include <cmath>

namespace kivo::wire {

namespace {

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
    explicit JsonReader(std::string_view text)
        : rest(text) {}

    void Read(Record& record) {
        const Level level(depth);
        const RecordInfo& info = record.GetSchema();
        auto* const base = reinterpret_cast<std::uint8_t*>(&record);
        Object([&](const std::string& key) {
            const std::int64_t id = Number<std::int64_t>(key);
            const auto field =
                std::find_if(info.fields.begin(), info.fields.end(), [id](const FieldInfo& f) { return f.id == id; });
            Object([&](const std::string& type) {
                if (field == info.fields.end() || type != NameOf(field->type.kind))
                    return Skip();
                bool* const flags = reinterpret_cast<bool*>(base + field->flags);
                flags[0] = true;
                if (IsHeld(field->type.kind))
                    flags[1] = true;
                ReadValue(field->type, base + field->value);
            });
        });
    }

private:
    [[noreturn]] void Fail() const { throw ProtocolError("Not the JSON text of a record"); }

    char Peek() {
        while (!rest.empty() && (rest[0] == ' ' || rest[0] == '\n' || rest[0] == '\r' || rest[0] == '\t'))
            rest.remove_prefix(1);
        return rest.empty() ? '\0' : rest[0];
    }
    bool Accept(char c) {
        if (Peek() != c)
            return false;
        rest.remove_prefix(1);
        return true;
    }
    void Expect(char c) {
        if (!Accept(c))
            Fail();
    }

    template <class Member> void Object(Member member) {
        Expect('{');
        if (Accept('}'))
            return;
        do {
            const std::string key = Text();
            Expect(':');
            member(key);
        } while (Accept(','));
        Expect('}');
    }

    // A number, with or without quotes: keys of maps have them.
    std::string Word() {
        if (Peek() == '"')
            return Text();
        const std::size_t length = std::min(rest.find_first_of(",:]} \t\r\n"), rest.size());
        const std::string word(rest.substr(0, length));
        rest.remove_prefix(length);
        return word;
    }

    template <class T> T Number(const std::string& word) const {
        T number{};
        const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
        if (error != std::errc() || end != word.data() + word.size())
            Fail();
        return number;
    }
    template <class T> T Number() { return Number<T>(Word()); }

    double Double() {
        const std::string word = Word();
        if (word == "NaN")
            return NAN;
        if (word == "Infinity")
            return INFINITY;
        if (word == "-Infinity")
            return -INFINITY;
        return Number<double>(word);
    }

    unsigned Hex() {
        if (rest.size() < 4)
            Fail();
        unsigned code = 0;
        const auto [end, error] = std::from_chars(rest.data(), rest.data() + 4, code, 16);
        if (error != std::errc() || end != rest.data() + 4)
            Fail();
        rest.remove_prefix(4);
        return code;
    }

    static void AppendUtf8(std::string& text, unsigned code) {
        if (code < 0x80)
            text += static_cast<char>(code);
        else if (code < 0x800) {
            text += static_cast<char>(0xC0 | code >> 6);
            text += static_cast<char>(0x80 | (code & 63));
        } else if (code < 0x10000) {
            text += static_cast<char>(0xE0 | code >> 12);
            text += static_cast<char>(0x80 | (code >> 6 & 63));
            text += static_cast<char>(0x80 | (code & 63));
        } else {
            text += static_cast<char>(0xF0 | code >> 18);
            text += static_cast<char>(0x80 | (code >> 12 & 63));
            text += static_cast<char>(0x80 | (code >> 6 & 63));
            text += static_cast<char>(0x80 | (code & 63));
        }
    }

    std::string Text() {
        Expect('"');
        std::string text;
        while (true) {
            const std::size_t plain = rest.find_first_of("\"\\");
            if (plain == rest.npos)
                Fail();
            text += rest.substr(0, plain);
            const char c = rest[plain];
            rest.remove_prefix(plain + 1);
            if (c == '"')
                return text;
            if (rest.empty())
                Fail();
            const char escape = rest[0];
            rest.remove_prefix(1);
            static constexpr std::string_view letters = "\"\\/bfnrt", meant = "\"\\/\b\f\n\r\t";
            if (escape == 'u') {
                unsigned code = Hex();
                if (code >= 0xD800 && code < 0xDC00 && rest.starts_with("\\u")) {
                    rest.remove_prefix(2);
                    const unsigned low = Hex();
                    if (low < 0xDC00 || low > 0xDFFF)
                        Fail();
                    code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
                }
                AppendUtf8(text, code);
            } else if (const auto place = letters.find(escape); place != letters.npos)
                text += meant[place];
            else
                Fail();
        }
    }

    Bytes Binary() {
        Bytes bytes;
        unsigned group = 0;
        int bits = 0;
        for (const char c : Text()) {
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

    void ReadValue(Type type, std::uint8_t* value) {
        switch (type.kind) {
        case Kind::Bool:
            *reinterpret_cast<bool*>(value) = Number<int>() != 0;
            return;
        case Kind::Byte:
            *reinterpret_cast<std::int8_t*>(value) = static_cast<std::int8_t>(Number<int>());
            return;
        case Kind::I16:
            *reinterpret_cast<std::int16_t*>(value) = Number<std::int16_t>();
            return;
        case Kind::Enum:
        case Kind::I32:
            Store(value, Number<std::int32_t>());
            return;
        case Kind::I64:
            *reinterpret_cast<std::int64_t*>(value) = Number<std::int64_t>();
            return;
        case Kind::Double:
            *reinterpret_cast<double*>(value) = Double();
            return;
        case Kind::Text:
            *reinterpret_cast<std::string*>(value) = Text();
            return;
        case Kind::Binary:
            *reinterpret_cast<Bytes*>(value) = Binary();
            return;
        case Kind::Record: {
            auto& shared = *reinterpret_cast<SharedRecord*>(value);
            shared = SharedRecord(static_cast<const RecordInfo*>(type.type)->create());
            Read(*shared.Raw());
            return;
        }
        case Kind::List: {
            const auto& list = *static_cast<const ListInfo*>(type.type);
            Expect('[');
            Text();
            Expect(',');
            const auto count = Count();
            std::uint8_t* item = list.resize(value, count);
            for (std::size_t i = 0; i < count; ++i, item += list.stride) {
                Expect(',');
                ReadValue(list.element, item);
            }
            Expect(']');
            return;
        }
        case Kind::Map: {
            const auto& map = *static_cast<const MapInfo*>(type.type);
            map.clear(value);
            Expect('[');
            Text();
            Expect(',');
            Text();
            Expect(',');
            const auto count = Count();
            Expect(',');
            Expect('{');
            for (std::size_t i = 0; i < count; ++i) {
                if (i)
                    Expect(',');
                std::uint8_t* const entry = map.append(value);
                ReadValue(map.key, entry);
                Expect(':');
                ReadValue(map.value, entry + map.valueOffset);
                map.settle(value);
            }
            Expect('}');
            Expect(']');
            return;
        }
        }
    }

    // Every element takes two characters at least.
    std::size_t Count() {
        const auto count = Number<std::uint32_t>();
        if (count > rest.size() / 2)
            Fail();
        return count;
    }

    void Skip() {
        const Level level(depth);
        const char c = Peek();
        if (c == '"')
            Text();
        else if (c == '{')
            Object([&](const std::string&) { Skip(); });
        else if (Accept('[')) {
            if (Accept(']'))
                return;
            do
                Skip();
            while (Accept(','));
            Expect(']');
        } else if (Word().empty())
            Fail();
    }

    std::string_view rest;
    int depth = 0;
};

}

std::string ToJson(const Record& record) {
    JsonWriter writer;
    writer.Write(record);
    return std::move(writer.text);
}

void FromJson(std::string_view text, Record& record) {
    JsonReader(text).Read(record);
}

}
