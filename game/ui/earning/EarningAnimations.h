#pragma once
#include "engine/core/Scenes.h"
#include "engine/core/Templates.h"
#include "game/ui/earning/EarningAnimatorManager.h"

namespace kivo {

// The flights of the game. Screens that want another one than their kind's own name it.
class EarningAnimations : public Asset {
public:
    static constexpr char resource[] = "EarningAnimations";
    void Describe(Fields& f) override;

    Ref<IEarningAnimation> DefaultCoinsAnimation() const { return Load(_defaultCoinsAnimation); }
    Ref<IEarningAnimation> LargeRectCoinsAnimation() const { return Load(_largeRectCoinsAnimation); }
    Ref<IEarningAnimation> SmallCircleCoinsAnimation() const { return Load(_smallCircleCoinsAnimation); }
    Ref<IEarningAnimation> LargeCircleCoinsAnimation() const { return Load(_largeCircleCoinsAnimation); }
    Ref<IEarningAnimation> DefaultChargesAnimation() const { return Load(_defaultChargesAnimation); }

private:
    static Ref<IEarningAnimation> Load(const TemplatePath& path);
    TemplatePath _defaultCoinsAnimation, _largeRectCoinsAnimation, _smallCircleCoinsAnimation,
        _largeCircleCoinsAnimation, _defaultChargesAnimation;
};

// Gives each kind its own flight as a scene begins.
class DefaultEarningAnimationsSetter : public Initializable {
public:
    using Implements = Interfaces<Initializable>;
    void Inject(Container& c) { c(_earningAnimatorManager, _earningAnimations, _earningKinds); }
    void Initialize() override { SetDefaultAnimations(); }
    void SetDefaultAnimations();

private:
    EarningAnimatorManager* _earningAnimatorManager = nullptr;
    EarningAnimations* _earningAnimations = nullptr;
    EarningKinds* _earningKinds = nullptr;
};

// What flights and rewards need: the project's part once, the scene's part in every scene.
struct EarningInstaller {
    static void InstallProject(Container& project);
    static void InstallScene(Container& scene);
};

}
