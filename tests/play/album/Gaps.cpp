// Names the scenes and dialogs that an album lacks:        album_gaps FOLDER
// Names the buttons that are seen on it and never pressed:  album_gaps FOLDER buttons
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "game/debug/screens/AllDialogTemplates.h"

#include <fstream>
#include <regex>
#include <set>

using namespace kivo;

namespace {

std::string NameOf(const std::string& resource) {
    return resource.substr(resource.rfind('/') + 1);
}

// Some scenes only lead on to another, and show nothing.
std::vector<std::string> ScenesToSee() {
    std::vector<std::string> scenes = Content::List("Scenes", ".xml");
    std::erase_if(scenes, [](const std::string& scene) {
        const std::string xml = Content::ReadText(Content::FileOf(scene, ".xml"));
        return xml.find("<Object") == xml.npos && xml.find("<Use") == xml.npos;
    });
    return scenes;
}

// The frames that dialogs are built on are dialogs too, but nobody opens them as they are.
std::vector<std::string> DialogsToSee() {
    const std::regex use(R"re(template="([^"]+)")re");
    std::set<std::string> frames;
    for (const std::string& resource : Content::List("UI", ".xml", true)) {
        const std::string xml = Content::ReadText(Content::FileOf(resource, ".xml"));
        for (std::sregex_iterator match(xml.begin(), xml.end(), use), end; match != end; ++match)
            frames.insert(Content::FileOf((*match)[1].str(), ".xml"));
    }
    std::vector<std::string> dialogs = AllDialogTemplates();
    std::erase_if(dialogs, [&](const std::string& dialog) { return frames.contains(Content::FileOf(dialog, ".xml")); });
    return dialogs;
}

// Lines "SettingsDialog: Links/LanguageButton seen" or "… pressed". Testers' screens and the frames that all dialogs
// share don't count.
void ReportUntouchedButtons(const std::string& file) {
    const std::regex spared("(Debug|Firebase|GameLAUNCHER).*|.*/frame[A-Z][a-z]+");
    std::set<std::string> seen, pressed;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
        const std::size_t end = line.rfind(' ');
        (line.substr(end + 1) == "seen" ? seen : pressed).insert(line.substr(0, end));
    }
    for (const std::string& button : seen)
        if (!pressed.contains(button) && !std::regex_match(button, spared))
            std::printf("%s\n", button.c_str());
}

}

int main(int argc, char** argv) {
    const std::string folder = argc > 1 ? argv[1] : ".";
    if (argc > 2) {
        ReportUntouchedButtons(folder + "/buttons.txt");
        return 0;
    }
    std::set<std::string> taken;
    std::ifstream contents(folder + "/contents.txt");
    for (std::string line; std::getline(contents, line);)
        taken.insert(line.substr(0, line.find_first_of("_:")));

    World world;
    for (const std::vector<std::string>& screens : {ScenesToSee(), DialogsToSee()})
        for (const std::string& screen : screens)
            if (!taken.contains(NameOf(screen)))
                std::printf("%s: %s is met by no journey\n", NameOf(screen).c_str(), screen.c_str());
}
