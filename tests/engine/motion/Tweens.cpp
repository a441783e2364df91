#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/motion/Tween.h"

#include <gmock/gmock.h>

using namespace kivo;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class TweenTest : public testing::Test {
protected:
    void Steps(int count, float seconds = 0.1f) {
        for (int i = 0; i < count; ++i)
            world.Step(seconds);
    }
    Tween Noted(Tween tween, const std::string& name = "") {
        return tween.OnStart([=, this] { diary.push_back(name + "start"); })
            .OnComplete([=, this] { diary.push_back(name + "complete"); })
            .OnKill([=, this] { diary.push_back(name + "kill"); });
    }
    Tween Slide(float to = 10, float seconds = 1) { return Tween::LocalMoveX(object, to, seconds).Ease(Ease::Linear); }
    float X() const { return object->GetTransform().LocalPosition().x; }

    World world;
    Ref<SceneObject> object = SceneObject::Create("A");
    std::vector<std::string> diary;
};

struct Life {
    const char* what;
    std::function<Tween(Tween)> setting; // of a slide from 0 to 10 in a second
    int steps;                           // of a tenth of a second
    std::function<void(Tween, SceneObject&)> then;
    float x;
    std::vector<std::string> diary;
};

void PrintTo(const Life& life, std::ostream* out) {
    *out << life.what;
}

const std::vector<std::string> untouched, started{"start"}, killed{"start", "kill"}, whole{"start", "complete", "kill"};
const auto plain = [](Tween t) { return t; };
const auto nothing = [](Tween, SceneObject&) {};

class TweenLife : public TweenTest, public testing::WithParamInterface<Life> {};

TEST_P(TweenLife, EndsAsItShould) {
    const Life& life = GetParam();
    const Tween tween = life.setting(Noted(Slide()));
    Steps(life.steps);
    life.then(tween, *object);
    if (object) {
        EXPECT_NEAR(X(), life.x, 0.001f);
    }
    EXPECT_EQ(diary, life.diary);
    const auto before = diary;
    if (!tween.IsActive()) {
        Tween::Complete(object);
        tween.Kill();
        Steps(3);
        EXPECT_EQ(diary, before) << "an ended tween must stay silent";
    }
}

INSTANTIATE_TEST_SUITE_P(
    Rules, TweenLife,
    testing::Values(
        Life{"waits for its first step", plain, 0, nothing, 0, untouched},
        Life{"moves", plain, 4, nothing, 4, started}, //
        Life{"ends on time", plain, 10, nothing, 10, whole},
        Life{"waits for its delay", [](Tween t) { return t.Delay(0.5f); }, 4, nothing, 0, untouched},
        Life{"moves after its delay", [](Tween t) { return t.Delay(0.5f); }, 7, nothing, 2, started},
        Life{"stops where it stands when killed", plain, 3, [](Tween t, SceneObject&) { t.Kill(); }, 3, killed},
        Life{"is killed by its object", plain, 3, [](Tween, SceneObject& o) { Tween::Kill(&o); }, 3, killed},
        Life{"is killed by its transform", plain, 3, [](Tween, SceneObject& o) { Tween::Kill(o.GetTransform()); }, 3,
             killed},
        Life{"completes inside the call", plain, 3, [](Tween, SceneObject& o) { Tween::Complete(&o); }, 10, whole},
        Life{"completes before its delay is over", [](Tween t) { return t.Delay(9); }, 1,
             [](Tween t, SceneObject&) { t.Complete(); }, 10, whole},
        Life{"is killed before its delay is over",
             [](Tween t) { return t.Delay(9); },
             1,
             [](Tween t, SceneObject&) { t.Kill(); },
             0,
             {"kill"}},
        Life{"restarts", [](Tween t) { return t.Loops(3); }, 23, nothing, 3, started},
        Life{"goes there and back", [](Tween t) { return t.Loops(2, LoopType::Yoyo); }, 13, nothing, 7, started},
        Life{"ends after its loops where it began", [](Tween t) { return t.Loops(2, LoopType::Yoyo); }, 20, nothing, 0,
             whole},
        Life{"never ends when endless, nor is it completed", [](Tween t) { return t.Loops(-1); }, 52,
             [](Tween, SceneObject& o) { Tween::Complete(&o); }, 2, started},
        Life{"pauses", plain, 3,
             [](Tween t, SceneObject&) {
                 t.Pause();
                 for (int i = 0; i < 3; ++i)
                     World::Current().Step(0.1f);
                 t.Play();
                 World::Current().Step(0.1f);
             },
             4, started},
        Life{"rewinds to its start and its delay", [](Tween t) { return t.Delay(0.2f); }, 5,
             [](Tween t, SceneObject&) {
                 t.Rewind();
                 World::Current().Step(0.1f);
             },
             0, started},
        Life{"goes to a time without callbacks", plain, 0, [](Tween t, SceneObject&) { t.Goto(0.7f); }, 7, untouched},
        Life{"ends with its object, without completing", plain, 3,
             [](Tween, SceneObject& o) {
                 o.Destroy();
                 World::Current().Step(0.1f);
             },
             3, killed}));

