/*
 * Drops the wish for another opponent when a purchase succeeds or the account is changing, by
 * subscribing Clear to both.
 */
#include "game/features/match/AfterTheGame.h"
#include "game/services/account/AuthenticationManager.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

void MainMenuStartMatchMaking::Initialize() {
    container->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, &MainMenuStartMatchMaking::Clear);
    container->Get<AuthenticationManager>()->OnAccountChanging.Subscribe(this, &MainMenuStartMatchMaking::Clear);
}

}
