/*
 * Opens each named page as a scene and uses, with one finger, the things in reach there that take
 * a press. Whatever a use brings into view is used as well, one level deep, and dialogs are closed
 * before the next round. There is little to compare at the end: a page passes if nothing is
 * covered, its dialogs close, and the base fixture finds no new logged problem. Three pages are
 * also wiped all over by a second fixture.
 */
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/LanguageSelectDialog.h"
#include "game/ui/text/KivoEmojiTouchScreenInputField.h"
#include "tests/play/toolkit/Finger.h"

namespace kivo {

// Somebody who wants to know what everything does: uses whatever can be used on a page, and whatever that opens.
class ToolkitTest : public FingerTest, public testing::WithParamInterface<const char*> {
protected:
    ToolkitTest()
        : FingerTest({"test", 640, 360, true}) {}

    using Things = std::vector<Ref<Selectable>>;

    static Things InReach() {
        Things things;
        for (Selectable* thing : Selectable::All())
            if (thing->IsInteractable() && !thing->GetComponent<LanguageSelectButton>() && // leads to the menu
                IsHit(*thing, MiddleOf(*thing)))
                things.emplace_back(thing);
        return things;
    }
    // Keeps the order of the first list, which Explore relies on when it counts through what was
    // opened by index.
    static Things Without(const Things& all, const Things& known) {
        Things fresh;
        for (const Ref<Selectable>& thing : all)
            if (std::find(known.begin(), known.end(), thing) == known.end())
                fresh.push_back(thing);
        return fresh;
    }

    void Use(const Ref<Selectable>& thing) {
        const Vec2 at = MiddleOf(*thing);
        const bool writes = thing->GetComponent<InputField>() || thing->GetComponent<KivoEmojiTouchScreenInputField>();
        // A slider is pulled 60 pixels to the right. For the rest both ends are the same point, so
        // Drag leaves out its moves and it becomes a tap.
        Drag(at, thing->GetComponent<Slider>() ? at + Vec2(60, 0) : at);
        if (writes) {
            Input::Type("Good game \U0001F600");
            Frame();
            Input::PressKey(Key::Return);
            Input::ReleaseKey(Key::Return);
            Frame(2);
        }
        ++used;
    }
    void CloseDialogs() {
        if (!Scenes::Current()->Has<DialogManager>())
            return;
        const Ref<DialogManager> manager = Scenes::Current()->Get<DialogManager>();
        for (const Ref<IDialog>& dialog : manager->ActiveDialogs())
            dialog->CloseDialog();
        // Closing may take time, so up to 40 frames, two seconds of the world's time, are allowed
        // before a dialog left over counts as a failure.
        for (int i = 0; i < 40 && manager->CreatedDialogCount() > 0; ++i)
            Frame();
        EXPECT_EQ(manager->CreatedDialogCount(), 0);
    }
    // What it opens is used too: one thing, then all is closed and it is opened again for the next.
    void Explore(const Ref<Selectable>& thing, const Things& page) {
        // If the thing opens two others, round 0 uses the first, closes all, and round 1 presses
        // the thing again for the second; then 2 >= 2 ends it. The conditions are asked anew each
        // round, since a use may remove, disable or cover the thing.
        for (std::size_t next = 0; thing && thing->IsInteractable() && IsHit(*thing, MiddleOf(*thing)); ++next) {
            Use(thing);
            Frame(8);
            const Things opened = Without(InReach(), page);
            if (next < opened.size())
                Use(opened[next]);
            CloseDialogs();
            if (next + 1 >= opened.size())
                return;
        }
    }

    int used = 0;
};

TEST_P(ToolkitTest, EverythingCanBeUsed) {
    Open(GetParam());
    const Things page = InReach();
    for (const Selectable* thing : Selectable::All()) {
        const bool mayBeOutOfSight = static_cast<bool>(thing->GetComponentInParent<ScrollView>());
        // The hit is often a child, such as a label on a button, so the parents are climbed until
        // the thing itself is met. This runs before anything is used, as an opened dialog would
        // cover the page.
        const SceneObject* hit = EventSystem::HitAt(MiddleOf(*thing)).object.Get();
        while (hit && hit != &thing->Owner())
            hit = hit->Parent();
        EXPECT_TRUE(hit || mayBeOutOfSight || !thing->IsInteractable()) << thing->Owner().Name() << " is covered";
    }
    for (const Ref<Selectable>& thing : page)
        Explore(thing, page);
    for (const Ref<ScrollView>& list : world.FindAll<ScrollView>())
        Drag(MiddleOf(*list), MiddleOf(*list) + Vec2(-80, 120));
    Frame(60); // what still flies arrives
    // Without this, a page on which nothing can be reached would pass.
    EXPECT_GT(used, 0);
}

INSTANTIATE_TEST_SUITE_P(Pages, ToolkitTest,
                         testing::Values("Toolkit", "Parts", "Lists", "Rewards", "Buttons", "Languages", "Effects",
                                         "Gestures", "Cameras"),
                         [](const auto& page) { return std::string(page.param); });

INSTANTIATE_TEST_SUITE_P(MovingPages, ToolkitTest, testing::Values("Motion", "Colors", "Fitting"),
                         [](const auto& page) { return std::string(page.param); });

// Cards, springs, pages and lists are no buttons; a finger that wipes over the whole page meets them all.
class WipedPageTest : public ToolkitTest {};

TEST_P(WipedPageTest, NothingBreaksUnderAFinger) {
    Open(GetParam());
    // Six rows of eight strokes, each 50 pixels to the left; those that begin at x = 40 end at
    // -10, outside the window.
    for (float y = 30; y < 360; y += 60)
        for (float x = 40; x < 640; x += 80)
            Drag({x, y}, {x - 50, y + 10});
    Frame(40);
}

INSTANTIATE_TEST_SUITE_P(MovingPages, WipedPageTest, testing::Values("Motion", "Colors", "Fitting"),
                         [](const auto& page) { return std::string(page.param); });

}
