/*
 * Checks how the game deals with what the device hands it: links, an unreachable server, a damaged
 * picture and the wish to quit. Failures are recognised by the log and by callbacks that stay
 * silent, so the tests depend on the fixture's log and on running frames.
 */
#include "engine/app/Arguments.h"
#include "engine/core/Scenes.h"
#include "engine/phone/Phone.h"
#include "game/foundation/configuration/MonkeyTester.h"
#include "game/services/device/gates/OfficeIPChecker.h"
#include "game/services/device/links/DeepLinkManager.h"
#include "game/services/device/system/KivoCamera.h"
#include "game/services/device/version/ApplicationQuit.h"
#include "tests/foundation/Fixture.h"

#include <fstream>

namespace kivo {

using DeviceServices = FoundationTest;

TEST_F(DeviceServices, ALinkYieldsItsCodeHoweverItIsWritten) {
    // Repeated codes are joined by a comma, a value may itself contain "=", and a stray "%" is
    // kept. Names must match in case. The code parameter counts only beside a fitting
    // deep_link_value.
    const std::pair<const char*, std::optional<std::string>> cases[] = {
        {"promocode=A%20B", "A B"},
        {"promocode=a+b#top", "a b"},
        {"promocode=A&promocode=B", "A,B"},
        {"invitationid=7&amp;promocode=x=y&", "x=y"},
        {"bare&promocode=100%", "100%"},
        {"PromoCode=X", std::nullopt},
        {"deep_link_value=promocode1&code=XYZ", "XYZ"},
        {"deep_link_value=other&code=XYZ", std::nullopt},
    };
    for (const auto& [query, code] : cases) {
        const auto link = DeepLink::TryCreateFromUrl(std::string("kivo://open?") + query);
        EXPECT_EQ(DeepLinkParsers::PromoCode.TryParseValue(*link), code) << query;
    }
}

TEST_F(DeviceServices, WithoutAnAnswerNobodyKnowsWhetherThisIsTheOffice) {
    const char* const words[] = {"kivo", "--server", "ws://127.0.0.1:1/websocket"};
    // The arguments have to be bound before the checker starts, so that its requests go to a local
    // port.
    Scenes::Project().Bind<Arguments>().With(3, +words);
    OfficeIPChecker office;
    bool answered = false;
    office.RunAfterChecked([&](bool) { answered = true; });
    office.Initialize();
    // Only this log text ends the loop, so a change to its wording must be made here too.
    while (log.find("after 3 attempts") == log.npos)
        Frames(1);
    // No answer is not the same as "no": the callback isn't called with a guess.
    EXPECT_FALSE(answered);
    EXPECT_EQ(office.State(), OfficeIPChecker::CheckingState::NotChecked);
}

TEST_F(DeviceServices, AFileThatIsNoPictureIsOnlyLogged) {
    std::filesystem::create_directories(PhonePictures::Folder());
    std::ofstream(PhonePictures::Folder() / "broken.png") << "no picture";
    Phone::Current().pictures.Script({"broken.png"});
    bool answered = false;
    KivoCamera::PickFromGallery([&](const PixelImage&) { answered = true; });
    Frames(3);
    EXPECT_FALSE(answered);
    EXPECT_THAT(log, testing::HasSubstr("broken.png is no picture"));
}

TEST_F(DeviceServices, TheAutomaticTesterCantEndTheGame) {
    // The tester's turn comes first, while the world isn't quitting yet. Ending with false also
    // leaves the shared flag switched off.
    for (const bool testing : {true, false}) {
        MonkeyTester::MonkeyTesterActive = testing;
        ApplicationQuit::Quit();
        EXPECT_EQ(world.IsQuitting(), !testing);
    }
}

}
