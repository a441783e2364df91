/*
 * Passes changes of the active item on to the collection's manager and holds them back while a
 * cooldown runs. Set must name the collection before the first request, or TryRequestChange
 * throws. Each accepted request raises the count of changes, from which the next cooldown is
 * looked up.
 */
#include "game/features/table_extras/tables/SelectableChangesLimiter.h"

#include "game/player/inventory/items/SelectableManager.h"
#include "game/table/game/GameController.h"
#include "game/table/players/ControllerUser.h"

namespace kivo {

KIVO_COMPONENT(SelectableChangesLimiter)

void SelectableChangesLimiter::Describe(Fields& f) {
    f("changeNumberToCooldowns", changeNumberToCooldowns).Required();
    f("_automaticallyDecrementCooldownOnTurnEnd", _automaticallyDecrementCooldownOnTurnEnd);
}

void SelectableChangesLimiter::Inject(Container& c) {
    container = &c;
    c(gameController);
}

void SelectableChangesLimiter::Start() {
    // Only turns of a ControllerUser shorten the wait; SetCooldown keeps it from falling below 0.
    gameController->OnControllerTurnDone.Subscribe(this, [this](int controllerId) {
        if (_automaticallyDecrementCooldownOnTurnEnd &&
            dynamic_cast<ControllerUser*>(gameController->GetController(controllerId)))
            SetCooldown(_cooldown - 1);
    });
}

void SelectableChangesLimiter::Set(const std::string& collectionId) {
    manager = container->Get<ISelectableManager>(collectionId);
}

bool SelectableChangesLimiter::TryRequestChange(int newItemId, Callback<> onComplete, Callback<> onFail) {
    if (!manager)
        throw NullReference(typeid(ISelectableManager));
    if (_cooldown > 0)
        return false;
    // A change counts as soon as it is requested, whichever callback follows.
    ++_usedChanges;
    manager->ChangeActiveSelectable(newItemId, std::move(onComplete), std::move(onFail));
    _cooldown = GetNextCooldownForUsedChangesCount(_usedChanges);
    return true;
}

// The last step whose number has been reached wins, so the steps must ascend. With steps 1:2 and
// 3:5, change 2 costs 2 turns and change 4 costs 5. An empty list makes at(0) throw.
int SelectableChangesLimiter::GetNextCooldownForUsedChangesCount(int changeNumber) const {
    int cooldown = changeNumberToCooldowns.at(0)._cooldown;
    for (const ChangeNumberToCooldown& step : changeNumberToCooldowns)
        if (step._changeNumber <= changeNumber)
            cooldown = step._cooldown;
    return cooldown;
}

}
