/*
 * Runs offers whose face is a downloaded picture. Start calls Load, which parses the event's JSON
 * and passes its picture address to LoadPicture; the content stays hidden until ShowPicture
 * reveals it or closes the dialog. Start meanwhile sets up the buttons without waiting for the
 * picture. In the selling dialog the price segment names the product, while the event sets the
 * picture, the button colour and the timer.
 */
#include "game/features/store/offers/WebImageDialogs.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "game/features/store/piggy_bank/PiggyBankDialog.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/content/Images.h"
#include "game/foundation/content/WebContentLoaderDisk.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/purchases/Discounts.h"
#include "game/services/purchases/IAPStore.h"
#include "game/services/purchases/PricingSegmentRepresentation.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(WebImageOfferDialog)
KIVO_COMPONENT(WebImageFriendInviteDialog)
KIVO_COMPONENT(WebImagePiggyBankDialog)

void WebImageDialog::Describe(Fields& f) {
    GameEventOfferDialog::Describe(f);
    f("offerImage", offerImage)("backgroundGroup", backgroundGroup)("contentGroup", contentGroup)("loadingPanel",
                                                                                                  loadingPanel);
}

// False means that the dialog is already closing, so callers just return. A missing event or
// unreadable data arrives as an empty address and ends the same way. True says only that the
// picture was asked for; it may still fail later and close the dialog in ShowPicture.
bool WebImageDialog::LoadPicture(const std::string& address, bool keepOnDisk) {
    // In bytes: 4 << 20 is 4,194,304.
    constexpr std::size_t largestPicture = 4 << 20;
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        CloseDialog();
        return false;
    }
    // The waiting state is set before the request, so that an answer arriving at once isn't
    // covered up again.
    backgroundGroup->SetInteractable(false);
    contentGroup->SetActive(false);
    loadingPanel->SetActive(true);
    const WebContentLoader::Listener show(this, [this](const ContentBytes& bytes) {
        // The size is checked here for both loaders, as the disk loader below isn't given the
        // limit. Bytes that are too many are passed on as null, just like missing ones.
        StartRoutine(ByteArrayExtensions::Unpack(bytes && bytes->size() <= largestPicture ? bytes : nullptr,
                                                 {this, &WebImageDialog::ShowPicture}));
    });
    if (keepOnDisk)
        scene->Get<IWebContentLoaderDisk>("WebContentLoaderDiskWebOffers")
            ->LoadContent(address, show, Constants::WEB_IMAGE_OFFER_TIMEOUT, true);
    else
        scene->Get<WebContentLoader>()->LoadContent(address, show, Constants::WEB_IMAGE_OFFER_TIMEOUT, true, true,
                                                    largestPicture);
    return true;
}

void WebImageDialog::ShowPicture(const std::shared_ptr<Sprite>& picture) {
    constexpr float smallestPicture = 16;
    // The smaller side decides: 300 by 10 closes the dialog, 16 by 16 passes. This also keeps a
    // zero height out of the division below.
    if (!picture || std::min(picture->Size().x, picture->Size().y) < smallestPicture)
        return CloseDialog();
    offerImage->SetSprite(picture);
    // Width over height, so 640 by 320 gives 2 and the picture isn't stretched. An image without a
    // fitter keeps its own shape.
    if (const auto fitter = offerImage->GetComponent<AspectRatioFitter>())
        fitter->ratio = picture->Size().x / picture->Size().y;
    backgroundGroup->SetInteractable(true);
    loadingPanel->SetActive(false);
    contentGroup->SetActive(true);
    Tween::Fade(contentGroup, 1, 0.15f).From(0.0f).Ease(Ease::OutSine);
}

void WebImageOfferDialog::Describe(Fields& f) {
    WebImageDialog::Describe(f);
    product.Describe(f);
    f("greenBuyButton", greenBuyButton).Required()("redBuyButton", redBuyButton).Required();
}

