/*
 * Declares the three screens around a gift: a dialog and a menu panel in which it is claimed, and
 * a dialog that tells the sender. What ties them together is the PersistentNotification that
 * stands for the gift. The two dialogs are handed theirs through a setter, while the menu panel
 * has none and holds the notifications manager, along with the notification it displays.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

// Named here as arguments of Ref, so a declaration is enough; code that calls their methods must
// include their headers.
class CanvasGroup;
class GiftboxAnimator;
class UserView;

// Shows who has sent a gift and what is inside; once it is claimed, the player is asked to send one back.
class ClaimGiftDialog : public KivoBehaviour, public IGiftboxTicketHandler {
public:
    static constexpr char resource[] = "UI/ClaimGiftDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    // The flights are held by value and released as the dialog is destroyed, so whatever is added
    // here must keep that call.
    void OnDestroy() override { flights.Release(); }

    void Set(const Shared<PersistentNotification>& notification);
    bool OnTicketReceived() override;

private:
    void PlayEntrance();
    void Claim();
    // Takes the answer to the removal of a notification: a gift is claimed by having its
    // notification removed.
    void Claimed(const RemoveNotificationRes& answer);
    void Close(bool offerToRepay);

    Container* scene = nullptr;
    Ref<UserView> _senderView;
    Ref<Text> _messageText, _coinsText;
    Ref<Image> _packageImg, _giftboxImg;
    Ref<SceneObject> _coinsRow, _giftboxRow;
    Ref<CanvasGroup> _senderGroup, _labelGroup, _claimGroup, _giftGroup;
    Ref<RectTransform> _giftStartPosition;
    Ref<Button> _claimButton;

    Shared<PersistentNotification> _notification;
    Shared<DataMainServer::UserRep> _senderUserRep;
    bool _isClosing = false;
    RewardFlights flights;
};

// In the menu: a gift that arrives while the player is there.
class GiftReceivedPanelMainMenu : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void Refresh();
    void Show(bool shown);
    void Claim();

    Container* scene = nullptr;
    PersistentNotificationsManager* notifications = nullptr;
    Ref<Image> _packageImg;
    Ref<Button> _claimButton;
    Ref<CanvasGroup> _canvasGroup;
    Shared<PersistentNotification> _displayedNotification;
    bool _shown = false;
};

// Tells the sender that his gift has been claimed.
class GiftClaimedByFriendDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void SetNotification(const Shared<PersistentNotification>& notification);

private:
    PersistentNotificationsManager* notifications = nullptr;
    Ref<UserView> _userView;
    Ref<GiftboxAnimator> _gift;
};

}
