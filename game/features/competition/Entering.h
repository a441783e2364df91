#pragma once
#include "engine/ui/Button.h"
#include "game/features/collections/charges/MatchMakingOffers.h"
#include "game/features/matchmaking/MatchMakingDialog.h"
#include "game/features/matchmaking/Stakes.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// An entry fee on its way: the coin counter stands still until the server has answered, and then the coins fly to the
// button.
class EntryFee {
public:
    void Offer(Container& scene, const Ref<Button>& enterButton);
    void Paid(std::int64_t coins, Callback<> onArrived);
    void Refused();

private:
    Container* scene = nullptr;
    Ref<Button> button;
};

// Looks for an opponent in an arena or a rank.
template <class Room> void PlayIn(Container& scene, const Shared<Room>& room, const std::string& storeOrigin) {
    if (!HasCoinsOrOpenStore(scene, room->BetCoins, storeOrigin))
        return;
    const Ref<DialogManager> dialogs = scene.Get<DialogManager>();
    const auto search = [dialogs, room] { dialogs->CreateDialog<MatchMakingDialog>()->SetTarget(room); };
    scene.Get<MatchMakingDiceOffers>()->TryShowOffer(dialogs, search);
}

}
