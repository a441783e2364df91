/*
 * Decides when the piggy bank shows itself, which dialog it gets, and runs the purchase that
 * breaks it. Open asks PiggyBankDialogName for the dialog and stores the origin; the dialog's
 * Start then activates one button variant and hands the origin on to it. That button buys, and the
 * dialog closes when the store reports its product as bought. Start also raises the shown count,
 * which ShouldShowPiggyBankDialog reads the next time. The breaking dialog is a separate animation
 * that closes itself.
 */
#include "game/features/store/piggy_bank/PiggyBankDialog.h"
#include "engine/motion/Tween.h"
#include "engine/phone/Phone.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/configuration/FirebaseInitializer.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/foundation/storage/FeatureAuthStateRepStorage.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/player/inventory/PiggyBankInfoRepresentation.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/purchases/Discounts.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(PiggyBankBreakButton)
KIVO_COMPONENT(PiggyBankDialog)
KIVO_COMPONENT(PiggyBankBreakingDialog)

std::string PiggyBankDialogName::Get() const {
    namespace mode = DataMainServer::NonStandardGameMode;
    const auto state = project->Get<FeatureAuthStateRepStorage<mode::NonStandardGameModeAuthInfo>>()->Data;
    // Just gin outranks a full piggy, but needs both the player's own offer state and the running
    // event. Without a state the choice falls to full or not full.
    if (state && state->OfferToShow == mode::OfferToShow::Piggy &&
        project->Get<GameEventsManager>()->IsEventActive(GameEventId::JUST_GIN_GAME))
        return "UI/PiggyBank/JustGinEventPiggyDialog";
    return project->Get<PiggyBankInfoRepresentation>()->IsPiggyFull() ? "UI/PiggyBank/FullPiggyBankDialog"
                                                                      : "UI/PiggyBank/PiggyBankDialog";
}

void PiggyBankBreakButton::Describe(Fields& f) {
    f("productId", productId).Required()("priceText", priceText).Required()("analyticsOfferName", analyticsOfferName);
}

void PiggyBankBreakButton::Inject(Container& c) {
    c(store);
}

void PiggyBankBreakButton::Start() {
    GetComponent<Button>()->OnClick(this, &PiggyBankBreakButton::Buy);
    priceText->SetText(store->GetLocalizedPriceOfProduct(productId.ProductId));
    // Fills a gap only. ChooseButton may write Origin before or after this, and Buy reads it at
    // the click, so the order of the two Starts doesn't matter.
    if (Origin.empty())
        Origin = "PiggyBankBreakButton";
}

void PiggyBankBreakButton::Buy() {
    Analytics::Event("PiggyBankDialog_BuyClick",
                     {{"offerName", analyticsOfferName},
                      {"piggyBankOrigin", Origin},
                      {"extraPiggyMultiplier", _extraPiggyMultiplier}});
    PurchaseExtraData extra;
    // The same multiplier goes to analytics and to the purchase; it is 0 unless
    // SetExtraPiggyMultiplier was called.
    extra.ExtraPiggyMultiplier = _extraPiggyMultiplier;
    store->PurchaseProduct(productId.ProductId, Origin, extra);
}

// The more it holds beside the player's own coins, the more often it shows itself.
bool PiggyBankDialog::ShouldShowPiggyBankDialog(const Occasion& o) {
    // These two refuse whatever the ratio. Earned coins equal to the base pass.
    if (o.level < 5 || o.earnedCoins < o.baseCoins)
        return false;
    // A player with no coins and a filled piggy gets infinity, and so the most frequent showing;
    // with both empty the ratio is 0. 5000 in the piggy against 2000 owned gives 2.5.
    const double ratio = o.coins > 0 ? static_cast<double>(o.totalCoins) / static_cast<double>(o.coins)
        : o.totalCoins > 0           ? HUGE_VAL
                                     : 0;
    // The first showing waits for no launch count, as long as the piggy holds at least what the
    // player has.
    if (ratio >= 1 && !o.wasEverShown)
        return true;
    // Here a return to the menu can show it as well: launches 0, 5, 10 and so on do, even when the
    // app wasn't freshly started.
    if (ratio > 100 || o.isFull)
        return o.freshLaunch || o.menuLaunchTimes % 5 == 0;
    // The bounds are strict: exactly 10 gives 6, exactly 2 gives 9 and exactly 1 gives 12. With a
    // ratio of 2.5 it shows at app start 12 but not at 13.
    const int everyStarts = ratio > 10 ? 3 : ratio > 2 ? 6 : ratio > 1 ? 9 : 12;
    return o.freshLaunch && o.appStartCount % everyStarts == 0;
}