TEST_F(TweenTest, TheStartIsReadWhenItReallyStarts) {
    Slide(10, 1);
    Slide(0, 1).Delay(1);
    Steps(10);
    EXPECT_FLOAT_EQ(X(), 10);
    Steps(5);
    EXPECT_NEAR(X(), 5, 0.001f);
}

TEST_F(TweenTest, ZeroAndNegativeLengthsEndOnTheNextStepAndChainsDontSpin) {
    int rounds = 0;
    std::function<void()> again = [&] {
        ++rounds;
        Slide(static_cast<float>(rounds), -0.01f).OnComplete(again);
    };
    again();
    EXPECT_EQ(X(), 0);
    Steps(3);
    EXPECT_EQ(rounds, 4);
    EXPECT_EQ(X(), 3);
}

TEST_F(TweenTest, ATweenMadeWithinAFrameStartsWithThatFrame) {
    world.GetScheduler().AfterFrames(nullptr, 1, [&] { Slide(); });
    Steps(1, 0.3f);
    EXPECT_EQ(X(), 0) << "the time before it was made doesn't count";
    Steps(1);
    EXPECT_NEAR(X(), 1, 0.001f);
}

TEST_F(TweenTest, CallbacksGoWithTheirOwnersAndFailAlone) {
    auto dialog = SceneObject::Create("dialog");
    Slide(10, 0.1f).OnComplete(dialog.Raw(), [&] { diary.push_back("dialog"); }).OnComplete([&] {
        diary.push_back("mine");
    });
    dialog->Destroy();
    Slide(5, 0.1f).OnStart([] { throw std::runtime_error("broken"); });
    const int problems = Log::Problems();
    Steps(1);
    EXPECT_EQ(Log::Problems(), problems + 1);
    EXPECT_THAT(diary, ElementsAre("mine"));
    EXPECT_FLOAT_EQ(X(), 5) << "the later one wins";
}

TEST_F(TweenTest, AnyObjectCanBeTheTag) {
    struct Dialog {
        char fades = 0, moves = 0;
    } dialog;
    Noted(Slide().Tag(&dialog.fades), "a ");
    Noted(Tween::Scale(object, 2, 1).Tag(&dialog.moves), "b ");
    Steps(1);
    Tween::Kill(&dialog.moves);
    EXPECT_TRUE(Tween::IsActive(&dialog.fades));
    EXPECT_FALSE(Tween::IsActive(&dialog.moves));
    Tween::Complete(&dialog.fades);
    EXPECT_THAT(diary, ElementsAre("a start", "b start", "b kill", "a complete", "a kill"));
}

TEST_F(TweenTest, UnscaledTweensGoOnWhileTheGameStands) {
    Time::SetScale(0);
    Slide();
    Tween::LocalMoveY(object, 10, 1).Ease(Ease::Linear).Unscaled();
    Steps(5);
    Time::SetScale(1);
    EXPECT_EQ(X(), 0);
    EXPECT_NEAR(object->GetTransform().LocalPosition().y, 5, 0.001f);
}

TEST_F(TweenTest, FromRelativeBlendedAndSpeedBasedForms) {
    auto& t = object->GetTransform();
    t.SetLocalPosition({4, 4, 4});
    Slide(-8).FromOffset();
    Tween::LocalMoveY(object, 0, 1).Ease(Ease::Linear).From();
    EXPECT_EQ(t.LocalPosition(), Vec3(-4, 0, 4)) << "at once, so that nothing flashes";
    Tween::LocalMoveZ(object, 5, 10).Ease(Ease::Linear).Relative().SpeedBased();
    Steps(5);
    EXPECT_NEAR(glm::distance(t.LocalPosition(), Vec3(0, 2, 9)), 0, 0.001f);
    Steps(5);
    EXPECT_EQ(t.LocalPosition(), Vec3(4, 4, 9));

    Slide(10);
    Slide(100).Blended();
    Steps(10);
    EXPECT_NEAR(X(), 110, 0.001f);
}

TEST_F(TweenTest, NumbersOfAllKindsEndExactly) {
    const std::int64_t fortune = 9'007'199'254'740'000;
    std::int64_t coins = 5;
    Color color = Color::Clear();
    float goal = 1, seen = 0;
    Tween::To([&] { return coins; }, [&](std::int64_t v) { coins = v; }, fortune, 0.2f, object);
    Tween::To([&] { return color; }, [&](Color c) { color = c; }, Color::White(), 0.2f, object);
    Tween::To([&] { return seen; }, [&](float v) { seen = v; }, [&] { return goal; }, 0.2f, object);
    goal = 7; // a computed end is asked at the start
    Steps(1);
    EXPECT_GT(coins, fortune / 2);
    EXPECT_LT(coins, fortune);
    Steps(1);
    EXPECT_EQ(coins, fortune);
    EXPECT_EQ(color, Color::White());
    EXPECT_EQ(seen, 7);
}

