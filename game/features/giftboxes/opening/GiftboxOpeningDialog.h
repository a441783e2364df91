#pragma once
#include "game/features/giftboxes/opening/GiftboxViews.h"

namespace kivo {

class DiceChargesCounter;
class EarningTarget;
class IDialog;
class IFrameRateControl;

// One ticket becomes a box, which is opened card by card before the player's eyes. A tap hurries whatever moves.
// The back key leaves it alone: nobody loses sight of what he has won.
// After the last box of several come an offer and the items that have become whole.
class GiftboxOpeningDialog : public KivoBehaviour, public IGiftboxTicketHandler {
public:
    static constexpr char resource[] = "UI/DiceDialogs/GiftboxOpeningDialog";
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

    void Set(GiftboxType type, bool showPostOpeningDialogs); // before its first frame
    void Close(bool showExtraDialogs);
    bool IsClosed() const { return closed; }
    bool OnTicketReceived() override { return true; } // they wait for their turn

private:
    Routine Open();
    void RequestRewards();
    Routine ShowReward(Ref<GiftboxBoxView> box, Shared<BoxRewardItem> reward);
    Routine ShowSummary();
    bool Tapped() const;
    Routine Hurried(std::vector<Tween> movements, bool& hurried);
    Routine AwaitTap(const char* promptKey); // the prompt stays until it is hidden
    void HideBottomText();
    void Closed();
    void QueuePostOpeningDialogs();

    Container* container = nullptr;
    Ref<IDialog> dialog;
    GiftboxManager* giftboxManager = nullptr;
    IFrameRateControl* frameRateControl = nullptr;

    Ref<GiftboxViews> giftboxViews;
    Ref<EarningTarget> userCoinsText;
    Ref<DiceChargesCounter> diceChargesCounter;
    Ref<GiftboxRewardSummaryView> giftboxSummaryView;
    Ref<Transform> cardTargetPoint;
    Ref<CanvasGroup> bottomPromptCanvasGroup;
    Ref<Text> bottomPromptText, boxNameText;
    std::shared_ptr<AudioClip> giftboxAppearSound, giftboxOpeningSound, giftboxDisappearSound;

    std::optional<GiftboxType> giftboxType;
    std::optional<BoxRewards> rewards; // once the server has opened the box
    int extraRewardCount = 0;
    bool showPostOpeningDialogs = false, withExtraDialogs = true, closed = false;
};

}
