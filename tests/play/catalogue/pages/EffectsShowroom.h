#pragma once
#include "engine/core/Scenes.h"
#include "game/ui/cameras/CameraFitting.h"
#include "game/ui/earning/EarningAnimatorManager.h"
#include "game/ui/effects/IconSpawner.h"
#include "game/ui/effects/SpawnedEffects.h"
#include "game/ui/effects/TextureTransition.h"
#include "game/ui/input/Contacts.h"

namespace kivo {

// For whoever makes screens: what sparkles, flies, waves and is filmed, and a window into the 3D world.
//   kivo --scene Effects                        press something to see it
//   kivo --scene Effects --play fireworks       plays at once: fireworks, icons, text, table, shake, chest,
//                                               experience
class EffectsShowroom : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Play(std::string what);

private:
    void ChangeTable();
    void EmptyChest(); // coins fly to a counter that appears for them
    void ShowExperience();
    void Burst(std::string_view effect, const Ref<RectTransform>& where);

    class Arguments* arguments = nullptr;
    Container* container = nullptr;
    EarningAnimatorManager* earnings = nullptr;
    EarningKinds* kinds = nullptr;
    Ref<class DialogManager> dialogs;
    Ref<IconSpawner> icons;
    Ref<FireworksSpawner> fireworks;
    Ref<BrieflyShownText> texts;
    Ref<TextureTransition> table;
    std::vector<std::shared_ptr<Material>> tops;
    Ref<CameraShake> shaker;
    Ref<RectTransform> icon, goal, chest, gift; // the icon and the gift fly to the goal
    Ref<SceneObject> note;                      // hangs over a thing on the stage
    int shownTop = 0;
    bool celebrating = false;
};

// Beside a trigger: lights a lamp while somebody is inside.
class ZoneLamp : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("lamp", lamp).Required(); }
    void Start() override;

private:
    Ref<SceneObject> lamp;
    int visitors = 0;
};

// Offers a scene's cameras to whoever asks for them.
class CameraInstaller : public Installer {
public:
    void Describe(Fields& f) override { f("mainCamera", mainCamera)("uiCamera", uiCamera); }
    void InstallBindings(Container& scene) override;

private:
    Ref<Camera> mainCamera, uiCamera;
};

}
