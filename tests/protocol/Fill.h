/*
 * Walks the schema of a record and writes straight into its memory at the offsets given there. The
 * public Fill marks the fields as present and hands each value to the private one, which picks by
 * kind and calls itself for the items of lists and maps. For a nested record it goes back to the
 * public Fill, and a shared depth ends that recursion.
 */
#pragma once
#include "protocol/wire/Access.h"

#include <random>

// Fills every field of any record with values that depend on the seed only.

namespace kivo {

class Filler {
public:
    explicit Filler(unsigned seed, int depth = 6)
        : random(seed)
        , depth(depth) {}

    void Fill(wire::Record& record) {
        auto* const base = reinterpret_cast<std::uint8_t*>(&record);
        for (const auto& field : record.GetSchema().fields) {
            // The first flag is set for every field, the second only for kinds that are held.
            bool* const flags = reinterpret_cast<bool*>(base + field.flags);
            flags[0] = true;
            if (wire::IsHeld(field.type.kind))
                flags[1] = true;
            Fill(field.type, base + field.value);
        }
    }

private:
    void Fill(wire::Type type, std::uint8_t* value) {
        using wire::Kind;
        // The shift by 0 to 27 bits mixes small numbers with large ones. In the narrow kinds the
        // cast can make them negative: 200 becomes -56 in a byte.
        const unsigned number = random() >> random() % 28;
        switch (type.kind) {
        case Kind::Bool:
            *reinterpret_cast<bool*>(value) = number & 1;
            return;
        case Kind::Byte:
            *reinterpret_cast<std::int8_t*>(value) = static_cast<std::int8_t>(number);
            return;
        case Kind::I16:
            *reinterpret_cast<std::int16_t*>(value) = static_cast<std::int16_t>(number);
            return;
        case Kind::Enum:
        case Kind::I32:
            wire::Store(value, static_cast<std::int32_t>(number));
            return;
        case Kind::I64:
            *reinterpret_cast<std::int64_t*>(value) = static_cast<std::int64_t>(number) << random() % 30;
            return;
        case Kind::Double:
            *reinterpret_cast<double*>(value) = number / 8.0;
            return;
        case Kind::Text:
            reinterpret_cast<std::string*>(value)->assign(4 + random() % 24, 'a' + random() % 26);
            return;
        case Kind::Binary:
            reinterpret_cast<wire::Bytes*>(value)->assign(random() % 40, 7);
            return;
        case Kind::Record: {
            // A record that contains its own kind would never end without this. The depth is
            // restored after the filling, so fields side by side may go equally deep.
            if (!depth)
                return; // none, where none may be
            --depth;
            auto& shared = *reinterpret_cast<wire::SharedRecord*>(value);
            shared = wire::SharedRecord(static_cast<const wire::RecordInfo*>(type.type)->create());
            Fill(*shared.Raw());
            ++depth;
            return;
        }
        case Kind::List: {
            const auto& list = *static_cast<const wire::ListInfo*>(type.type);
            // At depth 0 a list stays empty, because records in it would be left without a value.
            // Only records lower the depth, not lists.
            const std::size_t count = depth ? 1 + random() % 6 : 0;
            std::uint8_t* item = list.resize(value, count);
            for (std::size_t i = 0; i < count; ++i, item += list.stride)
                Fill(list.element, item);
            return;
        }
        case Kind::Map: {
            const auto& map = *static_cast<const wire::MapInfo*>(type.type);
            map.clear(value);
            for (std::size_t i = depth ? 1 + random() % 6 : 0; i; --i) {
                // The entry begins with its key, and the value lies valueOffset bytes further on.
                // settle comes last, since the key isn't known until it has been filled.
                std::uint8_t* const entry = map.append(value);
                Fill(map.key, entry);
                Fill(map.value, entry + map.valueOffset);
                map.settle(value);
            }
            return;
        }
        }
    }

    std::minstd_rand random;
    int depth;
};

}
