/*
 * Sets up the containers, services and dialog manager that dialog tests share, and takes them down
 * again. The constructor notes how many roots and cameras stand in the world before a test opens
 * anything, and ExpectNothingLeft compares with that later. Open builds a dialog from XML and
 * remembers it in opened, which Panel and Darkness then read, so they need an Open before them.
 */
#pragma once
#include "game/foundation/audio/SoundManager2D.h"
#include "game/ui/dialogs/DialogInstaller.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/SequenceRunner.h"
#include "tests/engine/ui/Fixture.h"
#include "tests/ui/Surroundings.h"

namespace kivo {

// A scene with everything that dialogs need, on a window of 1000 × 500.
class DialogTest : public UITest {
protected:
    DialogTest() {
        Surroundings::Bind(project);
        DialogInstaller::InstallProject(project);
        DialogInstaller::InstallScene(scene);
        // Both containers are filled before they are completed, and the manager is fetched only
        // after that. The count of what stands comes last, after a frame, so that whatever the
        // setup creates belongs to the baseline.
        project.Complete();
        scene.Complete();
        manager = scene.Get<DialogManager>();
        SoundManager2D::Initialize();
        Frame();
        emptyScene = Standing();
    }
    ~DialogTest() override {
        world.ClearScene(); // as in the game: the objects go before their services
        for (const Ref<SceneObject>& original : originals)
            original->DestroyNow();
    }

    // The list holds on to each parsed original until the destructor destroys it.
    Ref<SceneObject> Parse(const std::string& xml) { return originals.emplace_back(Templates::Parse(xml, "Test.xml")); }
    Ref<IDialog> OpenXml(const std::string& xml) {
        return manager->CreateDialogFromPrecreated(manager->PreCreateDialog(Parse(xml)));
    }

    // The fields go to the dialog component.
    Ref<FadingDialog> Open(const std::string& kind = "DialogSimple", const std::string& fields = "",
                           bool fadeIn = true) {
        // The fading kind has one group for the whole dialog, the others a panel and a background,
        // so the fields must match the component.
        const std::string parts =
            kind == "DialogSimpleFade" ? "RootCanvasGroup='#back'" : "MainPanel='#panel' BackgroundGroup='#back'";
        const auto original =
            Parse("<Object layer='UI'><Canvas referenceSize='1000 500'/><" + kind + " " + parts + " " + fields +
                  "/><Object id='back' anchor='stretch'><CanvasGroup/></Object>"
                  "<Object id='panel' size='400 200'/></Object>");
        // The cast gives null for a dialog that isn't a FadingDialog, so kind must name one that
        // is. A second Open replaces opened; the earlier dialog is then reached only through the
        // Ref that was returned.
        opened = dynamic_cast<FadingDialog*>(
            manager->CreateDialogFromPrecreated(manager->PreCreateDialog(original), fadeIn).Get());
        return opened;
    }
    RectTransform& Panel() { return *opened->GetTransform().FindChild("panel")->GetComponent<RectTransform>(); }
    float Darkness() { return opened->GetTransform().FindChild("back")->GetComponent<CanvasGroup>()->alpha; }

    Callback<> Tell(std::string what) {
        return Callback<>([this, what] { told.push_back(what); });
    }

    // Objects and cameras in the world, to see that nothing stays behind.
    std::pair<std::size_t, std::size_t> Standing() const { return {world.Roots().size(), Camera::All().size()}; }
    void ExpectNothingLeft() {
        Frame(3);
        EXPECT_EQ(Standing(), emptyScene);
        EXPECT_EQ(manager->CreatedDialogCount(), 0);
    }

    // The order matters: scene is given a pointer to project, so project is built first and
    // destroyed last.
    Container project, scene{&project, "scene"};
    Ref<DialogManager> manager;
    Ref<FadingDialog> opened;
    std::pair<std::size_t, std::size_t> emptyScene;
    std::vector<Ref<SceneObject>> originals;
    std::vector<std::string> told; // what was called, in its order
};

}
