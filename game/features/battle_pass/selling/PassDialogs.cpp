/*
 * Sells the season's ticket and boost, and introduces a new season, in several dialogs and one
 * advert page. The dialogs share PassOfferDialog: each Start calls Begin, which closes the dialog
 * if there is no pass to display, and goes on only if that returns true. From then on the season's
 * end or a successful purchase closes the dialog, and a purchase also reaches OnPurchased, where
 * the celebration is queued. The advert page is no dialog: it stays and redraws itself whenever
 * something it depends on changes.
 */
#include "game/features/battle_pass/selling/PassDialogs.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/battle_pass/track/BattlePassEventDialog.h"
#include "game/features/collections/previews/TableViews.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/rewards/RewardView.h"
#include "game/ui/widgets/ScrollRectPosition.h"
#include "protocol/clients/BattlePassService.h"

namespace kivo {

KIVO_COMPONENT(BattlePassPurchaseDialog)
KIVO_COMPONENT(BattlePassInfoDialog)

void PassOfferDialog::Describe(Fields& f) {
    PassScreen::Describe(f);
    f("earnText", earnText)("advanceText", advanceText)("fasterText", fasterText);
}

void PassOfferDialog::Inject(Container& c) {
    PassScreen::Inject(c);
    c(dialog, store, prompts);
}

// False means that the dialog is already closing and Start must return at once. Nothing has been
// dressed or subscribed in that case.
bool PassOfferDialog::Begin() {
    if (!pass->CanDisplayEvent()) {
        Close();
        return false;
    }
    Dress();
    informer->OnEnded.Subscribe(this, &PassOfferDialog::Close);
    // Closes first and then calls OnPurchased, so that whatever it queues follows this dialog. The
    // product isn't checked here; a dialog that cares does so in OnPurchased.
    store->OnPurchaseSuccess.Subscribe(this, [this](const std::string& productId, const auto&) {
        Close();
        OnPurchased(productId);
    });
    return true;
}

void PassOfferDialog::Close() {
    dialog->CloseDialog();
}

// Leads on to the pass dialog, which goes to the front of the queue. During the fade-out the
// button can still be pressed, and without the check each press would queue another pass dialog.
void PassOfferDialog::Play() {
    if (dialog->CurrentState() == DialogState::FADING_OUT)
        return;
    Close();
    // The queued function holds its own copy of dialogManager, as this dialog may be gone by the
    // time it runs.
    container->Get<StartSequence>()->InsertDialog(
        0, [dialogs = dialogManager] { return BattlePassEventDialog::Open(*dialogs)->Dialog(); });
}

// If the pass dialog is open already, nothing is queued, so it doesn't appear twice. Otherwise it
// is opened at the front of the queue and plays the purchase animation.
void PassOfferDialog::CelebrateInPassDialog() {
    if (dialogManager->GetDialog<BattlePassEventDialog>())
        return;
    container->Get<StartSequence>()->InsertDialog(0, [dialogs = dialogManager] {
        const Ref<BattlePassEventDialog> opened = BattlePassEventDialog::Open(*dialogs);
        opened->PlayBuyAnim();
        return opened->Dialog();
    });
}

// Each text is optional in the template. A row is hidden through the text's parent, so that
// whatever stands beside the text goes with it. A multiplier of 1.5 with 0 levels shows the first
// row and hides the second.
void PassOfferDialog::ShowBoostTexts() {
    const double multiplier = pass->Pass().BoostPointEarningMultiplier;
    const int levels = pass->Pass().BoostAdvanceLevels;
    const auto showRow = [](const Ref<Text>& text, bool shown, const std::string& words) {
        if (!text)
            return;
        text->Owner().Parent()->SetActive(shown);
        text->SetText(words);
    };
    showRow(earnText, multiplier > 1, Translator::T(LocKey::EARN_X_MORE_POINTS, multiplier));
    showRow(advanceText, levels > 0, Translator::T(LocKey::ADVANCE_X_SEASON_LEVELS, levels));
    if (fasterText)
        fasterText->SetText(Translator::LocalizedToUpper(Translator::T(LocKey::X_TIMES_FASTER, multiplier)));
}

// --- the ticket

void BattlePassPurchaseDialog::Describe(Fields& f) {
    PassOfferDialog::Describe(f);
    f("buyButton", buyButton).Required()("buyWithBoostButton", buyWithBoostButton)("nonBoostOffer", nonBoostOffer);
    f("rewardTemplate", rewardTemplate).Required()("rewardScroll", rewardScroll).Required()("safeText", safeText);
}

// The check for the boost comes before Begin, so a player who has everything leaves without any
// subscription being made. A player with the ticket but no boost is still welcome here.
void BattlePassPurchaseDialog::Start() {
    if (pass->DidPurchaseBoost()) {
        Log::Error("This dialog should never be openable if DidPurchasePaidPass == true and "
                   "_battlePassHelper.DidPurchaseBoost");
        return Close();
    }
    if (!Begin())
        return;
    ShowBoostTexts();
    Analytics::Event("BattlePass_PurchaseDialogShown");
    Sell(buyButton, IAPProductIdList::BattlePass);
    if (buyWithBoostButton)
        Sell(buyWithBoostButton, IAPProductIdList::BattlePassWithBoost);
    if (pass->DidBuyPass())
        HideNonBoostOffer(); // nobody buys the same ticket twice
    // Marked after Begin has succeeded, so a dialog that closed at once doesn't count as shown.
    prompts->MarkShown(PassPrompts::PurchaseKey);

    const std::vector<PassReward> rewards = pass->PaidRewards();
    ShowSummary(rewards, rewardTemplate);
    // Waits a frame after the copies were made before scrolling to one of them. The last child of
    // the list is the target, so the copies have to exist by then.
    RunNextFrame([this] {
        const Transform& list = *rewardTemplate->GetTransform().Parent();
        rewardScroll->ScrollToAndBackLooped(&list.Children().back()->GetRect(), 15);
    });

    // The largest single coin reward, not the sum: 1000, 5000 and 2000 give 5000. Without any
    // coins it stays 0 and the whole row is hidden.
    std::int64_t safe = 0;
    for (const PassReward& reward : rewards)
        if (reward->CoinReward)
            safe = std::max<std::int64_t>(safe, reward->CoinReward->CoinAmount);
    if (safeText) {
        safeText->Owner().Parent()->SetActive(safe > 0);
        safeText->SetText(GameUtil::FormatChips(safe));
    }
}

// The click handler keeps the bare pointer productId and reads it much later, so pass a constant
// and not the text of a temporary string. The label is looked for among inactive children too.
void BattlePassPurchaseDialog::Sell(const Ref<Button>& button, const char* productId) {
    button->GetComponentInChildren<Text>(true)->SetText(store->GetLocalizedPriceOfProduct(productId));
    button->OnClick(this, [this, productId] { store->PurchaseProduct(productId, "EventDialog"); });
}

// Also called from outside, by OpenBoostPurchase, right after the dialog is created. It does
// nothing where the template has no such offer.
void BattlePassPurchaseDialog::HideNonBoostOffer() {
    if (nonBoostOffer)
        nonBoostOffer->SetActive(false);
}

// A purchase of something else has closed the dialog as well, but gets no celebration.
void BattlePassPurchaseDialog::OnPurchased(const std::string& productId) {
    if (IAPProductIdPrefixes::IsBattlePass(productId))
        CelebrateInPassDialog();
}

// --- the boost, for whoever has the ticket

class BattlePassPurchaseBoostDialog : public PassOfferDialog {
public:
    void Describe(Fields& f) override {
        PassOfferDialog::Describe(f);
        f("buyButton", buyButton).Required()("priceText", priceText).Required();
    }