TEST_F(TweenTest, RotationsTakeTheShortWayAndTurnsTheirFullNumber) {
    auto& t = object->GetTransform();
    t.SetLocalEuler({0, 0, 350});
    Tween::LocalRotate(object, {0, 0, 10}, 1).Ease(Ease::Linear);
    Steps(5);
    EXPECT_NEAR(std::remainder(t.LocalEuler().z, 360), 0, 0.1f);
    Steps(5);
    double turned = 0;
    float last = t.LocalEuler().z;
    Tween::RotateBy(object, {0, 0, 720}, 1).OnUpdate([&] {
        turned += std::remainder(t.LocalEuler().z - last, 360.0);
        last = t.LocalEuler().z;
    });
    Steps(100, 0.01f);
    EXPECT_NEAR(turned, 720, 0.1);

    // A card flips over the same side both times, and can be turned in flight.
    t.SetLocalEuler({0, 0, 0});
    for (const float side : {180.0f, 0.0f}) {
        Tween::LocalRotate(object, {0, side, 0}, 1).Ease(Ease::Linear);
        Steps(5);
        EXPECT_NEAR(std::remainder(t.LocalEuler().y - (side == 0 ? 270 : 90), 360), 0, 0.1f);
        Steps(5);
    }
    Tween::LocalRotate(object, {0, 0, 90}, 1);
    Tween::RotateBy(object, {0, 0, 45}, 1).Blended();
    Steps(10);
    EXPECT_NEAR(t.LocalEuler().z, 135, 0.1f);
}

TEST_F(TweenTest, PunchesShakesAndPathsStayInBoundsAndEndInPlace) {
    auto& t = object->GetTransform();
    t.SetLocalPosition({1, 2, 3});
    Vec3 lowest(100), highest(-100);
    const auto watch = [&] {
        lowest = glm::min(lowest, t.LocalPosition());
        highest = glm::max(highest, t.LocalPosition());
    };
    Tween::PunchPosition(object, {10, 0, 0}, 0.5f, 0, 0).OnUpdate(watch);
    Steps(50, 0.01f);
    EXPECT_NEAR(highest.x, 11, 0.5f);
    EXPECT_GE(lowest.x, 0.999f) << "without elasticity it never swings to the other side";
    EXPECT_EQ(t.LocalPosition(), Vec3(1, 2, 3));

    Tween::ShakePosition(object, 20, 0.5f, {.vibrato = 20}).OnUpdate(watch);
    Steps(50, 0.01f);
    EXPECT_GT(highest.x - lowest.x, 15);
    EXPECT_LT(highest.x - lowest.x, 41);
    EXPECT_EQ(t.LocalPosition(), Vec3(1, 2, 3));

    Tween::LocalPath(object, {{11, 2, 3}, {11, 12, 3}}, 1).Ease(Ease::Linear);
    Steps(5);
    EXPECT_NEAR(glm::distance(t.LocalPosition(), Vec3(11, 2, 3)), 0, 0.3f) << "half the way is the corner";
    Steps(5);
    EXPECT_EQ(t.LocalPosition(), Vec3(11, 12, 3));
}

class Panel : public Component {
public:
    float alpha = 0;
};
class Picture : public Component {
public:
    const Color& GetColor() const { return color; }
    void SetColor(Color value) { color = value; }
    Color color = Color::Clear();
};
struct Paint {
    float GetFloat(const std::string&) const { return amount; }
    void SetFloat(const std::string&, float value) { amount = value; }
    float amount = 0;
};

TEST_F(TweenTest, WhateverHasThePropertyCanBeTweened) {
    const auto panel = object->AddComponent<Panel>();
    const auto picture = object->AddComponent<Picture>();
    auto paint = std::make_shared<Paint>();
    Tween::Fade(panel, 1, 0.1f);
    Tween::Fade(*picture, 0.5f, 0.1f);
    Tween::Float(paint, "_Saturation", 2, 0.1f);
    Steps(1);
    EXPECT_EQ(panel->alpha, 1);
    EXPECT_EQ(picture->color, Color::Clear().WithAlpha(0.5f));
    EXPECT_EQ(paint->amount, 2);

    const Tween endless = Tween::Float(paint, "_Saturation", 0, 1).Loops(-1);
    Tween::Fade(panel, 0, 1);
    Tween::Fade(picture, 1, 1);
    Tween::Kill(panel);
    EXPECT_FALSE(Tween::IsActive(panel));
    EXPECT_TRUE(Tween::IsActive(picture)) << "each component is a target of its own";
    EXPECT_TRUE(Tween::IsActive(object));
    paint.reset();
    Steps(1);
    EXPECT_FALSE(endless.IsActive()) << "a tween keeps nothing alive";
}

