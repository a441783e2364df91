/*
 * Shows a season's levels as rows and serves both as a screen and as the receiver of giftbox and
 * scratch card tickets while it is open. Start registers it for the tickets and OnDestroy takes it
 * out again. Building, scrolling, pointing and claiming all reach their rows through RowOf, so a
 * level has one view whoever asks.
 */
#pragma once
#include "game/features/battle_pass/track/BattlePassLevelView.h"
#include "game/features/rewards/scratch_cards/ScratchCardClaim.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

class CanvasGroup;
class DialogFadeTo;
class ScrollRectPosition;
class TicketCelebration;

// The pass itself: its levels side by side, where rewards are claimed. Tickets that a claim brings are opened at once.
class BattlePassEventDialog : public PassScreen,
                              public IGiftboxTicketHandler,
                              public Scratchcard::ITicketPurchaseHandler {
public:
    static Ref<BattlePassEventDialog> Open(DialogManager& dialogs); // it closes into the menu's button
    Ref<IDialog> Dialog() const;
    // Waits for the next frame before it plays.
    void PlayBuyAnim();

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;
    bool OnTicketReceived() override;
    bool OnTicketPurchased() override;

private:
    void Refresh();
    // Paced spreads the rows over several frames; otherwise they are filled in one go.
    Routine BuildRows(bool paced);
    void ShowLevel(int level);
    // May create the row, so it is not a mere lookup.
    BattlePassLevelView& RowOf(int level);

    void Click(int level, bool isPremium);
    void OfferToDouble(int level, const PassReward& reward);
    void Refuse(int level, bool isPremium, PassProgress::CantClaimReason reason);
    void ShowReward(const BattlePassHelper::ClaimData& claim);
    void CloseClick();

    void ShowNotice(const Ref<CanvasGroup>& notice, float fadeSeconds, float stays);
    static void HideNotice(const Ref<CanvasGroup>& notice);
    void PointAtFirstClaimable();
    void ScrollToWhatIsNext(float delay);
    Routine ScrollAtOpening(float delay);
    void StopHand();

    Ref<BattlePassLevelView> rowTemplate, finalRow, infiniteRow;
    Ref<ScrollRectPosition> scroll;
    Ref<CanvasGroup> tooLowLevelPanel, progressPanel;
    Ref<SceneObject> content, updateGamePrompt, buyButton, boostButton, activeBadge;
    std::vector<Ref<SceneObject>> _turnOnWhenPassIsComplete, _turnOnWhenPassIsIncomplete, premiumIndicators;
    Ref<Button> closeButton, infoButton;
    Ref<Text> seasonText, levelText, pointsText, tooLowLevelText;
    Ref<KivoFillableImage> pointsFill;
    Ref<Transform> topImageRoot;
    Ref<TicketCelebration> celebration;

    RewardFlights flights;
    // Being sorted, its last key is the highest row made so far, which limits the scrolling.
    std::map<int, Ref<BattlePassLevelView>> _itemPool; // the listed levels before the final one
    // Kept so that a rebuild can stop the build before it, and a touch the first scroll.
    RoutineHandle building, firstScroll;
    DelayedCall handComing, shineComing;
    // The hand's flag is true from PointAtFirstClaimable until StopHand. The other two are set
    // once and not cleared.
    bool _isHandAnimatingNow = false, _purchaseAfterLastClaimShown = false, _dialogClosing = false;
};

}
