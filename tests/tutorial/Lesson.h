/*
 * Runs the whole program offline in simulated time and plays it with one finger. Nothing moves
 * unless Pass steps the world, and each touch passes a frame itself, so input and time advance
 * together. Wanted reads from the guidance on the screen what the player should do, and Follow
 * does it; tests repeat the two until IsOver. Pictures are taken on the way if the environment
 * asks for them.
 */
#pragma once
#include "engine/core/Input.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "game/localization/Translator.h"
#include "game/table/ending/SingleplayerWinDialog.h"
#include "game/table/game/GameController.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"
#include "game/tutorial/widgets/PromptBox.h"
#include "game/tutorial/widgets/TutorialSkipButton.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/guidance/TutorialArrowController.h"
#include "game/ui/guidance/TutorialFilterTag.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "tests/OfflineGame.h"
#include "tests/foundation/Fixture.h"

namespace kivo {

// The program as a new player opens it, with a finger. With KIVO_SHOTS=FOLDER it leaves a picture of every step
// there, with KIVO_EVERY=0.5 also of every half second between them; KIVO_SIZE=1440x1080 gives the window's shape,
// KIVO_LANGUAGE=de the language.
struct LessonTest : FoundationTest {
    LessonTest() {
        int width = 1920, height = 1080;
        // What can't be read keeps its default: "1440" alone gives 1440x1080.
        if (const char* size = std::getenv("KIVO_SIZE"))
            std::sscanf(size, "%dx%d", &width, &height);
        Input::Reset();
        Screen::SetSize(width, height);
        StartOffline();
        // English unless told otherwise, since tests compare English words such as "Your turn!".
        const char* language = std::getenv("KIVO_LANGUAGE");
        Translator::Instance().SetLanguage(language ? language : "en", false);
        StartLesson();
    }
    ~LessonTest() override { Scenes::Shutdown(); }

    void StartLesson() {
        FirstTimeUserExperienceStarter starter;
        Scenes::Project().InjectInto(starter);
        starter.StartGameTutorial();
        // Begins the first step at once instead of in the next frame; zero seconds use up none of
        // its time.
        Scenes::Project().Get<TutorialState>()->ProcessStages(0, Scenes::Project());
        Pass(0.2f);
    }

    // Runs whole frames of 1/60 second, rounded up: the shortest positive time still gives one
    // frame, and zero gives none.
    void Pass(float seconds) {
        for (float gone = 0; gone < seconds; gone += 1 / 60.0f) {
            world.Step(1 / 60.0f);
            if (filmEvery > 0 && (sinceFilmed += 1 / 60.0f) >= filmEvery) {
                // Starts the next interval. Numbers begin at 1000 so that the files sort by name
                // in the order they were taken.
                sinceFilmed = 0;
                Shoot("film" + std::to_string(1000 + filmed++));
            }
        }
    }
    // Asks before the first step, so what is already true costs no time, and once more when the
    // time is up. The condition may return a Ref or another value that converts to bool.
    template <class Condition> bool PassUntil(Condition condition, float longest = 30) {
        for (float gone = 0; gone < longest; gone += 0.1f) {
            if (condition())
                return true;
            Pass(0.1f);
        }
        return static_cast<bool>(condition());
    }

    void Touch(TouchPhase phase, Vec2 at) {
        // The frame after each event lets the program see it before the next one replaces it.
        Input::MoveFinger(1, phase, at);
        Pass(1 / 60.0f);
    }
    void Drag(Vec2 from, Vec2 to, float seconds = 0.3f) {
        Touch(TouchPhase::Began, from);
        // At 0.3 seconds each frame adds 1/18 of the way. The loop stops short of the end, so the
        // finger is moved to the exact target before it is lifted.
        for (float share = 0; share < 1; share += 1 / 60.0f / seconds)
            Touch(TouchPhase::Moved, glm::mix(from, to, share));
        Touch(TouchPhase::Moved, to);
        Touch(TouchPhase::Ended, to);
    }
    void Tap(Vec2 at) {
        Touch(TouchPhase::Began, at);
        Touch(TouchPhase::Ended, at);
    }

