#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/earning/RewardFlights.h"

// Each shows one notification and has the server remove it, which is also the claim of its reward.
namespace kivo {

class GiftboxList;
class IDialog;
class TrophyRenderUI;

class AdminMessageDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/AdminMessageDialog";
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(const Shared<PersistentNotification>& notification);
    void CloseAndRemoveMessage();

private:
    Ref<IDialog> dialog;
    PersistentNotificationsManager* notifications = nullptr;
    std::vector<Ref<SceneObject>> friendlyObjects, warningObjects;
    Ref<Text> messageText;
    std::string id; // until its removal is asked for
};

// The claim is sent once, and the counters go on again however the dialog ends.
class NotificationClaimDialog : public KivoBehaviour {
public:
    using Prize = DataMainServer::PersistentNotifications::PersistentNotificationReward;
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void OnDestroy() override { flights.Release(); }
    void Set(const std::string& title, const std::string& message, const Shared<PersistentNotification>& notification);

    // Shared, since a claim may be granted after the dialog has closed.
    std::shared_ptr<Event<>> OnClaim = std::make_shared<Event<>>();
    Event<> OnClose;

protected:
    virtual void ShowPrize(const Prize& prize) = 0;   // an empty one for none
    virtual float FlyPrize(const Prize& granted) = 0; // answers the seconds until the dialog closes
    void FlyCoins(std::int64_t count, const Component& from);
    void FlyCharges(int count, const Component& from);
    void Show(const Shared<PersistentNotification>& notification);
    void Close();

    Container* container = nullptr;
    Ref<Button> claimButton, okButton;
    Shared<PersistentNotification> shown;

private:
    void Claim();

    Ref<IDialog> dialog;
    Ref<Text> titleText, descriptionText; // none where the template says it all
    RewardFlights flights;
    bool claimed = false, closing = false;
};

// Coins and a trophy, with fireworks.
class ClaimCoinsDialog : public NotificationClaimDialog {
public:
    static constexpr char resource[] = "UI/ClaimCoinsDialog";
    void Describe(Fields& f) override;
    void Start() override;

private:
    void ShowPrize(const Prize& prize) override;
    float FlyPrize(const Prize& granted) override;

    Ref<Text> coinsText;
    Ref<SceneObject> coinsRoot, trophyRoot;
    Ref<TrophyRenderUI> trophyView;
    std::shared_ptr<AudioClip> cupFadeInSound, fireworksSound, successSound;
};

// An amount under its picture; hidden where there is none.
class CurrencyRewardItem : public Component {
public:
    void Describe(Fields& f) override { f("amountText", amountText).Required(); }
    void Set(std::int64_t amount);

private:
    Ref<Text> amountText;
};

class GiftboxRewardItem : public CurrencyRewardItem {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(std::int64_t amount, GiftboxType giftboxType);

private:
    GiftboxList* giftboxes = nullptr;
    Ref<Image> icon;
};

// Coins, charges and giftboxes; a box is opened as soon as its ticket has come.
class ClaimRewardsDialog : public NotificationClaimDialog, public IGiftboxTicketHandler {
public:
    static constexpr char resource[] = "UI/ClaimRewardsDialog";
    void Describe(Fields& f) override;
    void Start() override;
    bool OnTicketReceived() override;

private:
    void ShowPrize(const Prize& prize) override;
    float FlyPrize(const Prize& granted) override;

    Ref<CurrencyRewardItem> coinsItem, chargesItem;
    std::vector<Ref<GiftboxRewardItem>> giftboxItems; // by tier
};

}
