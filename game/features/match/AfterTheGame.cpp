#include "game/features/match/AfterTheGame.h"
#include "game/services/purchases/IAPStore.h"

namespace kivo {

void MainMenuStartMatchMaking::Initialize() {
    container->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, &MainMenuStartMatchMaking::Clear);
}

}
