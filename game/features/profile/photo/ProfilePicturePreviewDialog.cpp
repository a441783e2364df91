/*
 * Hands the graphic and the user to the avatar render manager, which puts the picture in; the
 * container must be injected before Set is called.
 */
#include "game/features/profile/photo/ProfilePicturePreviewDialog.h"
#include "engine/core/Container.h"
#include "engine/ui/Graphic.h"
#include "game/player/portraits/avatars/AvatarPictureRenderManager.h"

namespace kivo {

KIVO_COMPONENT(ProfilePicturePreviewDialog)

void ProfilePicturePreviewDialog::Describe(Fields& f) {
    f("profilePicture", profilePicture).Required();
}

void ProfilePicturePreviewDialog::Set(const Shared<DataMainServer::UserRep>& userRep) {
    container->Get<AvatarPictureRenderManager>()->SetAvatarImage(profilePicture, userRep);
}

}
