/*
 * Measures in canvas units how far presses around the middle of a thing still reach it, and
 * reports each one whose shorter way is too small. Parts are put one by one on a canvas of their
 * own, while dialogs and the tooltip are opened through the showroom of the Toolkit scene. Both
 * tests also ask for more than 20 measured things, so that an empty search can't pass.
 */
#include "engine/ui/DropDown.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/tooltips/TooltipWithOptionsManager.h"
#include "tests/play/catalogue/pages/DialogShowroom.h"
#include "tests/play/toolkit/Finger.h"

namespace kivo {

// On a phone a finger needs nine millimetres: 126 units of a canvas 1080 high.
class TouchTargetTest : public FingerTest {
protected:
    // At 1.5 units a pixel, 126 units are 84 pixels, and the tolerance forgives two of them: 123
    // units still pass.
    static constexpr float needed = 126, tolerance = 3; // units; a pixel of this window is 1.5
    TouchTargetTest()
        : FingerTest({"test", 1280, 720, true}) {}

    // How long the way across the thing's middle is on which presses count.
    static float Reach(const Component& thing, Vec2 direction) {
        // Steps pixel by pixel from the middle to either side until the first miss, at most as far
        // as a finger needs. With 40 hits on each side the sum is 80 pixels, or 120 units at a
        // scale of 2/3, which is too little. A middle that is covered gives 0.
        const float scale = thing.GetComponentInParent<Canvas>()->Root().ScaleFactor();
        const Vec2 middle = MiddleOf(thing);
        float pixels = 0;
        for (const float side : {-1.0f, 1.0f})
            for (float away = 0; away < needed * scale && IsHit(thing, middle + direction * side * away); ++away)
                ++pixels;
        return pixels / scale;
    }
    // Kind narrows the search, as for the lines of an opened choice; the name only serves the
    // message.
    template <class Kind = Selectable> void Measure(const SceneObject& screen, const std::string& name) {
        for (const Ref<Kind>& thing : screen.GetComponentsInChildren<Kind>()) {
            if (!thing->IsInteractable() || thing->GetRect().GetRect().Height() >= 1080) // backdrops lie behind it all
                continue;
            ++measured;
            const float width = Reach(*thing, {1, 0}), height = Reach(*thing, {0, 1});
            if (std::min(width, height) < needed - tolerance)
                ADD_FAILURE() << name << ": \"" << thing->Owner().Name() << "\" takes presses on " << width << " x "
                              << height << " units only";
        }
    }

    int measured = 0;
};

TEST_F(TouchTargetTest, OfPartsAreAsLargeAsAFinger) {
    Open("Toolkit");
    std::vector<std::string> names = Content::List("UI/Parts", ".xml");
    for (const std::string& style : Content::List("Stylizable/Buttons", ".xml"))
        names.push_back(style);
    for (const std::string& name : names) {
        const Ref<SceneObject> original = Templates::Load(name);
        if (original->GetComponent<Canvas>() || name.ends_with("/OptionButton")) // seen in dialogs and tooltips
            continue;
        if (name.ends_with("/StagingLabel")) // for developers, and small so that it takes no press from the menu
            continue;
        if (name.ends_with("/CountryPicker") || name.ends_with("/RecentClaim") || name.ends_with("/UserLine") ||
            name.ends_with("/RadioButton"))
            continue; // lines of dense lists
        const Ref<SceneObject> canvas = SceneObject::CreateRect("Canvas");
        // Sorted high, so that the canvases of the scene below don't take the presses meant for
        // the part.
        canvas->AddComponent<Canvas>()->sortingOrder = 1000;
        const Ref<SceneObject> part = Scenes::Current()->Instantiate(original, &canvas->GetTransform());
        Frame(2);
        Measure(*part, name);
        if (const Ref<DropDown> choice = part->GetComponent<DropDown>()) {
            // The list needs options to have lines to measure. They are looked for under the whole
            // canvas, not just under the part.
            choice->SetOptions({"One", "Two"});
            choice->Open();
            Frame(2);
            Measure<Toggle>(*canvas, name + ", opened");
        }
        // Gone at once, because the next part's canvas has the same sorting order and this one
        // could cover it.
        canvas->DestroyNow();
    }
    EXPECT_GT(measured, 20);
}

TEST_F(TouchTargetTest, OfDialogsAreAsLargeAsAFinger) {
    Open("Toolkit");
    const Ref<DialogManager> manager = Scenes::Current()->Get<DialogManager>();
    for (const std::string name : {"UI/ConfirmationDialog", "UI/FacebookLogOutWarningDialog", "UI/HowToPlayDialog",
                                   "UI/InterstitialAdWatchedContinue", "UI/LanguageSelectDialog",
                                   "UI/LoadingProgressDialog", "UI/Parts/DialogFrame", "UI/Parts/FlyingDialogFrame",
                                   "UI/Parts/FadeDialogFrame", "UI/Parts/FullscreenFrame"}) {
        world.Find<DialogShowroom>()->Open(name);
        // Twelve frames are 0.6 seconds, time for the dialog to arrive before it is measured.
        Frame(12);
        Measure(manager->ForemostDialog()->Owner(), name);
        // Destroyed without its closing, so that the next dialog opened is the foremost.
        manager->ForemostDialog()->Owner().DestroyNow();
    }
    world.Find<DialogShowroom>()->Open("TooltipWithOptionsCanvas");
    Frame(12);
    for (const Ref<OptionButtonItem>& option : world.FindAll<OptionButtonItem>())
        Measure(option->Owner(), "TooltipWithOptionsCanvas");
    EXPECT_GT(measured, 20);
}

}