    // The reverse of the ticket dialog: without the ticket there is nothing to boost, so it closes
    // before Begin.
    void Start() override {
        if (!pass->DidBuyPass()) {
            Log::Error("This dialog should never be openable if DidPurchasePaidPass == false");
            return Close();
        }
        if (!Begin())
            return;
        ShowBoostTexts();
        priceText->SetText(store->GetLocalizedPriceOfProduct(IAPProductIdList::PersonalizedTier5));
        // The product is a general one that doesn't itself say what it brings, so the boost is
        // declared together with the purchase. The price shown above is read from the same
        // product; change both together.
        buyButton->OnClick(this, [this] {
            PersonalizedIapRewards boost;
            boost.BattlePassBoost = true;
            container->Get<PersonalizedIAPHelper>()->DeclareAndPurchase(boost, IAPProductIdList::PersonalizedTier5,
                                                                        "BattlePassBoostPurchase_BoostDialog");
        });
    }

private:
    void OnPurchased(const std::string&) override { CelebrateInPassDialog(); }

    Ref<Button> buyButton;
    Ref<Text> priceText;
};
KIVO_COMPONENT(BattlePassPurchaseBoostDialog)

// --- a new season

void BattlePassInfoDialog::Describe(Fields& f) {
    PassOfferDialog::Describe(f);
    f("titleText", titleText).Required()("playButton", playButton).Required();
    f("whenBoosted", whenBoosted)("whenOwned", whenOwned)("whenNotOwned", whenNotOwned)("untilBoosted", untilBoosted);
    f("dicePreviews", dicePreviews);
    f("boardPreview", boardPreview).Required()("tablePreview", tablePreview).Required();
}

// Having the boost implies having the ticket, so exactly one of the first three groups is shown.
// untilBoosted overlaps the other two: a player with just the ticket sees whenOwned and
// untilBoosted.
void BattlePassInfoDialog::Start() {
    if (!Begin())
        return;
    ShowAll(whenBoosted, pass->DidPurchaseBoost());
    ShowAll(whenOwned, pass->DidBuyPass() && !pass->DidPurchaseBoost());
    ShowAll(whenNotOwned, !pass->DidBuyPass());
    ShowAll(untilBoosted, !pass->DidPurchaseBoost());
    ShowSeasonItems();
    // _playOverriden is read at the click, but the texts below read it now. Setting it after Start
    // would change what the button does and not what it says.
    playButton->OnClick(this, [this] { _playOverriden ? Close() : Play(); });
    if (_playOverriden) {
        titleText->SetText(pass->SeasonName());
        playButton->GetComponentInChildren<Text>(true)->SetText(LocText::OK_BUTTON());
    }
    Analytics::Event("BattlePass_InfoDialogShown");
    prompts->MarkShown(PassPrompts::InfoKey);
}

// An inactive preview counts as free and an active one as taken, so the template must hold them
// all inactive at first. The first board and the first table win, and later ones find their place
// taken.
void BattlePassInfoDialog::ShowSeasonItems() {
    // Returns whether the reward was placed, which lets the loop over the dice previews stop at
    // the first free one. With two previews, a third dice is left out.
    const auto fill = [](const Ref<RewardView>& preview, const PassReward& reward) {
        if (preview->Owner().IsActiveSelf())
            return false;
        preview->SetActive(true);
        preview->Set(reward);
        return true;
    };
    const std::vector<RewardSummaryEntry> rewards = SummariseRewards(pass->PaidRewards());
    for (const auto& [reward, wildCards] : rewards) {
        const std::string collection =
            reward->CollectableReward ? std::string(reward->CollectableReward->CollectionId) : "";
        if (collection == CollectionIds::Boards)
            fill(boardPreview, reward);
        else if (collection == CollectionIds::Tables)
            fill(tablePreview, reward);
        else if (reward->DiceToUnlock > 0)
            for (const Ref<RewardView>& preview : dicePreviews)
                if (fill(preview, reward))
                    break;
    }

    // Whoever has all items of a returning season sees what else it brings.
    std::vector<Ref<RewardView>> previews = dicePreviews;
    previews.insert(previews.end(), {boardPreview, tablePreview});
    // Here the kinds no longer matter: entries go into the previews in order, until either runs
    // out. Four previews and three entries fill the first three.
    if (std::ranges::none_of(previews, [](const auto& preview) { return preview->Owner().IsActiveSelf(); }))
        for (std::size_t i = 0; i < std::min(previews.size(), rewards.size()); ++i)
            fill(previews[i], rewards[i].reward);
}

// A season that brings a table introduces itself with that.
class BattlePassNewTableDialog : public PassOfferDialog {
public:
    void Describe(Fields& f) override {
        PassOfferDialog::Describe(f);
        f("buyButton", buyButton)
            .Required()("tablePreview", tablePreview)
            .Required()("tableName", tableName)
            .Required();
    }

