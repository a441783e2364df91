/*
 * Declares the dialog that presents a player's profile. A caller enters through one of the two
 * SetUserProfile overloads, with a user id or with a record it already holds, and passes options
 * along. Loading is split between a path for a user id and one for a made-up player, with separate
 * handlers for success and failure. The options, the user record and the flags are kept as
 * members, so the button handlers can work from them later.
 */
#pragma once
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/IDialog.h"

namespace DataMainServer::User {
// The header names this type only by reference, so a declaration is enough. Code that reads its
// fields has to include the protocol record.
struct GetProfileInfoRes;
}

namespace kivo {

class Button;
class ClubEmblemImage;
class FadeInOut;
class ProfileShowcase;
class ProfileStatistics;
class Text;
class UserView;

// Any player's profile. What its opener allows shows at once; the rest when the server has answered.
class PlayerProfileUI : public KivoBehaviour {
public:
    using User = Shared<DataMainServer::UserRep>;
    static constexpr char resource[] = "UI/UserProfileDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void SetUserProfile(const std::string& userId, ProfileOptions newOptions);
    void SetUserProfile(const User& user, ProfileOptions newOptions); // who may be a made-up player
    bool IsProfileLoaded() const { return isProfileLoaded; }

private:
    using Profile = DataMainServer::User::GetProfileInfoRes;

    void Load(const std::string& userId, const User& known);
    void LoadMadeUp(const User& known);
    void HandleLoadingSuccess(const Profile& profile);
    void HandleLoadingFailure();
    void SetUserBasicInfo(const User& user);
    void ShowFriendship(const Profile& profile);
    void ShowClub();
    void DisplayLogoIfNoButtonsVisible();

    void SendFriendRequest();
    void OpenReportDialog();
    void OpenAvatarEditor();
    // Both shortcuts go through Open and drop the reference it returns.
    void OpenCountryChange() { Open("UI/CountryChangeDialog"); }
    void OpenNameChange() { Open("UI/NameChangeDialog"); }
    void OnBlockUserClick();
    void OnPictureClick();
    void OpenClubDialog();
    Ref<IDialog> Open(std::string_view dialogResource);

    // Null until the dialog is injected, and a plain pointer that owns nothing.
    Container* container = nullptr;
    Ref<IDialog> dialog;

    Ref<UserView> userView;
    Ref<Text> coinsAmount, addFriendText, _clubText;
    Ref<Button> avatarPreviewButton, addFriendButton, _clubButton;
    Ref<SceneObject> reportButton, blockUserButton, logoPlaceholderRoot, _avatarFrameTutorialHand;
    std::vector<Ref<SceneObject>> editButtons;
    Ref<Transform> profileButtonsRoot;
    Ref<ClubEmblemImage> _clubEmblemImage;
    Ref<FadeInOut> content, loadingSpinner, _avatarFrameTutorialFade;
    Ref<ProfileStatistics> statistics;
    Ref<ProfileShowcase> showcase;

    ProfileOptions options;
    User userRep; // none until the profile is there
    std::string clubId;
    bool isMyProfile = false, isProfileLoaded = false, _tryToShowPartThreeFrameTutorial = false;
};

}
