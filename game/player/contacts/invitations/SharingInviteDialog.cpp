/*
 * Lets the player send an invitation link from a dialog, and decides at which app starts that
 * dialog is offered. A share button hides itself on platforms that its template leaves out. A
 * click uses the cached link, or fetches one behind a loading dialog; both ways end in Share,
 * which passes the translated texts to the sharer and then records the event. The dialog itself
 * shows one of two layouts, chosen by a remote flag.
 */
#include "game/player/contacts/invitations/SharingInviteDialog.h"

#include "engine/phone/Device.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/invitations/FriendInvitationLink.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(ShareInvitationLinkButton)
KIVO_COMPONENT(SharingInviteDialog)

void ShareInvitationLinkButton::Describe(Fields& f) {
    f("appTarget", appTarget).Required()("android", android)("iOS", iOS)("webGL", webGL)("standalone", standalone);
}

void ShareInvitationLinkButton::Inject(Container& c) {
    c(dialogManager, friendInvitationLink, invitationLinkSharer);
}

void ShareInvitationLinkButton::Start() {
    button = GetComponent<Button>();
    button->OnClick(this, &ShareInvitationLinkButton::Clicked);
    SetActive(IsMeantForThisPlatform());
}

bool ShareInvitationLinkButton::IsMeantForThisPlatform() const {
    // The editor is asked about first, so it follows the standalone flag whatever platform it
    // reports.
    if (Device::Current().isEditor)
        return standalone;
    switch (Device::Current().platform) {
    case Platform::Android:
        return android;
    case Platform::iOS:
        return iOS;
    case Platform::Browser:
        return webGL;
    case Platform::Windows:
    case Platform::MacOS:
        return standalone;
    default:
        return false;
    }
}

void ShareInvitationLinkButton::Clicked() {
    if (friendInvitationLink->HasCachedInvitationUrl())
        return Share(friendInvitationLink->CachedInvitationUrl());

    const Ref<IDialog> loading = dialogManager->CreateDialog("UI/LoadingDialog");
    const Ref<ShareInvitationLinkButton> self = this;
    // Keeps a second click from starting another request while this one runs; finish makes the
    // button usable again.
    button->SetInteractable(false);
    // The waiting ends even if the button has gone meanwhile.
    const auto finish = [loading, self](const std::string& url) {
        if (loading)
            loading->CloseDialog();
        if (!self)
            return;
        self->button->SetInteractable(true);
        if (!url.empty())
            self->Share(url);
    };
    // A failure runs the same closure with an empty url: the loading dialog closes and the button
    // works again, but nothing is shared.
    friendInvitationLink->Get(finish, [finish] { finish({}); });
}

void ShareInvitationLinkButton::Share(const std::string& url) {
    if (TEST_DisableInvitationLinkSharing)
        return;
    invitationLinkSharer->ShareLink(Translator::Plain(LocKey::FRIEND_INVITATION_BUTTON),
                                    Translator::Plain(LocKey::INVITELINKSHARE_SUBJECT),
                                    Translator::Plain(LocKey::INVITELINKSHARE_TEXT, url), url, appTarget);
    Analytics::Event("ShareInvitationLinkButton",
                     {{"AppTarget", appTarget}, {"RuntimePlatform", Device::Current().platform}});
}

// --- the dialog

void SharingInviteDialog::Describe(Fields& f) {
    f("_stateWithRewards", _stateWithRewards).Required()("_stateWithoutRewards", _stateWithoutRewards).Required();
    f("_textFromInviteFriendsQuest", _textFromInviteFriendsQuest).Required();
}

void SharingInviteDialog::Start() {
    const bool withRewards = FirebaseRemote::Bool(FirebaseRemoteKeys::EnableRewardsForInvitingFriends, false);
    // One flag drives both calls, so exactly one of the two states is active.
    _stateWithRewards->SetActive(withRewards);
    _stateWithoutRewards->SetActive(!withRewards);
}

void SharingInviteDialog::ShowTextFromQuest() {
    // With the pause of 0.35 seconds and the fade of 0.25, the text is fully visible 0.6 seconds
    // after the call.
    RunAfter(0.35f, [this] { _textFromInviteFriendsQuest->FadeIn(0.25f); });
}

bool FriendInvitationDialog::ShouldShow(Container& container, bool isFreshLaunch) {
    // The cheap test comes first: unless the launch is fresh, the container is not asked for
    // anything.
    return isFreshLaunch &&
        !container.Get<GameEventsManager>()->IsEventActive(GameEventId::IAPOFFER_WEBIMAGE_FRIENDINVITE_V1) &&
        IsOfferedAtStart(container.Get<LocalStatsService>()->AppStartCount());
}

bool FriendInvitationDialog::IsOfferedAtStart(int appStartCount) {
    // Starts 6, 9, 12, 24, 36 and so on qualify. The test for more than 0 is needed because 0 % 12
    // is 0 too.
    return appStartCount == 6 || appStartCount == 9 || (appStartCount > 0 && appStartCount % 12 == 0);
}

}
