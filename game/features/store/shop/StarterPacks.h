#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

// A starter pack lifts the player to a level at once.

namespace kivo {

class DialogManager;
class IAPStore;
class UserRepStorage;

// Which packs may still be offered: those above the player's level.
class StarterPackManager {
public:
    struct ItemInfo {
        int Level;
        std::string DialogName;
    };

    void Inject(Container& c);

    std::vector<ItemInfo> GetValidStarterPackLevels() const; // the lowest first
    // The first that reaches the level of a locked feature; 0 where no level is in mind.
    std::optional<ItemInfo> ShouldPromoteStartedPack(int requiredLevel) const;
    // Answers a press on such a feature: the pack that opens it, and below that the text, which names the level.
    void OfferToUnlock(int requiredLevel, std::string_view whenItOpens, DialogManager& dialogs) const;
    std::optional<int> TryGetNextValidStarterPackLevel(int currentLevel) const; // round and round; none but this one

private:
    UserRepStorage* _userRepStorage = nullptr;
    IAPStore* _iapStore = nullptr;
};

// Says which pack a panel shows.
class StarterPackItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    int Level = 0;
};

// Seen only while its pack can be offered.
class StarterPackPanel : public KivoBehaviour {
public:
    static bool ShouldShow(Container& container, int level);

    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Start() override;
    void Refresh();

private:
    Container* container = nullptr;
    Ref<SceneObject> starterPackItem;
    int level = 0;
};

}
