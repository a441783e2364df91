/*
 * Builds the tabs of the avatar dialog from markup, presses their buttons and compares which
 * panels are active. It covers the change of gender while a panel that belongs to one gender is
 * open, and while the head panels are.
 */
#include "engine/ui/Button.h"
#include "game/features/profile/avatar/AvatarDialogTabs.h"
#include "tests/engine/ui/Fixture.h"

namespace kivo {

using AvatarTabs = UITest;

TEST_F(AvatarTabs, ShowOnePartAndTradeBeardsForAccessories) {
    // Each name becomes an attribute and an object, as in headTabButton='#headTabButton' and an
    // object with that id, which ties the fields of the tabs to their objects.
    std::string fields, objects;
    for (const std::string button : {"headTabButton", "hairTabButton", "faceTabButton", "glassesButton",
                                     "facialHairButton", "femaleAccessoriesButton", "hatsButton"}) {
        fields += " " + button + "='#" + button + "'";
        objects += "<Object id='" + button + "'><Image/><Button/></Object>";
    }
    const std::vector<std::string> panels{"maleHeadTab", "femaleHeadTab", "facialHairTab", "femaleAccessoriesTab"};
    for (const std::string& panel : panels) {
        fields += " " + panel + "='#" + panel + "'";
        objects += "<Object id='" + panel + "'/>";
    }
    const Ref<AvatarDialogTabs> tabs =
        Show("<AvatarDialogTabs" + fields + "/>" + objects).GetComponent<AvatarDialogTabs>();
    // Names the active panels in the order of the list above, which ElementsAre depends on.
    const auto shown = [&] {
        std::vector<std::string> names = panels;
        std::erase_if(names, [&](const std::string& name) { return !At<RectTransform>(name).Owner().IsActive(); });
        return names;
    };

    At<Button>("facialHairButton").Press();
    EXPECT_THAT(shown(), testing::ElementsAre("facialHairTab"));
    tabs->ShowGenderSpecific("F");
    EXPECT_THAT(shown(), testing::ElementsAre("femaleAccessoriesTab"));
    EXPECT_FALSE(At<Button>("facialHairButton").Owner().IsActive());
    // The head tab shows both head panels, and a change of gender must leave them open instead of
    // bringing the beards forward.
    At<Button>("headTabButton").Press();
    tabs->ShowGenderSpecific("M");
    EXPECT_THAT(shown(), testing::ElementsAre("maleHeadTab", "femaleHeadTab"));
}

}
