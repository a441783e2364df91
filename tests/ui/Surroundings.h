#pragma once
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/device/FrameRateControl.h"
#include "game/foundation/device/Haptics.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/ui/earning/EarningKind.h"
#include "game/ui/rewards/RewardServices.h"

namespace kivo {

// Stands in for the features from which the toolkit takes something, where it is shown without them: dialogs are
// silent, ten charges are free, every item is a gem, and trophies arrive at once.
class Surroundings : public IDialogAudioPlayer,
                     public IFreeChargeLimit,
                     public ICollectableProvider,
                     public ITrophyEarningAnimator {
public:
    static void Bind(Container& project) {
        project.Bind<Surroundings>()
            .Only<IDialogAudioPlayer, IFreeChargeLimit, ICollectableProvider, ITrophyEarningAnimator>();
        project.Bind<FrameRateControl>().WithInterfaces();
        project.Bind<SettingsService>();
        project.Bind<HapticFeedbackUniversal>();
    }

    void PlayDialogFadeIn() override {}
    void PlayDialogFadeOut() override {}
    int FreeChargeLimit() const override { return 10; }
    std::shared_ptr<const ICollectable> Get(int, const std::string&) override { return std::make_shared<Gem>(); }
    void EarnedTrophy(const std::string&, Vec3, Callback<> onDone) override { onDone(); }

private:
    struct Gem : ICollectable {
        bool HasIcon() const override { return true; }
        std::shared_ptr<Sprite> Icon() const override { return Sprite::Load("Icons/Gem"); }
        std::string LocalizedName() const override { return "A gem"; }
        bool IsKnownToClient() const override { return true; }
    };
};

}
