/*
 * Lets the player claim a gift, from the panel in the main menu to the thanks for the sender. The
 * panel follows the persistent notifications and opens ClaimGiftDialog, which shows card and
 * reward and claims by removing the notification. Coins fly to the counter, while a giftbox
 * arrives separately as a ticket and leads to the opening dialog. All ends meet in Close, which
 * may queue an offer to repay. GiftClaimedByFriendDialog is the other direction: it shows who has
 * taken a gift.
 */
#include "game/features/store/gifts/ClaimGiftDialog.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/features/giftboxes/opening/GiftboxBoxView.h"
#include "game/features/giftboxes/opening/GiftboxOpeningDialog.h"
#include "game/features/store/gifts/SendGiftDialog.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/player/inventory/giftboxes/GiftReceived.h"
#include "game/player/inventory/giftboxes/GiftboxList.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/LaterDialog.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

KIVO_COMPONENT(ClaimGiftDialog)
KIVO_COMPONENT(GiftReceivedPanelMainMenu)
KIVO_COMPONENT(GiftClaimedByFriendDialog)

using DataMainServer::PersistentNotifications::NotificationGiftClaimed;
using DataMainServer::PersistentNotifications::NotificationGiftReceived;

// A card that can't be read is blank: the gift can be claimed all the same.
static NotificationGiftReceived CardOf(const PersistentNotification& gift) {
    // Returned by value, so callers needn't test for null. A blank card has an empty message and
    // no sender, and Set handles both.
    const auto card = NetworkUtil::TryDeserializeThrift<NotificationGiftReceived>(gift.Data);
    return card ? *card : NotificationGiftReceived();
}

void ClaimGiftDialog::Describe(Fields& f) {
    f("_senderView", _senderView)("_messageText", _messageText)("_coinsText", _coinsText)("_packageImg", _packageImg);
    f("_giftboxImg", _giftboxImg)("_coinsRow", _coinsRow)("_giftboxRow", _giftboxRow)("_senderGroup", _senderGroup);
    f("_labelGroup", _labelGroup)("_claimGroup", _claimGroup)("_giftGroup", _giftGroup);
    f("_giftStartPosition", _giftStartPosition)("_claimButton", _claimButton);
}

void ClaimGiftDialog::Inject(Container& c) {
    scene = &c;
    flights.Inject(c);
}

// Call it after Inject, since it needs scene for the images. Without a reward both rows are
// hidden, and the coin text and giftbox image are left alone.
void ClaimGiftDialog::Set(const Shared<PersistentNotification>& notification) {
    _notification = notification;
    const auto& reward = notification->ClaimableReward;
    _coinsRow->SetActive(reward && reward->Coins > 0);
    _giftboxRow->SetActive(reward && reward->GiftboxTier2Tickets + reward->GiftboxTier3Tickets > 0);
    if (reward) {
        // One image stands for the giftboxes: if tickets of both tiers are in the gift, it is that
        // of tier 3.
        const GiftboxType box = reward->GiftboxTier3Tickets > 0 ? GiftboxType::NORMAL_TIER3 : GiftboxType::NORMAL_TIER2;
        _coinsText->SetText(GameUtil::FormatWithCommas(reward->Coins));
        _giftboxImg->SetSprite(scene->Get<GiftboxList>()->GetByType(box)->Icon);
    }

    const NotificationGiftReceived card = CardOf(*notification);
    const bool isBlank = card.SenderMessage.empty();
    _messageText->SetText(isBlank ? LocText::NO_MESSAGE_TEXT() : ArabicSupportUtils::FixIfRtl(card.SenderMessage));
    _messageText->SetColor(isBlank ? Color(0.5f, 0.5f, 0.5f, 1) : Color(0, 0, 0, 1));
    _packageImg->SetSprite(scene->Get<GiftSpriteList>()->Get(card.PackageId));
    _senderUserRep = card.SenderUserRep;
    _senderView->SetActive(static_cast<bool>(_senderUserRep));
    // Without a sender nobody is reported to the observer, and Close later has no one to offer a
    // gift in return.
    if (!_senderUserRep)
        return;
    _senderView->Set(_senderUserRep);
    scene->Get<GiftReceivedObserver>()->NotifyGiftReceived(_senderUserRep, reward);
}

