/*
 * Leads dialogs through opening, closing and destruction frame by frame and checks their state,
 * place, events and order. A typical test opens a dialog from XML, runs enough frames for a whole
 * fade, often 20, and then asks the dialog or the manager's counts; shorter waits catch a fade
 * halfway. The later tests turn to what dialogs share: camera depths, the back key and its
 * listeners, taps that come too fast, and the signs that a fullscreen dialog covers everything.
 */
#include "engine/ui/Button.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/ui/dialogs/DialogCameraDepthManager.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "tests/ui/Fixture.h"

namespace kivo {

using testing::ElementsAre;

TEST_F(DialogTest, OpensAndCloses) {
    // The last argument keeps the dialog from fading in by itself, so the handlers are in place
    // before anything happens and the starting position can be read.
    const Ref<FadingDialog> dialog = Open("DialogSimple", "", false);
    dialog->OnFadingIn.Add(Tell("fading in"));
    dialog->OnFadeInComplete.Add(Tell("shown"));
    dialog->OnQuit.Add(Tell("quit"));
    dialog->OnFadingOut.Add(Tell("fading out"));
    dialog->OnFadeOutComplete.Add(Tell("hidden"));
    EXPECT_EQ(Panel().AnchoredPosition(), Vec2(0, 650)); // 1.3 screens above
    EXPECT_EQ(Darkness(), 0);

    dialog->FadeIn();
    dialog->UI_Quit(); // too early
    // A fade in this direction is already running, so the callback is called at once and does not
    // wait for the end. That is why it comes before \"fading in\", which is told only when frames
    // run.
    dialog->FadeIn(Tell("second caller"));
    Frame(20);
    EXPECT_EQ(dialog->CurrentState(), DialogState::SHOWN);
    EXPECT_EQ(Panel().AnchoredPosition(), Vec2(0));
    EXPECT_EQ(Darkness(), 1);

    dialog->UI_ClickOutside();
    dialog->CloseDialog(); // on its way already
    dialog->FadeOut(Tell("called at once"));
    Frame(20);
    EXPECT_FALSE(dialog);
    // Each event is told once, although closing was asked for three times. \"quit\" comes after
    // \"shown\", which proves that the early UI_Quit did nothing.
    EXPECT_THAT(told,
                ElementsAre("second caller", "fading in", "shown", "quit", "called at once", "fading out", "hidden"));
    ExpectNothingLeft();
}

TEST_F(DialogTest, AreHeardComingAndGoing) {
    struct Sounds : IDialogAudioPlayer { // as the game's bank offers them
        void PlayDialogFadeIn() override { heard += "+"; }
        void PlayDialogFadeOut() override { heard += "-"; }
        std::string heard;
    } sounds;
    project.BindInstance<IDialogAudioPlayer>(&sounds);
    for (const char* kind : {"DialogSimple", "DialogSimpleFade"}) {
        Open(kind);
        Frame(20);
        opened->CloseDialog();
        Frame(20);
    }
    // This one is silent, so the string still holds the two pairs of the dialogs before it.
    Open("DialogSimple", "PlayFadeSounds='false'");
    Frame(20);
    EXPECT_EQ(sounds.heard, "+-+-");
}

// Whatever interrupts it, a dialog that is asked to go is gone soon after, with its camera.
TEST_F(DialogTest, LeavesNothingBehind) {
    // Three kinds and five moments make 15 cases, each with three endings: closed, destroyed at
    // that moment, and destroyed three frames into the closing.
    for (const char* kind : {"DialogSimple", "DialogSimpleFade", "DialogFadeTo"})
        for (const int framesBefore : {0, 1, 2, 5, 30}) {
            SCOPED_TRACE(std::string(kind) + " closed after " + std::to_string(framesBefore));
            bool shown = false;
            Open(kind)->OnFadeInComplete.Add(Callback<>([&] { shown = true; }));
            Frame(framesBefore);
            opened->CloseDialog();
            Frame(2);
            // After 0 to 5 frames the dialog is still fading in, so closing turns it round and its
            // completion must not be told. After 30 frames it has been shown, and neither check
            // would hold.
            if (framesBefore < 10) {
                EXPECT_EQ(opened->CurrentState(), DialogState::FADING_OUT);
                EXPECT_FALSE(shown);
            }
            Frame(40);
            ExpectNothingLeft();

            Open(kind);
            Frame(framesBefore);
            opened->Owner().Destroy(); // in the middle of whatever it does
            Frame(40);
            ExpectNothingLeft();

            Open(kind);
            Frame(framesBefore);
            opened->CloseDialog();
            Frame(3);
            opened->Owner().Destroy();
            ExpectNothingLeft();
        }
}

TEST_F(DialogTest, TurnsRoundAndStays) {
    Open("DialogSimple", "DestroyUponClose='false'");
    Frame(20);
    opened->CloseDialog();
    Frame(3);
    // Three changes of mind within one frame, three frames into the closing. The last call wins,
    // and the dialog must end exactly at rest, not merely near it.
    opened->FadeIn();
    opened->FadeOut();
    opened->FadeIn();
    Frame(30);
    EXPECT_EQ(opened->CurrentState(), DialogState::SHOWN);
    EXPECT_EQ(Panel().AnchoredPosition(), Vec2(0));
    EXPECT_EQ(Darkness(), 1);

    opened->CloseDialog();
    Frame(20);
    // A dialog that outlives its closing is switched off and counted as hidden. FadeIn alone must
    // wake it again.
    EXPECT_FALSE(opened->Owner().IsActiveSelf());
    EXPECT_EQ(manager->HiddenDialogCount(), 1);
    opened->FadeIn();
    Frame(20);
    EXPECT_EQ(manager->ShownDialogCount(), 1);
}

TEST_F(DialogTest, FliesIntoItsButton) {
    Show("<Object id='button' anchor='top-right' at='-50 -50' size='100 100'/>");
    const Ref<RectTransform> button(&At<RectTransform>("button"));
    const auto dialog = Open("DialogFadeTo", "DestroyUponClose='false'")->GetComponent<DialogFadeTo>();
    dialog->SetFadeOutTransform(button);
    Frame(20);
    dialog->CloseDialog();
    // Looks at the panel late in its flight: 25 frames after closing, its centre must be within 25
    // pixels of the button's centre. The end is checked 20 frames later, when it has shrunk to a
    // twentieth.
    Frame(25);
    const Vec2 target = RectTransformUtils::GetRectCenterScreenPosition(*button);
    const Vec2 panel = RectTransformUtils::GetRectCenterScreenPosition(Panel());
    EXPECT_NEAR(glm::distance(panel, target), 0, 25);
    Frame(20);
    EXPECT_NEAR(Panel().LocalScale().x, 0.05f, 1e-4f);
    EXPECT_EQ(dialog->CurrentState(), DialogState::HIDDEN);

    // The flight has moved and shrunk the panel, so fading in has to restore both its scale and
    // its place.
    dialog->FadeIn();
    Frame(20);
    EXPECT_EQ(Panel().LocalScale(), Vec3(1));
    EXPECT_EQ(Panel().AnchoredPosition(), Vec2(0));
}

TEST_F(DialogTest, EachLiesAboveThoseBefore) {
    DialogCameraDepthManager depths;
    // No container made this one, so the test makes the call that otherwise follows injection.
    depths.Injected();
    EXPECT_EQ(depths.RequestDepth(), 21);
    EXPECT_EQ(depths.RequestDepth(), 22);
    EXPECT_EQ(depths.RequestDepth(), 23);
    // A gap is not filled: with 21 and 23 still held the next depth is 24, not 22. Releasing 5,
    // which was never given, changes nothing. Once all are back, counting starts at 21 again.
    depths.ReleaseDepth(22);
    depths.ReleaseDepth(5);
    EXPECT_EQ(depths.RequestDepth(), 24);
    for (const float depth : {21, 23, 24})
        depths.ReleaseDepth(depth);
    EXPECT_EQ(depths.RequestDepth(), 21);
}

TEST_F(DialogTest, BackKeyClosesTheForemostOnly) {
    struct Panel : IKeyInputHandler {
        // The incremented count is never zero here, so this listener takes each key it is asked
        // about. Dialogs must be asked before it: when one of them closes, asked stays at 1.
        bool KeyDown(Key) override { return ++asked; }
        int asked = 0;
    } menu;
    scene.Get<KeyInputHandler>()->AddListener(9, &menu);
    const auto below = Open();
    const auto above = Open();
    const auto stubborn = Open("DialogSimple", "AutoEscapeClose='false'");
    Frame(20);
    Stroke(Key::Escape); // goes on to the menu, not to the dialogs below
    EXPECT_EQ(menu.asked, 1);
    stubborn->CloseDialog();
    Frame(20);
    Stroke(Key::Escape);
    Frame(20);
    EXPECT_FALSE(above);
    EXPECT_TRUE(below);
    Stroke(Key::Escape);
    Frame(20);
    EXPECT_FALSE(below);
    EXPECT_EQ(menu.asked, 1);
}

TEST_F(DialogTest, OneAtTheEdgeHidesNoOther) {
    const auto below = Open();
    const auto aside = Open("DialogSimpleFade", "standsAside='true' AutoEscapeClose='false'");
    Frame(20);
    // The one aside is created but neither foremost nor counted as visible. So the key reaches the
    // dialog below, and once that has closed there is no foremost dialog, though one is still
    // open.
    EXPECT_EQ(manager->ForemostDialog(), below.Get());
    EXPECT_EQ(manager->VisibleDialogCount(), 1);
    EXPECT_EQ(manager->CreatedDialogCount(), 2);
    Stroke(Key::Escape);
    Frame(20);
    EXPECT_FALSE(below);
    EXPECT_FALSE(manager->ForemostDialog());
    EXPECT_TRUE(aside);
}

TEST_F(DialogTest, OneAtTheEdgeStaysAboveThoseThatOpenLater) {
    const auto open = [this](const char* kind, const char* fields = "") {
        const Ref<FadingDialog> dialog = Open(kind, fields);
        Frame(20);
        return dialog;
    };
    // Read afresh each time, since the depth of an open dialog can change when another opens or
    // closes.
    const auto depth = [](const Ref<FadingDialog>& dialog) { return dialog->DialogCamera()->depth; };
    const auto aside = open("DialogSimpleFade", "standsAside='true'");
    const auto first = open("DialogSimple");
    const auto question = open("DialogSimple", "coversAside='true'");
    EXPECT_LT(depth(first), depth(aside));
    EXPECT_LT(depth(aside), depth(question));
    // A plain dialog on top changes the order from first, aside, question to question, last,
    // aside. When it closes, the former order must come back.
    const auto last = open("DialogSimple");
    EXPECT_LT(depth(question), depth(last));
    EXPECT_LT(depth(last), depth(aside));
    last->CloseDialog();
    Frame(20);
    EXPECT_LT(depth(first), depth(aside));
    EXPECT_LT(depth(aside), depth(question)) << "it covers again what it covered before";
}

TEST_F(DialogTest, ADoubleClickOpensOneAndLeavesItOpen) {
    // The canvas is 1000 by 500 with its centre at (500, 250), so at='-300 0' lies at (200, 250).
    // The other two lie 150 above and below; the dialog's cross has the same place as the button
    // 'covered'.
    constexpr Vec2 button{200, 250};
    Show("<Object id='button' at='-300 0' size='100 100'><Image/><Button/></Object>"
         "<Object id='slow' at='-300 150' size='100 100'><Image/><Button/></Object>"
         "<Object id='covered' at='-300 -150' size='100 100'><Image/><Button/></Object>");
    const auto open = [this] {
        OpenXml("<Object id='root' layer='UI'><Canvas referenceSize='1000 500'/>"
                "<ForceRenderDialogAsOverlay SortOrderToSet='5'/>"
                "<DialogSimple MainPanel='#panel' BackgroundGroup='#back'/><Object id='back' anchor='stretch'>"
                "<CanvasGroup/><Image/><BackdropButton click='#root.UI_ClickOutside'/></Object>"
                "<Object id='panel' size='400 200'><Image/></Object><Object at='-300 -150' size='100 100'><Image/>"
                "<CrossButton click='#root.UI_ClickOutside'/></Object></Object>");
    };
    At<Button>("button").OnClick(this, open);
    At<Button>("covered").OnClick(this, open);
    // A finger goes down and up in separate frames, so that each phase is seen by a frame of its
    // own.
    const auto tap = [this](bool byFinger, Vec2 at) {
        if (!byFinger)
            return Click(at);
        Input::MoveFinger(0, TouchPhase::Began, at);
        Frame();
        Input::MoveFinger(0, TouchPhase::Ended, at);
        Frame();
    };
    for (const bool byFinger : {false, true}) {
        SCOPED_TRACE(byFinger);
        // Taps at x = 200, 205 and 210 are all on the button. The first opens the dialog; the
        // others fall on its backdrop and must neither close it nor open a second one.
        for (int taps = 0; taps < 3; ++taps) {
            tap(byFinger, button + Vec2(5 * taps, 0));
            Frame(14);
        }
        EXPECT_EQ(manager->ShownDialogCount(), 1);
        // The panel reaches from x = 300 to 700. A tap inside it and then one at 750 are not a
        // repeated tap at one place, so the second closes the dialog without any rest before it.
        tap(byFinger, {500, 250}); // in the dialog, and at once beside it
        tap(byFinger, {750, 250});
        Frame(20);
        EXPECT_EQ(manager->CreatedDialogCount(), 0);
    }
    open();
    open();
    Frame(40);
    // Taps that keep coming must not be ignored for ever: five of them, 20 frames apart, have to
    // close both dialogs.
    for (int taps = 0; taps < 5; ++taps) { // without a rest, for more than a second
        tap(false, {750, 250});
        Frame(20);
    }
    EXPECT_EQ(manager->CreatedDialogCount(), 0);
    // The button 'slow' has no handler; the dialog is opened just before the fourth tap, as if it
    // had taken that long. The last three taps hit its backdrop and must leave it open.
    for (int taps = 0; taps < 6; ++taps) { // impatiently, and what comes at last wants to be seen
        if (taps == 3)
            open();
        tap(false, button + Vec2(0, 150));
        Frame(14);
    }
    EXPECT_EQ(manager->ShownDialogCount(), 1);
    const auto tapAtTheCross = [&] {
        Frame(40);
        for (int taps = 0; taps < 4; ++taps) {
            tap(false, button - Vec2(0, 150));
            Frame(14);
        }
    };
    open();
    tapAtTheCross(); // another lies below it, and is meant, too
    EXPECT_EQ(manager->ShownDialogCount(), 0);
    tapAtTheCross(); // the button below opens a dialog, whose cross then lies there
    EXPECT_EQ(manager->ShownDialogCount(), 1);
}

TEST_F(DialogTest, MayBeClosedByWhoeverKeptItHoweverLate) {
    const Ref<IDialog> kept = manager->CreateDialog("UI/LoadingDialog");
    Frame(30);
    Stroke(Key::Escape); // it goes by itself
    Frame(30);
    // This dialog is still there after closing. Once it is destroyed the Ref tests as false, yet
    // it keeps the object's memory, so a late CloseDialog must be harmless.
    ASSERT_TRUE(kept);
    kept->Owner().Destroy();
    Frame(3);
    EXPECT_FALSE(kept);
    kept->CloseDialog();
    ExpectNothingLeft();
}

TEST_F(DialogTest, AHiddenDialogTakesNoBackKey) {
    const auto below = Open();
    const auto kept = Open("DialogSimple", "DestroyUponClose='false'");
    Frame(20);
    Stroke(Key::Escape);
    Frame(20);
    ASSERT_TRUE(kept);
    int quits = 0;
    // Added after the first Escape, so that closing is not counted. The second key must pass the
    // hidden dialog and close the one below.
    kept->OnQuit.Add(Callback<>([&] { ++quits; }));
    Stroke(Key::Escape);
    Frame(20);
    EXPECT_EQ(quits, 0);
    EXPECT_FALSE(below);
}

TEST_F(DialogTest, KeysGoToTheLatestOfEqualsAndSkipWhoLeft) {
    struct Listener : IKeyInputHandler {
        std::function<void()> action = [] {};
        std::string* log;
        char name;
        Listener(std::string* log, char name)
            : log(log)
            , name(name) {}
        // Answers false, so the key goes on to the next listener and the log shows the whole
        // order.
        bool KeyDown(Key) override {
            *log += name;
            action();
            return false;
        }
    };
    std::string asked;
    Listener a(&asked, 'a'), b(&asked, 'b'), c(&asked, 'c');
    const Ref<KeyInputHandler> keys = scene.Get<KeyInputHandler>();
    keys->AddListener(10, &a);
    keys->AddListener(10, &b);
    keys->AddListener(3, &c);
    // Adding a again does not enter it twice. Among equals the latest is asked first, which gives
    // a, b and then c with its lower priority.
    keys->AddListener(10, &a); // moves to the end
    Stroke(Key::Escape);
    EXPECT_EQ(asked, "abc");
    // b is removed while the key is on its way and must be skipped in that same round, so only
    // \"ac\" is added.
    a.action = [&] { keys->RemoveListener(&b); };
    Stroke(Key::Escape);
    EXPECT_EQ(asked, "abcac");
}

TEST_F(DialogTest, TellsWhenEverythingIsCovered) {
    std::string signs;
    manager->FullscreenDialogShown.Add(Callback<>([&] { signs += "+"; }));
    manager->FullscreenDialogHiding.Add(Callback<>([&] { signs += "-"; }));
    const auto first = Open("DialogSimpleFade", "fullscreenDialog='true'");
    Frame(30);
    const auto second = Open("DialogSimpleFade", "fullscreenDialog='true'");
    Frame(30);
    EXPECT_EQ(signs, "+");
    // The second still covers everything, so nothing is told when the first goes. The sign comes
    // with the last one, even if it is destroyed without being closed.
    first->CloseDialog();
    Frame(30);
    EXPECT_EQ(signs, "+");
    second->Owner().Destroy(); // without a word
    Frame(2);
    EXPECT_EQ(signs, "+-");
}

TEST_F(DialogTest, PartsKnowTheirDialog) {
    // The button has no click handler in the XML; DialogCloseButton has to find the dialog it lies
    // in by itself.
    const auto original = Parse("<Object><Canvas/><DialogSimple MainPanel='#p' BackgroundGroup='#p'/>"
                                "<Object id='p'><CanvasGroup/><Button/><DialogCloseButton/></Object></Object>");
    const auto dialog = manager->CreateDialogFromPrecreated(manager->PreCreateDialog(original));
    Frame(20);
    dialog->GetComponentInChildren<Button>()->Press();
    Frame(20);
    EXPECT_FALSE(dialog);
}

}
