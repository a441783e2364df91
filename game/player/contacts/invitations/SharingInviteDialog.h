/*
 * Declares the invitation dialog, its share button and the static rules for when the dialog is
 * offered. Describe fills a button's target and platform flags from the template and Inject its
 * services; Start and Clicked rely on both.
 */
#pragma once
#include "engine/ui/Button.h"
#include "game/player/contacts/invitations/InvitationLinkSharer.h"
#include "game/ui/motion/FadeInOut.h"

namespace kivo {

class DialogManager;
class FriendInvitationLink;

// Beside a button: shares the player's link in one way, on the platforms that its template names.
class ShareInvitationLinkButton : public KivoBehaviour {
public:
    // Static, so it switches off sharing for all buttons at once, and the analytics event with it.
    static inline bool TEST_DisableInvitationLinkSharing = false;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Share(const std::string& url);

private:
    bool IsMeantForThisPlatform() const;
    void Clicked();

    InvitationLinkShareAppTarget appTarget = InvitationLinkShareAppTarget::ANY;
    bool android = true, iOS = true, webGL = false, standalone = false;
    Ref<Button> button;
    DialogManager* dialogManager = nullptr;
    FriendInvitationLink* friendInvitationLink = nullptr;
    IInvitationLinkSharer* invitationLinkSharer = nullptr;
};

// Asks the player to invite friends.
class SharingInviteDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/SpecialOffers/Dialogs/FriendInviteDialog";

    void Describe(Fields& f) override;
    void Start() override;
    void ShowTextFromQuest();

private:
    Ref<SceneObject> _stateWithRewards, _stateWithoutRewards;
    Ref<FadeInOut> _textFromInviteFriendsQuest;
};

// Holds no state: IsOfferedAtStart depends on the count alone, and ShouldShow adds what it reads
// from the container.
class FriendInvitationDialog {
public:
    static bool ShouldShow(Container& container, bool isFreshLaunch);
    static bool IsOfferedAtStart(int appStartCount);
};

}
