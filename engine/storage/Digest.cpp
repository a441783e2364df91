/*
 * Hashes bytes with OpenSSL and spells bytes in hexadecimal; the hash comes back raw, so ToHex has
 * to follow where text is needed.
 */
#include "engine/storage/Digest.h"

#include <openssl/sha.h>

namespace kivo {

std::string Sha256(std::string_view bytes) {
    std::string digest(SHA256_DIGEST_LENGTH, '\0');
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(),
           reinterpret_cast<unsigned char*>(digest.data()));
    return digest;
}

std::string ToHex(std::string_view bytes) {
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const char byte : bytes) {
        // Without the cast a byte from 128 up could become a negative index where char is signed.
        text += digits[static_cast<unsigned char>(byte) >> 4];
        text += digits[byte & 15];
    }
    return text;
}

}
