#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/rewards/IUserView.h"

namespace kivo {

// A panel that slides in from the left with a text, rests, and slides out. One serves text after text.
class InGameNotificationBase : public KivoBehaviour {
public:
    static inline Color NormalBgColor{0.8509804f, 0.62352943f, 0.12941177f, 0.85f},
        ChatBgColor{0.21176471f, 0.5137255f, 0.972549f, 0.85f},
        PositiveBgColor{0.36862746f, 0.75686276f, 0.29411766f, 0.85f},
        NegativeBgColor{0.8867924f, 0.2718939f, 0.3505234f, 0.85f};

    // The text as it is shown: shortened where asked, and broken into lines of its own length.
    static std::string Arrange(std::string text, bool truncate);

    void Describe(Fields& f) override;
    void Awake() override;

    void Notify(const std::string& text, float displayTime, const BannerOptions& options);
    void CompleteWithAnimation();
    void ForceComplete();

    Event<> OnComplete; // once for each display

protected:
    virtual void AfterAwake() {}
    virtual void AfterDisplay(const std::string& /*text*/, const BannerOptions&) {}

    Ref<Button> _panelButton;

private:
    void Fill(const std::string& text, const BannerOptions& options);
    void UpdateLayoutAndAnimateIn(float displayTime);
    void Slide(float displayTime);
    void SlideOut(float delay);
    void Stop();

    Ref<RectTransform> NotificationPanel;
    Ref<Button> _closeButton;
    Ref<Image> _image, _backgroundColorImg;
    Ref<Text> _normalNotificationText;
    float fadeInTime = 0.5f, fadeOutTime = 0.5f;
    Vec2 notificationFadeInPos{0, 0}, notificationFadeOutPos{0, 0};
    DelayedCall pendingSlide;
    bool displaying = false;
};

// The game's banner: may show a player, with a button to the conversation or to the friends.
class InGameNotification : public InGameNotificationBase {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override {
        container = &c;
        c(conversations);
    }

private:
    void AfterAwake() override;
    void AfterDisplay(const std::string& text, const BannerOptions& options) override;
    void OpenChat();

    Container* container = nullptr;
    IBannerConversations* conversations = nullptr;
    Ref<Text> _chatNotificationText;
    Ref<IUserView> _userView;
    Ref<SceneObject> _userViewRoot, _socialButtonsRoot;
    Ref<Button> _openChatButton, _openFriendsButton;
    Shared<DataMainServer::UserRep> friendUserRep;
    Callback<> clickAction;
};

}
