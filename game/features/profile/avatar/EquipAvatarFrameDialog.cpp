/*
 * Previews a frame on the player and then asks the avatar service to set it. Set must come first,
 * as it stores the frame number that EquipAndClose sends and fills both views. Success and failure
 * both end in closing the dialog, failure with a notification before it.
 */
#include "game/features/profile/avatar/EquipAvatarFrameDialog.h"
#include "game/localization/LocText.h"
#include "game/player/portraits/avatars/PlayerAvatarService.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/motion/FadeInOut.h"

namespace kivo {

KIVO_COMPONENT(EquipAvatarFrameDialog)

void EquipAvatarFrameDialog::Describe(Fields& f) {
    f("user1", _user1)("user2", _user2)("loadingSpinner", _loadingSpinner);
    f("EquipAndClose", &EquipAvatarFrameDialog::EquipAndClose);
}

void EquipAvatarFrameDialog::Set(int frameId) {
    _frameId = frameId;
    const UserRepRef& user = container->Get<UserRepStorage>()->UserRepData();
    // The frame is changed on a copy, so that the preview doesn't alter the stored user, whom the
    // first view shows.
    const UserRepRef framed = UserRepExtensions::DeepCopy(user);
    framed->AvatarFrameId = frameId;
    _user1->Set(user);
    _user2->Set(framed);
}

void EquipAvatarFrameDialog::EquipAndClose() {
    _loadingSpinner->FadeIn(0.25f);
    const Ref<IDialog> dialog = GetComponent<IDialog>();
    // Holds its own reference to the dialog, so the handler needs no member of this component.
    const auto failed = [dialog] {
        Banners::DisplayNotification(LocText::FAILED_TO_SET_PICTURE());
        dialog->CloseDialog();
    };
    container->Get<PlayerAvatarService>()->SetFrame(_frameId, {dialog.Get(), &IDialog::CloseDialog}, {this, failed});
}

}
