/*
 * Shows the player's progress towards a free giftbox and lets them claim it once WinPointManager
 * says they can. Refresh draws everything from that manager, once on waking and again after each
 * change of the win points, so the panel keeps no count of its own. A claim goes through the
 * manager too, and the button is locked until the answer or the failure comes back.
 */
#include "game/features/giftboxes/offers/GiftboxSellOffer.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/Translator.h"
#include "game/player/inventory/giftboxes/WinPointManager.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// In the menu's bar: a token for each win, and with ten of them the button for the giftbox. Until then a tap offers
// boxes for sale.
class GiftboxClaimMenuPanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("winTokens", winTokens).Required()("giftboxClaimButton", giftboxClaimButton).Required();
        f("_giftboxClaimRoot", _giftboxClaimRoot).Required()("_hourlyNextRewardRoot", _hourlyNextRewardRoot).Required();
        f("giftboxPanelButton", giftboxPanelButton).Required()("countText", countText).Required();
    }
    // The number of tokens in the template must equal MaxWinPoints, since Refresh gives each token
    // one place in the count.
    std::string FindFault() const override {
        return winTokens.size() == WinPointManager::MaxWinPoints ? "" : "must have a token for each win point";
    }
    void Inject(Container& c) override { c(winPoints, dialogManager); }

    void Awake() override {
        winPoints->OnWinPointsChange.Subscribe(this, &GiftboxClaimMenuPanel::Refresh);
        giftboxClaimButton->OnClick(this, &GiftboxClaimMenuPanel::Claim);
        // The tap is ignored while a box can be claimed, so the sale is offered only to a player
        // who still lacks points.
        giftboxPanelButton->OnClick(this, [this] {
            if (!winPoints->CanClaim())
                GiftboxSellOfferDialog::Open(*dialogManager, 1, "GiftboxClaimMenuPanel");
        });
        Refresh();
    }

private:
    void Refresh() {
        _giftboxClaimRoot->SetActive(winPoints->CanClaim());
        _hourlyNextRewardRoot->SetActive(!winPoints->CanClaim());
        // Places count from 0, so with 3 points the tokens at places 0, 1 and 2 are active and the
        // others are not.
        for (int place = 0; const Ref<SceneObject>& token : winTokens)
            token->SetActive(place++ < winPoints->WinPoints);
        countText->SetText(Format("{0}/{1}", winPoints->WinPoints, WinPointManager::MaxWinPoints));
    }

    void Claim() {
        if (!winPoints->CanClaim())
            return Refused();
        giftboxClaimButton->SetInteractable(false);
        const auto answered = [this](const DataMainServer::Giftboxes::ClaimWinPointBoxRes& answer) {
            giftboxClaimButton->SetInteractable(true);
            if (answer.Result != DataMainServer::Giftboxes::ClaimWinPointBoxResult::SUCCESS)
                Refused();
        };
        // Both callbacks unlock the button. An answer other than SUCCESS is also reported through
        // Refused, while a failed call shows no banner from here.
        winPoints->ClaimGiftbox({this, answered}, {this, [this] { giftboxClaimButton->SetInteractable(true); }});
    }

    static void Refused() {
        LogUtil::LogError(
            "Attempt to claim giftbox while no giftbox is available - this shouldn't happen during normal gameplay.");
        Banners::DisplayNotification(Translator::T("NOTIFICATION_ERROR_COMMON"));
    }

    WinPointManager* winPoints = nullptr;
    Ref<DialogManager> dialogManager;
    std::vector<Ref<SceneObject>> winTokens;
    Ref<Button> giftboxClaimButton, giftboxPanelButton;
    Ref<SceneObject> _giftboxClaimRoot, _hourlyNextRewardRoot;
    Ref<Text> countText;
};
KIVO_COMPONENT(GiftboxClaimMenuPanel)

}
