/*
 * Checks two things that are drawn on the table: a shadow that follows its target along the
 * light's direction, and a drop marker that fades. Both tests change the state, let time pass with
 * Pass, and then look at the renderer, since the effects show only after some frames. The shadow's
 * renderer is switched off or its object destroyed along with its target's state, while the
 * marker's object is deactivated and can be shown again.
 */
#include "game/table/board/ShadowPlane.h"
#include "tests/table/Fixture.h"

namespace kivo {

// Seen by the camera, the shadow covers the place of the table where the light throws it, though it floats beside its
// thing.
TEST_F(TableTest, ShadowsFallWhereTheLightThrowsThem) {
    const Ref<ShadowPlane> shadow = world.Find<ShadowPlane>();
    const Ref<MeshRenderer> seen = static_cast<Component&>(*shadow).GetComponent<MeshRenderer>();
    const Ref<SceneObject> thing = SceneObject::Create("Thing");
    shadow->SetTarget(&thing->GetTransform());
    const Vec3 light = Scenes::Current()->Get<Transform>("ShadowPlaneLightDirTransform")->Forward();
    for (const float height : {0.1f, 0.25f}) {
        thing->GetTransform().SetPosition({0.2f, height, 0.1f});
        Pass(0.05f);
        // Follows the light from the thing down to y = 0. With light.y = -0.5 and height 0.25 the
        // factor is -0.5, so half of the light's vector is added and y becomes 0.25 - 0.25 = 0.
        const Vec3 ground = Vec3(0.2f, height, 0.1f) - light * (height / light.y);
        const Vec3 offset(0, -0.01f, 0);
        // The comparison is made after projection, because the shadow's own position in the world
        // differs from the point on the ground.
        EXPECT_LT(glm::distance(PlaceOf(ground), PlaceOf(shadow->GetTransform().Position() - offset)), 0.1f);
        EXPECT_TRUE(seen->IsEnabled());
    }
    thing->GetTransform().SetLocalEuler({0, 0, 90}); // on its edge
    Pass(0.05f);
    EXPECT_FALSE(seen->IsEnabled());
    thing->Destroy();
    Pass(0.05f);
    EXPECT_FALSE(shadow);
}

// A marker lights up, ignores being shown again, and is gone only after it has faded.
TEST_F(TableTest, DropPointsFadeInAndOut) {
    const Ref<SceneObject> object =
        Templates::Parse("<Space id='marker' active='false'>"
                         "<DropPointHighlight rendererToFade='#marker' normalColor='#00FF00'/>"
                         "<MeshRenderer mesh='Quad' material='Materials/Card'/></Space>",
                         "marker")
            ->Clone();
    object->Enter(nullptr);
    const Ref<DropPointHighlight> marker = object->GetComponent<DropPointHighlight>();
    const Ref<MeshRenderer> shown = object->GetComponent<MeshRenderer>();
    const auto color = [&] { return shown->SharedMaterial()->GetColor(DropPointHighlight::COLOR_PROPERTY); };
    int hidden = 0;
    marker->OnHidden.Subscribe(this, [&](DropPointHighlight&) { ++hidden; });
    marker->Show({1, 0, 0}, DropPointDirection::DOWN, false);
    // Comes while the marker is already shown, so neither this position nor the colour chosen by
    // true may replace those of the first call.
    marker->Show({2, 0, 0}, DropPointDirection::UP, true);
    Pass(0.3f);
    EXPECT_EQ(object->GetTransform().Position(), Vec3(1, 0, 0));
    EXPECT_EQ(color(), (Color{0, 1, 0, 1}));
    marker->Hide();
    // The fade is still running after 0.1 and over by 0.3 in total; OnHidden is raised once, at
    // its end.
    Pass(0.1f);
    EXPECT_TRUE(object->IsActiveSelf());
    Pass(0.2f);
    EXPECT_FALSE(object->IsActiveSelf());
    EXPECT_EQ(hidden, 1);
    // After hiding, Show is obeyed again. Red isn't set in the template, which gives only
    // normalColor, so true selects another colour.
    marker->Show(Vec3(0), DropPointDirection::UP, true);
    Pass(0.3f);
    EXPECT_EQ(color(), (Color{1, 0, 0, 1}));
}

}
