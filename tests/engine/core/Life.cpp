/*
 * Follows components from the XML they are built from, through their hooks, delays and events, to
 * their destruction. LifeTest owns a World and a Container that can supply a Greeter, and Make
 * instantiates a template through that container. Diarist writes its hooks into the global diary
 * under its object's name, and the tests compare the entries in order. World::Step moves time on,
 * so what waits for a frame shows up only after it.
 */
#include "engine/core/Container.h"
#include "engine/core/Time.h"

#include <gmock/gmock.h>

using namespace kivo;
using testing::ElementsAre;

namespace {

std::vector<std::string> diary;

struct Greeter {
    std::string word = "hello";
};

// Records the hooks that reach it, and can be told to fail in Update.
class Diarist : public Component {
public:
    // These names are the ones the XML attributes use. "friend" is a C++ keyword, so its member
    // has to be called something else.
    void Describe(Fields& f) override { f("note", note)("friend", mate)("list", list)("Mark", &Diarist::Mark); }
    void Inject(Container& c) override { c(greeter); }
    // A missing greeter is written down instead of dereferenced, so a wrong order of injection and
    // Awake shows in the diary.
    void Awake() override { Write("awake " + (greeter ? greeter->word : "uninjected")); }
    void OnEnable() override { Write("enable"); }
    void Start() override { Write("start " + note); }
    void Update() override {
        // Written before the throw, so even a failing update leaves its entry.
        Write("update");
        if (breaks)
            throw std::runtime_error("broken");
    }
    void OnDisable() override { Write("disable"); }
    void OnDestroy() override { Write("destroy"); }
    void Mark(std::string text) { Write("mark " + text); }
    void Write(const std::string& what) { diary.push_back(Name() + " " + what); }

    std::string note;
    Ref<Diarist> mate;
    std::vector<Ref<SceneObject>> list;
    Greeter* greeter = nullptr;
    bool breaks = false;
};
KIVO_COMPONENT(Diarist)

class LifeTest : public testing::Test {
protected:
    LifeTest() {
        diary.clear();
        container.Bind<Greeter>();
    }
    // Declared before the container, so it is built first and destroyed last.
    World world;
    Container container;

