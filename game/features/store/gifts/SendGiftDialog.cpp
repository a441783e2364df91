/*
 * Lets a player pick a gift and a wrapping, write a message and buy, and invites the receiver of a
 * gift to do the same in return. Start wires the choices and picks the first of each; a selection
 * is stored and the marks of its list are redrawn. Send first declares recipient, wrapping and
 * message to the server and starts the store purchase when that has succeeded, since the purchase
 * itself carries no more than the product id and an origin. GiftRepayDialog joins this path by
 * creating a SendGiftDialog and giving it the recipient.
 */
#include "game/features/store/gifts/SendGiftDialog.h"
#include "engine/core/Utf.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/GiftPurchaseService.h"

namespace kivo {

KIVO_ASSET(GiftSpriteList)
KIVO_COMPONENT(GiftItem)
KIVO_COMPONENT(GiftPackagingItem)
KIVO_COMPONENT(SendGiftDialog)
KIVO_COMPONENT(GiftRepayDialog)

void GiftSpriteList::Describe(Fields& f) {
    f("_giftSprites", _giftSprites).Required();
}

// With four sprites, ids 0 to 3 give their own, while 4 or -1 gives entry 0. The list must not be
// empty, or at(0) throws.
const std::shared_ptr<Sprite>& GiftSpriteList::Get(int packageId) const {
    return _giftSprites.at(packageId >= 0 && packageId < std::ssize(_giftSprites) ? packageId : 0);
}

void GiftChoice::Describe(Fields& f) {
    f("_selection", _selection).Required();
}

void GiftItem::Describe(Fields& f) {
    GiftChoice::Describe(f);
    // The two coin texts come after Required and may be absent, so Start tests them before use.
    f("_productId", _productId)("_priceText", _priceText)
        .Required()("_coinsText", _coinsText)("_giftCoinsText", _giftCoinsText);
}

void GiftItem::Inject(Container& c) {
    c(store);
}

void GiftItem::Start() {
    _priceText->SetText(store->GetLocalizedPriceOfProduct(ProductId()));
    const auto item = store->GetPurchaseItemInfo(ProductId());
    if (item && _coinsText)
        _coinsText->SetText(GameUtil::FormatChips(item->Coins));
    // Without a gift part, or with 0 coins in it, the text is left as it was instead of showing a
    // zero.
    if (item && item->Gift && item->Gift->Coins > 0 && _giftCoinsText)
        _giftCoinsText->SetText(GameUtil::FormatChips(item->Gift->Coins));
}

void GiftPackagingItem::Describe(Fields& f) {
    GiftChoice::Describe(f);
    f("_packageType", _packageType)("_packageImg", _packageImg).Required();
}

void GiftPackagingItem::Inject(Container& c) {
    c(wrappings);
}

void SendGiftDialog::Describe(Fields& f) {
    f("_packages", _packages)("_gifts", _gifts)("_maxMessageLength", _maxMessageLength)("_messageInput", _messageInput);
    f("_counterText", _counterText)("_priceText", _priceText)("_recipientView", _recipientView);
    f("_sendButton", _sendButton)("_canvasGroup", _canvasGroup);
}

// Until this has been called with a user, IsGiftValid fails and the send button stays disabled.
void SendGiftDialog::SetRecipient(const Shared<DataMainServer::UserRep>& userRep) {
    _recipientUserRep = userRep;
    _recipientView->Set(userRep);
}

void SendGiftDialog::Start() {
    Analytics::Event("GiftSendDialog_Opened");
    for (const Ref<GiftItem>& gift : _gifts)
        gift->GetComponent<Button>()->OnClick(this, [this, item = gift.Get()] { SelectGift(item); });
    for (const Ref<GiftPackagingItem>& package : _packages)
        package->GetComponent<Button>()->OnClick(this, [this, item = package.Get()] { SelectPackage(item); });
    // Both lists need at least one entry, as at(0) throws on an empty one. Choosing here also
    // fills the price text and leaves neither selection null.
    SelectGift(_gifts.at(0));
    SelectPackage(_packages.at(0));
    _sendButton->OnClick(this, &SendGiftDialog::Send);

    // Run once by hand below, because the subscription reports later changes and not the text
    // already there. An empty message with a limit of 100 shows 0/100.
    const auto count = [this] { _counterText->SetText(Format("{0}/{1}", MessageLength(), _maxMessageLength)); };
    _messageInput->characterLimit = _maxMessageLength;
    _messageInput->changed.Subscribe(this, count);
    count();
}

// Goes through the whole list, so the mark on the former choice is cleared in the same pass. The
// price depends on the gift alone, which is why SelectPackage leaves it be.
void SendGiftDialog::SelectGift(const Ref<GiftItem>& gift) {
    _selectedGift = gift;
    for (const Ref<GiftItem>& one : _gifts)
        one->SetSelected(one == gift);
    _priceText->SetText(scene->Get<IAPStore>()->GetLocalizedPriceOfProduct(gift->ProductId()));
}

void SendGiftDialog::SelectPackage(const Ref<GiftPackagingItem>& package) {
    _selectedPackage = package;
    for (const Ref<GiftPackagingItem>& one : _packages)
        one->SetSelected(one == package);
}

// Counts UTF-16 units, not visible characters: a smiley outside the basic plane takes two, so 50
// of them fill a limit of 100.
int SendGiftDialog::MessageLength() const {
    return static_cast<int>(Utf16Length(_messageInput->GetText()));
}

bool SendGiftDialog::IsGiftValid() const {
    return _selectedGift && _selectedPackage && _recipientUserRep && MessageLength() <= _maxMessageLength;
}

void SendGiftDialog::Send() {
    // Update sets the button once a frame, and the message or choice may have changed since, so
    // the check is repeated.
    if (!IsGiftValid())
        return;
    // Locked while the request is under way, so that the gift bought is the one chosen when the
    // declaration was sent. Both outcomes must unlock it again.
    _canvasGroup->SetInteractable(false);
    DataMainServer::GiftPurchase::DeclareGiftReq request;
    request.RecipientUserId = _recipientUserRep->UserId;
    request.PackageId = _selectedPackage->PackageType();
    request.Message = _messageInput->GetText();
    scene->Get<MainServerConnection>()
        ->GiftPurchaseService->DeclareGift(request)
        .SetTarget(this)
        .OnComplete([this] {
            Analytics::Event("GiftDeclareSuccess");
            _canvasGroup->SetInteractable(true);
            if (scene->Get<IDialog>()->CurrentState() == DialogState::SHOWN) // unless he has left meanwhile
                scene->Get<IAPStore>()->PurchaseProduct(_selectedGift->ProductId(), "SendGiftDialog");
        })
        .OnFailed([this] { _canvasGroup->SetInteractable(true); });
}

void GiftRepayDialog::Describe(Fields& f) {
    f("_userView", _userView).Required()("_sendGiftButton", _sendGiftButton).Required();
}

void GiftRepayDialog::Inject(Container& c) {
    c(dialogManager);
}

void GiftRepayDialog::Start() {
    Analytics::Event("GiftRepayDialog_Showed");
}

void GiftRepayDialog::Set(const Shared<DataMainServer::UserRep>& recipientUserRep) {
    _userView->Set(recipientUserRep);
    // The handler keeps its own shared copy of the user, as the parameter is a reference that may
    // not outlast this call.
    _sendGiftButton->OnClick(this, [this, recipientUserRep] {
        Analytics::Event("GiftRepayDialog_RepayClicked");
        dialogManager->CreateDialog<SendGiftDialog>()->SetRecipient(recipientUserRep);
    });
}

}