void ClaimGiftDialog::Start() {
    _claimButton->OnClick(this, &ClaimGiftDialog::Claim);
    // Registered before the claim can be sent, because the giftbox of the gift comes through
    // OnTicketReceived and not with the answer.
    scene->Get<GiftboxManager>()->AddHandler(this, 3);
    for (const Ref<CanvasGroup>& group : {_senderGroup, _labelGroup, _claimGroup, _giftGroup})
        group->alpha = 0;
    // The claim button must not be hit while invisible. Clicks are let through when its fade ends,
    // 1.7 seconds into the entrance and so about 2 seconds after Start.
    _claimGroup->blocksRaycasts = false;
    RunAfter(0.35f, [this] { PlayEntrance(); });
}

// The gift springs up in the middle, then makes room for who sent it and what it holds.
void ClaimGiftDialog::PlayEntrance() {
    // Moves a group from an offset to the place it has in the layout. That place is read at the
    // call, so the group must not have been moved yet.
    const auto arrive = [](const Ref<CanvasGroup>& group, Vec2 offset, float delay, float seconds) {
        const Vec2 place = group->GetRect().AnchoredPosition();
        Tween::AnchoredPosition(&group->GetRect(), place, seconds)
            .From(place + offset)
            .Delay(delay)
            .Ease(Ease::OutSine);
    };
    const auto appear = [](const Ref<CanvasGroup>& group, float delay, float seconds) {
        return Tween::Fade(group, 1, seconds).Delay(delay).Ease(Ease::OutSine);
    };
    appear(_giftGroup, 0.2f, 0.2f);
    Tween::Scale(&_giftGroup->GetRect(), 1.0f, 0.3f).From(Vec3(0)).Delay(0.2f).Ease(Ease::OutBack);
    // The offset is the difference in x, so the gift starts level with _giftStartPosition and
    // keeps its own height. A start at 0 and a place at -200 give an offset of 200.
    arrive(_giftGroup, {_giftStartPosition->AnchoredPosition().x - _giftGroup->GetRect().AnchoredPosition().x, 0}, 0.9f,
           0.35f);

    appear(_senderGroup, 0.4f, 0.5f);
    // Starts one full width of the group to the left of its place.
    arrive(_senderGroup, {-_senderGroup->GetRect().GetRect().size.x, 0}, 0.4f, 0.5f);

    appear(_claimGroup, 1.45f, 0.25f).OnComplete(this, [this] { _claimGroup->blocksRaycasts = true; });
    // Comes from the right by one and a half widths: a group 300 wide starts 450 away.
    arrive(_claimGroup, {1.5f * _claimGroup->GetRect().GetRect().size.x, 0}, 1.45f, 0.3f);

    appear(_labelGroup, 1.73f, 0.3f);
    arrive(_labelGroup, {15, 50}, 1.73f, 0.3f);
    Tween::LocalRotate(&_labelGroup->GetRect(), Vec3(0, 0, -1), 0.3f).From().Delay(1.73f).Ease(Ease::OutSine);
}

void ClaimGiftDialog::Claim() {
    // Stays disabled, since success and failure both end in closing the dialog.
    _claimButton->SetInteractable(false);
    flights.HoldCoins();
    // Removing the notification is what claims the gift; the reward comes back in the answer. If
    // that fails, the dialog closes without an offer to repay.
    scene->Get<PersistentNotificationsManager>()->RemoveNotification(
        _notification->Id, {this, &ClaimGiftDialog::Claimed}, {this, [this] { Close(false); }});
}

// Works with the reward the server has really granted, not the one shown before. Coins take
// precedence: the dialog stays half a second for their flight. A gift of giftboxes alone waits for
// its ticket, and an empty one closes at once.
void ClaimGiftDialog::Claimed(const RemoveNotificationRes& answer) {
    const auto& reward = answer.ClaimedReward;
    if (reward && reward->Coins > 0) {
        flights.FlyCoins(RectTransformUtils::GetRectAnchorScreenPosition(_claimButton->GetTransform()),
                         {.count = reward->Coins, .shape = RewardFlights::From::Panel});
        RunAfter(0.5f, [this] { Close(true); });
    } else if (reward && reward->GiftboxTier2Tickets + reward->GiftboxTier3Tickets > 0)
        RunAfter(5, [this] { Close(false); }); // unless the ticket comes
    else
        Close(true);
}

// May be called before or after the claim's answer. False means that there was no ticket to take;
// otherwise the opening is queued and the dialog closes.
bool ClaimGiftDialog::OnTicketReceived() {
    const std::optional<GiftboxType> box = scene->Get<GiftboxManager>()->GetAnyTicket();
    if (!box)
        return false;
    // The type is copied into the callback, because the opening dialog is made later, when box no
    // longer exists. Position 0 puts it ahead of what waits in the sequence.
    scene->Get<StartSequence>()->InsertDialog(
        0, LaterDialog<GiftboxOpeningDialog>(*scene, [type = *box](auto& opening) { opening.Set(type, true); }));
    Close(true);
    return true;
}

