/*
 * Shows a player's profile, with buttons that depend on whose it is and on the options given.
 * SetUserProfile stores the options and starts Load, which asks the server, or takes invented data
 * for a made-up player. Either way the result ends in HandleLoadingSuccess, which fills the views,
 * or in HandleLoadingFailure, which closes the dialog. The button handlers then work on userRep
 * and clubId, which loading has set. SetUserProfile must come before Start, because the avatar
 * hint there depends on whose profile it is.
 */
#include "game/features/profile/PlayerProfileUI.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/friends/FriendQuestions.h"
#include "game/features/profile/ProfileClickPrompt.h"
#include "game/features/profile/ProfileShowcase.h"
#include "game/features/profile/ProfileStatistics.h"
#include "game/features/profile/ReportUserDialog.h"
#include "game/features/profile/avatar/AvatarDialog.h"
#include "game/features/profile/photo/ProfilePicturePreviewDialog.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendRequests.h"
#include "game/player/contacts/club/ClubEmblem.h"
#include "game/player/portraits/invented/FakeProfiles.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(PlayerProfileUI)

void PlayerProfileUI::Describe(Fields& f) {
    using Self = PlayerProfileUI;
    f("userView", userView)("coinsAmount", coinsAmount)("avatarPreviewButton", avatarPreviewButton);
    f("addFriendButton", addFriendButton)("addFriendText", addFriendText)("reportButton", reportButton);
    f("blockUserButton", blockUserButton)("editButtons", editButtons)("profileButtonsRoot", profileButtonsRoot);
    f("logoPlaceholderRoot", logoPlaceholderRoot)("clubButton", _clubButton)("clubText", _clubText);
    f("clubEmblemImage", _clubEmblemImage)("content", content)("loadingSpinner", loadingSpinner);
    f("statistics", statistics)("showcase", showcase)("frameHint", _avatarFrameTutorialFade);
    f("frameHintHand", _avatarFrameTutorialHand);
    f("SendFriendRequest", &Self::SendFriendRequest)("OpenReportDialog", &Self::OpenReportDialog);
    f("OpenAvatarEditor", &Self::OpenAvatarEditor)("OpenCountryChange", &Self::OpenCountryChange);
    f("OpenNameChange", &Self::OpenNameChange)("OnBlockUserClick", &Self::OnBlockUserClick);
    f("OnPictureClick", &Self::OnPictureClick)("OpenClubDialog", &Self::OpenClubDialog);
}

void PlayerProfileUI::Inject(Container& c) {
    container = &c;
    c(dialog);
}

void PlayerProfileUI::Start() {
    auto* me = container->Get<UserRepStorage>();
    // Changes to the player's own account, such as a new name, reach an open profile this way,
    // without loading it again.
    me->OnUserDataChanged.Subscribe(this, [this, me] {
        if (isMyProfile)
            SetUserBasicInfo(me->UserRepData());
    });
    // Blocking takes away both buttons, which may leave the row empty, so the logo is checked
    // again.
    container->Get<FriendsManager>()->OnUserBlocked.Subscribe(this, [this] {
        blockUserButton->SetActive(false);
        addFriendButton->SetActive(false);
        DisplayLogoIfNoButtonsVisible();
    });

    // The hint leads to the editor's button, so it waits for a profile that has one.
    auto* prompt = container->TryGet<ProfileClickPrompt>();
    // The exchange stands last, so the request for the hint is used up by a profile that can show
    // it; on another player's profile it stays set for later.
    if (!prompt || !isMyProfile || !options.canEditSelfProfile ||
        !std::exchange(prompt->ShouldDisplayPartTwoFrameTutorial, false))
        return;
    _tryToShowPartThreeFrameTutorial = true;
    RunAfter(0.75f, [this] {
        // The player may have opened the avatar editor during the 0.75 seconds. OpenAvatarEditor
        // clears the flag then, and the hint no longer appears.
        if (!_tryToShowPartThreeFrameTutorial)
            return;
        _avatarFrameTutorialHand->SetActive(true);
        _avatarFrameTutorialFade->FadeIn(0.25f);
    });
}

