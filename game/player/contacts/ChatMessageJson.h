#pragma once
#include "protocol/records/shared/Club.h"
#include "protocol/records/shared/PrivateChat.h"

#include <optional>

// Messages travel as plain texts. One that carries more than words is a marker followed by one JSON object:
//
//   ChatMessageJsonWithUrl(CustomJsonType::IMAGE, address).ToMessage()
//   ChatMessageJsonWithData<ClubJoinSuggestionData>(CustomJsonType::CLUB_JOIN_SUGGESTION, data).ToMessage()
//
// Readers answer nothing for typed text, and nothing with a line in the log for a body that they can't read. That
// line is a warning: anybody can send such a body.

namespace kivo {

using DataMainServer::PrivateChat::AnimatedEmoteData;
using DataMainServer::PrivateChat::ClubJoinSuggestionData;
using DataMainServer::PrivateChat::CustomJsonType;

class ChatMessageJsonBase {
public:
    static constexpr std::string_view MESSAGE_WITH_JSON_PREFIX = "%!K@I#V$O%";
    static bool StartsWithPrefix(std::string_view text) { return text.starts_with(MESSAGE_WITH_JSON_PREFIX); }

    virtual ~ChatMessageJsonBase() = default;
    virtual std::string Serialize() const = 0;
    // What stands for it in lists and banners. The sender may be none.
    virtual std::string GetMessageBody(const Shared<DataMainServer::UserRep>& sender) const = 0;
    std::string ToMessage() const { return std::string(MESSAGE_WITH_JSON_PREFIX) + Serialize(); }
};

// A body of which only the kind is known.
class ChatMessageJson : public ChatMessageJsonBase {
public:
    explicit ChatMessageJson(CustomJsonType type)
        : Type(type) {}
    static std::optional<ChatMessageJson> FromText(std::string_view text);
    std::string Serialize() const override;
    std::string GetMessageBody(const Shared<DataMainServer::UserRep>& sender) const override;
    std::string WrittenBody(const std::string& name) const; // not in display order yet

    CustomJsonType Type;

protected:
    std::string SerializeData(const wire::Record& data) const;
    static std::optional<CustomJsonType> ReadData(std::string_view text, wire::Record& data);

private:
    std::string_view BodyKey() const;
};

// A photograph or a voice message, which lies on the web.
class ChatMessageJsonWithUrl : public ChatMessageJson {
public:
    ChatMessageJsonWithUrl(CustomJsonType type, std::string url)
        : ChatMessageJson(type)
        , Url(std::move(url)) {}
    static std::optional<ChatMessageJsonWithUrl> FromText(std::string_view text);
    std::string Serialize() const override;

    std::string Url;
};

// An emote or an invitation to a club, which is a record of the wire.
template <class T> class ChatMessageJsonWithData : public ChatMessageJson {
public:
    ChatMessageJsonWithData(CustomJsonType type, const T& data)
        : ChatMessageJson(type)
        , DataT(data) {}
    static std::optional<ChatMessageJsonWithData> FromText(std::string_view text) {
        T data;
        const auto type = ReadData(text, data);
        return type ? std::optional(ChatMessageJsonWithData(*type, data)) : std::nullopt;
    }
    std::string Serialize() const override { return SerializeData(DataT); }

    T DataT;
};

// A club's messages in one line. In the templates {0} stands for the player whom the message is from or about.
class MessageDataExtensions {
public:
    using Message = Shared<DataMainServer::ClubService::MessageData>;

    static std::string GetPreview(const Message& message, const std::string& userName); // in display order
    static std::string GetSystemMessageString(const Message& message, const std::string& userName);
    static std::string GetSystemMessageStringFormattable(const Message& message) {
        return GetSystemMessageString(message, "{0}");
    }
};

}
