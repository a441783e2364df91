#pragma once
#include "engine/core/DateTime.h"
#include "game/ui/lists/ObjectPool.h"
#include "protocol/records/shared/Club.h"

namespace kivo {

// One message of a conversation, private or of a club. Rows come and go while the list scrolls, so what the player did
// with a message is kept here.
struct ChatEntry : ObjectPoolItem {
    std::string id, authorId;
    Shared<DataMainServer::UserRep> author; // may be none
    std::int64_t time = 0;                  // UTC ticks
    std::string text, body;                 // what was typed, or media
    Shared<DataMainServer::ClubService::MessageData> clubMessage;
    std::string rowTemplate; // with a MessageView on its root

    bool startsGroup = true, showsDate = true; // as the entry before it decides
    bool isFresh = false;                      // it is highlighted when first seen
    bool staysLit = false;                     // and has been, for good
    bool isWaiting = false;                    // for its translation, or for the decision of a request
    bool detailsShown = false, translationShown = false;
    std::optional<std::string> translation;

    DateTime MessageLocalTime() const;
    std::string TimeOfDayText() const; // "18:07" everywhere
    void Follow(const ChatEntry* older);
};

// One look of a row: somebody else's words, the player's own, an announcement, a notice.
class MessageView : public KivoBehaviour {
public:
    virtual void SetMessage(const std::shared_ptr<ChatEntry>& entry) = 0;
    virtual void Highlight() = 0;
};

class Text;

// Shows what a player wrote as it stands: in its reading direction, and cut where it would fill a whole list.
void ShowWritten(Text& label, std::string_view written);
std::string OneLine(std::string_view written, std::size_t mostUnits); // not yet in display order

}
