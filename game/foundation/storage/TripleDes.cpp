/*
 * Runs two-key triple DES in CBC mode through OpenSSL, with one routine for both directions. Key
 * and start block both come from the text given to the constructor, so the same text must be given
 * again to read what was written.
 */
#include "game/foundation/storage/TripleDes.h"

#include <memory>
#include <openssl/evp.h>
#include <stdexcept>

namespace kivo {

static constexpr std::size_t keySize = 16, blockSize = 8;

static std::string KeyBytes(std::string_view key) {
    std::string bytes(key.substr(0, keySize));
    bytes.resize(keySize, '0');
    return bytes;
}

// The start block is filled up in front: "abc" gives "AAAAAabc", while a longer text gives its
// first eight letters.
TripleDes::TripleDes(std::string_view key)
    : key(KeyBytes(key))
    , start(std::string(blockSize - std::min(blockSize, key.size()), 'A') + std::string(key)) {
    start.resize(blockSize);
}

bool TripleDes::IsWeakKey(std::string_view key) {
    const std::string bytes = KeyBytes(key);
    // Compares byte 0 with byte 8, 1 with 9 and so on; DES ignores the lowest bit of each key
    // byte.
    for (std::size_t i = 0; i < keySize / 2; ++i)
        if ((bytes[i] ^ bytes[i + keySize / 2]) & ~1) // the lowest bit is parity
            return false;
    return true;
}

std::string TripleDes::Transform(std::string_view bytes, bool encrypt) const {
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                                 &EVP_CIPHER_CTX_free);
    const auto data = [](auto& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    // Padding adds one to eight bytes: 5 become 8, and 8 become 16. The spare block makes room for
    // that, and the resize below cuts off what wasn't used.
    std::string result(bytes.size() + blockSize, '\0');
    auto* into = reinterpret_cast<unsigned char*>(result.data());
    int written = 0, rest = 0;
    if (!EVP_CipherInit_ex(cipher.get(), EVP_des_ede_cbc(), nullptr, data(key), data(start), encrypt) ||
        !EVP_CipherUpdate(cipher.get(), into, &written, data(bytes), static_cast<int>(bytes.size())) ||
        !EVP_CipherFinal_ex(cipher.get(), into + written, &rest))
        throw std::runtime_error("these bytes were not written with this key");
    result.resize(static_cast<std::size_t>(written + rest));
    return result;
}

}