void PlayerProfileUI::SetUserProfile(const std::string& userId, ProfileOptions newOptions) {
    options = newOptions;
    // With nothing but an id there is no user record to fall back on, which matters for made-up
    // players in LoadMadeUp.
    Load(userId, nullptr);
}

void PlayerProfileUI::SetUserProfile(const User& user, ProfileOptions newOptions) {
    options = newOptions;
    Load(user->UserId, user);
}

void PlayerProfileUI::Load(const std::string& userId, const User& known) {
    // An empty id counts as made up and thus never as the player's own, even if the own id is
    // still empty.
    const bool isMadeUp = userId.empty() || userId == UserRepExtensions::FakeUserId;
    isMyProfile = !isMadeUp && userId == container->Get<UserRepStorage>()->UserId();
    const bool canEdit = isMyProfile && options.canEditSelfProfile;
    reportButton->SetActive(!isMyProfile);
    for (const Ref<SceneObject>& button : editButtons)
        button->SetActive(canEdit);
    // Own pictures lead to the editor, so without the right to edit the picture cannot be pressed;
    // other players' pictures can.
    avatarPreviewButton->SetInteractable(!isMyProfile || canEdit);
    if (isMadeUp) {
        // Put off to the next frame, so the caller has finished opening the dialog before it is
        // filled or closed again.
        RunNextFrame([this, known] { LoadMadeUp(known); });
        return;
    }
    DataMainServer::User::GetProfileInfoReq request;
    request.UserId = userId;
    container->Get<MainServerConnection>()
        ->UserService->GetProfileInfo(request)
        .SetTarget(this)
        .OnComplete([this](const Profile& profile) {
            // A successful result is not enough: the views read the user record, so an answer
            // without one is treated as a failure.
            const bool isThere =
                profile.Result == DataMainServer::User::GetProfileInfoResult::SUCCESS && profile.UserRep;
            isThere ? HandleLoadingSuccess(profile) : HandleLoadingFailure();
        })
        .OnFailed(this, &PlayerProfileUI::HandleLoadingFailure);
}

// Invented data from a running game goes first. The menu's version is built from the known user
// and so needs one. If neither gives a profile, loading fails as it does for a real player.
void PlayerProfileUI::LoadMadeUp(const User& known) {
    Shared<Profile> profile;
    if (auto* opponent = container->TryGet<GameFakeProfileDataStorage>())
        profile = opponent->GetProfileData();
    else if (auto* inMenu = container->TryGet<MainMenuFakeProfile>(); inMenu && known)
        profile = inMenu->GetProfileData(known);
    profile ? HandleLoadingSuccess(*profile) : HandleLoadingFailure();
}

void PlayerProfileUI::HandleLoadingFailure() {
    Banners::DisplayNotification(LocText::NOTIFICATION_ERROR_COMMON());
    dialog->CloseDialog();
}

void PlayerProfileUI::HandleLoadingSuccess(const Profile& profile) {
    isProfileLoaded = true;
    // Comes first because it sets userRep, which ShowFriendship and ShowClub read. The logo is
    // decided after both, once their buttons are switched.
    SetUserBasicInfo(profile.UserRep);
    statistics->Set(profile);
    ShowFriendship(profile);
    ShowClub();
    DisplayLogoIfNoButtonsVisible();
    // The content appears when the showcase calls back, and until then the spinner stays.
    showcase->Set(profile, {this, [this] {
                                content->FadeIn(0.35f);
                                loadingSpinner->FadeOut(0.1f);
                            }});
}

// Also called when the own account data changes, so it covers what can be redrawn from the user
// record alone; statistics, friendship and club are left as loaded.
void PlayerProfileUI::SetUserBasicInfo(const User& user) {
    userRep = user;
    userView->Set(user);
    coinsAmount->SetText(GameUtil::FormatChips(user->Coins));
}

