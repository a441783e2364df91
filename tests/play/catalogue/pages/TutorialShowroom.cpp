/*
 * Queues demonstrations of tutorial steps, each under a caption with its name. A single table
 * pairs the names with functions that build the steps. Update waits until TutorialState has no
 * steps left and then adds the entries that the argument "play" asks for, or all of them if it is
 * missing, so the show starts over whenever it has run out. The steps act later than they are
 * built, which is why many of them take a function that looks things up in the scene.
 */
#include "tests/play/catalogue/pages/TutorialShowroom.h"
#include "engine/app/Arguments.h"
#include "engine/draw/Screen.h"
#include "game/localization/LocText.h"
#include "game/table/piles/DiscardPile.h"
#include "game/tutorial/Install.h"
#include "game/tutorial/effects/TutorialRewardParticleSpawner.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/tutorial/stages/LessonScript.h"
#include "game/tutorial/widgets/TutorialIndicators.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/guidance/TutorialArrowController.h"

namespace kivo {

KIVO_COMPONENT(TutorialShowroom)

namespace {

// Turns fractions of the window into pixels: (0.3, 0.4) in a window of 1000 by 500 is (300, 200).
Vec2 InWindow(float x, float y) {
    return {x * static_cast<float>(Screen::Width()), y * static_cast<float>(Screen::Height())};
}

// A provider that ignores the scene and gives (0, 0) each time.
Provider<Vec2> Middle() {
    return [](Container&) { return Vec2(0, 0); };
}

// The same steps for both sheets with a hole.
template <class Show, class Hide> TutorialStages Holes() {
    // Found takes a function, so the window is measured when the target is asked for, not when the
    // steps are built. x and y are copied into it because they are gone by then.
    const auto at = [](float x, float y) { return ScreenTarget::Found([=](Container&) { return InWindow(x, y); }); };
    LessonScript steps;
    steps.Add<Show>(at(0.3f, 0.4f), 250.0f);
    steps.Wait(1.5f);
    // Show is added again without a Hide between, so the hole goes from a point to a named element
    // and then to no target at all. Hide comes once, at the end.
    steps.Add<Show>(ScreenTarget::Bound("ShowroomButton"), 400.0f);
    steps.Wait(1.5f);
    steps.Add<Show>(ScreenTarget::None(), 0.0f);
    steps.Wait(1);
    steps.Add<Hide>();
    return steps.Wait(0.5f);
}

TutorialStages Progress() {
    LessonScript steps;
    // Seven stages of 0.8 seconds each, 5.6 seconds in all.
    for (int stage = 1; stage <= 7; ++stage)
        steps.Add<TutorialStage_SetProgressBar>("", stage).Wait(0.8f);
    return steps;
}

TutorialStages Tints() {
    LessonScript steps;
    // FOCUS_ALL comes last, so that is the tint the next demonstration starts with.
    for (const auto mode : {TutorialTintMode::FOCUS_BOARD, TutorialTintMode::FOCUS_TABLE, TutorialTintMode::FOCUS_NONE,
                            TutorialTintMode::FOCUS_ALL})
        steps.Add<TutorialStage_SetTint>(mode).Wait(1.2f);
    return steps;
}

// Opens the named dialog and holds up the queue until no created dialog is left.
TutorialStages Dialog(const char* name) {
    // The manager is known only once the first step runs, but the last step needs it too. Both
    // lambdas share this holder, which outlives the function because each keeps a copy of the
    // pointer. While the holder is empty the wait counts as over, so the step that fills it must
    // come first.
    const auto manager = std::make_shared<Ref<DialogManager>>();
    return LessonScript()
        .Do([name, manager](Container& scene) {
            *manager = scene.Get<DialogManager>();
            (*manager)->CreateDialog(name);
        })
        .Wait(0.1f) // it counts from its first frame on
        .Add<TutorialStage_WaitFunc>([manager] { return !*manager || (*manager)->CreatedDialogCount() == 0; });
}

TutorialStages Markers() {
    return LessonScript()
        .Do([](Container& scene) {
            auto* discard = scene.Get<DiscardPile>();
            // The card is put on the discard pile first, since the highlight goes to what
            // AddCardToPileTop returns.
            scene.Get<TutorialCheckerIndicator>()->HighlightChecker(
                discard->AddCardToPileTop(Card{CardSuit::Hearts, 12, 1}, true));
            // Two places that mirror each other, half a unit to the left and right of the middle.
            scene.Get<TutorialTargetSlotIndicatorController>()->AddIndicators({-0.5f, 0.01f, 0.1f});
            scene.Get<TutorialTargetSlotIndicatorController>()->AddIndicators({0.5f, 0.01f, 0.1f});
            scene.Get<TutorialTileIndicator>()->AddIndicators({0, 0.01f, -0.3f});
        })
        .Wait(2.5f)
        .Do([](Container& scene) {
            scene.Get<TutorialCheckerIndicator>()->ClearHighlights();
            scene.Get<TutorialTargetSlotIndicatorController>()->ClearIndicators();
        })
        .Wait(0.5f);
}

TutorialStages Rewards() {
    LessonScript steps;
    for (int i = 0; i < 3; ++i)
        steps
            .Do([](Container& scene) {
                auto* rewards = scene.Get<TutorialRewardParticleSpawner>();
                rewards->SpawnRewardParticles();
                rewards->PlaySoundEffect();
            })
            .Wait(0.6f);
    return steps.Wait(1);
}

struct Demonstration {
    // Serves as the caption, as the value for "play" and as an entry of Names, so a change here
    // changes all three.
    const char* name;
    // A plain function pointer: a lambda in the table can't capture anything. It is called anew
    // for each round, so no round reuses the stages of the one before.
    TutorialStages (*steps)();
};

// The order here is the order on screen when everything is played, and the order of Names.
constexpr Demonstration all[] = {
    {"Hostess",
     [] {
         // The conversion is spelled out because the lambda's return type must be exactly
         // TutorialStages to fit the function pointer; the chain itself yields the script.
         return TutorialStages(LessonScript()
                                   .Add<TutorialStage_ShowHostess>(HostessState::HAPPY, HostessPosition::POS_L_1,
                                                                   LocText::MENU_TUTORIAL_PAGE_1_HOSTESS_TEXT(),
                                                                   Sprite::Load("Icons/Gift_Coins"))
                                   .Wait(2)
                                   .Add<TutorialStage_HideHostess>()
                                   .Wait(0.3f));
     }},
    {"Question",
     [] {
         return TutorialStages(LessonScript().Add<TutorialStage_ShowHostessButton>(
             HostessState::CHEER, HostessPosition::POS_R_2, LocText::TUTORIAL_PAGE_1_HOSTESS_TEXT(),
             LocText::OK_BUTTON()));
     }},
    {"Prompt",
     [] {
         return TutorialStages(
             LessonScript()
                 .Add<TutorialStage_ShowPrompt>(LocText::GAME_TUTORIAL_4(), Middle(), PromptBox::ArrowStyle::TWO)
                 .Add<TutorialStage_ShowHint>(LocText::GAME_TUTORIAL_2(), Middle())
                 .Wait(1.5f)
                 .Add<TutorialStage_HideHint>()
                 .Wait(0.6f));
     }},
    {"Progress", Progress},
    {"Tints", Tints},
    {"Spotlight", Holes<TutorialStage_ShowBackgroundAreaFade, TutorialStage_HideBackgroundAreaFade>},
    {"Ring", Holes<TutorialStage_ShowCircleHighlight, TutorialStage_HideCircleHighlight>},
    {"Darkness",
     [] {
         return TutorialStages(LessonScript()
                                   .Add<TutorialStage_ShowBackgroundFade>("ShowroomFade")
                                   .Wait(1)
                                   .Add<TutorialStage_HideBackgroundFade>("ShowroomFade")
                                   .Wait(0.5f));
     }},
    {"Element",
     [] {
         // The lookup by name waits until the step asks for it, as there is no scene at hand while
         // the steps are built.
         const Provider<Ref<CanvasGroup>> glow = [](Container& scene) {
             return Named<CanvasGroup>(scene, "ShowroomGlow");
         };
         // The button is hidden for half a second and must be switched on again at the end:
         // Spotlight, Ring and Hand use it too, and the round repeats.
         return TutorialStages(LessonScript()
                                   .Add<TutorialStage_SetTransformParent>("ShowroomGlow", "ShowroomButton")
                                   .Add<TutorialStage_FlashIndicatorCanvasGroup>(glow, true)
                                   .Wait(3)
                                   .Add<TutorialStage_FlashIndicatorCanvasGroup>(glow, false)
                                   .Add<TutorialStage_SetTransformActive>("ShowroomButton", false)
                                   .Wait(0.5f)
                                   .Add<TutorialStage_SetTransformActive>("ShowroomButton", true));
     }},
    {"Flash", [] { return TutorialStages(LessonScript().Add<TutorialStage_FlashScreen>().Wait(0.5f)); }},
    {"Scanlines",
     [] {
         return TutorialStages(LessonScript()
                                   .Add<TutorialStage_SetScanlinesActive>(true)
                                   .Wait(2)
                                   .Add<TutorialStage_SetScanlinesActive>(false)
                                   .Wait(0.6f));
     }},
    {"Hand",
     [] {
         // Makes a provider for a point at 0.4 of the window's height. The outer call fixes x, the
         // inner one measures the window when the hand needs the point.
         const auto corner = [](float x) { return [x](Container&) { return Vec3(InWindow(x, 0.4f), 0); }; };
         return TutorialStages(LessonScript()
                                   .Add<TutorialStage_ShowButtonHand>("ShowroomButton")
                                   .Wait(2.5f)
                                   .Add<TutorialStage_ShowDragDropHand>(corner(0.3f), corner(0.6f))
                                   .Wait(2)
                                   .Add<TutorialStage_HideHand>()
                                   .Wait(0.3f));
     }},
    {"Arrow",
     [] {
         LessonScript steps;
         for (const auto direction : {TutorialArrowDirection::UP, TutorialArrowDirection::DOWN,
                                      TutorialArrowDirection::LEFT, TutorialArrowDirection::RIGHT})
             steps
                 .Do([direction](Container& scene) {
                     // The direction is captured by value, so each of the four steps keeps its own
                     // although the loop has long ended when they run.
                     scene.Get<TutorialArrowController>()->Play(Vec3(InWindow(0.5f, 0.5f), 0), direction, 0);
                 })
                 .Wait(0.9f);
         return TutorialStages(steps.Add<TutorialStage_HideArrow>().Wait(0.3f));
     }},
    {"Markers", Markers},
    {"Rewards", Rewards},
    {"Leaving", [] { return Dialog("UI/Tutorial/TutorialExitDialog"); }},
    {"Offer", [] { return Dialog("UI/Tutorial/TutorialOfferDialog"); }},
};

}

void TutorialShowroom::Describe(Fields& f) {
    f("caption", caption).Required();
}

void TutorialShowroom::InstallBindings(Container& scene) {
    // The steps look up things such as the discard pile in this scene, so their bindings have to
    // be there before the first step runs.
    InstallLessonTable(scene);
}

void TutorialShowroom::Inject(Container& c) {
    c(arguments, tutorialState);
}

std::vector<std::string> TutorialShowroom::Names() {
    std::vector<std::string> names;
    for (const Demonstration& one : all)
        names.push_back(one.name);
    return names;
}

void TutorialShowroom::Update() {
    // Runs every frame, but adds nothing while steps remain; otherwise the queue would grow
    // without end.
    if (tutorialState->HasSteps())
        return;
    const std::string wanted = arguments->Get("play", "");
    // The comparison is exact, including capitals: "Progress" plays one entry. A name that isn't
    // in the table adds nothing, and the queue stays empty.
    for (const Demonstration& one : all)
        if (wanted.empty() || wanted == one.name) {
            // The caption is a step as well, queued before the steps it names, so it changes when
            // their turn comes and not when they are added. The name may be kept as a bare pointer
            // because it points to a literal in the table.
            tutorialState->AddTutorialStage(
                MakeStage<TutorialStage_Action>([caption = caption, name = one.name] { caption->SetText(name); }));
            tutorialState->AddTutorialStages(one.steps());
        }
}

}
