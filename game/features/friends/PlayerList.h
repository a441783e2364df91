#pragma once
#include "game/ui/lists/ObjectPool.h"
#include "protocol/records/shared/User.h"

namespace kivo {

class Image;
class PlayerList;
class Text;
class UserView;

struct ListedPlayer : ObjectPoolItem {
    Shared<DataMainServer::UserRep> user;
    bool isOnline = false;
};

// A player and what can be done with them. Its buttons name their deed: click="#row.Choose(block)".
class PlayerListRow : public ObjectPoolItemView<ListedPlayer> {
public:
    void Describe(Fields& f) override;
    void SetState(std::shared_ptr<ListedPlayer> player) override;
    void Choose(std::string deed);

private:
    Ref<UserView> userView;
    Ref<Text> coinsText; // this and the indicator may be missing
    Ref<Image> onlineIndicator;
};

// Friends, requests or blocked players, however many: only the rows near the window exist.
class PlayerList : public QueueObjectPool<ListedPlayer> {
public:
    using User = Shared<DataMainServer::UserRep>;

    void Describe(Fields& f) override;

    void Fill(const std::vector<User>& users);
    void Fill(std::vector<ListedPlayer> players);
    void Change(const ListedPlayer& player); // in its place
    void Remove(const std::string& userId);

    // What a row's button does with its player.
    void On(std::string deed, Callback<const User&> action) { deeds[std::move(deed)] = std::move(action); }
    void Do(const std::string& deed, User user) const { deeds.at(deed)(user); }

private:
    int IndexOf(const std::string& userId) const; // -1 for a stranger
    void Refresh();

    Ref<SceneObject> emptyNotice;
    std::map<std::string, Callback<const User&>> deeds;
};

}
