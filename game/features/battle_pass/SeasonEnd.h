#pragma once
#include "game/features/battle_pass/PassScreen.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "protocol/records/shared/PersistentNotifications.h"

namespace kivo {

class Button;
class CanvasGroup;
class Run;

// What was reached in a season that is over, and never claimed.
class BattlePassUncollectedRewardsDialog : public PassScreen, public IGiftboxTicketHandler {
public:
    using Notification = Shared<DataMainServer::PersistentNotifications::PersistentNotification>;
    static constexpr char resource[] = "UI/SeasonPassUncollectedRewardsDialog";

    // Opens every giftbox, scratch card and wheel that the player holds, and shows nothing of it.
    static void ClaimAllRewards(Container& container) { Claim(container, std::nullopt); }

    void Describe(Fields& f) override;
    void Start() override;
    void OnDestroy() override;
    void Set(const Notification& news, bool claimOnClose);
    void CloseAndRemoveMessage();
    bool OnTicketReceived() override { return true; }

private:
    static void Claim(Container& container, std::optional<int> freeSpins);

    std::vector<Ref<Button>> closeButtons;
    Ref<RewardView> rewardTemplate;
    Ref<CanvasGroup> collectedOverlay;

    Notification notification;
    int freeSpins = 0;
    bool _claimRewardsAfterClaimClick = false, _isClosing = false;
};

// In the menu: from the season's end until that dialog has closed, no giftbox opens: it still promises them. Who has
// left nothing gets no dialog, so after a while they open all the same.
class BattlePassEndedHandler : public IGiftboxTicketHandler, public Initializable, public Disposable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;
    void Dispose() override { giftboxManager->RemoveHandler(this); }
    bool OnTicketReceived() override;

private:
    void HoldGiftboxes();
    void OnNotification(const BattlePassUncollectedRewardsDialog::Notification& news);

    Container* scene = nullptr;
    GiftboxManager* giftboxManager = nullptr;
    std::shared_ptr<Run> patience;
    bool isDialogWaiting = false;
};

}
