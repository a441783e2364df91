// Components are found by dynamic_cast, thousands of times in a frame, and between shared libraries each attempt
// compares the names of all base classes. The answer depends on the object's table of virtual functions and the two
// types alone, so the linker leads every cast here (CMakeLists.txt), where the answers are remembered.
#include <cstddef>
#include <cstdint>

extern "C" {

void* __real___dynamic_cast(const void* object, const void* from, const void* to, std::ptrdiff_t hint);

[[gnu::no_sanitize("address", "undefined")]] void* __wrap___dynamic_cast(const void* object, const void* from,
                                                                         const void* to, std::ptrdiff_t hint) {
    struct Answer {
        const void *table, *from, *to;
        std::int32_t offset;
        bool fits;
    };
    constexpr int bits = 11;
    [[gnu::tls_model("initial-exec")]] static thread_local Answer answers[1 << bits];

    const void* table = *static_cast<const void* const*>(object);
    const std::uint64_t mixed = reinterpret_cast<std::uintptr_t>(table) * 31 + reinterpret_cast<std::uintptr_t>(to);
    Answer& answer = answers[mixed * 0x9E3779B97F4A7C15 >> (64 - bits)];
    char* start = static_cast<char*>(const_cast<void*>(object));
    if (answer.table != table || answer.from != from || answer.to != to) {
        const char* found = static_cast<char*>(__real___dynamic_cast(object, from, to, hint));
        answer = {table, from, to, static_cast<std::int32_t>(found ? found - start : 0), found != nullptr};
    }
    return answer.fits ? start + answer.offset : nullptr;
}
}
