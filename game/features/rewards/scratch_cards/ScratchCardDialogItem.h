/*
 * Declares a single card that is both a game shown by the container dialog and a handler for newly
 * arrived tickets. Set must give it a tier before LoadPrizes looks up price and prizes. From then
 * on the ticket count and _scratching decide whether it can be bought, claimed or left alone.
 */
#pragma once
#include "engine/ui/Text.h"
#include "game/features/rewards/scratch_cards/ScratchCardClaim.h"
#include "game/features/rewards/shared/RewardGame.h"

namespace kivo {

class DialogManager;
class GameEventsManager;
class IAPStore;
class MainServerConnection;
class PersonalizedIAPHelper;
class ScratchCardScratcher;

// One card: it is taken or bought, claimed, scratched, and pays.
// Its animator has the states FadeIn, Scratchcard_IdlePrePurchase, Warmup, IdleScratching, Win and FadeOut.
class ScratchCardDialogItem : public RewardGame, public Scratchcard::ITicketPurchaseHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;

    void Set(int tier, std::string offerSource);
    int Tier() const { return _tier; }
    bool HasTickets() const { return claim->GetTickets(_tier) > 0; }
    // The animator is asked too, because _scratching is also false while the card is still fading
    // in.
    bool IsIdlePurchase() const { return !_scratching && animator->IsInState("Scratchcard_IdlePrePurchase"); }

    bool LoadPrizes() override;
    void ConfirmClose(Callback<> close) override;
    bool OnTicketPurchased() override;

private:
    Routine Enter();
    void BuyClicked();
    void TryPurchaseTicket();
    bool TryStartScratching();
    Routine Scratch(ClaimScratchCardRes answer);
    void EnableButtons(bool enabled);

    ScratchCardClaim* claim = nullptr;
    ScratchCardManager* manager = nullptr;
    IAPStore* store = nullptr;
    MainServerConnection* mainServer = nullptr;
    PersonalizedIAPHelper* personalizedPurchases = nullptr;
    GameEventsManager* events = nullptr;
    Ref<DialogManager> dialogManager;

    Ref<ScratchCardScratcher> _scratchCardScratcher;
    Ref<Text> _localizedPrice, _multiplierText, _earnUpToText, _wonText;
    std::vector<Ref<Button>> buyButtons;
    Ref<Transform> _coinParticlesSource;
    float _coinsFlyingDelay = 1;
    AssetRef<AudioUnit> _rewardCheerSound;

    int _tier = 0;
    // The source is added to the purchase's name: "MenuOffer" gives
    // "GenericScratchCard_MenuOffer", and an empty one just "GenericScratchCard".
    std::string _offerSource, productId;
    // True from the moment the claim is sent, not from the first scratch, and it stays true.
    bool _scratching = false;
};

}