void PlayerProfileUI::ShowFriendship(const Profile& profile) {
    using State = DataMainServer::User::ProfileFrienshipState;
    const State state = profile.FrienshipState;
    // The server can also recognise the player's own profile. The answer widens what Load found by
    // comparing ids and never takes it back.
    isMyProfile = isMyProfile || state == State::SELF_PLAYER;
    const bool askedTooOften = container->Get<FriendSentRequestsTracker>()->IsConsideredAsSpamming(userRep->UserId);
    // Adding needs the option, no relation yet and not too many earlier requests. With BLOCKED as
    // the state neither button shows.
    addFriendButton->SetActive(options.canAdd && !askedTooOften && state == State::NONE);
    blockUserButton->SetActive(options.canBlock && !isMyProfile && state != State::BLOCKED);
}

void PlayerProfileUI::ShowClub() {
    const auto& club = userRep->BasicClubInfo;
    _clubText->SetText(club ? ArabicSupportUtils::FixIfRtl(club->ClubName) : LocText::NOT_IN_CLUB());
    _clubEmblemImage->SetActive(static_cast<bool>(club));
    clubId = club ? std::string(club->Id) : "";
    if (club)
        _clubEmblemImage->Set(club->EmblemData);
    // Needs a club, the option and a scene other than "Game", so a running game offers no way to
    // the club from here.
    _clubButton->SetActive(club && options.canOpenClubDialog && Scenes::ActiveName() != "Game");
}

void PlayerProfileUI::DisplayLogoIfNoButtonsVisible() {
    // Looks at each button's own flag rather than its visibility on screen, so the result is right
    // even while a parent is still hidden.
    logoPlaceholderRoot->SetActive(std::ranges::none_of(
        profileButtonsRoot->Children(), [](const Ref<Transform>& button) { return button->Owner().IsActiveSelf(); }));
}

Ref<IDialog> PlayerProfileUI::Open(std::string_view dialogResource) {
    return container->Get<DialogManager>()->CreateDialog(dialogResource);
}

void PlayerProfileUI::SendFriendRequest() {
    // Switched off before sending, so a second press cannot send another request. Success leaves
    // it off with the pending text, and a failure switches it on again.
    addFriendButton->SetInteractable(false);
    const Callback<> showPending(this, [this] { addFriendText->SetText(LocText::REQUEST_PENDING_INFO()); });
    // A made-up player has no account to ask, so the request just looks pending and nothing is
    // sent.
    if (UserRepExtensions::IsFakeProfile(userRep))
        return showPending();
    container->Get<FriendSentRequestsManager>()->SendFriendRequest(
        userRep, showPending, {this, [this] { addFriendButton->SetInteractable(true); }});
}

void PlayerProfileUI::OpenReportDialog() {
    // Until the profile has loaded there may be no user record, and the click does nothing.
    if (userRep)
        Open("UI/ReportDialog")->GetComponent<ReportUserDialog>()->SetUserToReport(userRep, options.canReport);
}

void PlayerProfileUI::OnBlockUserClick() {
    if (userRep)
        Open("UI/BlockUserDialog")->GetComponent<BlockUserDialog>()->SetDialog(userRep);
}

void PlayerProfileUI::OpenAvatarEditor() {
    const Ref<IDialog> editor = Open("UI/AvatarDialog");
    // Opening the editor ends the hint, whether it is already visible or still waiting for its
    // delay, and the tutorial goes on in the editor. Without a hint the editor simply opens.
    if (!std::exchange(_tryToShowPartThreeFrameTutorial, false))
        return;
    _avatarFrameTutorialFade->FadeOut(0.25f);
    _avatarFrameTutorialHand->SetActive(false);
    editor->GetComponent<AvatarDialog>()->ShowAvatarFrameTutorial();
}

void PlayerProfileUI::OnPictureClick() {
    if (isMyProfile)
        OpenAvatarEditor();
    else if (userRep && UserRepExtensions::IsUsingPictureUrl(userRep))
        Open("UI/ProfilePicturePreviewDialog")->GetComponent<ProfilePicturePreviewDialog>()->Set(userRep);
}

void PlayerProfileUI::OpenClubDialog() {
    // The profile closes first, then the club opens with the id that ShowClub stored.
    dialog->CloseDialog();
    container->Get<Entrances>()->Club(clubId);
}

}
