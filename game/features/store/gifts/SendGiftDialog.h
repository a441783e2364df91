/*
 * Declares what is needed to send a gift: the wrapping sprites, the two sorts of item to choose
 * from, the dialog that sends and the one that invites to it. GiftItem and GiftPackagingItem get
 * their mark from GiftChoice, but which of them is chosen is known to SendGiftDialog, whose two
 * selections feed both the validity check and the request.
 */
#pragma once
#include "engine/core/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/purchases/IAPProductIds.h"
#include "protocol/records/shared/User.h"

namespace kivo {

class CanvasGroup;
class DialogManager;
class IAPStore;
class IDialog;
class UserView;

// The wrappings of gifts, by their ids.
class GiftSpriteList : public Asset {
public:
    static constexpr char resource[] = "GiftSpriteList";
    void Describe(Fields& f) override;
    const std::shared_ptr<Sprite>& Get(int packageId) const; // the first for an unknown one

private:
    // The position in the list is the package id, so reordering the entries changes how gifts with
    // a given id look.
    std::vector<std::shared_ptr<Sprite>> _giftSprites;
};

// One of several things of which one is chosen.
class GiftChoice : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    // Shows or hides the mark and no more. It doesn't clear the others, so the owner of the list
    // has to call it on them too.
    void SetSelected(bool selected) { _selection->SetActive(selected); }

private:
    Ref<SceneObject> _selection;
};

class GiftItem : public GiftChoice {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    const std::string& ProductId() const { return _productId.ProductId; }

private:
    IAPStore* store = nullptr;
    IAPProductId _productId;
    Ref<Text> _priceText, _coinsText, _giftCoinsText; // the buyer's coins and the recipient's; both may be none
};

class GiftPackagingItem : public GiftChoice {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    // Needs Inject to have run before Awake, since wrappings is null until then.
    void Awake() override { _packageImg->SetSprite(wrappings->Get(_packageType)); }
    int PackageType() const { return _packageType; }

private:
    GiftSpriteList* wrappings = nullptr;
    int _packageType = 0;
    Ref<Image> _packageImg;
};

// Choose a gift and its wrapping, write a few words, buy. The server is told for whom before the purchase begins.
class SendGiftDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/SendGiftDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;
    // Asked afresh each frame, so typing, choosing or setting the recipient needn't tell the
    // button.
    void Update() override { _sendButton->SetInteractable(IsGiftValid()); }
    void SetRecipient(const Shared<DataMainServer::UserRep>& userRep);

private:
    void SelectGift(const Ref<GiftItem>& gift);
    void SelectPackage(const Ref<GiftPackagingItem>& package);
    int MessageLength() const;
    bool IsGiftValid() const;
    void Send();

    Container* scene = nullptr;
    std::vector<Ref<GiftPackagingItem>> _packages;
    std::vector<Ref<GiftItem>> _gifts;
    // Serves as the input field's limit, as the counter's second number and as the bound in
    // IsGiftValid, where a message of exactly this length still passes.
    int _maxMessageLength = 100;
    Ref<InputField> _messageInput;
    Ref<Text> _counterText, _priceText;
    Ref<UserView> _recipientView;
    Ref<Button> _sendButton;
    Ref<CanvasGroup> _canvasGroup;

    // Both are null until Start picks the first of each list.
    Ref<GiftPackagingItem> _selectedPackage;
    Ref<GiftItem> _selectedGift;
    Shared<DataMainServer::UserRep> _recipientUserRep;
};

// Invites to send something back.
class GiftRepayDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/GiftRepayDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    // The button gets its handler here and not in Start, because the handler needs the recipient.
    void Set(const Shared<DataMainServer::UserRep>& recipientUserRep);

private:
    DialogManager* dialogManager = nullptr;
    Ref<UserView> _userView;
    Ref<Button> _sendGiftButton;
};

}
