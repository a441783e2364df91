#pragma once
#include "engine/core/Container.h"
#include "game/ui/rewards/RewardServices.h"

namespace kivo {

// Stands in a reward view for a picture that a feature draws, and makes it only when such a reward comes. The feature
// names its template:  project.Bind<RewardPictureSlot::Source>().With(path).WithId("Trophy");
class RewardPictureSlot : public IRewardPicture {
public:
    struct Source {
        std::string templatePath;
    };
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    bool ShowReward(const DataMainServer::ClaimableReward::Reward& reward) override;

private:
    std::string kind;
    Container* container = nullptr;
    Ref<IRewardPicture> picture;
};

}
