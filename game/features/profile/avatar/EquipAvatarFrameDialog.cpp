#include "game/features/profile/avatar/EquipAvatarFrameDialog.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(EquipAvatarFrameDialog)

void EquipAvatarFrameDialog::Describe(Fields& f) {
    f("user1", _user1)("user2", _user2)("loadingSpinner", _loadingSpinner);
    f("EquipAndClose", &EquipAvatarFrameDialog::EquipAndClose);
}

void EquipAvatarFrameDialog::Set(int frameId) {
    _frameId = frameId;
    const UserRepRef& user = container->Get<UserRepStorage>()->UserRepData();
    const UserRepRef framed = UserRepExtensions::DeepCopy(user);
    framed->AvatarFrameId = frameId;
    _user1->Set(user);
    _user2->Set(framed);
}

void EquipAvatarFrameDialog::EquipAndClose() {
    _loadingSpinner->FadeIn(0.25f);
    DataMainServer::User::SetAvatarFrameIdReq request;
    request.AvatarFrameId = _frameId;
    container->Get<MainServerConnection>()
        ->UserService->SetAvatarFrameId(request)
        .NotSettingTargetOnPurpose()
        .OnComplete([user = container->Get<UserRepStorage>(), dialog = GetComponent<IDialog>(), frameId = _frameId] {
            user->SaveNewAvatarFrame(frameId);
            if (dialog)
                dialog->CloseDialog();
        })
        .OnFailed(this, [this] {
            Banners::DisplayNotification(LocText::FAILED_TO_SET_PICTURE());
            GetComponent<IDialog>()->CloseDialog();
        });
}

}
