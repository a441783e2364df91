/*
 * Runs interface effects in a scene built by the dialog fixture and checks them by stepping frames
 * and looking at what stands in the world. A test hands XML to ShowInjected, which keeps the built
 * tree in root, and then reads children, alpha or playing state after a chosen number of frames.
 * The counts and bounds are tied to the times given in the XML or the calls, so a changed duration
 * needs changed frame counts. The film is the exception, since it also needs real time to open.
 */
#include "engine/sound/VideoPlayer.h"
#include "game/ui/earning/ClipChildrenUIElements.h"
#include "game/ui/effects/IconSpawner.h"
#include "game/ui/effects/SpawnedEffects.h"
#include "game/ui/widgets/StylizableButton.h"
#include "tests/ui/Fixture.h"

#include <thread>

namespace kivo {

class EffectTest : public DialogTest {
protected:
    // Builds through the scene container, so components can be given the services that DialogTest
    // has installed there. The Canvas is a component of the root, which makes the first object in
    // xml Child(0). One frame has run before the tree is returned.
    SceneObject& ShowInjected(const std::string& xml) {
        root = scene.Instantiate(Parse("<Object><Canvas referenceSize='0 0'/>" + xml + "</Object>"));
        Frame();
        return *root;
    }
};

TEST_F(EffectTest, IconsFlyOneAfterTheOtherAndLeaveNothing) {
    const Ref<IconSpawner> icons = SceneObject::Create("Icons")->AddComponent<IconSpawner>();
    icons->Inject(scene);
    const Ref<SceneObject> icon(&ShowInjected("<Object name='icon' size='50 50'/>").GetTransform().Child(0).Owner());
    std::vector<int> arrivals; // frames
    int frame = 0, last = 0;
    icons->SpawnIcon(icon, Vec3(100, 100, 0), Vec3(900, 400, 0), 1, 4,
                     Callback<Ref<SceneObject>>([&](const Ref<SceneObject>& copy) {
                         // Reads the loop counter below by reference: an arrival during the first
                         // Frame() is noted as 0, because frame goes up only after the call.
                         arrivals.push_back(frame);
                         EXPECT_NEAR(glm::distance(copy->GetTransform().Position(), Vec3(900, 400, 0)), 0, 1);
                     }),
                     [&] { ++last; });
    // Looked up after SpawnIcon. It has to be enabled while icons fly, disabled once the last has
    // arrived, and without children 70 frames later.
    const auto canvas = world.FindAll<Canvas>().back();
    EXPECT_TRUE(canvas->IsActiveAndEnabled());
    for (; frame < 110; ++frame)
        Frame();
    // Four copies, whose earliest frames lie 8 apart: 62, 70, 78, 86. The final callback comes
    // once for the whole group, not once per copy.
    EXPECT_THAT(arrivals, testing::ElementsAre(testing::Ge(62), testing::Ge(70), testing::Ge(78), testing::Ge(86)));
    EXPECT_EQ(last, 1);
    EXPECT_FALSE(canvas->IsActiveAndEnabled());
    Frame(70);
    EXPECT_EQ(canvas->GetTransform().ChildCount(), 0);
}

TEST_F(EffectTest, FireworksComeAtUnevenTimesUntilTheyAreStopped) {
    ShowInjected("<Object id='sky'><Camera/><FireworksSpawner firework='UI/Effects/Dust' intervalTime='3' "
                 "winCamera='#sky'/></Object>");
    auto& sky = At<FireworksSpawner>("sky");
    int thrown = 0, before = 0;
    for (int i = 0; i < 60 * 16; ++i) { // a minute
        Frame(1, 1 / 16.0f);
        const int now = sky.GetTransform().ChildCount();
        // Counts the frames in which the number of children rose. Two that start in one frame
        // count once, and one that starts as another vanishes isn't seen, so the bounds below are
        // wide: 15 to 30 a minute is a mean gap of 4 to 2 seconds around the interval of 3.
        thrown += now > before;
        before = now;
    }
    EXPECT_GE(thrown, 15);
    EXPECT_LE(thrown, 30);
    sky.StopSpawning();
    Frame(6 * 16, 1 / 16.0f);
    EXPECT_EQ(sky.GetTransform().ChildCount(), 0);
}

TEST_F(EffectTest, AStyledButtonLooksDeadWhileItIs) {
    ShowInjected("<Object name='button' size='300 100'><StylizableButton style='Positive'/></Object>");
    auto& button = At<StylizableButton>("button");
    const auto view = button.GetComponentInChildren<StylizableButtonView>();
    EXPECT_TRUE(view->Button->IsInteractable());
    button.SetInteractable(false);
    EXPECT_FALSE(view->Button->IsInteractable());
    button.SetInteractable(true);
    EXPECT_TRUE(view->Button->IsInteractable());
}

TEST_F(EffectTest, ShortTextsAreUsedAgain) {
    ShowInjected("<Object name='texts' anchor='stretch'><BrieflyShownText/></Object>");
    auto& texts = At<BrieflyShownText>("texts");
    for (int round = 0; round < 3; ++round) {
        texts.ShowScreenPos("+1", Vec2(500, 250));
        texts.ShowScreenPos("+2", Vec2(500, 250));
        Frame(13);
        // The reference is used again after 40 more frames, which works because a finished text is
        // switched off and not destroyed.
        const Transform& shown = texts.GetTransform().Child(0);
        EXPECT_GT(shown.GetComponent<CanvasGroup>()->alpha, 0.9f);
        EXPECT_LT(glm::length(Vec2(shown.LocalPosition())), 100);
        Frame(40);
        EXPECT_FALSE(shown.Owner().IsActive());
    }
    // Three rounds of two texts would leave six children if each call made a new one.
    EXPECT_EQ(texts.GetTransform().ChildCount(), 2);
}

TEST_F(EffectTest, WhatIsScrolledOutOfSightRests) {
    ShowInjected("<Object id='window' size='200 200'/><Object name='list'><ClipChildrenUIElements "
                 "clipTransform='#window'/><Object name='item' size='50 50'><ParticleSystem/></Object></Object>");
    auto& item = At<RectTransform>("list/item");
    // An item without a CanvasGroup counts as fully visible, since the group may not exist until
    // something has to be hidden.
    const auto state = [&] {
        Frame(2);
        const Ref<CanvasGroup> group = item.GetComponent<CanvasGroup>();
        return std::tuple(!group || group->alpha == 1, item.GetComponent<ParticleSystem>()->IsPlaying());
    };
    // The window reaches 100 from its middle and the item 25 from its own, so they part at 125: at
    // 124 a strip of 1 is still inside, at 126 nothing is. The last case checks that an item wakes
    // again after being far out.
    for (const auto& [x, seen] : {std::pair(0, true), {126, false}, {124, true}, {-300, false}, {0, true}}) {
        item.SetAnchoredPosition(Vec2(x, 0));
        EXPECT_EQ(state(), std::tuple(seen, seen)) << x;
    }
}

TEST_F(EffectTest, EffectsGoWhenNothingOfThemIsLeft) {
    ShowInjected(
        "<Object name='empty'><KillWhenDead/></Object>"
        "<Object name='burst'><KillWhenDead/><ParticleSystem loop='false' duration='0.1' lifetime='3 3'/></Object>"
        "<Object name='pause'><KillWhenParticleCountIsZero/><ParticleSystem rate='0' bursts='0:5' duration='9' "
        "lifetime='1 1'/></Object>"
        "<Object name='once'><ParticleSystemAutoDestroy/><ParticleSystem duration='2'/></Object>");
    const auto left = [&](float seconds) {
        Frame(static_cast<int>(seconds * 64));
        std::string names;
        for (const Ref<Transform>& child : root->GetTransform().Children())
            names += child->Owner().Name() + " ";
        return names;
    };
    // The five particles of "pause" live for a second, so it goes before the second check although
    // its system runs for 9. "burst" holds particles for 3 seconds and lasts one check longer.
    // "empty" has no particle system whose end could remove it, and stays.
    EXPECT_EQ(left(0.9f), "empty burst pause once ");
    EXPECT_EQ(left(1.3f), "empty burst ");
    EXPECT_EQ(left(2), "empty ");
}

TEST_F(EffectTest, AFilmRestsWhileADialogIsShown) {
    ShowInjected("<Object name='film' size='100 100'><RawImage/><VideoPlayer url='Videos/WinningHand' loop='true' "
                 "playOnAwake='true'/><RandomizeVideoPlaySpeed/><StopVideoPlaybackIfADialogIsOpen/></Object>");
    auto& film = At<VideoPlayer>("film");
    EXPECT_THAT(film.speed, testing::AnyOf(1.0f, 1.2f, 1.4f, 1.8f));
    // Sleeps because opening takes real time, which stepping frames doesn't supply. 6000 rounds of
    // 5 ms give it at least 30 seconds; after that the checks below fail instead of the test
    // hanging.
    for (int i = 0; i < 6'000 && !film.IsPrepared(); ++i) { // it is opened in its own time
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Frame();
    }
    const auto first = Open();
    Frame(20);
    EXPECT_TRUE(film.IsPaused());
    const auto second = Open();
    Frame(20);
    // Closes the older of two dialogs. The film must stay paused as long as one is open, not
    // resume at the first close.
    first->CloseDialog();
    Frame(20);
    EXPECT_TRUE(film.IsPaused());
    second->CloseDialog();
    Frame(2);
    EXPECT_TRUE(film.IsPlaying());
}

}
