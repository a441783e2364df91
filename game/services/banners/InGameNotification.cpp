/*
 * Fills a banner with a text and moves it through one display: placed out of sight, slid in, left
 * to rest, slid out, hidden. Notify starts a display and ForceComplete ends it, raising
 * OnComplete, on which the owner may start the next one at once. The tweens, the close button and
 * outside calls all end up in ForceComplete. The derived InGameNotification adds the player, the
 * chat label and the click action through AfterAwake and AfterDisplay.
 */
#include "game/services/banners/InGameNotification.h"
#include "engine/core/Utf.h"
#include "engine/motion/Tween.h"
#include "engine/text/RightToLeft.h"
#include "engine/ui/Layout.h"
#include "game/localization/ArabicSupportUtils.h"

namespace kivo {

KIVO_COMPONENT(InGameNotification)

namespace {

constexpr std::size_t maxMessageLength = 40, bannerLineLength = 55;
constexpr float widestText = 330, widestBesideAPlayer = 200; // so that it stays beside the titles of dialogs

// The banner is as wide as its text.
void WriteOnBanner(Text& label, const std::string& text, float widest) {
    // Leading blanks go, among them the separator that Arrange puts before the first word. A text
    // of nothing but blanks becomes empty, since the position is capped at the size.
    label.SetText(text.substr(std::min(text.find_first_not_of(" \n"), text.size())));
    // Measured after the text is set. A preferred width of 120.3 gives 121 + 2 = 123, and anything
    // above the widest is capped there.
    label.GetComponent<LayoutElement>()->SetPreferredWidth(std::min(std::ceil(label.PreferredSize().x) + 2, widest));
}

Color BannerColorOf(InGameNotificationType type) {
    switch (type) {
    case InGameNotificationType::CHAT:
        return InGameNotificationBase::ChatBgColor;
    case InGameNotificationType::POSITIVE:
        return InGameNotificationBase::PositiveBgColor;
    case InGameNotificationType::NEGATIVE:
        return InGameNotificationBase::NegativeBgColor;
    default:
        return InGameNotificationBase::NormalBgColor;
    }
}

}

std::string InGameNotificationBase::Arrange(std::string text, bool truncate) {
    // A text of 60 units keeps its first 40 and gains three dots. The cut comes before FixIfRtl,
    // while the letters are still in the order they were written.
    if (truncate)
        text = ArabicSupportUtils::FixIfRtl(
            Utf16Length(text) > maxMessageLength ? std::string(Utf16Prefix(text, maxMessageLength)) + "..." : text);
    if (HasRightToLeftLetters(text)) // it stands in display order, and only its label can break it from the end
        return text;
    // Line breaks of the text itself are removed without a space in their place.
    std::erase(text, '\n');
    if (Utf16Length(text) <= bannerLineLength)
        return text;
    std::string lines;
    std::size_t total = 0, line = 0;
    // The bound includes the size, so the last word is taken even without a space behind it; from
    // then passes the end and the loop stops.
    for (std::size_t from = 0; from <= text.size();) {
        const std::size_t to = std::min(text.find(' ', from), text.size());
        const std::string_view word(text.data() + from, to - from);
        const std::size_t length = Utf16Length(word) + 1;
        const bool breaks = length + line >= bannerLineLength;
        (lines += breaks ? '\n' : ' ') += word;
        total += length;
        line = breaks ? 0 : total % bannerLineLength;
        from = to + 1;
    }
    return lines;
}

// The close button, the picture and the background may be missing, so the code checks those three
// before use.
void InGameNotificationBase::Describe(Fields& f) {
    f("NotificationPanel", NotificationPanel).Required()("_panelButton", _panelButton).Required();
    f("_normalNotificationText", _normalNotificationText).Required()("_closeButton", _closeButton)("_image", _image);
    f("_backgroundColorImg", _backgroundColorImg)("fadeInTime", fadeInTime)("fadeOutTime", fadeOutTime);
}

void InGameNotificationBase::Awake() {
    if (_closeButton)
        _closeButton->OnClick(this, &InGameNotificationBase::CompleteWithAnimation);
    NotificationPanel->SetActive(false);
    // The resting place comes from the scene and must be read before the first slide moves the
    // panel.
    notificationFadeInPos = NotificationPanel->AnchoredPosition();
    AfterAwake();
}

void InGameNotificationBase::Notify(const std::string& text, float displayTime, const BannerOptions& options) {
    // Set before filling, so that a failure in Fill still makes ForceComplete raise OnComplete.
    displaying = true;
    if (Guard("filling a banner", [&] { Fill(text, options); }))
        UpdateLayoutAndAnimateIn(displayTime);
    else
        ForceComplete(); // others wait behind it
}

void InGameNotificationBase::Fill(const std::string& text, const BannerOptions& options) {
    if (_image) {
        // The picture's parent is switched, so its frame disappears along with it when there is no
        // picture.
        _image->Owner().Parent()->SetActive(options.image != nullptr);
        _image->SetSprite(options.image);
    }
    if (_backgroundColorImg)
        _backgroundColorImg->SetColor(options.panelColor.value_or(BannerColorOf(options.type)));
    const std::string shown = Arrange(text, options.truncate);
    WriteOnBanner(*_normalNotificationText, shown, options.user ? widestBesideAPlayer : widestText);
    // The normal label is written for a chat message too, but stays hidden then; AfterDisplay
    // shows the chat label instead.
    _normalNotificationText->SetActive(options.type != InGameNotificationType::CHAT);
    AfterDisplay(shown, options);
}

// The panel takes its size out of sight, and moves in the next frame.
void InGameNotificationBase::UpdateLayoutAndAnimateIn(float displayTime) {
    constexpr Vec2 outOfSight{10'000, 0};
    notificationFadeOutPos = notificationFadeInPos - outOfSight;
    NotificationPanel->SetAnchoredPosition(notificationFadeOutPos);
    NotificationPanel->SetActive(true);
    pendingSlide = RunNextFrame([this, displayTime] { Slide(displayTime); });
}

void InGameNotificationBase::Slide(float displayTime) {
    // For a panel 300 wide that rests at x = 20 the way is 320, so it starts and ends at x = -300,
    // by its own width.
    const float way = NotificationPanel->GetRect().Width() + notificationFadeInPos.x;
    notificationFadeOutPos = notificationFadeInPos - Vec2(way, 0);
    NotificationPanel->SetAnchoredPosition(notificationFadeOutPos);
    Tween::AnchoredPosition(NotificationPanel, notificationFadeInPos, fadeInTime).Ease(Ease::OutCubic).Unscaled();
    // The way out is set up at once with the display time as its delay, so sliding in counts as
    // part of it: 3 seconds with 0.5 for the slide leave 2.5 at rest.
    SlideOut(displayTime);
}

void InGameNotificationBase::SlideOut(float delay) {
    Tween::AnchoredPosition(NotificationPanel, notificationFadeOutPos, fadeOutTime)
        .Delay(delay)
        .Ease(Ease::OutCubic)
        .Unscaled()
        .OnComplete(this, &InGameNotificationBase::ForceComplete);
}

// Drops both a slide still waiting for its frame and the tweens under way, so that two moves never
// pull at the panel together.
void InGameNotificationBase::Stop() {
    pendingSlide.Stop();
    Tween::Kill(NotificationPanel);
}

// Leaves from wherever the panel is now, without delay. OnComplete follows when the slide has
// ended.
void InGameNotificationBase::CompleteWithAnimation() {
    Stop();
    SlideOut(0);
}

void InGameNotificationBase::ForceComplete() {
    Stop();
    NotificationPanel->SetActive(false);
    // The flag is cleared before the event, because a listener may call Notify from inside it and
    // set the flag again. A second call without a new display raises nothing.
    if (std::exchange(displaying, false))
        OnComplete.Raise();
}

void InGameNotification::Describe(Fields& f) {
    InGameNotificationBase::Describe(f);
    f("_chatNotificationText", _chatNotificationText).Required();
    f("_userViewRoot", _userViewRoot).Required()("_socialButtonsRoot", _socialButtonsRoot).Required();
    f("_openChatButton", _openChatButton).Required()("_openFriendsButton", _openFriendsButton).Required();
}

void InGameNotification::AfterAwake() {
    _openChatButton->OnClick(this, &InGameNotification::OpenChat);
    _openFriendsButton->OnClick(this, &InGameNotification::OpenChat);
    // Runs a copy, since the action may bring up the next banner, which replaces clickAction while
    // it still runs.
    _panelButton->OnClick(this, [this] { Callback<>(clickAction).Run("a click on a banner"); });
}

void InGameNotification::AfterDisplay(const std::string& text, const BannerOptions& options) {
    // Set for every banner, to none as well, so that no player stays from the one before.
    friendUserRep = options.user;
    const bool showsPlayer = static_cast<bool>(friendUserRep);
    _userViewRoot->SetActive(showsPlayer);
    _socialButtonsRoot->SetActive(showsPlayer);
    if (showsPlayer) {
        if (!_userView) // most banners show nobody
            _userView = container->Instantiate<IUserView>("Notifications/Player", &_userViewRoot->GetTransform());
        _userView->Set(friendUserRep, true, false);
        const bool isFriend = conversations->IsFriend(friendUserRep->UserId);
        _openChatButton->SetActive(isFriend);
        _openFriendsButton->SetActive(!isFriend);
    }
    // The caller's action comes first; without one a click opens the player's conversation, or
    // just sends the banner away if nobody is shown.
    clickAction = options.onClick ? options.onClick
        : showsPlayer             ? Callback<>(this, &InGameNotification::OpenChat)
                                  : Callback<>(this, &InGameNotification::CompleteWithAnimation);
    WriteOnBanner(*_chatNotificationText, text, showsPlayer ? widestBesideAPlayer : widestText);
    _chatNotificationText->SetActive(options.type == InGameNotificationType::CHAT);
}

void InGameNotification::OpenChat() {
    // This only starts the slide, so friendUserRep still belongs to the clicked banner on the next
    // line.
    CompleteWithAnimation();
    conversations->OpenFromBanner(friendUserRep);
}

}