void ClaimGiftDialog::Close(bool offerToRepay) {
    // Timers, a ticket and a failed claim can all lead here, and the first decides about the
    // offer. If the ticket comes after 2 seconds, the call of the 5-second timer finds the flag
    // set and does nothing.
    if (std::exchange(_isClosing, true))
        return;
    // Needed for the ways out on which no coins have flown, where the hold from Claim would
    // otherwise remain.
    flights.Release();
    if (offerToRepay && _senderUserRep)
        scene->Get<StartSequence>()->AddDialog(
            LaterDialog<GiftRepayDialog>(*scene, [sender = _senderUserRep](auto& repay) { repay.Set(sender); }));
    scene->Get<IDialog>()->CloseDialog();
}

void GiftReceivedPanelMainMenu::Describe(Fields& f) {
    f("_packageImg", _packageImg)("_claimButton", _claimButton)("_canvasGroup", _canvasGroup);
}

void GiftReceivedPanelMainMenu::Inject(Container& c) {
    scene = &c;
    c(notifications);
}

// Gifts that wait already are the opening's business.
void GiftReceivedPanelMainMenu::Start() {
    _canvasGroup->alpha = 0;
    // The panel hides itself but stays subscribed; Refresh, called by these events, brings it
    // back.
    SetActive(false);
    _claimButton->OnClick(this, &GiftReceivedPanelMainMenu::Claim);
    notifications->OnNotificationReceived.Subscribe(this, &GiftReceivedPanelMainMenu::Refresh);
    notifications->OnNotificationRemoved.Subscribe(this, &GiftReceivedPanelMainMenu::Refresh);
}

// Serves arrivals and removals alike: when a claimed gift is removed, the next one waiting takes
// its place, and with none left the panel fades out.
void GiftReceivedPanelMainMenu::Refresh() {
    _displayedNotification = notifications->FindFirst(PersistentNotificationType::GiftReceived);
    if (_displayedNotification)
        _packageImg->SetSprite(scene->Get<GiftSpriteList>()->Get(CardOf(*_displayedNotification).PackageId));
    Show(static_cast<bool>(_displayedNotification));
}

void GiftReceivedPanelMainMenu::Show(bool shown) {
    // _shown is the wanted state, not the visible one, so repeated calls with the same value don't
    // restart the fade.
    if (std::exchange(_shown, shown) == shown)
        return;
    // Needed for fading in, as the panel is inactive while hidden; the end of the fade sets the
    // final state.
    SetActive(true);
    Tween::Kill(_canvasGroup);
    Tween::Fade(_canvasGroup, shown ? 1 : 0, shown ? 0.3f : 0.2f).Ease(Ease::OutSine).OnComplete(this, [this] {
        SetActive(_shown);
    });
}

void GiftReceivedPanelMainMenu::Claim() {
    // During the fade-out the button can still be clicked, though the gift is already in hand or
    // gone.
    if (!_shown)
        return;
    // The gift may have been removed since it was displayed; then the panel looks for another
    // instead of opening a dialog for it.
    if (!notifications->Get(_displayedNotification->Id))
        return Refresh();
    scene->Get<DialogManager>()->CreateDialog<ClaimGiftDialog>()->Set(_displayedNotification);
    // Hides the panel while the dialog has the gift. The removal that follows a claim calls
    // Refresh, which can show the next one.
    Show(false);
}

void GiftClaimedByFriendDialog::Describe(Fields& f) {
    f("_userView", _userView).Required()("_gift", _gift).Required();
}

void GiftClaimedByFriendDialog::Inject(Container& c) {
    c(notifications);
}

void GiftClaimedByFriendDialog::Start() {
    // The second animation follows when the first has ended. Its callback is bound to the animator
    // itself, not to this dialog.
    _gift->PlayShow({_gift.Get(), &GiftboxAnimator::PlayGiveReward});
}

void GiftClaimedByFriendDialog::SetNotification(const Shared<PersistentNotification>& notification) {
    _userView->Set(NetworkUtil::DeserializeThrift<NotificationGiftClaimed>(notification->Data)->RecipientUserRep);
    // Removed as soon as it is on view, without waiting for the dialog to close, so the same news
    // isn't told again.
    notifications->RemoveNotification(notification->Id);
}

}
