// kivo-pack CONTENT TARGET: publishes the bundles of a content folder. The build does it for the program's own; for a
// web server, TARGET is the folder behind BaseURL that is named after the platform.
#include "engine/core/Templates.h"
#include "game/foundation/content/AssetBundleCatalog.h"
#include "tools/pack/Publish.h"

#include <iostream>

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "kivo-pack CONTENT TARGET\n";
        return 2;
    }
    try {
        kivo::Content::SetRoot(arguments[1]);
        const std::string& folder = kivo::AssetBundleProjectSettings::Load().AssetBundlesPath;
        std::cout << kivo::PublishBundles(arguments[1], folder, arguments[2]) << " bundles in " << arguments[2] << "\n";
        return 0;
    } catch (const std::exception& problem) {
        std::cerr << "kivo-pack: " << problem.what() << "\n";
        return 1;
    }
}
