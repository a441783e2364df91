#pragma once
#include "engine/ui/Image.h"
#include "game/features/store/offers/OfferDialogs.h"
#include "game/foundation/content/WebContentLoader.h"
#include "game/services/calendar/OfferData.h"

namespace kivo {

class CanvasGroup;

// An offer whose face is a picture that its event names. Without the picture it closes.
class WebImageDialog : public GameEventOfferDialog {
public:
    void Describe(Fields& f) override;

protected:
    // What the event says of itself. Its picture is asked for, and the dialog waits.
    template <class Data> std::optional<Data> Load(bool keepOnDisk) {
        auto data = gameEvent ? OfferDataSerialization::FromJson<Data>(gameEvent->ExtraDataJSON) : std::nullopt;
        return LoadPicture(data ? data->imageUrl : "", keepOnDisk) ? data : std::nullopt;
    }

private:
    bool LoadPicture(const std::string& address, bool keepOnDisk);
    void ShowPicture(const std::shared_ptr<Sprite>& picture);

    Ref<Image> offerImage;
    Ref<CanvasGroup> backgroundGroup, contentGroup;
    Ref<SceneObject> loadingPanel;
};

// Sells the product of the player's price segment.
class WebImageOfferDialog : public WebImageDialog {
public:
    void Describe(Fields& f) override;
    void Start() override;

private:
    void OnBuyClick();

    OfferedProduct product;
    std::string analyticsOfferName;
    Ref<Button> greenBuyButton, redBuyButton;
};

class WebImageFriendInviteDialog : public WebImageDialog {
public:
    void Describe(Fields& f) override;
    void Start() override { Load<WebImageFriendInviteData>(false); }
    void UI_Invite();
};

// Leads to the piggy bank.
class WebImagePiggyBankDialog : public WebImageDialog {
public:
    void Describe(Fields& f) override;
    void Set(const Shared<GameEvent>& event) override { gameEvent = event; } // it flies nowhere
    void Start() override;

private:
    void OnBreakClick();
    Ref<Button> greenBreakButton, redBreakButton;
};

}
