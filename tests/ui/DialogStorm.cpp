/*
 * Throws random calls at up to six dialogs and checks that they come to rest. OpenAny, Disturb and
 * Step draw from one seeded generator, so a seed repeats its run. A round takes 60 wild steps,
 * then falls calm so that running fades can end; after that the dialogs are checked, closed and
 * destroyed, and the scene must be as empty as at the start. The event handlers share the list of
 * dialogs with Step, which prunes it.
 */
#include "engine/core/Random.h"
#include "game/ui/dialogs/DialogCameraDepthManager.h"
#include "tests/ui/Fixture.h"

namespace kivo {

// Dialogs that are opened, closed, turned round, switched off and destroyed in any frame, also by those who are told of
// it. Afterwards every one that is left is either shown or hidden, and once they are closed nothing remains.
class DialogStorm : public DialogTest, public testing::WithParamInterface<int> {
protected:
    DialogStorm()
        : random(static_cast<std::uint32_t>(GetParam())) {
        manager->FullscreenDialogShown.Add(Callback<>([this] { covered = true; }));
        manager->FullscreenDialogHiding.Add(Callback<>([this] { covered = false; }));
        Show("<Object id='button' anchor='top-right' at='-50 -50' size='100 100'/>");
        // Measured with the button standing, so that the button belongs to the empty scene and is
        // not taken for something left behind.
        emptyScene = Standing();
    }

    void OpenAny() {
        static const char* kinds[] = {"DialogSimple", "DialogFadeTo", "DialogSimpleFade"};
        // Below(3) gives 0, 1 or 2, so one dialog in three outlives its closing, and one in three
        // is fullscreen. Below(8) > 0 leaves one in eight created but not faded in.
        std::string fields = random.Below(3) ? "" : "DestroyUponClose='false' ";
        if (!random.Below(3))
            fields += "fullscreenDialog='true'";
        const Ref<FadingDialog> dialog = Open(kinds[random.Below(3)], fields, random.Below(8) > 0);
        dialogs.push_back(dialog);
        if (auto* flying = dynamic_cast<DialogFadeTo*>(dialog.Get()))
            flying->SetFadeOutTransform(&At<RectTransform>("button"));
        for (Event<>* event : {&dialog->OnFadingIn, &dialog->OnFadeInComplete, &dialog->OnQuit, &dialog->OnFadingOut,
                               &dialog->OnFadeOutComplete})
            event->Add(Meddle(dialog));
    }
    // Now and then whoever is told of a change does something about it.
    Callback<> Meddle(const Ref<FadingDialog>& dialog) {
        return Callback<>([this, which = dialog.Raw()] { // a dialog whose events hold it would never be freed
            const auto found = std::find_if(dialogs.begin(), dialogs.end(),
                                            [which](const Ref<FadingDialog>& each) { return each.Raw() == which; });
            // A destroyed dialog stays in the list until the next Step, hence the test of *found.
            // calm silences the handlers while a round is wound up.
            if (!calm && found != dialogs.end() && *found && !random.Below(12))
                Disturb(*found);
        });
    }
    // Takes the Ref by value, so that a dialog destroyed in here is not freed while its own method
    // still runs. FadeIn and FadeOut get a Meddle of their own, so one disturbance can set off the
    // next.
    void Disturb(Ref<FadingDialog> dialog) {
        switch (random.Below(11)) {
        case 0:
        case 1:
            return dialog->FadeIn(Meddle(dialog));
        case 2:
        case 3:
            return dialog->FadeOut(Meddle(dialog));
        case 4:
            return dialog->UI_ClickOutside();
        case 5:
            return dialog->Owner().Destroy();
        case 6:
            return dialog->Owner().DestroyNow();
        case 7:
            return dialog->SetActive(!dialog->Owner().IsActiveSelf());
        case 8:
            return At<Transform>("button").SetActive(random.Below(2) > 0);
        default:
            return dialog->CloseDialog();
        }
    }
    void Step() {
        std::erase_if(dialogs, [](const Ref<FadingDialog>& dialog) { return !dialog; });
        // With six dialogs none is opened and one step in four disturbs. With one to five, a sixth
        // of the steps open another and 5/6 * 1/4, about a fifth, disturb.
        if (dialogs.size() < 6 && !random.Below(6))
            OpenAny();
        else if (!dialogs.empty() && !random.Below(4))
            Disturb(dialogs[static_cast<std::size_t>(random.Below(static_cast<int>(dialogs.size())))]);
        if (!random.Below(30))
            Stroke(Key::Escape);
        Frame(random.Below(5));
    }

    void ExpectAtRest(const Ref<FadingDialog>& dialog) {
        // Panel() and Darkness() take no argument; opened tells them which dialog is meant.
        opened = dialog;
        if (dialog->CurrentState() == DialogState::HIDDEN) {
            EXPECT_TRUE(!dialog->Owner().IsActive() || Darkness() == 0);
            return;
        }
        EXPECT_EQ(dialog->CurrentState(), DialogState::SHOWN) << dialog->Name();
        EXPECT_EQ(Darkness(), 1);
        EXPECT_EQ(Panel().AnchoredPosition(), Vec2(0));
        EXPECT_EQ(Panel().LocalScale(), Vec3(1));
        EXPECT_TRUE(dialog->GetTransform().FindChild("back")->GetComponent<CanvasGroup>()->blocksRaycasts);
    }

    Random random;
    std::vector<Ref<FadingDialog>> dialogs;
    bool calm = false, covered = false;
};

TEST_P(DialogStorm, Passes) {
    for (int round = 0; round < 20 && !HasFailure(); ++round) {
        SCOPED_TRACE("round " + std::to_string(round));
        calm = false;
        for (int step = 0; step < 60; ++step)
            Step();
        calm = true;
        // One that was switched off in the middle of a fade has to be active again to finish it.
        // Hidden ones may stay as they are.
        for (const Ref<FadingDialog>& dialog : dialogs)
            if (dialog && dialog->CurrentState() != DialogState::HIDDEN)
                dialog->SetActive(true);
        Frame(60);
        for (const Ref<FadingDialog>& dialog : dialogs)
            if (dialog)
                ExpectAtRest(dialog);

        for (const Ref<FadingDialog>& dialog : dialogs)
            if (dialog)
                dialog->CloseDialog();
        Frame(60);
        EXPECT_EQ(manager->HiddenDialogCount(), manager->CreatedDialogCount());
        // The exchange empties the member, so the next round starts without dialogs and the old
        // Refs are dropped when the loop ends.
        for (const Ref<FadingDialog>& dialog : std::exchange(dialogs, {}))
            if (dialog)
                dialog->Owner().Destroy(); // those that stay when they are closed
        opened = nullptr;
        ExpectNothingLeft();
        EXPECT_FALSE(covered);
        EXPECT_EQ(At<Transform>("button").LocalScale(), Vec3(1));
        // 21 is what is given while no depth is taken, so a dialog that had kept its own would
        // show up here as a higher number. It goes back at once, for the next round.
        auto* depths = scene.Get<DialogCameraDepthManager>();
        EXPECT_EQ(depths->RequestDepth(), 21);
        depths->ReleaseDepth(21);
    }
}
INSTANTIATE_TEST_SUITE_P(Seeds, DialogStorm, testing::Range(1, 5));

}
