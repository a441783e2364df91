#include "engine/core/Container.h"
#include "engine/core/World.h"
#include "engine/motion/SimpleAnimationController.h"

#include <gmock/gmock.h>

using namespace kivo;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::vector<std::string> heard;

class Lamp : public Component {
public:
    void Describe(Fields& f) override { f("alpha", alpha)("color", color)("Flash", &Lamp::Flash)("Say", &Lamp::Say); }
    void OnFieldsChanged() override { ++changes; }
    void Flash() { heard.push_back("flash"); }
    void Say(std::string word) { heard.push_back(word); }
    float alpha = 1;
    Color color;
    int changes = 0;
};
KIVO_COMPONENT(Lamp)

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() { heard.clear(); }

    void Make(const std::string& states, const std::string& more = "") {
        root = container.Instantiate(Templates::Parse(
            R"(<Object id="Box"><Lamp/><Animator><controller>)" + states + "</controller></Animator>" + more +
                R"(<Object id="Panel"><Object id="Glow" active="false"><Lamp/></Object></Object></Object>)",
            "box.xml"));
        animator = root->GetComponent<Animator>();
        lamp = root->GetComponent<Lamp>();
    }
    void Steps(int count) {
        for (int i = 0; i < count; ++i)
            world.Step(0.1f);
    }
    Transform& Panel() const { return *root->GetTransform().FindChild("Panel"); }

    World world;
    Container container;
    Ref<SceneObject> root;
    Ref<Animator> animator;
    Ref<Lamp> lamp;
};

TEST_F(AnimatorTest, TracksMoveFieldsOfAllKinds) {
    Make(R"(<State name="Show">
        <Track field="alpha" keys="0:0 1:1" ease="Linear"/>
        <Track field="Lamp.color" keys="0:#000000 1:#FFFFFF:Linear"/>
        <Track path="Panel" field="position.y" keys="1:10:Linear"/>
        <Track path="Panel" field="rotation.z" keys="0:0 1:90:0:0"/>
        <Track path="Panel" field="scale" keys="0:1 0.5:2:Step 1:3,4,5:Step"/>
        <Track path="#Glow" field="active" keys="0:false 0.3:true:Step"/></State>)");
    Panel().SetLocalPosition({5, 4, 0});
    Steps(1);
    EXPECT_EQ(lamp->alpha, 0);
    Steps(2);
    EXPECT_FALSE(Panel().Child(0).Owner().IsActive());
    Steps(3);
    EXPECT_TRUE(Panel().Child(0).Owner().IsActive());
    EXPECT_NEAR(lamp->alpha, 0.5f, 0.001f);
    EXPECT_NEAR(lamp->color.g, 0.5f, 0.001f);
    EXPECT_EQ(lamp->color.a, 1);
    EXPECT_NEAR(Panel().LocalPosition().y, 7, 0.001f) << "without a first key it begins where it stands";
    EXPECT_EQ(Panel().LocalPosition().x, 5);
    EXPECT_NEAR(Panel().LocalEuler().z, 45, 0.1f);
    EXPECT_EQ(Panel().LocalScale(), Vec3(2));
    Steps(5);
    EXPECT_EQ(Panel().LocalScale(), Vec3(3, 4, 5));

    const int changes = lamp->changes;
    lamp->alpha = 0.25f;
    Steps(3);
    EXPECT_EQ(lamp->alpha, 0.25f) << "a clip that has ended lets go";
    EXPECT_EQ(lamp->changes, changes);
    EXPECT_GT(animator->NormalizedTime(), 1.2f);
    animator->ResetPose();
    EXPECT_EQ(lamp->alpha, 1);
    EXPECT_EQ(Panel().LocalScale(), Vec3(1));
}

TEST_F(AnimatorTest, FromASmallTurnBackItGoesOnTheShortWay) {
    Make(R"(<State name="Level"><Track path="Panel" field="rotation" keys="1:0,0,10:Linear"/></State>)");
    Panel().SetLocalEuler({-20, 0, 0});
    Steps(6);
    EXPECT_LT(glm::degrees(glm::angle(Panel().LocalRotation())), 20);
}

TEST_F(AnimatorTest, StatesFollowEachOtherWithoutAGapAndCallByName) {
    Make(R"xml(<State name="Idle"/>
        <State name="Spin" next="Win" length="0.25"><Event time="0" call="Flash"/><Event time="0.2" call="Say(roll)"/></State>
        <State name="Win" loop="true" length="0.2"><Event time="0.1" call="Say(win)"/></State>)xml");
    EXPECT_TRUE(animator->IsInState("Idle"));
    Steps(2);
    animator->Play("Spin");
    EXPECT_TRUE(animator->IsInState("Spin")) << "current within the frame";
    Steps(2);
    EXPECT_THAT(heard, ElementsAre("flash", "roll"));
    Steps(1);
    EXPECT_TRUE(animator->IsInState("Win"));
    EXPECT_NEAR(animator->NormalizedTime(), 0.25f, 0.001f);
    Steps(4);
    EXPECT_THAT(heard, ElementsAre("flash", "roll", "win", "win"));
    EXPECT_NEAR(animator->NormalizedTime(), 2.25f, 0.001f) << "loops are counted";

    const int problems = Log::Problems();
    animator->Play("Missing");
    EXPECT_EQ(Log::Problems(), problems + 1);
    EXPECT_TRUE(animator->IsInState("Win"));
}

