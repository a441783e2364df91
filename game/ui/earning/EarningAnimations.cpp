/*
 * Turns template paths into animations and registers what the earning system needs. InstallProject
 * binds the kinds and settings, and InstallScene the manager with the setter that fills its table
 * of default animations. The kinds belong to the project because the table is keyed by their
 * addresses.
 */
#include "game/ui/earning/EarningAnimations.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/ui/earning/ImageBasedEarning.h"
#include "game/ui/effects/IconSpawner.h"

namespace kivo {

KIVO_ASSET(EarningAnimations)

void EarningAnimations::Describe(Fields& f) {
    f("_defaultCoinsAnimation", _defaultCoinsAnimation).Required();
    f("_largeRectCoinsAnimation", _largeRectCoinsAnimation).Required();
    f("_smallCircleCoinsAnimation", _smallCircleCoinsAnimation).Required();
    f("_largeCircleCoinsAnimation", _largeCircleCoinsAnimation).Required();
    f("_defaultChargesAnimation", _defaultChargesAnimation).Required();
}

Ref<IEarningAnimation> EarningAnimations::Load(const TemplatePath& path) {
    // The animation has to sit on the template's root object. A path that loads nothing gives
    // null.
    const Ref<SceneObject> original = path.Load();
    return original ? original->GetComponent<IEarningAnimation>() : nullptr;
}

void DefaultEarningAnimationsSetter::SetDefaultAnimations() {
    // A null animation is stored too and shows up later, when Play finds none for the kind and
    // logs an error.
    _earningAnimatorManager->AddDefaultAnimation(&_earningKinds->Coins, _earningAnimations->DefaultCoinsAnimation());
    _earningAnimatorManager->AddDefaultAnimation(&_earningKinds->Charges,
                                                 _earningAnimations->DefaultChargesAnimation());
}

template <class T> static void BindSettings(Container& project) {
    // T names its own asset through T::resource, so a new settings class needs that constant to be
    // bound here.
    project.Bind<T>().From(Asset::Load<T>(T::resource));
}

void EarningInstaller::InstallProject(Container& project) {
    project.Bind<EarningKinds>();
    BindSettings<EarningAnimations>(project);
    BindSettings<EarningSounds>(project);
    BindSettings<ImageBasedEarningConfig>(project);
}

void EarningInstaller::InstallScene(Container& scene) {
    scene.Bind<IconSpawner>().OnNewObject().Eager();
    scene.Bind<EarningAnimatorManager>().Eager();
    // WithInterfaces makes the setter known as an Initializable too, which is how its Initialize
    // can be reached.
    scene.Bind<DefaultEarningAnimationsSetter>().WithInterfaces().Eager();
}

}
