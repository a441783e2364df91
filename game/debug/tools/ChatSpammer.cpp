/*
 * Fills a club's chat with made-up messages. Both spamming methods build and queue all their
 * messages at once through SendAfter, which holds each until its delay has run out and then sends
 * it over the main server connection. The server kind is checked as each message is queued, not
 * when it goes out.
 */
#include "game/debug/tools/ChatSpammer.h"

#include "engine/core/Random.h"
#include "game/features/chat/composing/UploadDataHelper.h"
#include "game/foundation/helpers/Guid.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/ChatMessageJson.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

using DataMainServer::ClubService::SendClubChatMessageReq;

std::string LoremIpsumGenerator::Generate(int minWords, int maxWords, int minSentences, int maxSentences,
                                          int numParagraphs) {
    static constexpr std::array all{"lorem", "ipsum",   "dolor",  "sit",     "amet",    "consectetuer", "adipiscing",
                                    "elit",  "sed",     "diam",   "nonummy", "nibh",    "euismod",      "tincidunt",
                                    "ut",    "laoreet", "dolore", "magna",   "aliquam", "erat"};
    // The lower bound is exclusive and the upper inclusive: (1, 4) gives 2 to 4. Equal bounds give
    // one more, so (1, 1) gives 2.
    const auto count = [](int least, int most) {
        return least + Random::Shared().Below(std::max(1, most - least)) + 1;
    };
    const int sentences = count(minSentences, maxSentences), words = count(minWords, maxWords);
    std::string text;
    // The word count is drawn once for all sentences: 2 sentences of 3 words make 6 words, with a
    // full stop after the 3rd and the 6th. Paragraphs only multiply the total and leave no break
    // in the text.
    for (int word = 1; word <= numParagraphs * sentences * words; ++word)
        text += std::string(all[Random::Shared().Below(all.size())]) + (word % words == 0 ? ". " : " ");
    return text;
}

SendClubChatMessageReq RandomClubMessageGenerator::Generate(int shortTextWeight, int longTextWeight,
                                                            int pictureWeight) {
    SendClubChatMessageReq message;
    message.Id = NewGuid();
    // Weights are shares of their sum: with 70, 20 and 10, a draw of 0 to 69 is short, 70 to 89
    // long and 90 to 99 a picture. If all are zero, 0 is drawn and falls through to the picture.
    const int drawn = Random::Shared().Below(std::max(1, shortTextWeight + longTextWeight + pictureWeight));
    if (drawn < shortTextWeight) {
        message.Text = LoremIpsumGenerator::Generate(1, 4, 1, 1, 1);
    } else if (drawn < shortTextWeight + longTextWeight) {
        message.Text = LoremIpsumGenerator::Generate(3, 6, 2, 4, 1);
    } else {
        const std::string url =
            UploadDataHelper::Folder() + (Random::Shared().Below(2) ? "Marlowen.png" : "Treasure.png");
        message.MediaAttachmentsJson.push_back(ChatMessageJsonWithUrl(CustomJsonType::IMAGE, url).ToMessage());
    }
    return message;
}

void DEBUG_ChatSpammer::Inject(Container& c) {
    c(connection);
}

bool DEBUG_ChatSpammer::IsAllowed() {
    if (MainServerConnection::TargetServerKind() != ServerKind::PRODUCTION)
        return true;
    Log::Error("DEBUG_ChatSpammer should not be used on production.");
    return false;
}

void DEBUG_ChatSpammer::SendAfter(float seconds, const SendClubChatMessageReq& message) {
    // The message is captured by copy, because the caller's own is gone when the delay ends.
    RunAfter(seconds,
             [this, message] { connection->ClubService->SendClubChatMessage(message).NotSettingTargetOnPurpose(); });
}

void DEBUG_ChatSpammer::Spam(int amount, float baseDelaySec, int shortTextWeight, int longTextWeight,
                             int pictureWeight) {
    float delay = 0;
    // Delays add up, so each gap is 1 to 100 times the base delay, counted from the message
    // before.
    for (int i = 0; i < amount && IsAllowed(); ++i)
        SendAfter(delay += Random::Shared().Range(1, 100) * baseDelaySec,
                  RandomClubMessageGenerator::Generate(shortTextWeight, longTextWeight, pictureWeight));
}

void DEBUG_ChatSpammer::CountFromZero(int toAmount, float delaySec) {
    // With 3 and 2 seconds, "0", "1" and "2" go out after 2, 4 and 6 seconds.
    for (int i = 0; i < toAmount && IsAllowed(); ++i) {
        SendClubChatMessageReq message;
        message.Id = NewGuid();
        message.IsAnnouncement = false;
        message.Text = std::to_string(i);
        SendAfter((i + 1) * delaySec, message);
    }
}

}
