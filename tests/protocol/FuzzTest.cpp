// Damaged bytes of every kind, always the same ones. KIVO_FUZZ_FRAMES=1000000 makes a long run of it.
#include "odd/records/OddService.h"
#include "protocol/NetworkUtil.h"
#include "protocol/wire/Json.h"
#include "tests/protocol/Fill.h"

#include <atomic>
#include <cstdlib>
#include <gtest/gtest.h>
#include <new>

using namespace kivo;
using namespace Odd::Service;

namespace {

// What is allocated now, and the most that ever was since the last look.
std::atomic<std::size_t> inUse, peak;

// Room in front of each block for its size. Sixteen bytes, more than the size needs, keep the
// alignment that malloc gives on the usual 64-bit platforms.
constexpr std::size_t head = 16;

}

// Replaces the allocation of the whole program, so that the tests can count what decoding takes.
// It has to use malloc, as new would call itself here.
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    auto* const block = static_cast<std::size_t*>(std::malloc(size + head));
    if (!block)
        return nullptr;
    *block = size;
    const std::size_t now = inUse += size;
    if (now > peak)
        peak = now;
    return reinterpret_cast<char*>(block) + head;
}
void* operator new(std::size_t size) {
    if (void* const memory = operator new(size, std::nothrow))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    if (!memory)
        return;
    // Steps back to the address that malloc gave, where the size is stored. Null has no such head
    // and is sorted out before.
    auto* const block = reinterpret_cast<std::size_t*>(static_cast<char*>(memory) - head);
    inUse -= *block;
    std::free(block);
}
void operator delete(void* memory, std::size_t) noexcept {
    operator delete(memory);
}

namespace {

// A value that is no number counts as 0 rounds.
int Frames() {
    const char* const wanted = std::getenv("KIVO_FUZZ_FRAMES");
    return wanted ? std::atoi(wanted) : 20000;
}

// Makes one to four changes and stops early once nothing is left, as there is no place to choose
// in empty bytes. The place is chosen anew each time, because erasing and inserting invalidate
// iterators.
void Damage(Bytes& bytes, std::minstd_rand& random) {
    static constexpr std::uint8_t telling[] = {0x00, 0x7F, 0x80, 0xFF, 0x19, 0x1B, 0x1C, 0xFC, 0xF8};
    for (unsigned changes = 1 + random() % 4; changes && !bytes.empty(); --changes) {
        const auto place = bytes.begin() + random() % bytes.size();
        switch (random() % 6) {
        case 0:
            bytes.erase(place, bytes.end());
            break;
        case 1:
            *place ^= 1 << random() % 8;
            break;
        case 2:
            *place = telling[random() % std::size(telling)];
            break;
        case 3:
            bytes.insert(place, 1 + random() % 6, 0xFF);
            break; // sizes beyond all reason
        case 4:
            // Takes out up to eight bytes, but never beyond the end.
            bytes.erase(place, place + std::min<std::size_t>(bytes.end() - place, random() % 9));
            break;
        case 5:
            std::generate(place, bytes.end(), [&] { return static_cast<std::uint8_t>(random()); });
            break;
        }
    }
}

}

TEST(Fuzz, DamagedBytesEndInAnExceptionAtWorst) {
    Everything all;
    Filler(1).Fill(all);
    const Bytes good = NetworkUtil::SerializeThrift(all);
    const std::string text = all.ToString();
    std::minstd_rand random(1);
    int refused = 0;
    std::size_t most = 0;
    for (int i = 0; i < Frames(); ++i) {
        Bytes bytes = good;
        Damage(bytes, random);
        // Taken after the damaged copy is made, so that only the decoding and what follows it are
        // counted.
        const std::size_t before = inUse;
        peak = before;
        // Damage may go unnoticed; the record must then still print and serialize. Only a
        // ProtocolError is accepted, and any other exception fails the test.
        try {
            const auto record = NetworkUtil::DeserializeThrift<Everything>(bytes);
            record->ToString();
            NetworkUtil::SerializeThrift(*record);
        } catch (const wire::ProtocolError&) {
            ++refused;
        }
        // The record and the exception are both gone by now, so the count must be exactly what it
        // was.
        ASSERT_EQ(inUse, before) << "nothing stays behind";
        most = std::max(most, peak - before);
        // Now and then the undamaged bytes are read, to show that failed attempts leave no trace
        // in later ones.
        if (i % 1000 == 0) {
            ASSERT_EQ(NetworkUtil::DeserializeThrift<Everything>(good)->ToString(), text);
        }
    }
    // Shows that the damage really bites: of 20000 rounds more than 5000 must be refused.
    EXPECT_GT(refused, Frames() / 4);
    EXPECT_LT(most, good.size() * 200) << "what damaged sizes ask for is never reserved";
}

TEST(Fuzz, DamagedTextEndsInAnExceptionAtWorst) {
    Everything all;
    Filler(2).Fill(all);
    const std::string good = wire::ToJson(all);
    std::minstd_rand random(2);
    for (int i = 0; i < Frames() / 4; ++i) {
        std::string text = good;
        // The characters put in are ones that JSON itself uses, so the text stays close to valid
        // and gets further into the reader.
        for (int changes = 3; changes; --changes)
            text[random() % text.size()] = "\"\\{}[],:019-e"[random() % 13];
        if (random() % 3 == 0)
            text.resize(random() % text.size());
        // Made anew each round, so that a half-read record doesn't reach the next. Nothing is
        // compared: the test is that no other exception comes out.
        Everything read;
        try {
            wire::FromJson(text, read);
        } catch (const wire::ProtocolError&) {
        }
    }
}

TEST(Fuzz, HugeCountsAreRefusedAtOnce) {
    const std::vector<Bytes> cases = {
        {0xB9, 0xFC, 0xFF, 0xFF, 0xFF, 0xFF, 0x07},       // a list of two thousand million cards
        {0xDB, 0xFF, 0xFF, 0xFF, 0xFF, 0x07, 0x55, 0, 0}, // a map
        {0x78, 0xFF, 0xFF, 0xFF, 0xFF, 0x0F, 'a'},        // a text
        {0x79, 0xFC, 0xFF, 0xFF, 0xFF, 0xFF, 0x07},       // a list that is only skipped
    };
    for (const Bytes& bytes : cases) {
        const std::size_t before = inUse;
        // The peak starts again from the present use. Staying under 4096 bytes means that the
        // count is refused before room is made for it.
        peak = before;
        EXPECT_THROW(NetworkUtil::DeserializeThrift<Everything>(bytes), wire::ProtocolError);
        EXPECT_LT(peak - before, 4096u);
    }
}
