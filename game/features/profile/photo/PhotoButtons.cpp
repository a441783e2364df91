/*
 * Two small components for the layout around the photo upload. One opens the upload dialog when
 * its button is pressed; the other shows its object while the local user has no picture URL in
 * use, and follows changes of the user data.
 */
#include "engine/ui/Button.h"
#include "game/features/profile/photo/UploadPhotoAvatarDialog.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

// On a button.
class OpenUploadPhotoAvatarDialog : public Component {
public:
    void Inject(Container& c) override { c(_dialogManager); }
    void Awake() override {
        // Requires a Button on the same object.
        GetComponent<Button>()->OnClick(this,
                                        [this] { _dialogManager->CreateDialog(UploadPhotoAvatarDialog::resource); });
    }

private:
    Ref<DialogManager> _dialogManager;
};
KIVO_COMPONENT(OpenUploadPhotoAvatarDialog)

class EnableIfLocalUserDoesntUsePictureUrl : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(_userRepStorage); }
    void Start() override {
        _userRepStorage->OnUserDataChanged.Subscribe(this, &EnableIfLocalUserDoesntUsePictureUrl::RefreshUI);
        // Sets the right state at once, without waiting for the first change of the user data.
        RefreshUI();
    }

private:
    void RefreshUI() { SetActive(!UserRepExtensions::IsUsingPictureUrl(_userRepStorage->UserRepData())); }

    UserRepStorage* _userRepStorage = nullptr;
};
KIVO_COMPONENT(EnableIfLocalUserDoesntUsePictureUrl)

}
