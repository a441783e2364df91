/*
 * Finds the dialogs among the UI templates by filtering the file list once and keeping the result.
 */
#include "game/debug/screens/AllDialogTemplates.h"

#include "game/ui/dialogs/IDialog.h"

namespace kivo {

const std::vector<std::string>& AllDialogTemplates() {
    static const std::vector<std::string> dialogs = [] {
        std::vector<std::string> paths = Content::List("UI", ".xml", true);
        std::erase_if(paths, [](const std::string& path) {
            // The cheap test on the raw text comes first, so that only files with a root id are
            // loaded as templates.
            if (path.starts_with("UI/parts/") ||
                Content::ReadText(Content::FileOf(path, ".xml")).find("id=\"root\"") == path.npos)
                return true;
            const Ref<SceneObject> original = Templates::Load(path);
            return !original || !original->GetComponent<IDialog>();
        });
        return paths;
    }();
    return dialogs;
}

}