    // Marked before the checks, unlike in the other dialogs, so it counts as shown even if it
    // closes at once.
    void Start() override {
        prompts->MarkShown(PassPrompts::InfoKey);
        if (!Begin())
            return;
        // A season without a table has nothing to introduce here, so the dialog closes.
        const auto table = prompts->GetCurrentPassTable();
        if (!table) {
            Log::Error("You shouldnt be showing dialog in that case");
            return Close();
        }
        tablePreview->Set(table->LoadMaterialsSource());
        tableName->SetText(table->LocalizedName());
        if (pass->DidBuyPass())
            buyButton->GetComponentInChildren<Text>(true)->SetText(LocText::PLAY_BUTTON());
        // The ticket is checked again at the click, so the action follows what is owned then; the
        // label was set at the start.
        buyButton->OnClick(this, [this] { pass->DidBuyPass() ? Play() : OpenPurchase(); });
    }

private:
    Ref<Button> buyButton;
    Ref<TableRenderSingleFrameUI> tablePreview;
    Ref<Text> tableName;
};
KIVO_COMPONENT(BattlePassNewTableDialog)

// The season's page among the menu's adverts.
class BattlePassAdvertPage : public PassScreen {
public:
    void Describe(Fields& f) override {
        PassScreen::Describe(f);
        f("upperText", upperText).Required()("bottomButton", bottomButton).Required();
    }

