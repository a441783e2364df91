/*
 * Holds the working state of an avatar editor: an edited avatar, a frame number and a flag for
 * keeping the picture, next to the rows of faces, glasses and frames, the preview and the confirm
 * button. The edited values are members of the dialog and so separate from the user data that the
 * storage pointer leads to. Key presses reach it through the key input interface, and the layout
 * is tied to it through the described fields.
 */
#pragma once
#include "game/player/portraits/avatars/AvatarData.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

class AvatarDataParser;
class AvatarSelectionGroup;
class Button;
class FadeInOut;
class UserRepStorage;
class UserView;

// The player puts a face, glasses and a frame together, or keeps the photograph and changes only the frame.
class AvatarDialog : public KivoBehaviour, public IKeyInputHandler {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    bool KeyDown(Key keycode) override;

    void ShowAvatarFrameTutorial();
    // Static, so the order can be had without a dialog; the numbers come back in a new vector that
    // the caller owns.
    static std::vector<int> GetOrderedFaces(const std::vector<AvatarData::AvatarFace>& faces); // women and men in turn

private:
    // Shares the number space of the faces, so no face may have this number.
    static constexpr int pictureItem = -1; // in the row of faces

    void FillRows();
    void Refresh();
    void ChangeAvatar(const Avatar& newAvatar);
    void ShowChoice();
    void FetchDrawnAvatar();
    bool DidModifyAnything() const;
    void Accept();
    void Save();
    void ShowCancelDialog();
    void UseFbAvatarOrTryLoginFb();
    void UploadPhoto();

    Container* container = nullptr;
    Ref<IDialog> dialog;
    UserRepStorage* userRepresentation = nullptr;
    AvatarData* avatarData = nullptr;
    AvatarDataParser* avatarDataParser = nullptr;

    Ref<UserView> avatarPreview;
    Ref<Button> confirmButton;
    Ref<SceneObject> _tryUseFacebookAvatarButton, _avatarFrameTutorialHand;
    Ref<UserView> pictureItemView;
    Ref<AvatarSelectionGroup> faceSelectionGroup, glassesSelectionGroup, frameSelectionGroup;
    Ref<FadeInOut> _frameTutorialFade;

    Avatar CurrentAvatar;
    // Starts at -1, before a frame number has been put here.
    int _selectedFrameId = -1;
    bool usePicture = false;
};

}
