/*
 * Keeps two running totals in the stored statistics, cards played by double tap and cards dropped
 * by dragging, by listening to the held card controller's drop event.
 */
#pragma once
#include "game/foundation/storage/LocalStatsService.h"
#include "game/table/picking/GameHeldCardController.h"

namespace kivo {

// Counts how the player plays cards.
class DragAndDropDetector : public Mortal, public Initializable, public Disposable {
public:
    void Inject(Container& c) { c(heldCards, localStats); }
    void Initialize() override {
        // Cards that go back raise a different event, so they count in neither total.
        heldCards->OnCardDropped.Subscribe(this, [this](const GameCardRef&, bool doubleTap) {
            localStats->Modify([&](LocalStats& stats) {
                auto& count = doubleTap ? stats.TapCount : stats.DragAndDropCount;
                count = count + 1;
            });
        });
    }
    void Dispose() override { EndLife(); }

private:
    GameHeldCardController* heldCards = nullptr;
    LocalStatsService* localStats = nullptr;
};

}
