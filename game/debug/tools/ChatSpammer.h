/*
 * Declares the chat flooder and the two stateless generators it draws on: one makes filler text,
 * the other wraps such text or a picture into a ready club message.
 */
#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "protocol/records/ClubService.h"

namespace kivo {

class MainServerConnection;

struct LoremIpsumGenerator {
    static std::string Generate(int minWords, int maxWords, int minSentences, int maxSentences, int numParagraphs);
};

struct RandomClubMessageGenerator {
    // The weights are relative and need not add up to 100.
    static DataMainServer::ClubService::SendClubChatMessageReq Generate(int shortTextWeight, int longTextWeight,
                                                                        int pictureWeight);
};

// Floods the own club's chat; never on production.
class DEBUG_ChatSpammer : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Spam(int amount, float baseDelaySec, int shortTextWeight, int longTextWeight, int pictureWeight);
    void CountFromZero(int toAmount, float delaySec);

private:
    static bool IsAllowed();
    void SendAfter(float seconds, const DataMainServer::ClubService::SendClubChatMessageReq& message);

    // Set by Inject and first used when a delayed message is sent, so it must stay valid until the
    // last one has gone.
    MainServerConnection* connection = nullptr;
};

}
