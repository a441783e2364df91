#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// A piece that was won shows itself and flies to its place in a tile. One at a time: a second request is ignored.
class DiceFragmentsEarningAnim : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { instantiator = &c; }
    void Animate(int fragmentsUnlockedBefore, int fragmentsGained, Callback<> onParticleHit);

private:
    Container* instantiator = nullptr;
    Ref<Transform> _fragmentsSourcePos, _fragmentWaitPoint;
    std::vector<Ref<Image>> diceFragments;
    Ref<SceneObject> piece;
    TemplatePath fragmentHitParticlesTemplate;
    std::shared_ptr<AudioClip> fragmentsAppearingSound;
    std::vector<std::shared_ptr<AudioClip>> fragmentEarnedSounds;
    Tween sequence;
};

}