bool PiggyBankDialog::ShouldShowPiggyBankDialog(Container& scene, bool freshLaunch, int menuLaunchTimes) {
    const auto& user = scene.Get<UserRepStorage>()->UserRepData();
    const auto* piggy = scene.Get<PiggyBankInfoRepresentation>();
    const auto& info = piggy->PiggyBankInfo;
    const LocalStats& stats = scene.Get<LocalStatsService>()->Stats();
    // The user and the info may both be missing, and are tested before they are read. Occasion is
    // filled by position, and its neighbours share types, so two swapped values would still
    // compile.
    return user && info &&
        ShouldShowPiggyBankDialog({user->Level, user->Coins, info->PiggyBankUserEarnedCoins, info->PiggyBankBaseCoins,
                                   info->PiggyBankTotalCoins, piggy->IsPiggyFull(), stats.PiggyBankDialogShownCount > 0,
                                   freshLaunch, menuLaunchTimes, stats.AppStartCount});
}

std::optional<float> PiggyBankDialog::ShouldShowDiscountTag(Container& scene, const IAPProductId& productId) {
    const auto& info = scene.Get<PiggyBankInfoRepresentation>()->PiggyBankInfo;
    if (!info)
        return std::nullopt;
    const IAPStore& store = *scene.Get<IAPStore>();
    const Discounts::Reference pack = Discounts::SmallestCoinPack(store);
    // Weighs the piggy's price and contents against those of the smallest pack, so the value
    // changes as the piggy fills.
    const float value = Discounts::CalculateDiscount(
        pack.price, pack.amount, store.GetPriceOfProduct(productId.ProductId), info->PiggyBankTotalCoins);
    // The setting is a percentage and the value a fraction: the default 50 becomes 0.5, which a
    // value of 0.6 passes.
    const float threshold = FirebaseRemote::Float(FirebaseRemoteKeys::PiggyShowDiscountTagMinimalPercentage,
                                                  DEFAULT_SHOW_TAG_PERCENTAGE_THRESHOLD) /
        100;
    // A threshold of 0 or less turns the tag off rather than showing it at any value.
    return threshold > 0 && value >= threshold ? std::optional(value) : std::nullopt;
}

Ref<IDialog> PiggyBankDialog::Open(Container& scene, const std::string& origin) {
    const Ref<IDialog> dialog = scene.Get<DialogManager>()->CreateDialog(scene.Get<PiggyBankDialogName>()->Get());
    // ChooseButton builds the buttons' origin from this during Start, so it must be set before
    // Start runs.
    dialog->GetComponent<PiggyBankDialog>()->PiggyBankOrigin = origin;
    return dialog;
}

void PiggyBankDialog::Describe(Fields& f) {
    f("productId", productId)("totalCoinsText", totalCoinsText)("buyButtonVariants", buyButtonVariants).Required();
    f("infoButton", infoButton)("valueTag", valueTag)("tagText", tagText);
}

