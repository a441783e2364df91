/*
 * Encrypts texts with AES-256-GCM under a key kept in the data folder, and opens them again. Seal
 * puts out the mark and then, in base64, the nonce, the tag and the hidden text in this order;
 * Unseal cuts the same layout apart. Both go through Crypt, which fetches the key for each pass
 * and fails if the tag doesn't match.
 */
#include "engine/phone/ProtectedKeys.h"
#include "engine/core/Base64.h"
#include "engine/core/Log.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <stdexcept>

namespace kivo {

namespace {

constexpr std::string_view mark = "sealed1:";
// The nonce has the length that OpenSSL assumes for GCM by default, which is why Crypt never sets
// one. Changing any of these sizes makes texts sealed before unreadable.
constexpr std::size_t keySize = 32, nonceSize = 12, tagSize = 16;

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1)
        throw std::runtime_error("the system gives no random bytes");
    return bytes;
}

std::string DeviceKey() {
    const std::filesystem::path file = DataFolder::Persistent() / "keys" / "device.key";
    const auto stored = ReadFile(file);
    if (stored && stored->size() == keySize)
        return *stored;
    // Static, so that the whole run uses one key even where it can't be stored; a new one at each
    // call would leave a text sealed a moment ago unreadable.
    static const std::string key = RandomBytes(keySize);
    std::error_code unclear;
    // A file that exists but couldn't be read is not overwritten, as its key would be gone for
    // good. One that was read but has the wrong size is replaced.
    const bool mayBeReadLater = !stored && std::filesystem::exists(file, unclear); // with all that it sealed
    if (mayBeReadLater || !WriteFile(file, key))
        Log::Warning("The device's key can't be kept; secrets of this run will be lost with it");
    return key;
}

// One pass of AES-256-GCM in either direction.
std::optional<std::string> Crypt(bool encrypt, std::string_view nonce, std::string_view text, std::string& tag) {
    const std::string key = DeviceKey(); // read anew: a key that was out of reach may be back
    const auto bytes = [](std::string_view from) { return reinterpret_cast<const unsigned char*>(from.data()); };
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                                 EVP_CIPHER_CTX_free);
    std::string result(text.size(), '\0');
    auto* out = reinterpret_cast<unsigned char*>(result.data());
    int length = 0;
    EVP_CipherInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(nonce), encrypt);
    // For opening, the expected tag must be set before the final call, which does the comparison.
    if (!encrypt)
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, tagSize, tag.data());
    // GCM adds no padding, so the result is as long as the text. When opening, the final call
    // fails on another key or a changed nonce, tag or text, and what was decrypted so far is
    // thrown away.
    if (EVP_CipherUpdate(cipher.get(), out, &length, bytes(text), static_cast<int>(text.size())) != 1 ||
        EVP_CipherFinal_ex(cipher.get(), out + length, &length) != 1)
        return std::nullopt;
    if (encrypt)
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, tagSize, tag.data());
    return result;
}

}

std::string ProtectedKeys::Seal(std::string_view secret) {
    // Drawn for each call, since GCM loses its protection when a nonce is used twice with the same
    // key.
    const std::string nonce = RandomBytes(nonceSize);
    std::string tag(tagSize, '\0');
    const auto hidden = Crypt(true, nonce, secret, tag);
    if (!hidden)
        throw std::runtime_error("sealing failed");
    return std::string(mark) + ToBase64(nonce + tag + *hidden);
}

std::optional<std::string> ProtectedKeys::Unseal(std::string_view sealed) {
    if (!sealed.starts_with(mark))
        return std::nullopt;
    const auto bytes = FromBase64(sealed.substr(mark.size()));
    // The nonce and tag take 12 + 16 = 28 bytes; with fewer, the cut at byte 28 below would throw
    // instead of giving none.
    if (!bytes || bytes->size() < nonceSize + tagSize)
        return std::nullopt;
    std::string tag = bytes->substr(nonceSize, tagSize);
    return Crypt(false, std::string_view(*bytes).substr(0, nonceSize),
                 std::string_view(*bytes).substr(nonceSize + tagSize), tag);
}

}
