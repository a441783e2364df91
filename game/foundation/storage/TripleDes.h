#pragma once
#include <string>
#include <string_view>

namespace kivo {

// Reads and writes what was kept with this old cipher. Nothing new should be: it hides little and proves nothing.
class TripleDes {
public:
    explicit TripleDes(std::string_view key); // sixteen letters count, missing ones are "0"
    std::string Encrypt(std::string_view bytes) const { return Transform(bytes, true); }
    std::string Decrypt(std::string_view bytes) const { return Transform(bytes, false); } // throws for what isn't ours
    static bool IsWeakKey(std::string_view key); // both halves are the same, so that it is a single, weaker cipher

private:
    std::string Transform(std::string_view bytes, bool encrypt) const;
    std::string key, start;
};

}