    Ref<SceneObject> Make(std::string_view xml) { return container.Instantiate(Templates::Parse(xml, "test.xml")); }
};

TEST_F(LifeTest, ComponentsAreBornInjectedFilledAndStartedInOrder) {
    const auto object = Make(R"(<Object name="A"><Diarist note="authored"/></Object>)");
    // Start waits for the first Step, so whoever creates an object can still fill its fields; the
    // diary shows this text, not "authored".
    object->GetComponent<Diarist>()->note = "set by the opener";
    world.Step(0.1f);
    object->SetActive(false);
    object->Destroy();
    // The Ref turns false at once, without waiting for a Step, and using it afterwards throws.
    EXPECT_FALSE(object);
    world.Step(0.1f);
    EXPECT_THAT(
        diary,
        ElementsAre("A awake hello", "A enable", "A start set by the opener", "A update", "A disable", "A destroy"));
    EXPECT_THROW(object->GetTransform(), std::exception);
}

TEST_F(LifeTest, InactiveObjectsWaitWithTheirBirth) {
    const auto object = Make(R"(<Object name="A"><Object id="B" active="false"><Diarist/></Object></Object>)");
    world.Step(0.1f);
    EXPECT_THAT(diary, ElementsAre());
    // Waking happens inside SetActive, with no Step needed. Start isn't in the diary because it
    // still waits for one.
    object->GetTransform().Child(0).SetActive(true);
    EXPECT_THAT(diary, ElementsAre("B awake hello", "B enable"));
}

TEST_F(LifeTest, CopiesPointIntoThemselvesAndAtWhatStandsOutside) {
    const auto object = Make(R"(<Object name="A">
        <Object id="row"><Diarist friend="#inner" list="#inner #outside"/><Object id="inner"><Diarist/></Object></Object>
        <Object id="outside"><Diarist/></Object></Object>)");
    auto& row = object->GetTransform().Child(0).Owner();
    // Only the row is copied. "#inner" lies within it, so the copy refers to its own inner object;
    // "#outside" lies beyond it, so the copy shares the original's.
    const auto copy = row.Clone();
    const auto diarist = copy->GetComponent<Diarist>();
    EXPECT_EQ(&diarist->mate->Owner(), &copy->GetTransform().Child(0).Owner());
    EXPECT_EQ(diarist->list.at(0).Get(), &copy->GetTransform().Child(0).Owner());
    EXPECT_EQ(diarist->list.at(1).Get(), &object->GetTransform().Child(1).Owner());
}

TEST_F(LifeTest, ABrokenHookEndsOnlyItself) {
    const auto object = Make(R"(<Object name="A"><Diarist/><Object name="B"><Diarist/></Object></Object>)");
    object->GetComponent<Diarist>()->breaks = true;
    // The count runs on through the whole process, so only the difference means something.
    const int before = Log::Problems();
    world.Step(0.1f);
    EXPECT_EQ(Log::Problems(), before + 1);
    // A throws first, yet B is still updated in the same Step.
    EXPECT_EQ(diary.back(), "B update");
}

TEST_F(LifeTest, WhoLacksAServiceSleepsOn) {
    const int before = Log::Problems();
    Container empty;
    const auto object = empty.Instantiate(Templates::Parse(R"(<Object name="A"><Diarist/></Object>)", "test.xml"));
    world.Step(0.1f);
    object->Destroy();
    world.Step(0.1f);
    // One problem in all, though two Steps and a destruction follow. A component that was never
    // injected gets no hooks, not even OnDestroy.
    EXPECT_EQ(Log::Problems(), before + 1);
    EXPECT_THAT(diary, ElementsAre());
}

TEST_F(LifeTest, WhatIsDelayedEndsWithItsOwnerOrItsDeactivation) {
    const auto object = Make(R"(<Object name="A"><Diarist/></Object>)");
    const auto owner = object->GetComponent<Diarist>();
    std::vector<std::string> ran;
    owner->RunAfter(0.05f, Callback<>([&] { ran.push_back("delayed"); }));
    // The lambda captures nothing and takes the vector as a parameter. A coroutine keeps its
    // parameters but not the closure, which is a temporary here, so a capture would dangle after
    // the first co_await.
    owner->StartRoutine([](std::vector<std::string>& ran) -> Routine {
        ran.push_back("first step at once");
        co_await NextFrame();
        ran.push_back("next frame");
        co_await [](std::vector<std::string>& ran) -> Routine {
            co_await Seconds(0.1f);
            ran.push_back("nested");
            // The exception ends the routine and must not escape from Step.
            throw std::runtime_error("thrown inside");
        }(ran);
    }(ran));
    EXPECT_THAT(ran, ElementsAre("first step at once"));
    world.Step(0.1f);
    world.Step(0.1f);
    world.Step(0.1f);
    EXPECT_THAT(ran, ElementsAre("first step at once", "next frame", "delayed", "nested"));

    owner->RunNextFrame(Callback<>([&] { ran.push_back("lost"); }));
    // Switching off drops the waiting callback for good; switching on again doesn't bring it back.
    object->SetActive(false);
    object->SetActive(true);
    world.Step(0.1f);
    EXPECT_EQ(ran.back(), "nested");
}

TEST_F(LifeTest, EventsDeliverToThoseWhoWereThereAndForgetTheDead) {
    Event<std::string> event;
    const auto a = Make(R"(<Object name="A"><Diarist/></Object>)"), b = Make(R"(<Object name="B"><Diarist/></Object>)");
    diary.clear();
    event.Subscribe(a->GetComponent<Diarist>().Get(), &Diarist::Mark);
    event.Subscribe(b->GetComponent<Diarist>().Get(), &Diarist::Mark);
    // A is subscribed twice, with B in between. "1" is delivered three times in the order of
    // subscription; "2" reaches only A's first entry, because B is destroyed without having
    // unsubscribed.
    event.Subscribe(a->GetComponent<Diarist>().Get(), &Diarist::Mark);
    event.Raise("1");
    event.Unsubscribe(a->GetComponent<Diarist>().Get(), &Diarist::Mark); // the last one of A goes
    b->Destroy();
    event.Raise("2");
    EXPECT_THAT(diary, ElementsAre("A mark 1", "B mark 1", "A mark 1", "A mark 2"));
}

}
