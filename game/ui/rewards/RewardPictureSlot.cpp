/*
 * Makes the picture from the template registered for kind when the first reward comes, then lets
 * it draw that reward and later ones.
 */
#include "game/ui/rewards/RewardPictureSlot.h"

#include "engine/ui/Layout.h"

namespace kivo {

KIVO_COMPONENT(RewardPictureSlot)

void RewardPictureSlot::Describe(Fields& f) {
    f("kind", kind).Required()("picture", picture);
}

bool RewardPictureSlot::ShowReward(const DataMainServer::ClaimableReward::Reward& reward) {
    // A picture given in the fields is used as it is.
    if (!picture) {
        const Ref<SceneObject> made =
            container->Instantiate(container->Get<Source>(kind)->templatePath, &GetTransform());
        made->SetLayer(Owner().Layer(), true);
        made->AddComponent<AspectRatioFitter>();
        picture = made->GetComponent<IRewardPicture>();
    }
    return picture && picture->ShowReward(reward);
}

}
