/*
 * Keeps a pooled list of players and draws the rows in view. Fill, Change and Remove edit the
 * entries, and Refresh brings the rows and the empty notice in line with them. A button in a row
 * calls Choose, which passes the deed and the row's player up to the PlayerList above it.
 */
#include "game/features/friends/PlayerList.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/player/portraits/views/UserView.h"

namespace kivo {

KIVO_COMPONENT(PlayerListRow)
KIVO_COMPONENT(PlayerList)

void PlayerListRow::Describe(Fields& f) {
    f("userView", userView).Required()("coinsText", coinsText)("onlineIndicator", onlineIndicator);
    f("Choose", &PlayerListRow::Choose);
}

void PlayerListRow::SetState(std::shared_ptr<ListedPlayer> player) {
    userView->Set(player->user);
    // The coins and the online mark are optional, so one row class serves layouts without them.
    if (coinsText)
        coinsText->SetText(std::to_string(player->user->Coins));
    if (onlineIndicator)
        onlineIndicator->SetColor(player->isOnline ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
    // Comes last because it moves player away, and the lines above still read it.
    ObjectPoolItemView::SetState(std::move(player));
}

void PlayerListRow::Choose(std::string deed) {
    GetComponentInParent<PlayerList>()->Do(deed, Data()->user);
}

void PlayerList::Describe(Fields& f) {
    QueueObjectPool::Describe(f);
    f("emptyNotice", emptyNotice).Required();
}

void PlayerList::Fill(const std::vector<User>& users) {
    std::vector<ListedPlayer> players(users.size());
    for (std::size_t i = 0; i < users.size(); ++i)
        players[i].user = users[i];
    Fill(std::move(players));
}

void PlayerList::Fill(std::vector<ListedPlayer> players) {
    Clear();
    // Entries without a user are dropped here, since IndexOf and SetState read the user without a
    // test.
    for (ListedPlayer& player : players)
        if (player.user)
            PushTail(std::make_shared<ListedPlayer>(std::move(player)));
    Refresh();
}

void PlayerList::Change(const ListedPlayer& player) {
    const int index = IndexOf(player.user->UserId);
    if (index < 0)
        return LogUtil::Log("Item not found: {0}", std::string(player.user->UserId));
    *At(index) = player;
    // Only rows in view are redrawn. With LeftIndex 10, index 12 is row 2, while index 8 gives -2
    // and only the stored entry changes.
    if (const int row = index - LeftIndex(); row >= 0 && row < std::ssize(Rows()))
        Rows()[row]->ShowItem(At(index));
}

void PlayerList::Remove(const std::string& userId) {
    // An unknown id removes nothing, so removing a player twice does no harm.
    if (const int index = IndexOf(userId); index >= 0)
        RemoveAt(index);
    Refresh();
}

int PlayerList::IndexOf(const std::string& userId) const {
    for (int index = 0; index < Count(); ++index)
        if (At(index)->user->UserId == userId)
            return index;
    return -1;
}

void PlayerList::Refresh() {
    emptyNotice->SetActive(Count() == 0);
    ForceRefreshView();
}

}
