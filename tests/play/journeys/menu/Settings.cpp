/*
 * Presses the buttons of the settings one after the other and demands that something visible
 * follows. The names are gathered in a first visit to the dialog; then WhatShows is compared
 * before and after each press.
 */
#include "engine/phone/Phone.h"
#include "tests/play/player/Player.h"

namespace kivo::play {

// What the press of a setting can change: a dialog, a switch, what another program shows, or a word from the game.
static std::string WhatShows(Player& anna) {
    std::string state = anna.ForemostDialog() + Phone::Current().otherApps.lastAddress;
    // One sign for each switch, so turning the second of three changes "+-+" to "+++".
    for (const Ref<Toggle>& each : World::Current().FindAll<Toggle>())
        state += each->IsOn() ? '+' : '-';
    return anna.Sees("Banner") ? state + anna.TextOf("Banner") : state;
}

static std::vector<std::string> ButtonsOfTheSettings(Player& anna) {
    anna.Touch("SettingsButton");
    anna.Await("SettingsDialog/LanguageButton");
    anna.Pass(1);
    // Names and not objects, as the dialog is closed again before they are used.
    std::vector<std::string> names;
    for (const Ref<Selectable>& button : sight::FindAll("SettingsDialog").at(0)->GetComponentsInChildren<Selectable>())
        if (const std::string& name = button->Owner().Name();
            sight::IsShown(button->Owner()) && !name.starts_with("frame"))
            names.push_back("SettingsDialog/" + name);
    anna.Leave("SettingsDialog");
    return names;
}

TEST(Menu, EverythingInTheSettingsDoesSomething) {
    Venue venue;
    Player anna(venue, {.level = 5});
    const std::vector<std::string> buttons = ButtonsOfTheSettings(anna);
    // Without a least number, an empty list would pass the loop unnoticed.
    EXPECT_GE(buttons.size(), 30u);
    for (const std::string& button : buttons) {
        if (anna.ForemostDialog().empty()) // a log-in may have opened the menu anew
            anna.CloseDialogs(), anna.Touch("SettingsButton");
        // A banner of the previous press would count as a change when it vanishes.
        anna.AwaitGone("Banner");
        // Emptied, so that opening the same address twice still shows as a change.
        Phone::Current().otherApps.lastAddress.clear();
        const std::string before = WhatShows(anna);
        anna.Touch(button);
        EXPECT_TRUE(anna.PassUntil([&] { return WhatShows(anna) != before; }, 5)) << button << " does nothing";
        anna.Pass(1.5f);
        if (const std::string opened = anna.ForemostDialog(); !opened.empty() && opened != "SettingsDialog")
            anna.Leave(opened);
    }
}

}
