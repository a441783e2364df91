/*
 * Shows the pass as a small button with level, points and reward markers, and opens the pass's
 * dialog on a click. Start draws once and then subscribes Refresh to changes of the stored pass,
 * to processed purchases and to the season's end. Refresh works everything out anew from the
 * helper, so the events need to carry no data.
 */
#include "game/features/battle_pass/BattlePassMiniButton.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/battle_pass/track/BattlePassEventDialog.h"
#include "game/net/MainServerConnection.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/motion/KivoFillableImage.h"
#include "protocol/clients/BattlePassService.h"

namespace kivo {

KIVO_COMPONENT(BattlePassMiniButton)

void BattlePassMiniButton::Describe(Fields& f) {
    PassScreen::Describe(f);
    f("button", button)("fill", fill)("levelText", levelText)("pointsText", pointsText)("seasonText", seasonText);
    f("_hasRewardsObjs", _hasRewardsObjs)("_everythingCollectedObjs", _everythingCollectedObjs);
    f("_updateToPaidObjs", _updateToPaidObjs)("_hideWhenUpdateToPaidObjsEnabled", _hideWhenUpdateToPaidObjsEnabled);
}

void BattlePassMiniButton::Start() {
    fill->Set(0, 0);
    Refresh();
    // A button that the first Refresh has hidden gets no click handler and no subscriptions.
    if (!Owner().IsActiveSelf())
        return;
    button->OnClick(this, [this] { BattlePassEventDialog::Open(*dialogManager); });
    representation->OnChanged.Subscribe(this, [this] { Refresh(); });
    container->Get<MainServerConnection>()->BattlePassService->OnBattlePassPurchaseProcessed.Subscribe(
        this, [this] { Refresh(); });
    informer->OnEnded.Subscribe(this, [this] { Refresh(); });
}

// It stays for a season that is newer than the game, whose dialog asks for an update.
void BattlePassMiniButton::Refresh() {
    if (const auto reason = pass->WhyNotDisplayed();
        reason && reason != BattlePassHelper::CantDisplayReason::HighSeasonNumber)
        return SetActive(false);
    ChangeDress();
    // At the end of the standard points, a player without the paid pass is offered it. The last
    // two lists are opposites, so one of them is on show while the other is hidden.
    const bool atTheEnd = pass->AreAllStandardPassPointsCollected(), offersTicket = atTheEnd && !pass->DidBuyPass();
    ShowAll(_hasRewardsObjs, pass->HasCollectableReward());
    ShowAll(_everythingCollectedObjs, pass->DidCollectAllRewards());
    ShowAll(_updateToPaidObjs, offersTicket);
    ShowAll(_hideWhenUpdateToPaidObjsEnabled, !offersTicket);
    seasonText->SetText(pass->SeasonName());
    // Levels are counted from 0 inside and from 1 on the screen.
    levelText->SetText(std::to_string(pass->GetCurrentLevel() + 1));
    pointsText->SetActive(!atTheEnd);
    pointsText->SetText(pass->PointsText());
    // At the end the bar is simply full, whatever the current level's own share would be.
    fill->Set(atTheEnd ? 1 : pass->GetFill(pass->GetCurrentLevel()), 0.35f);
}

}
