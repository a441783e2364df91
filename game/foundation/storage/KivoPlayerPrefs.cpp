/*
 * Keeps small values by key in one replaceable back-end and packs what that can't hold directly
 * into texts: string arrays as lengths followed by the joined characters, records as the Base64 of
 * their serialized bytes. Calls reach the back-end through Impl, which makes one when there is
 * none. The store at the end works differently from a packed text: it loads its JSON file once,
 * when it is built, answers from memory and rewrites the file whole on Save.
 */
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "engine/core/Base64.h"
#include "engine/core/Utf.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Digest.h"
#include "engine/storage/Files.h"
#include "game/foundation/logging/LogUtil.h"

#include <nlohmann/json.hpp>

namespace kivo {

// The first byte of a stored array says what it holds. Only texts are written.
static constexpr char arrayOfStrings = 3;

static std::shared_ptr<KivoPlayerPrefs::IPlayerPrefs> impl;

KivoPlayerPrefs::IPlayerPrefs& KivoPlayerPrefs::Impl() {
    // Runs on first use, and again after SetImplementation was given none.
    if (!impl)
        impl = std::make_shared<PlayerPrefsEngineCached>();
    return *impl;
}
void KivoPlayerPrefs::SetImplementation(std::shared_ptr<IPlayerPrefs> implNew) {
    impl = std::move(implNew);
}

bool KivoPlayerPrefs::SetBool(std::string_view key, bool value) {
    try {
        // Stored as the int 1 or 0. GetBool takes only 1 for true, so any other number under the
        // key reads as false.
        SetInt(key, value);
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

// Stored as the Base64 of the kind and every entry's length, then "|", then the entries without anything between.
bool KivoPlayerPrefs::SetStringArray(std::string_view key, const std::vector<std::string>& entries) {
    // For example {"ab", "", "c"} gives the bytes 3, 2, 0, 1 and is stored as "AwIAAQ==|abc".
    std::string lengths(1, arrayOfStrings), texts;
    for (const std::string& entry : entries) {
        // Counted in UTF-16 units, not in bytes: "né" takes 3 bytes in UTF-8 but has length 2. The
        // limit of 255 is what fits the single byte that each length gets.
        const std::size_t length = Utf16Length(entry);
        if (length > 255) {
            Log::Error("Strings cannot be longer than 255 characters when setting " + std::string(key));
            return false;
        }
        lengths += static_cast<char>(length);
        texts += entry;
    }
    try {
        SetString(key, ToBase64(lengths) + "|" + texts);
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

std::vector<std::string> KivoPlayerPrefs::GetStringArray(std::string_view key) {
    if (!HasKey(key))
        return {};
    const auto corrupt = [&] {
        Log::Error("Corrupt preference file for " + std::string(key));
        return std::vector<std::string>();
    };
    const std::string stored = GetString(key);
    // Base64 contains no bar, so the first one is the separator, and bars inside the entries do no
    // harm.
    const std::size_t bar = stored.find('|');
    const auto lengths = bar == std::string::npos ? std::nullopt : FromBase64(std::string_view(stored).substr(0, bar));
    if (!lengths || lengths->empty())
        return corrupt();
    if (lengths->front() != arrayOfStrings) {
        Log::Error(std::string(key) + " is not a string array");
        return {};
    }
    // The lengths count UTF-16 units, so the cutting must be done in UTF-16 as well.
    const std::u16string texts = ToUtf16(std::string_view(stored).substr(bar + 1));
    std::vector<std::string> entries;
    std::size_t at = 0;
    for (std::size_t i = 1; i < lengths->size(); ++i) {
        // Where char is signed, a length above 127 would be negative without this cast and become
        // a huge size.
        const std::size_t length = static_cast<unsigned char>((*lengths)[i]);
        // The check before each step keeps at within the text, so the subtraction can't wrap.
        // Characters left over after the last entry are ignored.
        if (texts.size() - at < length)
            return corrupt();
        entries.push_back(FromUtf16(std::u16string_view(texts).substr(at, length)));
        at += length;
    }
    return entries;
}

std::vector<std::string> KivoPlayerPrefs::GetStringArray(std::string_view key, std::string_view defaultValue,
                                                         std::size_t defaultSize) {
    // The defaults stand in for an absent key only; an array that is there but damaged still comes
    // back empty.
    return HasKey(key) ? GetStringArray(key) : std::vector<std::string>(defaultSize, std::string(defaultValue));
}

void KivoPlayerPrefs::SetThrift(std::string_view key, const wire::Record& data) {
    try {
        // Serialized before anything is stored, so a record that fails here leaves the old value
        // in place.
        const wire::Bytes bytes = NetworkUtil::SerializeThrift(data);
        SetString(key, ToBase64({reinterpret_cast<const char*>(bytes.data()), bytes.size()}));
    } catch (const std::exception& problem) {
        LogUtil::LogException(problem);
    }
}

// False for an absent key, an empty text or a failed read. GetThrift then drops the record, so one
// that was read halfway isn't given out.
bool KivoPlayerPrefs::ReadThrift(std::string_view key, wire::Record& record) {
    const std::string text = GetString(key);
    if (text.empty())
        return false;
    try {
        const auto bytes = FromBase64(text);
        if (!bytes)
            throw std::invalid_argument("the preference " + std::string(key) + " is no Base64");
        NetworkUtil::DeserializeThrift({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()}, record);
        return true;
    } catch (const std::exception& problem) {
        LogUtil::LogException(problem);
        return false;
    }
}

// In hex, a key with slashes or other characters unfit for a path can still name a file.
PlayerPrefsWebGLLocalStorage::PlayerPrefsWebGLLocalStorage(std::string key)
    : file(DataFolder::Persistent() / "localStorage" / (ToHex(key) + ".json")) {
    const auto text = ReadFile(file);
    if (!text)
        return;
    // Values read before a damaged member stay; those after it are left out.
    Guard("reading a browser's preferences", [&] {
        const auto json = nlohmann::json::parse(*text);
        for (const auto& [name, value] : json.at("int").items())
            values[name] = value.get<int>();
        for (const auto& [name, value] : json.at("float").items())
            values[name] = value.get<float>();
        for (const auto& [name, value] : json.at("string").items())
            values[name] = value.get<std::string>();
    });
}

void PlayerPrefsWebGLLocalStorage::Save() {
    // All three groups are written even when empty, because the constructor asks for each with at,
    // which throws for a missing one.
    const auto none = nlohmann::ordered_json::object();
    nlohmann::ordered_json json{{"int", none}, {"string", none}, {"float", none}};
    for (const auto& [name, value] : values)
        if (const int* number = std::get_if<int>(&value))
            json["int"][name] = *number;
        else if (const float* fraction = std::get_if<float>(&value))
            json["float"][name] = *fraction;
        else
            json["string"][name] = std::get<std::string>(value);
    // Bytes that are no valid UTF-8 become replacement characters; by default dump would throw on
    // them and nothing would be written.
    WriteFile(file, json.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
}

}
