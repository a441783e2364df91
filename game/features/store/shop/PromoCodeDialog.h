/*
 * Declares the dialog that takes a promo code, by hand or through SetPromoCode, and then swaps its
 * entry part for the reward.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class MainServerConnection;
class UserRepStorage;

// The player enters a gift code, and the server turns it into coins.
class PromoCodeDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/PromoCodeDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    // Only fills the field; the player still has to press the claim button.
    void SetPromoCode(const std::string& promoCode) { codeInput->SetText(promoCode); }

private:
    void OnClaimClick();
    void ShowLoading(bool isLoading);
    void OnInvalidCode();
    void RewardClaimed(std::int64_t coins);

    MainServerConnection* mainServerConnection = nullptr;
    UserRepStorage* user = nullptr;
    Ref<Button> claimButton;
    // claimContainer is switched off before rewardContainer is switched on.
    Ref<SceneObject> claimContainer, rewardContainer, loadingSpinner, frame;
    Ref<InputField> codeInput;
    Ref<Text> rewardText;
};

}