// --- sequences

TEST_F(TweenTest, ASequencePlaysItsStepsInOrderAtAnyFrameRate) {
    for (const float frame : {0.01f, 0.1f, 0.3f}) {
        diary.clear();
        object->GetTransform().SetLocalPosition(Vec3(0));
        const auto note = [&](std::string word) { return [&, word] { diary.push_back(word); }; };
        const auto sequence = Tween::Sequence()
                                  .Append(Noted(Slide(10, 0.3f), "out "))
                                  .Call(note("there"))
                                  .Join(Tween::Scale(object, 2, 0.3f).OnStart(note("grow")))
                                  .Interval(0.1f)
                                  .Append(Slide(0, 0.2f).OnStart(note("back")))
                                  .InsertCall(0.1f, note("early"));
        sequence.OnComplete(note("done"));
        Steps(static_cast<int>(std::ceil(0.9f / frame - 0.01f)), frame);
        EXPECT_FALSE(sequence.IsActive());
        EXPECT_NEAR(X(), 0, 0.001f);
        EXPECT_THAT(diary,
                    ElementsAre("out start", "early", "out complete", "there", "grow", "back", "done", "out kill"));
    }
}

TEST_F(TweenTest, CompletingASequenceRunsAllThatWasStillToCome) {
    int calls = 0;
    const auto inner = Tween::Sequence().Append(Slide(3, 1)).Call([&] { ++calls; });
    const auto sequence = Tween::Sequence().Append(inner).Append(Slide(8, 1)).Call([&] { ++calls; });
    sequence.OnComplete([&] { calls *= 10; });
    Steps(2);
    sequence.Complete();
    sequence.Complete();
    EXPECT_EQ(X(), 8);
    EXPECT_EQ(calls, 20);
}

TEST_F(TweenTest, LoopedSequencesRepeatFromTheValuesOfTheirFirstRun) {
    const auto sequence = Tween::Sequence().Append(Slide(10, 0.5f)).Append(Slide(2, 0.5f));
    sequence.Loops(-1);
    Steps(12);
    EXPECT_NEAR(X(), 4, 0.001f);
    sequence.Rewind();
    sequence.Pause();
    EXPECT_EQ(X(), 0);
    Steps(1);
    sequence.Play();
    Steps(6);
    EXPECT_NEAR(X(), 8.4f, 0.001f);

    Tween::Kill(object);
    Steps(3);
    EXPECT_NEAR(X(), 8.4f, 0.001f) << "only the running step was stopped";
    Tween::Kill(object);
    object->Destroy();
    Steps(1);
    EXPECT_FALSE(sequence.IsActive()) << "an endless sequence ends once nothing is left to move";
}

TEST_F(TweenTest, YoyoSequencesRunTheWayBack) {
    const auto sequence = Tween::Sequence().Append(Slide(10, 0.5f)).Append(Slide(2, 0.5f));
    sequence.Loops(2, LoopType::Yoyo);
    Steps(17);
    EXPECT_NEAR(X(), 6, 0.001f);
    Steps(3);
    EXPECT_NEAR(X(), 0, 0.001f);
    EXPECT_FALSE(sequence.IsActive());
}

TEST_F(TweenTest, ASequenceOutlivesWhatItMovedButNotWhatItIsLinkedTo) {
    auto owner = SceneObject::Create("owner");
    const auto make = [&] {
        return Tween::Sequence().Append(Slide(10, 0.2f)).Interval(0.2f).Call([&] { diary.push_back("on"); });
    };
    make();
    make().LinkTo(owner);
    Steps(1);
    object->Destroy();
    owner->Destroy();
    Steps(5);
    EXPECT_THAT(diary, ElementsAre("on"));
}

TEST(Eases, BeginAndEndInPlace) {
    for (const Ease ease : EnumValues<Ease>()) {
        EXPECT_NEAR(Evaluate(ease, 1e-9), 0, 1e-3) << EnumName(ease);
        EXPECT_NEAR(Evaluate(ease, 1 - 1e-9), 1, 1e-3) << EnumName(ease);
        if (EnumName(ease).starts_with("InOut")) {
            EXPECT_NEAR(Evaluate(ease, 0.5), 0.5, 1e-9) << EnumName(ease);
        }
    }
    EXPECT_NEAR(Evaluate(Ease::OutQuad, 0.5), 0.75, 1e-9);
    EXPECT_GT(Evaluate(Ease::OutBack, 0.6, 3), Evaluate(Ease::OutBack, 0.6, 1.3));
}

}