void PiggyBankDialog::Start() {
    const auto& info = scene->Get<PiggyBankInfoRepresentation>()->PiggyBankInfo;
    // Comes before the count below, so a dialog that closes here doesn't use up the player's first
    // showing.
    if (!scene->Get<IAPStore>()->IsSupported() || !info)
        return scene->Get<IDialog>()->CloseDialog();
    scene->Get<LocalStatsService>()->Modify([](LocalStats& stats) { ++stats.PiggyBankDialogShownCount; });
    scene->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, [this](const std::string& bought, const auto&) {
        // Another product's purchase leaves the dialog open, so this id has to match the one its
        // buttons sell.
        if (bought == productId.ProductId)
            scene->Get<IDialog>()->CloseDialog();
    });

    const std::int64_t buttonVersion = ChooseButton();
    if (infoButton)
        infoButton->OnClick(this,
                            [this] { scene->Get<DialogManager>()->CreateDialog("UI/PiggyBank/PiggyBankInfoDialog"); });
    totalCoinsText->SetText(CoinFormats::ComaSeparated(info->PiggyBankTotalCoins));
    if (valueTag) {
        const std::optional<float> value = ShouldShowDiscountTag(*scene, productId);
        valueTag->Owner().Parent()->SetActive(value.has_value()); // it slides within its place in the column
        if (value)
            ShowTag(*value);
    }
    // The lambda holds just the number and not the dialog, which may be closed by the time it
    // runs.
    scene->Get<FirebaseInitializer>()->RunAfterInitialized([buttonVersion] {
        Phone::Current().analytics.Send("p13n_choice",
                                        {{"p13n_name", "PiggyBankButtonColor"}, {"choice", buttonVersion}});
    });
}

// Versions count from 1: with three variants, 2 activates the one at index 1, while 0 or 4 falls
// back to 1. The corrected number is returned, so analytics gets the button that was really shown.
int PiggyBankDialog::ChooseButton() {
    int version = FirebaseRemote::Int(FirebaseRemoteKeys::PiggyBankButtonColor, 1);
    if (version < 1 || version > std::ssize(buyButtonVariants)) {
        LogUtil::LogError("Wrong firebase key for piggy bank button. Defaulting to key = 1.");
        version = 1;
    }
    for (const Ref<PiggyBankBreakButton>& button : buyButtonVariants) {
        // Inactive variants get the origin too, which spares a separate lookup of the chosen one.
        button->Origin = PiggyBankOrigin + "/" + Name();
        button->SetActive(button == buyButtonVariants[version - 1]);
    }
    return version;
}

void PiggyBankDialog::ShowTag(float value) {
    tagText->SetText(Format("{0:0%}", value));
    // The resting place is read before the tween moves the tag 400 to the right, since the slide
    // must end there.
    const Vec2 place = valueTag->GetRect().AnchoredPosition();
    Tween::AnchoredPosition(&valueTag->GetRect(), place, 0.35f)
        .From(place + Vec2(400, 0))
        .Delay(0.25f)
        .Ease(Ease::OutQuad);
    // The fade starts 0.1 s after the slide and ends at 0.525 s, before the slide stops at 0.6 s,
    // so the tag is fully visible as it settles.
    Tween::Fade(valueTag, 1, 0.175f).From(0.0f).Delay(0.35f).Ease(Ease::InSine);
}

void PiggyBankBreakingDialog::Describe(Fields& f) {
    f("piggy", piggy)("explosion", explosion)("coinsText", coinsText)("coinsGroup", coinsGroup);
}

void PiggyBankBreakingDialog::Inject(Container& c) {
    c(dialog);
}

// Start doesn't touch this text, so Set may come before or after it.
void PiggyBankBreakingDialog::Set(std::int64_t coins) {
    coinsText->SetText(Format("+{0}", GameUtil::FormatChips(coins)));
}

void PiggyBankBreakingDialog::Start() {
    // Hidden at once, because the fade that reveals the coins begins only after the burst.
    coinsGroup->alpha = 0;
    // The largest float leaves no camera a greater depth. A dialog may have no camera of its own.
    if (dialog->DialogCamera())
        dialog->DialogCamera()->depth = std::numeric_limits<float>::max();
    // Two shakes of 1 s and a swell of 0.15 s put the burst at 2.15 s. The coins are fully visible
    // at 2.4 s, and the dialog closes at 4.9 s.
    Tween::Sequence()
        .Append(Tween::ShakeRotation(piggy, Vec3(0, 0, 30), 1))
        .Append(Tween::ShakeRotation(piggy, Vec3(0, 0, 30), 1))
        .Append(Tween::Scale(piggy, 1.5f, 0.15f).Ease(Ease::InBack))
        .Call(this,
              [this] {
                  piggy->SetActive(false);
                  explosion->SetActive(true);
              })
        .Append(Tween::Fade(coinsGroup, 1, 0.25f).Ease(Ease::InSine))
        .Interval(2.5f)
        .Call(this, [this] { dialog->CloseDialog(); })
        .LinkTo(this);
}

}
