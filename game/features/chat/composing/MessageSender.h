#pragma once
#include "game/player/contacts/ChatMessageJson.h"

namespace kivo {

class ChargesCostProvider;
class ChargesManager;
class IUploadDataHelper;
class UserRepStorage;
struct PixelImage;

struct OutgoingMessage {
    std::string text, body; // one of them
};

// The way from a player to one conversation. Whoever sends something holds it until that has arrived, so a photograph
// reaches its addressee also when the conversation was closed while it was uploaded.
class MessageSender {
public:
    virtual ~MessageSender() = default;
    virtual bool Send(const OutgoingMessage& message) = 0; // whether it is on its way

    Event<const OutgoingMessage&> OnFailed; // the player has been told

protected:
    void Fail(const OutgoingMessage& message, const std::string& reason = {});
};

// Sends what costs charges: emotes at once, photographs and recordings when others can fetch them.
class MediaSender {
public:
    using Addressee = std::shared_ptr<MessageSender>;

    void Inject(Container& c);
    void Send(const ChatMessageJson& body, const char* analyticsEvent, MessageSender& to) const;
    // `uploads` gets 1 as the upload begins and -1 as it ends.
    void SendImage(const PixelImage& picture, const Addressee& to, const Callback<int>& uploads) const;
    void SendVoice(const std::string& recording, const Addressee& to, const Callback<int>& uploads,
                   const Callback<const std::string&>& giveBack) const; // when it can't be uploaded

private:
    Callback<const std::string&> Sending(CustomJsonType type, const char* analyticsEvent, const Addressee& to,
                                         const Callback<int>& uploads) const;

    ChargesManager* charges = nullptr;
    ChargesCostProvider* costs = nullptr;
    IUploadDataHelper* uploader = nullptr;
    UserRepStorage* userRepStorage = nullptr;
};

}
