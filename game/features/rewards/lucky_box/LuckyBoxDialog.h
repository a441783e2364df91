#pragma once
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/rewards/lucky_box/LuckyBoxClaim.h"
#include "game/features/rewards/lucky_box/LuckyBoxStage.h"
#include "game/services/calendar/IGameEventOfferDialog.h"
#include "game/services/purchases/IAPSuccessHandlerGlobal.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

class IFrameRateControl;
class PersonalizedIAPHelper;

// A shell game: a clover goes into one of three boxes, they are shuffled, and the player buys one. Every box pays; the
// one with the clover pays more.
class LuckyBoxDialog : public KivoBehaviour,
                       public IPurchaseHandler,
                       public IGameEventOfferDialog,
                       public ILuckyBoxTicketPurchaseHandler {
public:
    static constexpr char resource[] = "UI/SpecialOffers/Dialogs/LuckyBoxDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    static bool FoundClover(); // in the box bought last; it outlasts a restart between purchase and claim
    void DisableQuickDialogExit() { quickExit = false; }

    bool OnTicketPurchased() override;
    bool OnPurchaseSuccess(const PurchaseToShow& purchase) override;

private:
    void SetTier(int tier);
    void Play(Routine scene);
    Routine ShowPanel(std::string state);
    Routine Appear();
    Routine NextRound();
    Routine ShowResult(Shared<DataMainServer::LuckyBoxService::LuckyBoxReward> reward, bool foundClover);
    void OnPurchaseButtonClick(int place);
    bool TryClaimLuckyBox();

    Ref<IDialog> dialog;
    PersonalizedIAPHelper* personalizedPurchases = nullptr;
    IAPStore* store = nullptr;
    IAPSuccessHandlerGlobal* purchasesToShow = nullptr;
    IFrameRateControl* frameRateControl = nullptr;
    MainServerConnection* mainServer = nullptr;
    LuckyBoxManager* manager = nullptr;
    LuckyBoxClaim* claim = nullptr;
    LuckyBoxRepresentation* boxes = nullptr;
    RewardFlights flights;

    Ref<LuckyBoxStage> stage;
    Ref<Animator> panels; // states UiAppear, UiHide, Jackpot, RewardsShow, RewardsClose, NewRewards
    LuckyBoxShuffle shuffle;
    AssetRef<LuckyBoxAssets> assets;
    std::vector<Ref<Button>> _purchaseButtons;
    std::vector<Ref<Text>> _buyButtonTexts;
    Ref<Button> _rewardsShownButton, _nonAnimatedCloseButton, _clickOutsideButton;
    Ref<Text> _bonusPercentText, _guaranteedSumText, _basicRewardText, _cloverRewardText, _jackpotRewardText,
        _jackpotRewardAdText, _totalRewardText, _newRewardsJackpotRewardText, _newRewardsGuaranteedSumText;
    Ref<SceneObject> cloverLine, jackpotLine;
    std::vector<Ref<SceneObject>> additionParts; // not seen where nothing is added up
    Ref<RectTransform> jackpotSign;              // over the box that was opened

    RoutineHandle playing;
    int _cloverPosition = -1, _purchaseButtonPressed = 0;
    bool _claiming = false, showsResult = false, quickExit = true;
};

class LuckyBoxMenuButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void Dress();

    Ref<DialogManager> dialogManager;
    LuckyBoxManager* manager = nullptr;
    LuckyBoxRepresentation* boxes = nullptr;
    Ref<Button> _openButton;
    Ref<BoxImages> _boxImages;
};

}