TEST_F(AnimatorTest, ParametersLeadFromStateToState) {
    Make(R"(<State name="Hidden"><To state="Shown" when="Show"/></State>
        <State name="Shown"><To state="Blink" when="Show Blink"/></State>
        <State name="Blink" length="0.2"><To state="Shown" atEnd="true"/></State>
        <To state="Hidden" when="!Show"/>
        <Layer name="Zoom"><State name="Near"/><State name="Far"/></Layer>)");
    Steps(1);
    EXPECT_EQ(animator->CurrentState(), "Hidden");
    animator->SetTrigger("Blink");
    Steps(1);
    EXPECT_EQ(animator->CurrentState(), "Hidden");
    animator->SetBool("Show", true);
    Steps(1);
    EXPECT_EQ(animator->CurrentState(), "Blink") << "the trigger waited for its transition";
    Steps(3);
    EXPECT_EQ(animator->CurrentState(), "Shown") << "and was used up by it";
    animator->Play("Far", 1);
    animator->SetBool("Show", false);
    Steps(1);
    EXPECT_EQ(animator->CurrentState(), "Hidden");
    EXPECT_EQ(animator->CurrentState(1), "Far");

    root->SetActive(false);
    root->SetActive(true);
    EXPECT_EQ(animator->CurrentState(1), "Near") << "every activation starts anew";
}

TEST_F(AnimatorTest, ObjectsJoinLateAndLeaveInMidClip) {
    Make(R"(<State name="Idle"/><State name="Knock">
        <Track path="Card" field="position.x" keys="0:0 1:10:Linear" late="true"/>
        <Track path="Panel" field="position.x" keys="0:0 1:10:Linear"/></State>)");
    auto card = SceneObject::CreateRect("Card");
    Steps(1);
    card->GetTransform().SetParent(&root->GetTransform());
    animator->Rebind();
    animator->Play("Knock");
    Steps(4);
    EXPECT_NEAR(card->GetRect().AnchoredPosition().x, 4, 0.001f);

    card->GetTransform().SetParent(nullptr);
    const float where = card->GetRect().AnchoredPosition().x, time = animator->NormalizedTime();
    animator->Rebind();
    animator->Play("Knock", 0, time);
    Steps(2);
    EXPECT_EQ(card->GetRect().AnchoredPosition().x, where);
    EXPECT_NEAR(static_cast<RectTransform&>(Panel()).AnchoredPosition().x, 6, 0.001f);
    animator->Release(Panel());
    Steps(2);
    EXPECT_NEAR(static_cast<RectTransform&>(Panel()).AnchoredPosition().x, 6, 0.001f);
}

TEST_F(AnimatorTest, ASingleClipReportsItsEndOnce) {
    Make(R"(<State name="A"><Track field="alpha" keys="0:0 0.5:0.7"/></State>
            <State name="B"><Track path="Panel" field="scale" keys="0:1 0.3:2"/></State>)",
         R"(<SimpleAnimationController animator="#Box" targetAnimationClip="B"/>)");
    const auto player = root->GetComponent<SimpleAnimationController>();
    Steps(3);
    EXPECT_EQ(lamp->alpha, 1) << "nothing plays by itself";
    int ends = 0;
    player->PlayAnimation([&] { ++ends; });
    Steps(3);
    EXPECT_EQ(ends, 0);
    Steps(5);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(animator->IsEnabled());
    EXPECT_EQ(Panel().LocalScale(), Vec3(2));
    player->PlayAnimationInstantly("A");
    EXPECT_NEAR(lamp->alpha, 0.7f, 0.01f);
    EXPECT_EQ(Panel().LocalScale(), Vec3(1)) << "back in the default pose first";
}

TEST_F(AnimatorTest, FaultsAreFoundWhenTheFileLoads) {
    const std::pair<const char*, const char*> faults[] = {
        {R"(<State name="A"><Track path="Nowhere" field="scale" keys="0:1"/></State>)", "no object 'Nowhere'"},
        {R"(<State name="A"><Track field="brightness" keys="0:1"/></State>)", "brightness"},
        {R"(<State name="A"><Track field="Lamp.size" keys="0:1"/></State>)", "Lamp has no field size"},
        {R"(<State name="A"><Track field="alpha" keys="0:1,2"/></State>)", "has 1 numbers"},
        {R"(<State name="A"><Track field="alpha" keys="0:1 half"/></State>)", "'half'"},
        {R"(<State name="A"><Event time="0" call="Explode"/></State>)", "no component here has an operation Explode"},
        {R"(<State name="A" next="B"/>)", "a state that doesn't exist: B"},
        {R"(<State name="A" clip="Animations/Gone"/>)", "there is no clip Animations/Gone"}};
    for (const auto& [states, problem] : faults)
        try {
            Make(std::string("\n\n") + states);
            ADD_FAILURE() << "went through: " << states;
        } catch (const ContentError& error) {
            EXPECT_THAT(error.what(), HasSubstr(problem));
            EXPECT_THAT(error.what(), HasSubstr("box.xml:3")) << "the line of the fault";
        }
}

}
