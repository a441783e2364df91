/*
 * Answers translation requests from a bounded cache in memory and asks the main server for the
 * rest. IsCached and Translate build the same key, so a true from the one means the other would
 * find the text at that moment. A miss becomes a server request whose answer is stored and then
 * handed to the asker; a hit skips the server and is handed over a frame later.
 */
#include "game/features/chat/messages/MessageTranslator.h"

#include "game/foundation/behaviours/Run.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "protocol/clients/PrivateChatService.h"

namespace kivo {

// The message goes last, so line breaks inside it cannot blur the two languages before it. An
// empty source, target "de" and message "Hi" give "\nde\nHi".
static std::string TranslationKey(const std::string& source, const std::string& target, const std::string& message) {
    return source + '\n' + target + '\n' + message;
}

void MainServerTranslatorCached::Inject(Container& c) {
    c(mainServer);
}

bool MainServerTranslatorCached::IsCached(const std::string& sourceLanguage, const std::string& targetLanguage,
                                          const std::string& message) const {
    return translations.ContainsKey(TranslationKey(sourceLanguage, targetLanguage, message));
}

void MainServerTranslatorCached::Translate(const std::string& sourceLanguage, const std::string& targetLanguage,
                                           const std::string& message, Callback<const std::string&> onComplete,
                                           Callback<> onFailed) {
    const std::string key = TranslationKey(sourceLanguage, targetLanguage, message);
    if (const std::string* known = translations.TryGetValue(key)) {
        // Waiting a frame keeps the promise that the answer never comes from inside Translate. The
        // text is copied, so the callback does not depend on the entry staying in the cache until
        // then.
        Run::NextFrame([onComplete, text = *known] { onComplete(text); });
        return;
    }

    DataMainServer::PrivateChat::TranslateMessageReq request;
    if (!sourceLanguage.empty())
        request.SourceLanguage = sourceLanguage;
    request.TargetLanguage = targetLanguage;
    request.Text = message;
    mainServer->PrivateChatService->TranslateMessage(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([this, key, onComplete](const DataMainServer::PrivateChat::TranslateMessageRes& answer) {
            // A stored text makes IsCached true, and TranslateMessageListItem then asks a price of
            // 0. Storing an answer whose asker is gone would therefore give it away unpaid.
            if (!onComplete.IsAlive()) // nobody pays for it
                return;
            if (std::string* earlier = translations.TryGetValue(key)) // two were asked for at once
                *earlier = answer.TextTranslated;
            else
                translations.Add(key, answer.TextTranslated);
            onComplete(answer.TextTranslated);
        })
        .OnFailed([onFailed] {
            LogUtil::LogWarning("Translate call failed.");
            onFailed();
        });
    // Counts requests sent to the server, whatever comes of them; cache hits have returned above.
    Analytics::Event("TranslateMessage", {{"SourceLanguage", sourceLanguage}, {"TargetLanguage", targetLanguage}});
}

}
