/*
 * Sells the offer the server has picked for the just-gin event and reports back when it has been
 * bought. The view declares the rewards and starts the purchase; on success, the informer works
 * out from the product and the recent declarations which offer it was, and marks it as used. The
 * server's answer goes into NonStandardModeState, the storage whose changes the view follows. The
 * piggy dialog reads the same state to show the bank with its extra.
 */
#include "game/features/events/just_gin/JustGinOffers.h"
#include "game/features/store/piggy_bank/PiggyBankDialog.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/PiggyBankInfoRepresentation.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PersonalizedPurchases.h"
#include "protocol/clients/NonStandardGameModeService.h"

namespace kivo {

KIVO_COMPONENT(NonStandardModeEventOffersView)
KIVO_COMPONENT(NonStandardModeEventPiggyDialog)

namespace mode_records = DataMainServer::NonStandardGameMode;

namespace {

// Giftboxes and charges are sold under this one product, so the product id can't tell them apart
// afterwards. Purchased relies on the declared rewards for that.
constexpr const char* modeOfferProduct = IAPProductIdList::PersonalizedTier2;

// Used both to declare the purchase and to find that declaration again, so buying and recognising
// can't drift apart. PackOfCharges serves the same two ends.
PersonalizedIapRewards TwoGiftboxes() {
    PersonalizedIapRewards rewards;
    rewards.Giftboxes[DataMainServer::Giftboxes::GiftboxType::NORMAL_TIER2] = 2;
    return rewards;
}

PersonalizedIapRewards PackOfCharges(int count) {
    PersonalizedIapRewards rewards;
    rewards.Charges = count;
    return rewards;
}

}

void NonStandardModeEventOfferUsedInformServer::Initialize() {
    project->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, &NonStandardModeEventOfferUsedInformServer::Purchased);
}

void NonStandardModeEventOfferUsedInformServer::Purchased(const std::string& productId,
                                                          const ProcessPurchaseRes& answer) {
    using mode_records::OfferToShow;
    const auto mode = project->Get<NonStandardModeState>()->Data;
    // Purchases outside the event, or before the mode's state is there, use up no offer.
    if (!mode || !project->Get<GameEventsManager>()->IsEventActive(GameEventId::JUST_GIN_GAME))
        return;
    // A piggy purchase counts only while the piggy offer is the one shown, and only if coins
    // really came out of the bank.
    if (mode->OfferToShow == OfferToShow::Piggy && answer.PurchasedPiggyBankCoinAmount > 0 &&
        IAPProductIdPrefixes::IsPiggyBreak(productId))
        return MarkAsUsed(OfferToShow::Piggy, "PiggyPurchaseNonStandardGameEvent");

    // Looks for a declaration of exactly these rewards under the bought product, no older than
    // five minutes.
    const auto declared = [&](const PersonalizedIapRewards& rewards) {
        return project->Get<PersonalizedPurchaseDeclarationHistory>()->TryGetRecentDeclaration(
            rewards, productId, TimeSpan::FromMinutes(5));
    };
    const auto charges = declared(PackOfCharges(mode->ChargesOffer)), giftboxes = declared(TwoGiftboxes());
    // If both packs were declared within that time, the newer declaration is taken as the one paid
    // for. With charges declared at 12:01 and giftboxes at 12:03, the giftboxes are marked; at
    // equal times they win as well.
    if (charges && (!giftboxes || charges->DeclarationDateUtc > giftboxes->DeclarationDateUtc))
        MarkAsUsed(OfferToShow::Charges, "ChargesPurchaseNonStandardGameEvent");
    else if (giftboxes)
        MarkAsUsed(OfferToShow::Giftbox, "Giftboxes2for1PurchaseNonStandardGameEvent");
}

void NonStandardModeEventOfferUsedInformServer::MarkAsUsed(mode_records::OfferToShow offer,
                                                           const char* analyticsEvent) {
    // The event is logged before the request goes out, so it does not depend on the server's
    // answer.
    Analytics::Event(analyticsEvent);
    mode_records::MarkOfferAsUsedReq request;
    request.OfferToShow = offer;
    project->Get<MainServerConnection>()
        ->NonStandardGameModeService->MarkOfferAsUsed(request)
        .SetTarget(this)
        .DelayUntilAuthenticated()
        .TakeLateAnswer()
        .OnComplete([this](const mode_records::MarkOfferAsUsedRes& answer) {
            // The answer brings the mode's new state, which replaces the stored one and with it
            // the offer just used.
            project->Get<NonStandardModeState>()->Set(
                static_cast<const Shared<mode_records::NonStandardGameModeAuthInfo>&>(answer.NewAuthInfo));
        });
}