void WebImageOfferDialog::Start() {
    auto* store = scene->Get<IAPStore>();
    // Without a segment there is no product to sell, so the dialog closes before any picture is
    // asked for.
    const auto segment = scene->Get<PricingSegmentRepresentation>()->Offer();
    if (!segment || !store->IsSupported())
        return CloseDialog();
    const auto offer = Load<WebImageOfferData>(true);
    // Load has already closed the dialog in this case.
    if (!offer)
        return;
    analyticsOfferName = IsBlank(offer->analyticsOfferName) ? "?" : offer->analyticsOfferName;
    product.productIdNew.ProductId = segment->ProductId;
    product.productIdOriginalSameCoins.ProductId = segment->ProductIdBeforeDiscount;
    // The event's old product id serves only as a flag here; the ids themselves come from the
    // segment.
    product.isDiscount = !offer->productIdOld.empty();
    // The larger of the event's and the segment's multipliers wins, held between 0 and 10: 0.5 and
    // 1 give 1, while 12 and 1 give 10.
    product.coinsMultiplier = std::clamp(
        std::max(offer->extraCoinsMultiplier, static_cast<float>(segment->ExtraCoinsMultiplier)), 0.0f, 10.0f);

    if (timer)
        timer->SetActive(offer->showTimer);
    greenBuyButton->SetActive(offer->buyButtonColor == BuyButtonColor::GREEN);
    redBuyButton->SetActive(offer->buyButtonColor == BuyButtonColor::RED);
    const Ref<Button>& buyButton = offer->buyButtonColor == BuyButtonColor::RED ? redBuyButton : greenBuyButton;
    buyButton->OnClick(this, &WebImageOfferDialog::OnBuyClick);
    // The price belongs on the button that was chosen, so this must be set before Show writes the
    // texts.
    product.priceText = buyButton->GetComponentInChildren<Text>(true);

    // Static, so the lambda below can use it without a capture; with one it wouldn't convert to
    // the plain function pointer that Show takes.
    static constexpr float round[] = {0.5f, 0.2f, 0.8f};
    product.Show(*store, *this, [](float discount) { return Discounts::RoundToValues(discount, round, 0.02f); });
}

void WebImageOfferDialog::OnBuyClick() {
    // Stops before the click is logged, so the event counts only clicks that go on to a purchase
    // attempt.
    if (!scene->Get<IAPStore>()->IsSupportedElseSaySo())
        return;
    Analytics::Event("WebImageOfferData_BuyClick",
                     {{"offerData.productId", product.productIdNew.ProductId},
                      {"offerName", analyticsOfferName},
                      {"offerOrigin", OfferOrigin}});
    // The purchase carries the origin with this dialog's name appended, unlike the bare one in the
    // event above.
    product.Buy(*scene, gameEvent, PurchaseOrigin());
}

void WebImageFriendInviteDialog::Describe(Fields& f) {
    WebImageDialog::Describe(f);
    f("UI_Invite", &WebImageFriendInviteDialog::UI_Invite);
}

void WebImageFriendInviteDialog::UI_Invite() {
    // Queued at index 0, before this dialog closes.
    scene->Get<StartSequence>()->InsertDialog(0, std::string("UI/SpecialOffers/Dialogs/FriendInviteDialog"));
    CloseDialog();
}

void WebImagePiggyBankDialog::Describe(Fields& f) {
    WebImageDialog::Describe(f);
    f("greenBreakButton", greenBreakButton).Required()("redBreakButton", redBreakButton).Required();
}

void WebImagePiggyBankDialog::Start() {
    const auto offer = Load<WebImagePiggyBankData>(false);
    if (!offer)
        return;
    greenBreakButton->SetActive(offer->buttonColor == BreakButtonColor::GREEN);
    redBreakButton->SetActive(offer->buttonColor == BreakButtonColor::RED);
    // Both get the handler, since the one left inactive can't be clicked.
    for (const Ref<Button>& button : {greenBreakButton, redBreakButton})
        button->OnClick(this, &WebImagePiggyBankDialog::OnBreakClick);
}

void WebImagePiggyBankDialog::OnBreakClick() {
    Analytics::Event("WebImagePiggyBank_BreakClick");
    // PiggyBankDialog checks the store in its own Start, so it isn't checked here. This dialog
    // stays open beneath.
    PiggyBankDialog::Open(*scene, PurchaseOrigin());
}

}
