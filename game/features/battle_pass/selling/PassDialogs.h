#pragma once
#include "game/features/battle_pass/PassScreen.h"
#include "game/features/battle_pass/selling/PassPrompts.h"

namespace kivo {

class Button;
class IAPStore;
class ScrollRectPosition;
class Text;

// A dialog that explains or sells the pass. It closes with the season, and with any purchase.
class PassOfferDialog : public PassScreen {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

protected:
    bool Begin(); // false: there is no pass to show, and the dialog closes
    void Close();
    void Play(); // the pass's own dialog follows this one
    virtual void OnPurchased(const std::string& /*productId*/) {}
    void CelebrateInPassDialog();
    void ShowBoostTexts();

    Ref<Text> earnText, advanceText, fasterText; // each may be none; the first two stand in a row of their own
    Ref<IDialog> dialog;
    IAPStore* store = nullptr;
    PassPrompts* prompts = nullptr;
};

// The ticket, in most of its forms also with the boost, and all that the golden track holds.
class BattlePassPurchaseDialog : public PassOfferDialog {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void HideNonBoostOffer();

private:
    void OnPurchased(const std::string& productId) override;
    void Sell(const Ref<Button>& button, const char* productId);

    Ref<Button> buyButton, buyWithBoostButton;
    Ref<SceneObject> nonBoostOffer;
    Ref<RewardView> rewardTemplate;
    Ref<ScrollRectPosition> rewardScroll;
    Ref<Text> safeText;
};

// What the pass is, and the season's own things.
class BattlePassInfoDialog : public PassOfferDialog {
public:
    static constexpr char resource[] = "UI/SeasonPassInfoDialog";
    void Describe(Fields& f) override;
    void Start() override;
    void MakePlayButtonFunctionAsCloseButton() { _playOverriden = true; } // in the middle of a season

private:
    void ShowSeasonItems();

    Ref<Text> titleText;
    Ref<Button> playButton;
    std::vector<Ref<SceneObject>> whenBoosted, whenOwned, whenNotOwned, untilBoosted;
    std::vector<Ref<RewardView>> dicePreviews;
    Ref<RewardView> boardPreview, tablePreview;
    bool _playOverriden = false;
};

}
