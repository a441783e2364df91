#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class GameController;
class ISelectableManager;

// During a game: after changing the active item the player waits some turns, and more of them the more often.
//
//   <SelectableChangesLimiter><changeNumberToCooldowns><step changeNumber="1" cooldown="2"/>…
class SelectableChangesLimiter : public KivoBehaviour {
public:
    struct ChangeNumberToCooldown {
        void Describe(Fields& f) { f("changeNumber", _changeNumber)("cooldown", _cooldown); }
        int _changeNumber = 1, _cooldown = 0;
    };

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void Set(const std::string& collectionId);
    bool TryRequestChange(int newItemId, Callback<> onComplete = {}, Callback<> onFail = {});
    int GetNextCooldownForUsedChangesCount(int changeNumber) const;
    int Cooldown() const { return _cooldown; }
    void SetCooldown(int requiredCooldown) { _cooldown = std::max(0, requiredCooldown); }

    std::vector<ChangeNumberToCooldown> changeNumberToCooldowns; // by their numbers, from 1

private:
    Container* container = nullptr;
    GameController* gameController = nullptr;
    ISelectableManager* manager = nullptr;
    bool _automaticallyDecrementCooldownOnTurnEnd = true;
    int _usedChanges = 0, _cooldown = 0;
};

}
