#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/player/inventory/items/Collectable.h"

namespace DataMainServer::User {
struct GetProfileInfoRes;
}

namespace kivo {

class ICollectableManager;
class Image;
class Toggle;

// One page of the showcase: a grid, and what stands there while it is empty.
class ShowcasePage : public Component {
public:
    void Describe(Fields& f) override;
    Ref<Transform> grid;
    Ref<SceneObject> emptyNotice;
    Ref<Image> emptyPicture;
};

// What a player has won and collected, a tab for each kind. Long pages fill over several frames.
class ProfileShowcase : public KivoBehaviour {
public:
    using Profile = DataMainServer::User::GetProfileInfoRes;

    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Set(const Profile& profile, Callback<> onTrophiesShown);

private:
    using Trophies = std::vector<std::pair<std::string, int>>;

    Trophies OrderedTrophies(const Profile& profile) const;
    std::vector<CollectablePtr> OwnedItems(const Profile& profile, const std::string& collectionId) const;
    Ref<ShowcasePage> AddPage(const std::string& name, const std::string& caption, bool isEmpty);
    Routine CreateTrophies(Ref<ShowcasePage> page, Trophies trophies, Callback<> onDone);
    Routine CreateItems(Ref<ShowcasePage> page, std::vector<CollectablePtr> items, Ref<SceneObject> tile);

    Container* container = nullptr;
    Ref<SceneObject> tabTemplate, pageTemplate, trophyTemplate, cellTemplate;
    std::vector<Ref<Toggle>> tabs;
};

}