    // Draws once and then again at each event that may alter the offer. The button looks up the
    // purchases when pressed, and with both bought it does nothing.
    void Start() override {
        Show();
        informer->OnEnded.Subscribe(this, &BattlePassAdvertPage::Show);
        representation->OnChanged.Subscribe(this, &BattlePassAdvertPage::Show);
        container->Get<MainServerConnection>()->BattlePassService->OnBattlePassPurchaseProcessed.Subscribe(
            this, &BattlePassAdvertPage::Show);
        bottomButton->OnClick(this, [this] {
            if (!pass->DidBuyPass())
                OpenPurchase();
            else if (!pass->DidPurchaseBoost())
                OpenBoostPurchase();
        });
    }

private:
    // Safe to call repeatedly: ChangeDress returns early within a season. With no pass to display,
    // the last look is kept and just the texts and the button are updated.
    void Show() {
        using enum BattlePassAdvertPageLogic::State;
        if (pass->CanDisplayEvent())
            ChangeDress();
        const auto state = container->Get<BattlePassAdvertPageLogic>()->GetState();
        bottomButton->SetActive(state != ShouldntShow); // there is nothing left to buy
        // States without a text of their own get an empty one, so nothing remains from the state
        // before.
        upperText->SetText(state == AdvertBoostAnytime                   ? LocText::BOOST_YOUR_TICKET()
                               : state == AdvertLastTwoWeeksNormalTicket ? LocText::GET_YOUR_TICKET_SEASON_PASS()
                               : state == AdvertFirstWeekNormalTicket    ? LocText::NEW_SEASON_STARTED()
                                                                         : "");
        // Just the boost state is labelled as a boost; all others offer the ticket.
        bottomButton->GetComponentInChildren<Text>(true)->SetText(
            Translator::T(state == AdvertBoostAnytime ? "BOOST" : "BUY_TICKET"));
    }

    Ref<Text> upperText;
    Ref<Button> bottomButton;
};
KIVO_COMPONENT(BattlePassAdvertPage)

}