void NonStandardModeEventOffersView::Describe(Fields& f) {
    f("piggyView", piggyView)("giftboxView", giftboxView)("chargesView", chargesView)("noOfferView", noOfferView);
    f("percentageText", percentageText)("giftboxPriceText", giftboxPriceText)("chargesCountText", chargesCountText);
    f("chargesPriceText", chargesPriceText)("giftboxButton", giftboxButton)("chargesButton", chargesButton);
    f("piggyButton", piggyButton);
}

void NonStandardModeEventOffersView::Inject(Container& c) {
    scene = &c;
    c(dialog, mode);
}

void NonStandardModeEventOffersView::Start() {
    auto* store = scene->Get<IAPStore>();
    const auto buy = [this](const PersonalizedIapRewards& rewards) {
        scene->Get<PersonalizedIAPHelper>()->DeclareAndPurchase(rewards, modeOfferProduct, "BlitzDialog");
    };
    piggyButton->OnClick(this, [this] { PiggyBankDialog::Open(*scene, "BlitzDialog"); });
    giftboxButton->OnClick(this, [buy] { buy(TwoGiftboxes()); });
    // The count is read at the click, so it is the one of the current state and not of the moment
    // the view was opened.
    chargesButton->OnClick(this, [this, buy] { buy(PackOfCharges(mode->Data->ChargesOffer)); });
    // Both packs share one product, hence one price.
    for (const Ref<Text>& price : {giftboxPriceText, chargesPriceText})
        price->SetText(store->GetLocalizedPriceOfProduct(modeOfferProduct));
    // Refresh serves both the first drawing and later changes, such as the new state that follows
    // a purchase.
    mode->OnChanged.Subscribe(this, &NonStandardModeEventOffersView::Refresh);
    Refresh();
}

void NonStandardModeEventOffersView::Refresh() {
    using mode_records::OfferToShow;
    // The state can also vanish while the view is open; nothing below could be drawn without it.
    if (!mode->Data)
        return dialog->CloseDialog();
    const OfferToShow offer = mode->Data->OfferToShow;
    piggyView->SetActive(offer == OfferToShow::Piggy);
    giftboxView->SetActive(offer == OfferToShow::Giftbox);
    chargesView->SetActive(offer == OfferToShow::Charges);
    // Covers values outside the range from Piggy to Charges, so an offer unknown to this view
    // shows the empty panel. This depends on the enum keeping Giftbox between the two.
    noOfferView->SetActive(offer < OfferToShow::Piggy || offer > OfferToShow::Charges);
    // The extra is a fraction: 0.25 is shown as +25%.
    percentageText->SetText(Format("+{0:0}%", mode->Data->PiggyExtraEarningPercentage * 100));
    chargesCountText->SetText(GameUtil::FormatChips(mode->Data->ChargesOffer));
}

void NonStandardModeEventPiggyDialog::Describe(Fields& f) {
    f("breakButton", breakButton)("withExtraText", withExtraText)("withoutExtraText", withoutExtraText)("winText",
                                                                                                        winText);
}

void NonStandardModeEventPiggyDialog::Start() {
    const auto mode = scene->Get<NonStandardModeState>()->Data;
    const auto piggy = scene->Get<PiggyBankInfoRepresentation>()->PiggyBankInfo;
    if (!mode)
        Log::Error("_repStorage?.Data == null");
    // Without the mode, the bank or a working store there is nothing to break, so the dialog
    // closes. A missing mode alone is logged as an error.
    if (!mode || !piggy || !scene->Get<IAPStore>()->IsSupported())
        return GetComponent<IDialog>()->CloseDialog();
    const double extra = mode->PiggyExtraEarningPercentage;
    breakButton->SetExtraPiggyMultiplier(extra);
    // With an extra of 0.25 and 40,000 coins in the bank, the texts read 50,000 with and 40,000
    // without. The sum is cut to whole coins, while the percentage below is rounded to the nearest
    // whole.
    withExtraText->SetText(
        CoinFormats::ComaSeparated(static_cast<std::int64_t>((extra + 1) * piggy->PiggyBankTotalCoins)));
    withoutExtraText->SetText(CoinFormats::ComaSeparated(piggy->PiggyBankTotalCoins));
    winText->SetText(
        Translator::T("BREAK_NOW_AND_GET_X_MORE", Format("{0}%", std::lrint(static_cast<float>(extra * 100)))));
}

}
