/*
 * Keeps one answer of the club's chat in memory and drops it when a message arrives, the player
 * logs in or messages are removed, so that no outdated page is shown.
 */
#include "game/features/clubs/members/ClubChatCache.h"

#include "game/features/clubs/members/OwnClub.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/ClubService.h"

namespace kivo {

void ClubConversationMessagesCache::Inject(Container& c) {
    c(clubInfo);
    auto* server = c.Get<MainServerConnection>();
    server->OnAuthenticated.Subscribe(this, &ClubConversationMessagesCache::ClearCache);
    server->ClubService->OnNewClubChatMessage.Subscribe(this, &ClubConversationMessagesCache::ClearCache);
}

void ClubConversationMessagesCache::StoreResult(const Request& request, const Answer& answer) {
    _clubId = OwnClub::Id(*clubInfo);
    cachedRequest = NetworkUtil::SerializeThrift(request);
    cachedAnswer = answer;
}

Shared<ClubConversationMessagesCache::Answer>
ClubConversationMessagesCache::GetCachedMessages(const Request& request) const {
    // The club's id is compared as well: after a change of club, an equal request would otherwise
    // bring up the old club's messages.
    const bool fits = _clubId == OwnClub::Id(*clubInfo) && cachedRequest == NetworkUtil::SerializeThrift(request);
    return fits ? cachedAnswer : nullptr;
}

void ClubChatInvalidator::Invalidate() {
    // The flag and the cache go first, so that a listener that reloads at once isn't served the
    // removed messages.
    valid = false;
    cache->ClearCache();
    OnInvalidate.RaiseGuarded("removed messages");
}

}
