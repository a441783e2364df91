/*
 * Sends the entered code to the server and shows either the coins won or a refusal. OnClaimClick
 * locks the input and sends the request through SendChange; its outcome goes to RewardClaimed or
 * OnInvalidCode, and only the latter unlocks the input for another try.
 */
#include "game/features/store/shop/PromoCodeDialog.h"
#include "engine/core/Container.h"
#include "engine/motion/Tween.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/CoinsGained.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "protocol/clients/CoinPromoCodesService.h"

namespace kivo {

KIVO_COMPONENT(PromoCodeDialog)

void PromoCodeDialog::Describe(Fields& f) {
    f("claimButton", claimButton)("claimContainer", claimContainer)("rewardContainer", rewardContainer);
    f("codeInput", codeInput)("loadingSpinner", loadingSpinner)("rewardText", rewardText)("frame", frame);
}

void PromoCodeDialog::Inject(Container& c) {
    c(mainServerConnection, user);
}

void PromoCodeDialog::Awake() {
    claimButton->OnClick(this, &PromoCodeDialog::OnClaimClick);
}

void PromoCodeDialog::OnClaimClick() {
    namespace codes = DataMainServer::CoinPromoCodes;
    if (codeInput->GetText().empty())
        return;
    // Comes before the request, so that a second click cannot send the code again.
    ShowLoading(true);
    codes::UsePromoCodeReq request;
    request.PromoCode = codeInput->GetText();
    // A bad code is told also when the dialog has been closed meanwhile.
    const Callback<> refused(this, &PromoCodeDialog::OnInvalidCode);
    const Callback<std::int64_t> claimed(this, &PromoCodeDialog::RewardClaimed);
    // CoinsGained is created now, before the request leaves, so that it can count from this point.
    // With a count of 500 the recall stands in for the server's answer as a SUCCESS of 500 coins;
    // below 1 it returns an empty Shared.
    const auto recall = [gained = CoinsGained(*user)] {
        if (gained.Count() < 1)
            return Shared<codes::UsePromoCodeRes>();
        codes::UsePromoCodeRes answer;
        answer.Result = codes::UsePromoCodeResult::SUCCESS;
        answer.ClaimedCoins = gained.Count();
        return Shared<codes::UsePromoCodeRes>(answer);
    };
    const auto completed = [=](const codes::UsePromoCodeRes& answer) {
        if (answer.Result == codes::UsePromoCodeResult::SUCCESS)
            return claimed(answer.ClaimedCoins);
        // Every result but SUCCESS and ALREADY_USED gets the banner for an invalid code.
        const bool wasUsed = answer.Result == codes::UsePromoCodeResult::ALREADY_USED;
        Banners::DisplayNotification(wasUsed ? LocText::NOTIFICATION_PROMOCODE_ALREADYUSED()
                                             : LocText::NOTIFICATION_INVALIDCODE());
        refused();
    };
    // A failed call shows no banner here; the field is emptied and shaken as for a refused code.
    const auto failed = [=] {
        refused();
        LogUtil::LogError("Failed to use promo code.");
    };
    mainServerConnection->SendChange(mainServerConnection->CoinPromoCodesService->UsePromoCode(request),
                                     {.recall = recall, .onComplete = completed, .onFail = failed});
}

void PromoCodeDialog::ShowLoading(bool isLoading) {
    claimButton->SetInteractable(!isLoading);
    codeInput->SetInteractable(!isLoading);
    loadingSpinner->SetActive(isLoading);
}

void PromoCodeDialog::OnInvalidCode() {
    codeInput->SetText("");
    Tween::ShakePosition(frame, 20, 0.3f, {.vibrato = 20, .randomness = 0});
    ShowLoading(false);
}

void PromoCodeDialog::RewardClaimed(std::int64_t coins) {
    // Only the spinner stops. ShowLoading(false) is not called, so button and field stay locked
    // after a code was accepted.
    loadingSpinner->SetActive(false);
    rewardText->SetText(Translator::T(LocKey::PROMOCODE_CLAIMED_REWARD, GameUtil::FormatChips(coins)));
    // One after the other: the entry part shrinks for 0.3 and is switched off, then the reward
    // grows from 0 to full size in another 0.3.
    Tween::Scale(claimContainer, 0.0f, 0.3f).OnComplete(this, [this] {
        claimContainer->SetActive(false);
        rewardContainer->SetActive(true);
        Tween::Scale(rewardContainer, 1.0f, 0.3f).From(Vec3(0));
    });
}

}
