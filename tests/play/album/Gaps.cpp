// Names the scenes and dialogs that an album lacks:  album_gaps FOLDER/contents.txt
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "game/ui/dialogs/IDialog.h"

#include <fstream>
#include <set>

using namespace kivo;

namespace {

std::string NameOf(const std::string& resource) {
    return resource.substr(resource.rfind('/') + 1);
}

// The frames that dialogs are built on are dialogs too, but nobody opens them as they are.
bool IsOnlyBuiltOn(const std::string& resource) {
    static const std::string everything = [] {
        std::string text;
        for (const char* folder : {"UI", "Scenes"})
            for (const std::string& other : Content::List(folder, ".xml", true))
                text += Content::ReadText(Content::FileOf(other, ".xml"));
        return text;
    }();
    return Content::FileOf(resource, ".xml").find("/parts/") != std::string::npos ||
        everything.find("<Use template=\"" + resource + "\"") != std::string::npos;
}

}

int main(int argc, char** argv) {
    std::set<std::string> taken;
    std::ifstream contents(argc > 1 ? argv[1] : "");
    for (std::string line; std::getline(contents, line);)
        taken.insert(line.substr(0, line.find_first_of("_:")));

    World world;
    std::vector<std::string> screens = Content::List("Scenes", ".xml");
    for (const std::string& resource : Content::List("UI", ".xml", true))
        if (const Ref<SceneObject> root = Templates::Load(resource); root && root->GetComponent<IDialog>())
            screens.push_back(resource);
    for (const std::string& screen : screens)
        if (const std::string name = NameOf(screen); !taken.contains(name.substr(0, name.find('_'))) && !IsOnlyBuiltOn(screen))
            std::printf("%s: %s is met by no journey\n", name.c_str(), screen.c_str());
}
