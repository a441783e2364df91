/*
 * Plays one effect for each word given to Play, from a button or from the command line. Effects
 * are created through the scene's container, which Inject keeps for later, and are placed by the
 * rectangles of objects on the page. Flying coins go through the earnings object, which needs its
 * target shown before the flight and hidden after it. Two small components beside the page bind
 * its cameras and light a lamp while something is in a zone.
 */
#include "tests/play/catalogue/pages/EffectsShowroom.h"
#include "engine/app/Arguments.h"
#include "engine/draw/Screen.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/motion/AnimationEvents.h"

namespace kivo {

KIVO_COMPONENT(EffectsShowroom)
KIVO_COMPONENT(CameraInstaller)
KIVO_COMPONENT(ZoneLamp)

void CameraInstaller::InstallBindings(Container& scene) {
    scene.BindInstance<Camera>(mainCamera.Get(), "MainCamera");
    scene.BindInstance<Camera>(uiCamera.Get(), "UICamera");
}

// Counts visitors rather than keeping a switch: when two are inside and one leaves, the count
// falls from 2 to 1 and the lamp stays on.
void ZoneLamp::Start() {
    const Ref<EnterTrigger2D> zone = GetComponent<EnterTrigger2D>();
    zone->OnEnterTrigger2D.Subscribe(this, [this] { lamp->SetActive(++visitors > 0); });
    zone->OnExitTrigger2D.Subscribe(this, [this] { lamp->SetActive(--visitors > 0); });
    lamp->SetActive(false);
}

void EffectsShowroom::Describe(Fields& f) {
    f("fireworks", fireworks)("texts", texts)("table", table)("tops", tops)("shaker", shaker)("icon", icon);
    f("goal", goal)("note", note)("chest", chest)("gift", gift)("Play", &EffectsShowroom::Play);
}

void EffectsShowroom::Inject(Container& c) {
    // Burst and ShowExperience create objects long after this call, so the container must live as
    // long as the page.
    container = &c;
    c(arguments, icons, earnings, kinds, dialogs);
}

void EffectsShowroom::Start() {
    RunAfterFrames(3, [this] { note->SetActive(true); }); // it looks once where the stage is, which must stand by then
    if (arguments->Has("play"))
        RunAfter(0.2f, [this] { Play(arguments->Get("play")); });
}

// Goes round the tops: with three, 0, 1, 2 and 0 again. The list must not be empty because of the
// remainder. The last argument is true when the new index is odd, so it alternates from one top to
// the next.
void EffectsShowroom::ChangeTable() {
    const auto& from = tops[static_cast<std::size_t>(shownTop)];
    shownTop = (shownTop + 1) % static_cast<int>(tops.size());
    table->Set(*from, tops[static_cast<std::size_t>(shownTop)], 1.2f, 1, shownTop % 2 > 0);
}

static Vec2 Middle(const Ref<RectTransform>& rect) {
    return RectTransformUtils::GetRectCenterScreenPosition(*rect);
}

// Runs in steps that wait for each other: the default target is switched on, fly starts once that
// is done, and the last coin to arrive starts the delay after which the target is switched off.
void EffectsShowroom::EmptyChest() {
    constexpr int coins = 750;
    const auto fly = [this] {
        // The pause comes before the new amount is set, and PlayEarning is told to lift it after
        // the animation, so the purse doesn't count up ahead of the coins.
        earnings->TogglePause(&kinds->Coins, true);
        // If the current target is of another kind, no amount is raised, but the coins still fly.
        if (auto* purse = dynamic_cast<EarningTarget*>(earnings->GetCurrentTargetForEarning(&kinds->Coins).Get()))
            purse->SetCurrency(purse->Currency() + coins);
        const Vec2 size(Screen::Width(), Screen::Height());
        const auto away = [this] { RunAfter(0.8f, [this] { earnings->ToggleDefaultTarget(&kinds->Coins, false); }); };
        // The curve's points follow the screen's size: at 1440x1080 they are (1440, 432) and
        // (1296, 1080).
        earnings->PlayEarning(
            {.earningKind = &kinds->Coins,
             .count = coins,
             .sourceScreenPosition = Middle(chest),
             .animationToUse = Templates::Load("UI/Earning/CoinsOnPath")->GetComponent<IEarningAnimation>(),
             .unpauseAfterAnim = true,
             .onLastParticleHit = Callback<>(this, away),
             .bezierCurve = {Vec3(size * Vec2(1, 0.4f), 0), Vec3(size * Vec2(0.9f, 1), 0)}});
    };
    earnings->ToggleDefaultTarget(&kinds->Coins, true, Callback<>(this, fly));
}

// The effect becomes a child of the texts' object, not of the place it marks. The middle of that
// rectangle is therefore turned into a world position first.
void EffectsShowroom::Burst(std::string_view effect, const Ref<RectTransform>& where) {
    container->Instantiate(effect, &texts->GetTransform())
        ->GetTransform()
        .SetPosition(where->TransformPoint(Vec3(where->GetRect().Center(), 0)));
}

void EffectsShowroom::ShowExperience() {
    const Ref<SceneObject> shown = container->Instantiate("XPEarned", &texts->GetTransform());
    // The animation's first event removes the object, so nothing here needs to know how long it
    // runs.
    shown->GetComponent<AnimationEventListener>()->OnAnimationEvent.Subscribe(
        shown.Get(), [object = shown.Get()] { object->Destroy(); });
}

// Unknown words do nothing. The word "text" sends its coins straight to the goal by forceTarget,
// so unlike the chest it needs no default target switched on and off.
void EffectsShowroom::Play(std::string what) {
    if (what == "fireworks") {
        // The same word starts and stops the fireworks, so the state is kept between calls.
        celebrating = !celebrating;
        celebrating ? fireworks->StartSpawning() : fireworks->StopSpawning();
    } else if (what == "icons")
        icons->SpawnIcon(&icon->Owner(), Vec3(Middle(icon), 0), Vec3(Middle(goal), 0), 1.1f, 8);
    else if (what == "text")
        earnings->PlayEarning({.earningKind = &kinds->Coins,
                               .count = 250,
                               .sourceScreenPosition = Middle(gift),
                               .onDone = [this] { texts->ShowScreenPos("+250", Middle(goal)); },
                               .forceTarget = goal->GetComponent<IEarningTarget>()});
    else if (what == "chest") {
        Burst("UI/Effects/Sparks", chest);
        EmptyChest();
    } else if (what == "curtain")
        dialogs->CreateDialog("UI/Effects/Curtain");
    else if (what == "experience")
        ShowExperience();
    else if (what == "table") {
        ChangeTable();
        // The dust rises from the parent of the note, which has to be a RectTransform for Burst to
        // find its middle.
        Burst("UI/Effects/Dust", dynamic_cast<RectTransform*>(note->GetTransform().Parent()));
    } else if (what == "shake") {
        shaker->Shake(0.12f, 0.5f);
        Burst("UI/Effects/Stars", icon);
    }
}

}
