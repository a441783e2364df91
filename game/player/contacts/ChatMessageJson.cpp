/*
 * Turns messages with more than words into text and back, and makes one-line previews of club
 * messages. The readers share ReadBody, which checks the marker, parses the object and lets its
 * caller pick out further fields; the writers share WriteBody, to whose result ToMessage adds the
 * marker. Previews choose a translated template by the kind of message or attachment, put the name
 * in and shorten the result.
 */
#include "game/player/contacts/ChatMessageJson.h"

#include "engine/core/Base64.h"
#include "engine/core/Utf.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocKey.h"
#include "game/localization/Translator.h"
#include "game/services/account/UserRepExtensions.h"
#include "protocol/NetworkUtil.h"

#include <nlohmann/json.hpp>

namespace kivo {

namespace {

using DataMainServer::ClubService::MessageType;

// Reads the kind, and whatever else `more` wants of the object.
std::optional<CustomJsonType> ReadBody(std::string_view text, const char* reader,
                                       const std::function<void(const nlohmann::json&)>& more) {
    // 16384 bytes, with the marker counted in; a text of just that size still passes.
    constexpr std::size_t longest = 1 << 14; // also keeps endless nesting away
    if (!ChatMessageJsonBase::StartsWithPrefix(text))
        return {};
    // Whatever `more` throws, such as for a missing field, ends in the same catch as a parse
    // error. Callers have to look at the result before they use what `more` has filled.
    try {
        if (text.size() > longest)
            throw std::length_error("the body is too long");
        const auto object = nlohmann::json::parse(text.substr(ChatMessageJsonBase::MESSAGE_WITH_JSON_PREFIX.size()));
        const nlohmann::json& type = object.at("type");
        // The comparison refuses numbers that don't fit an int: 4294967297 would shrink to 1,
        // which differs from the number in the object.
        if (!type.is_number_integer() || type != type.get<int>())
            throw std::invalid_argument("the type is no kind of body");
        more(object);
        // A number that names no known kind still passes here; the switches below give it their
        // general text.
        return static_cast<CustomJsonType>(type.get<int>());
    } catch (const std::exception& problem) {
        LogUtil::LogWarning("{0} parse error: {1}", reader, problem.what());
        return {};
    }
}

std::string WriteBody(CustomJsonType type, const char* name = nullptr, const std::string& value = {}) {
    // The ordered object keeps "type" in front; a plain nlohmann::json sorts its keys and would
    // put "dataRaw" before it.
    nlohmann::ordered_json object{{"type", static_cast<int>(type)}};
    // By default dump throws on invalid UTF-8, so the value is mended first.
    if (name)
        object[name] = ToValidUtf8(value);
    return object.dump();
}

// Unlike BodyKey, this takes DEPRECATED_IMAGE for an image and has no text of its own for a club
// invitation. An attachment that can't be read gets the general text.
std::string_view ClubMediaKey(const std::optional<ChatMessageJson>& body) {
    if (!body)
        return LocKey::USER_SENT_YOU_SOMETHING;
    switch (body->Type) {
    case CustomJsonType::DEPRECATED_IMAGE:
    case CustomJsonType::IMAGE:
    case CustomJsonType::ANIMATED_EMOTE:
        return LocKey::USER_SENT_YOU_AN_IMAGE;
    case CustomJsonType::VOICE:
        return LocKey::USER_SENT_YOU_A_VOICE_MESSAGE;
    default:
        return LocKey::USER_SENT_YOU_SOMETHING;
    }
}

// Texts in display order begin at their end.
std::string ShortenPreview(const std::string& text, bool inDisplayOrder) {
    // Counted in UTF-16 units and without the dots: a plain text of 30 letters becomes its first
    // 25 and "...", 28 in all.
    constexpr std::size_t longest = 25;
    if (Utf16Length(text) <= longest)
        return text;
    if (!inDisplayOrder)
        return std::string(Utf16Prefix(text, longest)) + "...";
    std::string_view rest = text;
    // Drops whole characters from the front, so that no UTF-8 sequence is cut. Of 30 letters 5 go;
    // where a character takes two units, 24 may be left instead of 25.
    while (Utf16Length(rest) > longest)
        rest.remove_prefix(NextCharacter(rest, 0));
    return "..." + std::string(rest);
}

}

std::optional<ChatMessageJson> ChatMessageJson::FromText(std::string_view text) {
    const auto type = ReadBody(text, "ChatMessageJson", [](const nlohmann::json&) {});
    return type ? std::optional(ChatMessageJson(*type)) : std::nullopt;
}

std::string ChatMessageJson::Serialize() const {
    return WriteBody(Type);
}

std::string ChatMessageJson::GetMessageBody(const Shared<DataMainServer::UserRep>& sender) const {
    return Translator::T(BodyKey(), sender ? UserRepExtensions::GetLocalizationFixedName(sender) : std::string());
}

std::string ChatMessageJson::WrittenBody(const std::string& name) const {
    return Translator::Plain(BodyKey(), name);
}

std::string_view ChatMessageJson::BodyKey() const {
    switch (Type) {
    case CustomJsonType::IMAGE:
    case CustomJsonType::ANIMATED_EMOTE:
        return LocKey::USER_SENT_YOU_AN_IMAGE;
    case CustomJsonType::VOICE:
        return LocKey::USER_SENT_YOU_A_VOICE_MESSAGE;
    case CustomJsonType::CLUB_JOIN_SUGGESTION:
        return LocKey::USER_SENT_CLUB_INVITATION;
    default:
        return LocKey::USER_SENT_YOU_SOMETHING;
    }
}

std::string ChatMessageJson::SerializeData(const wire::Record& data) const {
    // A serialized record can hold any bytes, which a JSON string can't, hence the Base64.
    const Bytes bytes = NetworkUtil::SerializeThrift(data);
    return WriteBody(Type, "dataRaw", ToBase64(std::string(bytes.begin(), bytes.end())));
}

std::optional<CustomJsonType> ChatMessageJson::ReadData(std::string_view text, wire::Record& data) {
    return ReadBody(text, "ChatMessageJson<T>", [&](const nlohmann::json& object) {
        // value() throws when there is no decoded text, and ReadBody turns that into a warning and
        // an empty result.
        const std::string raw = FromBase64(object.at("dataRaw").get<std::string>()).value();
        NetworkUtil::DeserializeThrift(Bytes(raw.begin(), raw.end()), data);
    });
}

std::optional<ChatMessageJsonWithUrl> ChatMessageJsonWithUrl::FromText(std::string_view text) {
    std::string url;
    const auto type = ReadBody(text, "ChatMessageJsonWithUrl",
                               [&](const nlohmann::json& object) { url = object.at("url").get<std::string>(); });
    return type ? std::optional(ChatMessageJsonWithUrl(*type, url)) : std::nullopt;
}

std::string ChatMessageJsonWithUrl::Serialize() const {
    return WriteBody(Type, "url", Url);
}

// --- clubs

std::string MessageDataExtensions::GetPreview(const Message& message, const std::string& userName) {
    if (!message)
        return {};
    const bool isWritten = message->Type == MessageType::NORMAL || message->Type == MessageType::ANNOUCEMENT;
    // Words win over attachments. The text is still in written order here, so it is cut at its end
    // first and put in display order afterwards. The name counts towards the limit: "Ann: " leaves
    // 20 of the 25 units.
    if (isWritten && !message->Text.empty())
        return ArabicSupportUtils::FixIfRtl(ShortenPreview(userName + ": " + message->Text, false));
    // Also keeps front() below from being called on an empty list.
    if (isWritten && message->MediaAttachmentsJson.empty()) {
        LogUtil::LogError("Shouldnt happen");
        return {};
    }

    // The name goes into a translated template, so it has to be in display order by itself, and
    // its length is bounded before that.
    const std::string name = ArabicSupportUtils::FixIfRtl(Utf16Prefix(userName, 100));
    // Only the first attachment decides the text, however many there are.
    const std::string text = isWritten
        ? Translator::T(ClubMediaKey(ChatMessageJson::FromText(message->MediaAttachmentsJson.front())), name)
        : GetSystemMessageString(message, name);
    // The direction comes from a template of the current language and not from the finished text,
    // in which the player's name may be in another script. It tells ShortenPreview which end to
    // cut.
    return ShortenPreview(text, ArabicSupportUtils::IsRtl(Translator::T(LocKey::USER_SENT_YOU_SOMETHING, "")));
}

std::string MessageDataExtensions::GetSystemMessageString(const Message& message, const std::string& userName) {
    // A new kind of system message needs a line here, or its preview stays empty.
    static const std::pair<MessageType, std::string_view> keys[] = {
        {MessageType::REQUEST_TO_JOIN, LocKey::CLUB_REQUEST_TO_JOIN},
        {MessageType::USER_KICKED, LocKey::CLUB_USER_KICKED},
        {MessageType::USER_LEFT, LocKey::CLUB_USER_LEFT},
        {MessageType::USER_JOINED, LocKey::CLUB_USER_JOINED},
        {MessageType::USER_PROMOTED, LocKey::CLUB_USER_PROMOTED},
        {MessageType::USER_DEMOTED, LocKey::CLUB_USER_DEMOTED},
        {MessageType::TRANSFER_LEADERSHIP_TARGET, LocKey::CLUB_TRANSFER_LEADERSHIP_TARGET},
        {MessageType::TRANSFER_LEADERSHIP_SOURCE, LocKey::CLUB_TRANSFER_LEADERSHIP_SOURCE},
        {MessageType::USER_REQUEST_REJECTED, LocKey::X_S_REQUEST_HAS_BEEN_REJECTED},
    };
    const MessageType type = message->Type;
    for (const auto& [known, key] : keys)
        if (known == type)
            return Translator::T(key, userName);
    // Reached for each type outside the table, NORMAL and ANNOUCEMENT among them, so callers have
    // to sort out written messages first, as GetPreview does.
    LogUtil::LogError("Expected system message type, got {0}", type);
    return {};
}

}
