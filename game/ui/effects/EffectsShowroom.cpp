/*
 * Plays single effects on demand, and offers a scene's cameras to its container. Start reads the
 * argument "play" and passes it to Play, which picks the effect by its name and takes screen
 * positions from the rectangles of the scene.
 */
#include "game/ui/effects/EffectsShowroom.h"
#include "engine/app/Arguments.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(EffectsShowroom)
KIVO_COMPONENT(CameraInstaller)

void CameraInstaller::InstallBindings(Container& scene) {
    // Both bindings have the type Camera, so only the names tell them apart.
    scene.BindInstance<Camera>(mainCamera.Get(), "MainCamera");
    scene.BindInstance<Camera>(uiCamera.Get(), "UICamera");
}

void EffectsShowroom::Describe(Fields& f) {
    f("fireworks", fireworks)("texts", texts)("table", table)("tops", tops)("shaker", shaker)("icon", icon);
    f("goal", goal)("note", note)("Play", &EffectsShowroom::Play);
}

void EffectsShowroom::Start() {
    RunAfterFrames(3, [this] { note->SetActive(true); }); // it looks once where the stage is, which must stand by then
    if (arguments->Has("play"))
        RunAfter(0.2f, [this] { Play(arguments->Get("play")); });
}

// Goes round the list: with three tops, 2 is followed by 0. The old top is fetched before shownTop
// moves on. The list must not be empty, as its size is the divisor. The last argument alternates
// with odd and even tops.
void EffectsShowroom::ChangeTable() {
    const auto& from = tops[static_cast<std::size_t>(shownTop)];
    shownTop = (shownTop + 1) % static_cast<int>(tops.size());
    table->Set(*from, tops[static_cast<std::size_t>(shownTop)], 1.2f, 1, shownTop % 2 > 0);
}

void EffectsShowroom::Play(std::string what) {
    const auto middle = [](const Ref<RectTransform>& rect) { return RectTransformUtils::GetRectCenterScreenPosition(*rect); };
    if (what == "fireworks") {
        // A switch: the first call starts the fireworks, the next one stops them. The other
        // effects start anew with each call.
        celebrating = !celebrating;
        celebrating ? fireworks->StartSpawning() : fireworks->StopSpawning();
    } else if (what == "icons")
        icons->SpawnIcon(&icon->Owner(), Vec3(middle(icon), 0), Vec3(middle(goal), 0), 1.1f, 8);
    else if (what == "text")
        texts->ShowScreenPos("+250", middle(goal));
    else if (what == "table")
        ChangeTable();
    else if (what == "shake")
        shaker->Shake(0.12f, 0.5f);
}

}