    // What the lesson asks for now: a drag, or a tap where both points are the same.
    std::optional<std::pair<Vec2, Vec2>> Wanted() {
        // The hand comes first, then the arrow, then a prompt's button; the first that is shown
        // decides. Two equal points make Follow tap instead of drag.
        Container& project = Scenes::Project();
        if (const auto drag = project.Get<TutorialHandController>()->Shown())
            return std::pair(Vec2(drag->first), Vec2(drag->second));
        if (const auto point = project.Get<TutorialArrowController>()->Shown())
            return std::pair(*point - Vec2(0, 20), *point - Vec2(0, 20));
        const Ref<PromptBox> box = world.Find<PromptBox>();
        if (!box || !box->IsShown())
            return {};
        // The box may be a button itself, so its own is left out. A hint without a usable "ok"
        // asks for nothing.
        for (const Ref<Button>& button : box->GetComponentsInChildren<Button>())
            if (&button->Owner() != &box->Owner() && button->IsInteractable() && button->Owner().Name() == "ok") {
                const Vec2 place = RectTransformUtils::GetRectCenterScreenPosition(button->GetRect());
                return std::pair(place, place);
            }
        return {};
    }
    void Follow(std::pair<Vec2, Vec2> wanted) {
        if (wanted.first == wanted.second)
            Tap(wanted.first);
        else
            Drag(wanted.first, wanted.second);
    }
    // An element below this one.
    static const SceneObject* Below(const Component& root, std::string_view id, bool includeInactive = false) {
        // Stays null if no element has the id; inactive ones count only on request.
        const SceneObject* found = nullptr;
        root.Owner().Visit(includeInactive, [&](const SceneObject& object) {
            found = object.Id() == id ? &object : found;
            return !found;
        });
        return found;
    }
    static Vec2 PlaceOf(const Component& root, std::string_view id) { // on the screen
        const SceneObject* element = Below(root, id);
        // A missing element gives the corner of the screen, so a tap there misses and the test
        // fails by its outcome instead of crashing.
        return element ? RectTransformUtils::GetRectCenterScreenPosition(element->GetRect()) : Vec2(0, 0);
    }
    GameController& Game() { return *Scenes::Current()->Get<GameController>(); }
    bool IsOver() { return static_cast<bool>(world.Find<SingleplayerWinDialog>()); }

    // The question whether the player really wants to leave.
    Ref<ConfirmationDialog> Question() { return world.Find<ConfirmationDialog>(); }
    // Needs an open question. "left" stays in the lesson and "right" leaves it; either must close
    // the dialog within 2 seconds.
    void Answer(const char* button) {
        Pass(0.4f);
        Tap(PlaceOf(Question()->GetTransform(), button));
        EXPECT_TRUE(PassUntil([&] { return !Question(); }, 2)) << "the question stays";
    }
    Vec2 PauseButton() {
        const auto tagged = world.FindAll<TutorialFilterTag>();
        // Found by its tag, so a scene with such a button must be loaded.
        const auto found =
            std::find_if(tagged.begin(), tagged.end(), [](const auto& t) { return t->FilterTag == "PauseMenuButton"; });
        return RectTransformUtils::GetRectCenterScreenPosition((*found)->GetRect());
    }
    Vec2 SkipButton() { return PlaceOf(world.Find<TutorialSkipButton>()->GetTransform(), "skip"); }

    // Costs no time without KIVO_SHOTS; with it, every picture also lets 0.05 seconds pass. A name
    // of "10" becomes 1920x1080_10.png at the default size.
    void Shoot(const std::string& name) {
        const char* folder = std::getenv("KIVO_SHOTS");
        if (!folder)
            return;
        const int width = Screen::Width(), height = Screen::Height();
        const Window window({"", width, height, true}); // only for a moment: drawing takes most of the time
        // Pass may call Shoot, so filming rests here; otherwise a picture could be taken in the
        // middle of another.
        const float paused = std::exchange(filmEvery, 0.0f);
        Pass(0.05f);
        filmEvery = paused;
        WritePng(Screen::Capture(),
                 std::string(folder) + "/" + std::to_string(width) + "x" + std::to_string(height) + "_" + name +
                     ".png");
    }

    // Zero means no film. Set before the constructor's body runs, so the start of the lesson is
    // filmed too.
    float filmEvery = std::getenv("KIVO_EVERY") ? std::stof(std::getenv("KIVO_EVERY")) : 0, sinceFilmed = 0;
    int filmed = 0;
};

}
