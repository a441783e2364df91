// Makes a dialog of a hundred elements from its template, for a processor that counts the instructions. A program of
// its own, since valgrind doesn't know all that the video libraries do.
#include "engine/core/Container.h"
#include "engine/core/Scenes.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"

using namespace kivo;

static Ref<SceneObject> DialogOfHundred() {
    constexpr int elements = 100;
    const auto count = [](const SceneObject& object) {
        int all = 0;
        object.Visit(true, [&](const SceneObject&) { return ++all, true; });
        return all;
    };
    std::string rows;
    for (;;) {
        const auto dialog = Templates::Parse(
            "<Object anchor='stretch'><Canvas/><CanvasGroup/><Picture plain='true' color='#1C100AA6' anchor='stretch'/>"
            "<Use template='Tour/Panel' title='A hundred'><Column anchor='stretch'>" +
                rows + "</Column></Use></Object>",
            "hundred");
        const int missing = elements - count(*dialog);
        if (missing <= 0)
            return dialog;
        rows += missing >= 7 ? "<Use template='Tour/Player' picture='People/Avatar_2' player='Ada' coins='48,200'/>"
                             : "<Use template='Tour/Text' text='Ada'/>";
    }
}

[[gnu::noinline]] static Ref<SceneObject> CreateCountedDialog(const Ref<SceneObject>& original) {
    return Scenes::Project().Instantiate(original);
}

int main() {
    Content::LookAlsoIn("../tests/play/catalogue/content");
    World world;
    const Ref<SceneObject> original = DialogOfHundred();
    Scenes::Project().Instantiate(original)->DestroyNow(); // the first one meets tables that are still to be filled
    CreateCountedDialog(original);
    Scenes::Shutdown();
}
