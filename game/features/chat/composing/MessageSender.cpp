/*
 * Sends messages that cost charges and reports those that fail. A picture or recording is uploaded
 * first, with one callback for each outcome: success wraps the address in a message and passes it
 * to MediaSender::Send, failure tells the player. Emotes enter at Send directly, and charges are
 * consumed nowhere else here.
 */
#include "game/features/chat/composing/MessageSender.h"

#include "game/features/chat/composing/UploadDataHelper.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/ChargesCostProvider.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"

namespace kivo {

void MessageSender::Fail(const OutgoingMessage& message, const std::string& reason) {
    OnFailed.RaiseGuarded("unsent message", message);
    Banners::DisplayNotification(reason.empty() ? LocText::NOTIFICATION_SENDINGMESSAGEFAILED() : reason);
}

void MediaSender::Inject(Container& c) {
    c(charges, costs, uploader, userRepStorage);
}

void MediaSender::Send(const ChatMessageJson& body, const char* analyticsEvent, MessageSender& to) const {
    // A refused message costs nothing and isn't counted in analytics. The content goes into body
    // and text stays empty, by which MessageComposer::GiveBack knows that there is nothing to put
    // back.
    if (!to.Send({{}, body.ToMessage()}))
        return;
    Analytics::Event(analyticsEvent);
    charges->ConsumeCharges(costs->MediaChargesCost());
}

// Whoever logs in meanwhile sends nothing of the player before.
Callback<const std::string&> MediaSender::Sending(CustomJsonType type, const char* analyticsEvent, const Addressee& to,
                                                  const Callback<int>& uploads) const {
    // Counts at the moment the callback is made, not when it runs, so Sending may be called only
    // once for each upload.
    uploads(1);
    // Copies the shared pointer, which keeps the addressee alive until the upload ends.
    // analyticsEvent is copied as a bare pointer, so callers have to pass a literal.
    return [=, this, author = userRepStorage->UserId()](const std::string& address) {
        uploads(-1);
        if (userRepStorage->UserId() == author)
            Send(ChatMessageJsonWithUrl(type, address), analyticsEvent, *to);
    };
}

static Callback<> UploadFailing(const char* problem, const Callback<int>& uploads) {
    return [problem, uploads] {
        uploads(-1);
        LogUtil::LogError(problem);
        Banners::DisplayNotification(LocText::NOTIFICATION_SENDINGMESSAGEFAILED());
    };
}

void MediaSender::SendImage(const PixelImage& picture, const Addressee& to, const Callback<int>& uploads) const {
    // An empty picture ends here, before an upload is counted or anything is charged.
    if (!picture.IsEmpty())
        uploader->UploadImage(picture, Sending(CustomJsonType::IMAGE, "ChatMessageSent_Image", to, uploads),
                              UploadFailing("Conversation panel failed to upload image.", uploads));
}

void MediaSender::SendVoice(const std::string& recording, const Addressee& to, const Callback<int>& uploads,
                            const Callback<const std::string&>& giveBack) const {
    // Keeps a copy of the recording, as this runs long after the caller's string may be gone.
    const auto failed = [=, told = UploadFailing("Conversation panel failed to upload voice.", uploads)] {
        giveBack(recording);
        told();
    };
    uploader->UploadVoicePrivateChat(recording, Sending(CustomJsonType::VOICE, "ChatMessageSent_Voice", to, uploads),
                                     failed);
}

}
